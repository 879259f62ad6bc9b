/** The banner of the home page, and where administrators change it. */
import type { Screen } from '../../frame/screen.ts';
import { $, atLogout } from '../../frame/state.ts';
import { bindDesigner } from './designer.ts';
import { adsEditOpen, bindEditor } from './editor.ts';
import { bindBanner, forgetAds } from './rotation.ts';
import { onPress } from './slides.ts';

export const banner: Screen = {
  bind() {
    bindBanner();
    bindEditor();
    bindDesigner();
    onPress($('adsEdit'), adsEditOpen);
    atLogout(forgetAds);
  },
};
