#pragma once

#include <functional>
#include <string>

namespace game {

struct EditProfilePopupRequest {
  std::string playerName;
  bool fromTitleScreen = false;
  std::function<void()> OnYesAction;
  std::function<void()> OnNoAction;
};

// Opens the popups of the social screens.
class PopupViewer {
 public:
  // While the game has no such editor, nothing is changed: the answer is no.
  static void ShowEditProfilePopup(const EditProfilePopupRequest& request) {
    if (request.OnNoAction) request.OnNoAction();
  }
};

}  // namespace game
