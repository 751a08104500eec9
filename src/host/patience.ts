/** A machine that runs tests beside other work can be late with anything: there everybody waits so many times longer. */
export const patience = { factor: 1 }
