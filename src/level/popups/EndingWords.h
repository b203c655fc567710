#pragma once

#include "ui/texts/UITextLocalizer.h"

namespace game {

// What a popup after an attempt that wasn't won says: who has chosen to stop hasn't failed.
struct EndingWords {
  engine::Ref<UITextLocalizer> title, again;

  void Choose(bool didQuit) const {
    if (title) title->SetId(didQuit ? "Quit_Title" : "Lose_Title");
    if (again) again->SetId(didQuit ? "Button_PlayAgain" : "Button_TryAgain");
  }
  void Fields(engine::Fields& f) {
    f("title", title);
    f("again", again);
  }
};

}  // namespace game
