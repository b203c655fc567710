#include "account/players/PfUserDataClass.h"
#include "engine/objects/Methods.h"
#include "social/cards/PopupViewer.h"

namespace game {

// Lets a button of any screen open the editor of the player's own profile:
//
//   "EditProfileButton": {}, "Button": { "click": "EditProfileButton.Open" }
class EditProfileButton : public engine::Component {
 public:
  void Open() { PopupViewer::ShowEditProfilePopup({.playerName = *PfUserDataClass::PlayerName}); }

  void Methods(engine::Methods& m) override {
    Component::Methods(m);
    m("Open", &EditProfileButton::Open);
  }
};
ENGINE_COMPONENT(EditProfileButton);

}  // namespace game
