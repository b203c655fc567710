#pragma once

#include "ui/popups/ExtraClosePopup.h"

namespace game {

class UITextLocalizer;

// Asks for room on the device, and tells what is lost for want of it: what the player does or, while all that
// is saved, only a download.
class SavingFailedPopup : public ExtraClosePopup {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroStart() override;

 private:
  engine::Ref<UITextLocalizer> title_, words_;
};

}  // namespace game
