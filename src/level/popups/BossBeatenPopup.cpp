#include "level/popups/BossBeatenPopup.h"

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "engine/animation/SkeletonRenderer.h"
#include "foundation/texts/Localization.h"
#include "rules/bosses/Boss.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(BossBeatenPopup);

void BossBeatenPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_textPrompt", m_textPrompt);
  f("boss", boss_);
  f("captive", captive_);
  f("neighbour", neighbour_);
}

void BossBeatenPopup::SetData(const ILevelData& levelData, int levelIndex, bool isInfinityMode,
                              bool isMinimapLevel) {
  const bool isMission = !isInfinityMode && !isMinimapLevel && LevelMetaDatabase::IsMissionLevel(levelIndex);
  GameMode mode{};
  const bool isBoss = engine::ParseEnum(levelData.gameMode, mode) && IsBossGameMode(mode);
  const std::string boss = engine::EnumName(BossOf(mode, isMission));
  SetLabel(m_textPrompt, Localization::GetText(isBoss ? boss + "_Defeated" : "BOSS_BEATEN_DESCRIPTION"));
  boss_->SetData(engine::Load<engine::SkeletonData>("BossAnims/" + boss + "/" + boss));
  SetShown(captive_, isMission);
  SetShown(neighbour_, !isMission);
}

}  // namespace game
