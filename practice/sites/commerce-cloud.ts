/** What Puma and Crocs have from the platform that they share. */
export const LOGIN_FORM = {
  user: 'name="loginEmail" placeholder="이메일"',
  password: 'name="loginPassword" placeholder="비밀번호"',
  back: 'rurl',
};

/** A model number names a style and its colour; pages are for styles. */
export const styleAndColour = (model: string) => {
  const [style = '', colour = ''] = model.split('-');
  return { style, colour };
};
