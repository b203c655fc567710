#pragma once

#include "ui/popups/ClosePopup.h"

namespace engine {
class SkeletonRenderer;
class Text;
}

namespace game {

struct FlatLevelData;
using ILevelData = FlatLevelData;

// Shows, after a boss level, who was beaten and who is free; or a neighbour who is glad.
class BossBeatenPopup : public ClosePopup {
 public:
  void SetData(const ILevelData& levelData, int levelIndex, bool isInfinityMode, bool isMinimapLevel);

  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<engine::Text> m_textPrompt;
  engine::Ref<engine::SkeletonRenderer> boss_;
  engine::Ref<engine::GameObject> captive_, neighbour_;
};

}  // namespace game
