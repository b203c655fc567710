#pragma once

#include "engine/base/Event.h"
#include "ui/popups/AnimatorPopup.h"

namespace engine {
class Text;
}

namespace game {

// After every test play from the editor: how this one went, and all of them.
class WinProgressPopup : public AnimatorPopup {
 public:
  static constexpr const char* kKey = "WinProgressPopup";

  // The designer has seen enough.
  engine::Event<> NextEvent;

  void RetryLevel();
  void ResetStats();
  // Writes them into a table beside the level's file.
  void ExportStats();
  void RefreshScreen();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnIntroStart() override;
  void OnBackButton() override { Next(); }

 private:
  void Next();

  engine::Ref<engine::Text> globalStatsText, gameStatsText, exportText_;
};

}  // namespace game
