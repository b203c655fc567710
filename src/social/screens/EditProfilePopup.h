#pragma once

#include "social/screens/PopupViewer.h"
#include "ui/popups/ClosePopup.h"

namespace game {

// The editor of the player's name and picture. It has no template yet.
class EditProfilePopup : public ClosePopup {
 public:
  void Setup(const EditProfilePopupRequest&) {}
};

}  // namespace game
