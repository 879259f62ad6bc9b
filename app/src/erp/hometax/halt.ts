/** Ends what was begun; its message is for the user. */
export class Halt extends Error {}
