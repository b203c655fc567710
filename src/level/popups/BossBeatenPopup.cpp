/*
 * Words the popup shown after a beaten boss by the boss that the level's game mode stands for, and
 * has it ask to be closed 1.3 seconds after its intro.
 */
#include "level/popups/BossBeatenPopup.h"

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "foundation/texts/Localization.h"
#include "rules/bosses/Boss.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(BossBeatenPopup);

void BossBeatenPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_textPrompt", m_textPrompt);
}

void BossBeatenPopup::SetData(const ILevelData& levelData, int levelIndex, bool isInfinityMode,
                              bool isMinimapLevel) {
  // Infinity and minimap levels don't count as missions, whatever their index says. The result
  // helps BossOf to pick the boss.
  const bool isMission = !isInfinityMode && !isMinimapLevel && LevelMetaDatabase::IsMissionLevel(levelIndex);
  GameMode mode{};
  // ParseEnum has to come first because it fills mode. A mode that is unknown or has no boss gets
  // the general text.
  const bool isBoss = engine::ParseEnum(levelData.gameMode, mode) && IsBossGameMode(mode);
  SetLabel(m_textPrompt,
           Localization::GetText(isBoss ? engine::EnumName(BossOf(mode, isMission)) + "_Defeated"
                                        : "BOSS_BEATEN_DESCRIPTION"));
}

void BossBeatenPopup::OnIntroEnd() {
  ClosePopup::OnIntroEnd();
  StartRoutine(CloseSoon());
}

engine::Routine BossBeatenPopup::CloseSoon() {
  constexpr float kSecondsShown = 1.3f;
  co_await engine::Seconds(kSecondsShown);
  DispatchCloseEvent();
}

}  // namespace game
