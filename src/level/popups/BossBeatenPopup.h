#pragma once

#include "ui/popups/ClosePopup.h"

namespace engine {
class Text;
}

namespace game {

struct FlatLevelData;
using ILevelData = FlatLevelData;

// A short cheer after a boss level. It asks to be closed by itself.
class BossBeatenPopup : public ClosePopup {
 public:
  void SetData(const ILevelData& levelData, int levelIndex, bool isInfinityMode, bool isMinimapLevel);

  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroEnd() override;

 private:
  engine::Routine CloseSoon();

  engine::Ref<engine::Text> m_textPrompt;
};

}  // namespace game
