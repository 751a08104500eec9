/**
 * Around a side of the app that opens what is the reader's own, such as his news or a notice that he has pressed: his visit to
 * a stranger's paper ends before anything is drawn.
 */
import { type ReactNode, useEffect, useState } from 'react'
import { isVisited } from '../../lib/config/loadedSetups'
import { endVisit } from '../../lib/core/openPaper'
import { getActivePSetup } from '../../lib/core/Services'
import { hasNews } from '../../lib/navigation/sides'
import { PushHelper } from '../../lib/push/PushHelper'
import { ProgressCircle } from '../../views/shared/progress/ProgressCircle'

export function AfterVisit({ isNews = false, children }: { isNews?: boolean; children: ReactNode }) {
  const [opensOwn] = useState(() => PushHelper.isTherePush() || (isNews && !hasVisitedNews()))
  const [isOver, setIsOver] = useState(() => !opensOwn || !isVisited(getActivePSetup()))
  useEffect(() => {
    // Another paper may still be on its way.
    if (opensOwn) endVisit().then(() => setIsOver(true))
  }, [opensOwn])
  return isOver ? children : <ProgressCircle />
}

const hasVisitedNews = () => isVisited(getActivePSetup()) && hasNews()
