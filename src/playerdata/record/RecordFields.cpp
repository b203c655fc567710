// The keys under which a record is stored, on the device and in the cloud. None of them may ever change.

#include "content/records/SpecialSaleData.h"
#include "engine/base/Fields.h"
#include "engine/device/Device.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

// Written with every record, for it tells the layouts apart; what was stored of it is of no interest.
struct AppVersion {
} appVersion;

}  // namespace
}  // namespace game

// Must stand before VuvavedPlayerData::Fields, which visits appVersion and would otherwise use the
// general template. Read drops the stored value, so a record that one version wrote and another
// writes again carries the number of the last writer. The struct has no data, and one instance
// serves all records.
template <>
struct engine::FieldType<game::AppVersion> {
  static void Read(game::AppVersion&, const Json&, FieldReader&) {}
  static Json Write(game::AppVersion) { return Device::Instance().version; }
};

// What is no offer is left out, so that nobody meets a null.
void engine::FieldType<game::VuvavedPlayerData::Offers>::Read(game::VuvavedPlayerData::Offers& offers,
                                                              const Json& from, FieldReader& reader) {
  // A null passes and ends as an empty list. Anything else that is no list is reported, and the
  // offers stay as they were, for the return comes before the clear.
  if (!from.IsArray() && !from.IsNull()) return reader.Problem("is no list");
  offers.clear();
  // Each object becomes a new offer; from a list of an object, a null and a number, one offer
  // remains.
  for (const Json& offer : from.Elements())
    if (offer.IsObject())
      ReadFields(*offers.emplace_back(std::make_shared<game::SpecialSaleData>()), offer, reader);
}

engine::Json engine::FieldType<game::VuvavedPlayerData::Offers>::Write(
    const game::VuvavedPlayerData::Offers& offers) {
  // Begun as an array, so that having no offers is written as an empty list. Each pointer below is
  // followed without a test: no null may get into the list. Read makes none, and AddSpecialSale
  // turns them away.
  Json list = Json::MakeArray();
  for (const auto& offer : offers) list.Add(WriteFields(*offer));
  return list;
}

namespace game {

// One list serves reading and writing, so a key and its member are paired in a single place. A new
// member needs a key that no other line of this function has; the nested records have key sets of
// their own and may use the same letters again.
void VuvavedPlayerData::Fields(engine::Fields& f) {
  f("version", appVersion);
  // These six are stored under the full names of their members, unlike most that follow.
  f("highestLevelCompletedIndex", highestLevelCompletedIndex);
  f("hearts", hearts);
  f("extraHearts", extraHearts);
  f("heartReplenishStartTime", heartReplenishStartTime);
  f("unlimitedHeartsStartTime", unlimitedHeartsStartTime);
  f("unlimitedHeartsEndTime", unlimitedHeartsEndTime);

  f("playerId", playerId);
  f("oldPlayerId", oldPlayerId);
  f("firebaseId", firebaseId);
  f("facebookId", facebookId);
  f("appleId", appleId);
  f("sIds", swrveIds);
  f("pL", playerLanguage);
  f("tOI", timeOfInstall);
  f("iT", isTester);
  f("eFbI", earnedFacebookIncent);
  f("eFbLI", earnedFacebookLikeIncent);
  f("bD", backupData);
  f("bDA", wasBackupDataApplied);
  f("dC", device);

  f("lLC", lastLevelCompleted);
  f("cLA", currentLevelAttempts);
  f("lS", levelScores);
  f("hS", highScore);
  f("uFSC", usedFreebeeSecondChance);
  f("aLCPS", allLevelsCompletedPopupShown);

  f("cT", coinTransactions);
  f("wBT", wumpleBerryTransactions);
  f("wCS", wumpleberryCoinConverted);
  f("bI", boosterInventory);
  f("bB", book);
  f("bIU", boosterInventoryUpdatedOn);
  f("tBU", totalBoostersUsed);
  f("dBCG", discontinuedBoostersCreditGiven);
  f("rHR", recentHeartsRecieved);
  f("wbWR", wumpleberryReward);
  f("adWR", adWumpleberryReward);
  f("adCR", adCoinReward);
  f("pOR", pendingOfferwallRewards);

  f("iapPH", iapPurchaseHistory);
  // The active and the temporal list store whole offers, by way of the Offers type above. Of what
  // was bought only the offer ids are kept, which is enough to keep an offer from coming back.
  f("aSS", activeSpecialSales);
  f("tSS", temporalSpecialSales);
  f("bSS", boughtSpecialSales);
  f("nLIdFS", NewLocationIdForSale);
  f("nLSET", NewLocationSaleEndTime);

  f("pP", placematPositions);
  f("uNPC", unlockedNPCs);
  f("owCos", ownedCostumes);
  f("slCos", npcSelectedCostumes);
  f("cCLId", CurrentCollectionLocationId);
  f("uCL", UnlockedCollectionLocations);
  f("rDL", RewardedDecorationLocations);
  // One letter longer than the "pL" of the player's language, which would otherwise be the same
  // key.
  f("pLo", playerLocations);
  f("wBLCT", wumpleBerriesLastCollectedTime);
  f("wLRT", wumpleLastRequestTime);
  f("wDR", wumpleDecorRequests);
  f("wmA", activeWumpleCollectionMissions);
  f("wmC", wumpleCollectionMissionsCompleted);

  f("aWI", vuvavedSeenInventory);
  f("dSI", decorationsSeenInventory);
  f("lSI", locationsSeenInventory);
  f("lSFTI", locationsSeenFirstTimeInventory);

  f("cMId", currentMissionId);
  f("lILCMR", levelIndexOfLastCollectedMissionReward);
  f("mP", missionProgress);
  f("cQSL", currentQuestStatusList);
  f("eQ", encounteredQuests);
  f("lQRT", lastQuestRefreshTime);
  f("lQCT", lastQuestChangeTime);
  f("dGLTA", dailyGiftLastTimeAwarded);
  f("dGS", dailyGiftStreak);

  f("cF", completedFtues);
  f("hSQF", hasSeenQuestFtue);
  f("sFSC", seenFTUESecondChance);
  f("sFPS", shopFTUEPopupShown);
  f("cSFPS", coinShopFTUEPopupShown);
  f("cLFPS", completeLocationFTUEPopupShown);
  f("cAFPS", completeAreaFTUEPopupShown);
  f("wFS", wumpleberryFTUEShown);
  f("wDFS", wumpleberryDecorationsFTUEShown);
  f("wRFS", wumpleRequestFTUEShown);
  f("pSFS", placementStorageFTUEShown);
  f("rAFS", rewardedAdsFTUEShown);
  f("cFS", carouselFTUEShown);
  f("hDFS", hardDifficultyFTUEShown);

  f("rvVT", rvViewsToday);
  f("rvLVT", rvLastViewTime);
  f("rvVTDB", rvViewsTodayDoubleBerries);
  f("rvLVTDB", rvLastViewTimeDoubleBerries);
  f("rvCV", rvCollectionViews);
  f("rvLVTC\t", rvLastViewTimeCollection);  // With the tab, as every save has it.
  f("rvFB", rvInGameBoosterViews);
  f("rvLVIGB", rvLastViewInGameBooster);
  f("iVT", interstitialViewsToday);
  f("iPSV", interstitialPlaysSinceView);
  f("iLVT", interstitialLastViewTime);
  f("iGPS", interstitialGracePeriodStartDate);
  f("iGPE", interstitialGracePeriodEndDate);
  f("hOIFTA", hasOptedInForTargetedAds);
  f("adFPA", adFreePointsAccumulated);

  f("uIM", UnlockedInfinityMode);
  f("hILC", highestInfinityLevelCompleted);
  f("cILI", currentInfinityLevelInfo);
  f("iLP", infinityLevelsPlayed);
  f("aCId", activeChallengeId);
  f("cP", challengeProgress);
  f("cRC", challengeRewardCollected);
  f("cCA", challengeCrownsAcquired);
  f("bCL", brunkosChallengeLog);

  // The area challenge repeats the fields of the plain one with an "a" in front: "aaCId" beside
  // "aCId", "acP" beside "cP", "acRC" beside "cRC", "acCA" beside "cCA". The logs break the
  // pattern: "aCL" is the area's, "bCL" the other.
  f("aaCId", activeAreaChallengeId);
  f("acP", areaChallengeProgress);
  f("acRC", areaChallengeRewardCollected);
  f("acCA", areaChallengeCrownsAcquired);
  f("aCL", areaChallengeLog);

  // Holds more than event ids: MarkPaid, MarkTold and MarkMissed put their marks here too, so they
  // are stored and travel with the record under this key.
  f("sEP", seasonalEventsPlayed);
  f("aSE", activeSeasonalEventId);
  f("aSEC", activeSeasonalEventCohort);
  f("aSECN", activeSeasonalEventCohortName);
  // The next keys are easily confused. In "aSEP" and "aSESP" the last letter is the progress, in
  // "aSEPHS" and "aSEPST" the P is the player, and in "aSEPTW" it is paid.
  f("aSEP", activeSeasonalEventProgress);
  f("aSESP", activeSeasonalEventSeenProgress);
  f("aSEPHS", activeSeasonalEventPlayerHasSeen);
  f("aSEPTW", activeSeasonalEventPaidToWin);
  f("aSEPST", activeSeasonalEventPlayerStartTime);

  f("aMEId", activeMinimapEventId);
  f("aMEP", activeMinimapEventProgress);
  f("aMEFPS", activeMinimapEventFTUEPopupShown);
  f("aMETOPS", activeMinimapEventTimeOutPopupShown);
  f("aMEST", activeMinimapEventStartTime);
  f("aMELLO", activeMinimapEventLastLevelOutcome);
  // Without the E of its neighbours, as the member's name is without "Event".
  f("aMLLOD", activeMinimapLastLevelOutcomeDate);
  f("aMEIAS", activeMinimapEventIntroAnimShown);
  f("aMERG", activeMinimapEventRewardsGiven);
  f("mEP", minimapEventsPlayed);

  f("cUHE", currentUnlimitedHeartsEvent);
  f("uHETS", unlimitedHeartsEventTimeStamp);
  f("cSEId", currentStreakEventId);
  f("cSP", currentStreakProgress);
  f("uVSP", userViewedStreakProgress);
  f("lTCE", lastTimeChooseOneEventPlayer);
  f("rtCE", retryTimesChooseOneEvent);
}

// The id has a capital D here, while QuestCountPair and DeviceNotes write "id".
void PlayerRequestLocationData::Fields(engine::Fields& f) {
  f("iD", locationId);
  f("iR", isRequested);
  f("lTr", lastTimeRequested);
  f("xWC", extraWumpleCollected);
  f("mWC", mainWumpleCollected);
}

void QuestCountPair::Fields(engine::Fields& f) {
  f("id", id);
  f("c", count);
}

void LevelScore::Fields(engine::Fields& f) {
  f("s", score);
}

void IapPurchaseInfo::Fields(engine::Fields& f) {
  f("d", date);
  f("s", sku);
  f("p", price);
  f("rA", rewardAmount);
  f("t", transactionId);
}

void WumpleDecorRequest::Fields(engine::Fields& f) {
  f("rLId", requestorLocationId);
  f("rDId", requestedDecorId);
  f("iF", isFulfilled);
}

void BackupData::Fields(engine::Fields& f) {
  f("hLI", highLevelIndex);
  f("npcs", unlockedNpcs);
  f("placematData", placematData);
}

// One-letter keys mean something only within their own record: "s" is the seal here, the server in
// WonPoints, the score in LevelScore and the sku in IapPurchaseInfo.
void DeviceNotes::Fields(engine::Fields& f) {
  f("id", id);
  f("s", seal);
  f("t", topics);
  f("sv", server);
  f("w", weeklyPoints);
}

void WonPoints::Fields(engine::Fields& f) {
  f("r", receipt);
  f("s", server);
  f("p", points);
  f("c", counted);
  f("w", week);
}

// The two keys look alike: "npcC" is who wears it, "cnpC" what is worn.
void NpcCostumes::Fields(engine::Fields& f) {
  f("npcC", wumpleId);
  f("cnpC", selectedCostumeId);
}

}  // namespace game
