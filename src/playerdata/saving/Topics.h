#pragma once

#include <string>

#include "engine/base/OrderedMap.h"
#include "playerdata/record/VuvavedPlayerData.h"

// What can neither be added up nor compared: how things are arranged, and what is under way. Of two records
// it comes whole, a topic at a time, from the device that has changed it since its last sync; from this one,
// if both have. To know that, a device keeps a print of each topic.
//
// The progress in an event says only who has played it: the books add it up.
namespace game::Topics {

using Prints = engine::OrderedMap<std::string, std::string>;

// These three have rules of their own in the merge.
inline const std::string kVillage = "village";  // Where decorations stand.
inline const std::string kHomes = "homes";      // Where characters live.
inline const std::string kLives = "lives";
inline const std::string kQuests = "quests";
inline const std::string kWishes = "wishes";
inline const std::string kEventMap = "event map";
inline const std::string kSeasonalEvent = "seasonal event";

// All others, each with its members.
void ForEach(auto visit) {
  using P = VuvavedPlayerData;
  visit(kQuests, &P::currentQuestStatusList, &P::encounteredQuests, &P::lastQuestChangeTime,
        &P::lastQuestRefreshTime);
  visit(kWishes, &P::wumpleDecorRequests);
  visit("collection", &P::activeWumpleCollectionMissions);
  visit("costumes", &P::npcSelectedCostumes);
  visit("place", &P::CurrentCollectionLocationId);
  // Whoever has given them has set them to 0.
  visit("promised rewards", &P::wumpleberryReward, &P::adWumpleberryReward, &P::adCoinReward,
        &P::pendingOfferwallRewards);
  visit(kSeasonalEvent, &P::activeSeasonalEventId, &P::activeSeasonalEventCohort,
        &P::activeSeasonalEventCohortName, &P::activeSeasonalEventProgress,
        &P::activeSeasonalEventSeenProgress, &P::activeSeasonalEventPlayerHasSeen,
        &P::activeSeasonalEventPaidToWin, &P::activeSeasonalEventPlayerStartTime);
  visit(kEventMap, &P::activeMinimapEventId, &P::activeMinimapEventProgress,
        &P::activeMinimapEventLastLevelOutcome, &P::activeMinimapLastLevelOutcomeDate,
        &P::activeMinimapEventStartTime, &P::activeMinimapEventFTUEPopupShown,
        &P::activeMinimapEventIntroAnimShown, &P::activeMinimapEventTimeOutPopupShown,
        &P::activeMinimapEventRewardsGiven);
  visit("challenge", &P::activeChallengeId, &P::challengeProgress, &P::challengeRewardCollected,
        &P::brunkosChallengeLog);
  visit("area challenge", &P::activeAreaChallengeId, &P::areaChallengeProgress,
        &P::areaChallengeRewardCollected, &P::areaChallengeLog);
  visit("streak", &P::currentStreakEventId, &P::currentStreakProgress, &P::userViewedStreakProgress);
  visit("endless", &P::currentInfinityLevelInfo, &P::allLevelsCompletedPopupShown);
}

Prints PrintsOf(const VuvavedPlayerData& record);

}  // namespace game::Topics
