/*
 * Adds a second way to win to the framework's shooter: clearing the board of the bubbles that
 * count. Loading notes from the level's mode whether something has to be collected, and IsGameWon
 * consults that note once the base class has said no.
 */
#include "rules/VuvavedBubbleShooter.h"

#include <algorithm>

#include "BubbleShooterFramework/BoardSnapshot.h"
#include "BubbleShooterFramework/BubbleLauncher.h"
#include "BubbleShooterFramework/BubbleQueueLowWarning.h"
#include "level/FlatLevelData.h"
#include "rules/GameMode.h"

namespace game {

using shooter::BubbleType;

ENGINE_COMPONENT(VuvavedBubbleShooter);

namespace {

// Types not listed, new ones included, do not stand in the way of a win.
bool HasToGo(const shooter::IBubble* bubble) {
  switch (static_cast<BubbleType>(bubble->GetBubbleType())) {
    case BubbleType::NormalColored:
    case BubbleType::CoverBubble:
    case BubbleType::IceBubble:
    case BubbleType::ButterflyBubble:
    case BubbleType::GhostBubble:
    case BubbleType::DoubleColorBubble:
    case BubbleType::FloatingFlower:
    case BubbleType::DuplicatorBubble:
      return true;
    default:
      return false;
  }
}

}  // namespace

void VuvavedBubbleShooter::Initialize() {
  PlaymakerBubbleShooter::Initialize();
  if (auto* warning = GetBubbleLauncher()->Object().GetInChildren<shooter::BubbleQueueLowWarning>())
    warning->BindTo(this);
}

void VuvavedBubbleShooter::Load(const ILevelData& levelData, int levelIndex, bool testing) {
  // Comes first, so that the flag already fits this level while the base class loads it.
  LoadRules(levelData);
  PlaymakerBubbleShooter::Load(levelData, levelIndex, testing);
}

void VuvavedBubbleShooter::LoadRules(const ILevelData& levelData) {
  isCollectionLevel_ = levelData.gameMode == engine::EnumName(GameMode::RescueWumple) ||
                       levelData.gameMode == engine::EnumName(GameMode::BossWithNpc);
}

bool VuvavedBubbleShooter::IsGameWon() const {
  if (PlaymakerBubbleShooter::IsGameWon()) return true;
  // An empty board also passes, as none_of holds for an empty range.
  return !isCollectionLevel_ && std::ranges::none_of(shooter::BoardSnapshot(*Board), HasToGo);
}

}  // namespace game
