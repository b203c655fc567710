#pragma once

#include <string>

#include "engine/objects/Component.h"

namespace game {

// On a button: a click opens this popup over what is open, and the popup's own ways out close it. For popups
// that need nothing from who opens them.
//
//   "template": "UI/PrimaryButton", "PopupOpener": { "popup": "HelloPopup" }
class PopupOpener : public engine::Component {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  void Open();

  std::string popup;
};

}  // namespace game
