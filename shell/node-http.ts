/** An `import` of these two reads `fetch` along with them, and all that belongs to it: 9 MB. */
export const http = process.getBuiltinModule('node:http');
export const https = process.getBuiltinModule('node:https');
