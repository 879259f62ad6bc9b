/** What looks like a model number; anything else that the user types is a product's name. */
export const MODEL = /^[A-Za-z0-9][A-Za-z0-9._-]{3,24}$/;
