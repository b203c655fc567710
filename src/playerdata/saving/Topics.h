#pragma once

#include <string>

#include "playerdata/record/VuvavedPlayerData.h"

// What can neither be added up nor compared: how things are arranged, and what is under way. Of two records
// it comes whole, a topic at a time, from the device that has changed it since its last sync; from this one,
// if both have. To know that, a device keeps a fingerprint of each topic, in its DeviceNotes.
//
// The progress in a challenge adds up. It is listed all the same, since it tells who has played it.
namespace game::Topics {

using Fingerprints = DeviceNotes::Fingerprints;

// Where things stand, and characters live: two villages are joined, and arranged like one of them.
inline const std::string kVillage = "village";
inline const std::string kEventMap = "event map";
// If both have changed them, what was given adds up.
inline const std::string kLives = "lives";

// All others, each with its members.
void ForEach(auto visit) {
  using P = VuvavedPlayerData;
  visit(kLives, &P::hearts, &P::extraHearts, &P::heartReplenishStartTime, &P::unlimitedHeartsStartTime,
        &P::unlimitedHeartsEndTime);
  visit("quests", &P::currentQuestStatusList, &P::encounteredQuests, &P::lastQuestChangeTime,
        &P::lastQuestRefreshTime);
  visit("wishes", &P::wumpleDecorRequests);
  visit("collection", &P::activeWumpleCollectionMissions);
  visit("costumes", &P::npcSelectedCostumes);
  visit("offers", &P::activeSpecialSales, &P::temporalSpecialSales);
  visit("repair", &P::backupData, &P::wasBackupDataApplied);
  visit("place", &P::CurrentCollectionLocationId);
  visit("friends' lives", &P::recentHeartsRecieved);
  // What the village has yet to give or, of the last win's berries, to show; 0 once it has.
  visit("promised rewards", &P::wumpleberryReward, &P::adWumpleberryReward, &P::adCoinReward,
        &P::pendingOfferwallRewards);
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

Fingerprints FingerprintsOf(const VuvavedPlayerData& record);

}  // namespace game::Topics
