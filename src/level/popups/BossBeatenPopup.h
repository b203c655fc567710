#pragma once

#include "ui/popups/ClosePopup.h"

namespace engine {
class Text;
}

namespace game {

struct FlatLevelData;
using ILevelData = FlatLevelData;

// Tells, after a boss level, who was beaten.
class BossBeatenPopup : public ClosePopup {
 public:
  void SetData(const ILevelData& levelData, int levelIndex, bool isInfinityMode, bool isMinimapLevel);

  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<engine::Text> m_textPrompt;
};

}  // namespace game
