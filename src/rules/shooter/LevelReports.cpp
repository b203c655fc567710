/*
 * Passes what happens in a level on to quests, running events and statistics. Pops are gathered by
 * quest type in pops_ and go out together in PublishPops, while other deeds are published at once.
 * JoinLiveEvents has to come first, as it fills the event states that TellRunningEvents hands to
 * each lambda. LevelWon tells them of the win and then gives them back to their managers to be
 * saved.
 */
#include "rules/shooter/LevelReports.h"

#include <utility>

#include "BubbleShooterFramework/bubbles/IBubble.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "account/players/PfUserDataClass.h"
#include "content/records/QuestEventBus.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "services/analytics/UserLevelStats.h"

namespace game {
namespace {

using shooter::BaseGameInitializer;
using shooter::BubbleColorMask;
using shooter::BubbleType;

// Quests go by the colours as they are drawn: teal is their yellow, and orange has no quest.
constexpr std::pair<BubbleColorMask, QuestType> kColorQuests[] = {
    {BubbleColorMask::red, QuestType::popRedBubble},
    {BubbleColorMask::blue, QuestType::popBlueBubble},
    {BubbleColorMask::green, QuestType::popGreenBubble},
    {BubbleColorMask::teal, QuestType::popYellowBubble},
    {BubbleColorMask::purple, QuestType::popPurpleBubble}};

constexpr std::pair<BoosterType, QuestType> kBoosterQuests[] = {
    {BoosterType::RainbowBubble, QuestType::useRainbowBubble},
    {BoosterType::VerticalZap, QuestType::useVerticalClear},
    {BoosterType::HorizontalZap, QuestType::useHorizontalZap},
    {BoosterType::ColorClear, QuestType::usePaintBucket}};

}  // namespace

void LevelReports::TellQuests(QuestType deed, int count) {
  if (!BaseGameInitializer::isTestGame()) QuestEventBus::Publish(deed, count);
}

void LevelReports::JoinLiveEvents() {
  challengeData_ = ChallengeManager::GetCurrentChallengeState();
  areaChallengeData_ = AreaChallengeManager::GetCurrentChallengeState();
  // Cleared first, so that an event that has ended since the last level isn't told of this one.
  activeSeasonalEventData_.reset();
  if (SeasonalEventManager::HasCurrentEvent() && SeasonalEventManager::seasonalEventInProgress())
    activeSeasonalEventData_ = SeasonalEventManager::GetCurrentSeasonalEventState();
}

template <class Tell>
void LevelReports::TellRunningEvents(Tell tell) {
  if (BaseGameInitializer::isMinimapGame() || BaseGameInitializer::isTestGame()) return;
  // The challenges are asked again at each call, since one may end in mid-level. The seasonal
  // event was asked on joining, and LevelWon drops it once it is gone.
  if (challengeData_ && ChallengeManager::challengeIsInProgress()) tell(*challengeData_);
  if (areaChallengeData_ && AreaChallengeManager::challengeIsInProgress()) tell(*areaChallengeData_);
  if (activeSeasonalEventData_) tell(*activeSeasonalEventData_);
}

void LevelReports::BubbleShot(const shooter::IBubble& shot) {
  ++*UserLevelStats::bubblesUsed;
  const BoosterType shotBooster = VuvavedBubbleShooter::BoosterOf(shot);
  for (const auto& [booster, quest] : kBoosterQuests)
    if (shotBooster == booster) TellQuests(quest);
}

void LevelReports::BubbleRemoved(const shooter::IBubble& bubble) {
  // Comes before the colour check, so the events also hear of bubbles that have no single colour.
  TellRunningEvents([&](auto& event) { event.BubblePopped(bubble); });
  if (bubble.GetBubbleType() == BubbleType::ItemBubble) {
    ++pops_[QuestType::collectItem];
    ++*UserLevelStats::collectedItems;
  }
  const BubbleColorMask mask = bubble.GetBubbleColorMask();
  // An item has been counted by now, whatever its mask. A red bubble adds one to popAnyBubble and
  // one to popRedBubble; a single colour missing from the table adds only the first.
  if (!IsSingleColor(mask)) return;
  ++pops_[QuestType::popAnyBubble];
  ++*UserLevelStats::bubblesRemoved;
  for (const auto& [color, quest] : kColorQuests)
    if (mask == color) ++pops_[quest];
}

void LevelReports::SuperActivated(const std::string& superType) {
  TellRunningEvents([&](auto& event) { event.SuperActivated(superType); });
  ++*UserLevelStats::superUsedAmount;
}

void LevelReports::LevelWon(const std::string& superType, int weeklyScore) {
  if (BaseGameInitializer::isMinimapGame() || BaseGameInitializer::isTestGame()) return;
  PfUserDataClass::AddWeeklyPoints(weeklyScore);

  // Must precede the telling and the saving, so that an event that is over gets neither.
  if (!SeasonalEventManager::HasCurrentEvent()) activeSeasonalEventData_.reset();
  TellRunningEvents([&](auto& event) { event.WinLevel(superType); });
  // A challenge that has ended meanwhile keeps what the level gave it until then.
  if (challengeData_) ChallengeManager::SaveChallengeProgress(*challengeData_);
  if (areaChallengeData_) AreaChallengeManager::SaveChallengeProgress(*areaChallengeData_);
  if (activeSeasonalEventData_)
    SeasonalEventManager::SetNewSeasonalEventData(*activeSeasonalEventData_, true);
}

int LevelReports::Pops(QuestType kind) const {
  // A lookup with [] would add a zero entry, which PublishPops would then publish.
  const auto found = pops_.find(kind);
  return found == pops_.end() ? 0 : found->second;
}

void LevelReports::PublishPops() {
  // The map is emptied before the first quest is told, so no pop is published twice and Pops
  // starts again at 0.
  for (const auto& [quest, count] : std::exchange(pops_, {})) TellQuests(quest, count);
}

void LevelReports::PublishWin(GameMode mode) {
  PublishPops();
  TellQuests(QuestType::beatLevel);
  if (IsBossGameMode(mode)) TellQuests(QuestType::beatBossLevel);
}

}  // namespace game
