/**
 * Holds the English terms of use and privacy policy as two plain strings, whose line breaks and
 * blank lines are part of the text. Names in single braces, such as {company} and {effective},
 * have no dollar sign before them, so JavaScript leaves them as they are and they must be replaced
 * before a reader sees the text; {{KAKAO}} in double braces is another such mark. {effective}
 * stands twice in the addenda, so replacing only the first would leave one behind. The Korean text
 * prevails, so a change of meaning has to begin there.
 */
export const terms = `Pelvane Terms of Use

Article 1 (Purpose)
1. These terms set out the conditions for using Pelvane, the desktop program provided by {company} (the "Company"), together with its server and phone features (the "Service"), and the rights and duties of the Company and its members.

Article 1-2 (What the Service is)
1. The Service is a sourcing aid: it gathers purchase prices, stock and market prices and compares them. The Company does not buy or sell products and does not broker members' trades.
2. Net profit, ranks and sales volumes are calculated from the gathered data and are for reference. Profit is not guaranteed; the decision to buy or sell, and its outcome, are the member's own.
3. Actions on outside platforms, such as placing or deleting asks, requesting storage or changing prices, run on the member's own account, either on the member's command or under conditions the member set beforehand.

Article 2 (Definitions)
1. A "member" is a person who agreed to these terms, signed up and uses the Service.
2. An "outside platform" is a site or service that the Company does not run, such as shopping malls, KREAM, POIZON, Hometax and Telegram.
3. "Account details" are the email and password chosen at sign-up.
4. "Matching" means finding out whether a mall's product and a market's product are the same.

Article 3 (Effect and changes)
1. These terms take effect when the member agrees to them at sign-up.
2. The Company may change these terms within the law. Changes are announced in the Service or by email at least 7 days before they take effect, or 30 days if they are unfavorable to members.
3. A member who does not agree to the changed terms cannot continue to use the Service and may close the account at any time.
4. Versions in other languages are translations for convenience. If the meaning differs, the Korean text prevails.

Article 4 (Account)
1. Persons under 14 may not sign up.
2. One phone number can hold one account only.
3. Sign up with your own, correct details. If email verification is requested, you can log in only after completing it.
4. An account can be used on one device at a time. Logging in on another device logs the first one out.
5. Members look after their own account details and may not lend or transfer them. If you suspect misuse, change your password at once and tell the Company.
6. Members can leave at any time with [Delete account] in the program. The account and records on the server are then deleted for good, and signing up again is not possible for 30 days.

Article 5 (Features and limits)
1. The Service offers manual sourcing, auto sourcing and live scan, lowest-price search, stock checks, KREAM selling tools, the resale ERP, preparation of cash receipts, B2B wholesale profit analysis, Telegram alerts and the phone link.
2. Prices, stock and market data are read from the outside platforms' pages. If a platform changes its pages or policy or limits access, values may be late or wrong and some features may stop.
3. Before paying or listing, check the product, size and final amount on the platform itself.
4. Scheduled and automatic tasks run only while the program is open, online and logged in to the platform concerned.
5. VAT calculation and cash receipts are tools that help with filing; they are not tax advice. Checking and submitting returns is the member's responsibility.
6. New versions are downloaded by the program and installed when you restart or close it. Very old versions may no longer work with the Service.
7. Anyone who holds your phone link can control your program. Do not send the link to others, and if you lose your phone, click [Disconnect all phones] at once.

Article 6 (Using outside platforms)
1. Connect only outside platform accounts that are yours or that you are authorized to use, and check and follow each platform's own terms and policies.
2. When a member saves a platform login, the program logs in on the member's behalf from the member's PC and reads products, orders and sales. Saved logins and automatic login can be removed or switched off at any time under [Platform logins].
3. Outside platforms may restrict automated access or buying for resale. Blocked access, canceled orders, withdrawn discounts or suspended accounts are possible, and it is for the member to decide whether to use the Service knowing this risk.
4. The Company spaces out its access to go easy on the platforms, but does not guarantee that no sanction will follow.
5. Orders, payouts, fees and refunds between a member and an outside platform are settled between the two of them.

Article 7 (What is not allowed)
1. Using another person's account or personal data without permission
2. Breaking a platform's security measures, or getting round the access intervals set by the Service
3. Copying, altering or reverse engineering the program except where the law permits it, or putting excessive load on the server
4. Collecting the Service's results in bulk to sell them or pass them to another service without the Company's consent
5. Deliberately reporting wrong product matches and spoiling other members' results
6. Using the Service to break the law, for example to sell counterfeits, manipulate prices or evade tax

Article 8 (Intellectual property)
1. The rights to the program, its screens and documents belong to the Company. Product names, photos and trademarks belong to their respective owners.
2. The ledger and settings that a member enters belong to the member.
3. Product matches sent in by members may be used, without showing who sent them, to correct results for all members.

Article 9 (Interruption and restriction)
1. The Company may interrupt all or part of the Service for maintenance, faults or changes on outside platforms. It gives notice beforehand or, in urgent cases, afterwards.
2. If a member breaks Article 7, the Company may restrict use, stating the reason, and the member may object.
3. If the Service is to end for good, notice is given 30 days ahead.

Article 10 (Limits of liability)
1. The Company is not liable for loss caused by wrong data or sanctions of outside platforms, by the member's own trading decisions, or by the member's PC or internet connection, unless the Company acted with intent or negligence.
2. Nothing in these terms reduces or removes the Company's liability under the law.

Article 11 (Questions and disputes)
1. Please send questions, complaints and objections through 1:1 chat. {{KAKAO}}
2. These terms are governed by the law of the Republic of Korea, and jurisdiction follows the Korean Civil Procedure Act.

Addenda
1. These terms take effect on {effective}.
2. {effective}: first version`;

/**
 * Needs more marks than the terms do: {representative}, {registration}, {officer}, {email},
 * {phone} and {address} occur only here. {{KAKAO}} follows a full sentence in section 7 but a
 * label in section 9, so what replaces it must read well in both. Some promises stand in both
 * texts and have to change together, such as the 30 days before signing up again, the age limit of
 * 14 and the 7 or 30 days of notice. Section 2 describes what the program keeps on the PC, so a
 * change to what is sent touches this text too.
 */
export const privacy = `Pelvane Privacy Policy

This is the privacy policy of {company} (representative {representative}, business registration number {registration}; the "Company"), which runs Pelvane. It states plainly which data stays on your PC only and which goes to the Company's server.

1. Data we collect and why
- Sign-up and login: email, password, name, phone number and record of consent. Used to identify members, prevent duplicate accounts and find a forgotten ID.
- Device and access: a random device number made by the program, time of access, IP address and program version. Used to keep each account to one device and to prevent misuse.
- Sourcing: addresses of the products you look up; prices, discounts, stock and text in images read from product pages; market prices; your fee and profit settings. Used to find model numbers and calculate net profit. Discounts may include things only you can see, such as member discounts or coupons.
- KREAM selling tools: model number, size, price and quantity of asks and stored products, and storage request history. Used to choose products to list and to calculate prices.
- Resale ERP and B2B analysis: your purchase and sales ledger (shop, order number, product, amount, payment method, tracking number, notes), tax type and the wholesale price lists you load. Used to keep your ledger and calculate profit.
- Phone link: requests sent from your phone and their results, and the screen images and typed text of live browsing. Used to connect your PC and phone.
- If you connect the official alert bot: your Telegram chat ID and the time of scheduled cash-receipt tasks. Used to tell you about a missed task.
- Problem reports: your report, attached images and diagnostics (program and operating system version, recent error messages). Used to find the cause and reply.

2. Data that is not sent to our server
- IDs and passwords for malls, KREAM and POIZON: stored on your PC with the operating system's encryption and used only to log in to that site.
- Login sessions (cookies) of malls and markets: on your PC only.
- Token and chat ID of the Telegram bot you made: stored encrypted on your PC; alerts go straight from your PC to Telegram.
- Hometax login and certificates: you enter them on the Hometax page yourself, and the program does not store them.
- Your Pelvane password, if you chose [Save password]: stored encrypted on your PC.
- KREAM sales history and cash-receipt files: stored on your PC. Only the sales needed for matching with your ledger are sent to the server.
- Text typed in live browsing on the phone passes through the server on its way to your PC. Please enter mall passwords on the PC.

3. How long we keep it
- Account and member records: until you close the account, then deleted at once.
- Hashes of email and phone number, to check the limit on signing up again: 30 days after closing the account
- Content and screens passed through the phone link: only while being delivered
- Access logs: 3 months (Protection of Communications Secrets Act)
- Contract and payment records 5 years, records of complaints and disputes 3 years (E-Commerce Act, where such records exist)

4. Sharing with third parties
- The Company does not sell members' personal data and gives it to third parties only with the member's consent or on a lawful request.
- Data needed for a task you start goes straight from your PC to the mall or market concerned, whose own policy applies there.
- Product prices, market prices and matches also serve other members' lookups, in a form that does not show who looked them up.

5. Processors and transfers abroad
- Google LLC (Firebase Authentication, USA): where this service authenticates members, email and password are sent over an encrypted connection at sign-up and login. Kept until the account is deleted.
- Telegram (abroad): chat ID and alert text of members who connect the official alert bot, sent over an encrypted connection. Kept until you delete the chat.
- If you do not want these transfers, do not sign up or do not connect the bot. Without the transfer needed for login, the Service cannot be used.

6. Deletion
- Data whose retention period has ended is erased so that it cannot be recovered.
- When you close the account, its work files on your own PC are deleted, too. Mall logins and other files remain. Uninstall the program and delete its user data folder to remove them all.

7. Your rights
- You can ask to see, correct or delete your personal data or to stop its processing. Ask by 1:1 chat or email and we will act within 10 days. {{KAKAO}}
- To withdraw consent, use [Delete account] in the program.
- We do not collect personal data of children under 14.

8. Security
- Traffic between the program and the server is encrypted.
- Passwords are stored in unreadable form, and phone numbers are hashed and encrypted.
- As few staff as possible handle personal data, and their access is logged.
- Emails and the tail ends of web addresses are removed from error messages on your PC before they are sent.

9. Privacy officer
- Officer: {officer}
- Contact: {email}, {phone}
- Address: {address}
- 1:1 chat: {{KAKAO}}
- For help from other bodies, contact the Privacy Infringement Report Center (118), the Personal Information Dispute Mediation Committee (1833-6972), the Supreme Prosecutors' Office (1301) or the National Police Agency (182).

10. Cookies and local storage
- The browser inside the program stores the cookies of malls and markets on your PC to keep you logged in there. Logging out on a site ends its login.
- Display settings such as language, text size and theme are also stored on your PC.
- If you connect the browser helper, it reads mall product pages open in Chrome and passes them to the program on the same PC. You can disconnect it at any time.
- The Company does not use cookies to track members or to target advertising.

11. Changes to this policy
- Changes are announced in the Service or by email at least 7 days before they take effect, or 30 days for important ones.
- Versions in other languages are translations for convenience. If the meaning differs, the Korean text prevails.
- This policy takes effect on {effective}.`;
