import { type ReactNode, useState } from 'react'

type VelmoraAccordionProps = {
  /** Has the button that folds the content away and shows it. */
  header: (isOpen: boolean, toggle: () => void) => ReactNode
  children: ReactNode
}

/** Closed at first. */
export function VelmoraAccordion({ header, children }: VelmoraAccordionProps) {
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      {header(isOpen, () => setOpen(!isOpen))}
      {isOpen && children}
    </>
  )
}
