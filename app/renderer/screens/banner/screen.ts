/** The banner of the home page, and where administrators change it. */
import type { Screen } from '../../frame/screen.ts';
import { $, api } from '../../frame/state.ts';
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
    api.onAuth(({ loggedIn }) => {
      if (!loggedIn) forgetAds();
    });
  },
};
