/*
 * Extends an animated popup with a default picture and text that can be put in place on request.
 */
#include "ui/menus/LoadingPopup.h"

#include "engine/canvas/ImageView.h"

namespace game {

ENGINE_COMPONENT(LoadingPopup);

void LoadingPopup::Fields(engine::Fields& f) {
  AnimatorPopup::Fields(f);
  f("m_backgroundImage", m_backgroundImage);
  f("m_defaultScreen", m_defaultScreen);
  f("m_defaultText", m_defaultText);
}

void LoadingPopup::SetAsDefaultScreen() {
  // Without a default sprite the image keeps what it shows; the text is switched on regardless.
  if (m_backgroundImage && m_defaultScreen) m_backgroundImage->SetSprite(m_defaultScreen);
  if (m_defaultText) m_defaultText->SetActive(true);
}

}  // namespace game
