/** What goes on over many sites: only one of these at a time. */
export const overMany = {
  /** The program logs in wherever the user is logged out. */
  fixing: false,
  /** It connects the chosen sites with one account. */
  connecting: false,
};
