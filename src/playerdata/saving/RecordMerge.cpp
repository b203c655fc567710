#include "playerdata/saving/RecordMerge.h"

#include <algorithm>

#include "foundation/collections/ListExtensions.h"
#include "foundation/texts/Localization.h"
#include "playerdata/lives/UnlimitedLives.h"
#include "playerdata/record/Books.h"
#include "playerdata/record/EventEnds.h"
#include "playerdata/saving/MergeRules.h"
#include "playerdata/saving/VillageMerge.h"

namespace game {
namespace {

// A list of the members, by the subjects of the record.
class Merger : MergeRules {
 public:
  Merger(const P& local, const P& remote) : MergeRules(local, remote) {}

  P Run() && {
    Player();
    Levels();
    Goods();
    Store();
    Village();
    Tutorials();
    Ads();
    Events();
    // Overrules their topic, which Events takes over, and reads the book that Goods has joined.
    if (HaveBothChanged(Topics::kLives)) Lives();
    // The numbers of boosters, of points and of progress in events, as the joined book has them.
    ReadBook(merged_);
    return std::move(merged_);
  }

 private:
  void Player() {
    for (auto id : {&P::firebaseId, &P::facebookId, &P::appleId})
      From((local_.*id).empty() ? remote_ : local_, id);
    Either(&P::isTester, &P::earnedFacebookIncent, &P::earnedFacebookLikeIncent);
    Union(&P::swrveIds);
    merged_.timeOfInstall = std::min(local_.timeOfInstall, remote_.timeOfInstall);
    merged_.playerLanguage = Localization::GetLanguage();
  }

  void Levels() {
    Max(&P::lastLevelCompleted, &P::highScore, &P::levelIndexOfLastCollectedMissionReward);
    Either(&P::usedFreebeeSecondChance);
    Later(&P::highestLevelCompletedIndex, &P::currentLevelAttempts, &P::currentMissionId,
          &P::missionProgress);
    From(local_, &P::levelScores);
    for (const auto& [level, best] : remote_.levelScores) {
      int& score = merged_.levelScores.try_emplace(level, best).first->second.score;
      score = std::max(score, best.score);
    }
  }

  void Goods() {
    for (auto ledger : {&P::coinTransactions, &P::wumpleBerryTransactions, &P::book}) {
      From(local_, ledger);
      JoinBooks(merged_.*ledger, remote_.*ledger);
    }
    Max(&P::boosterInventoryUpdatedOn, &P::totalBoostersUsed);
    Either(&P::discontinuedBoostersCreditGiven, &P::wumpleberryCoinConverted);
  }

  // Those of the side whose timer started last. Lives can be bought, so what only the other was given comes
  // on top, as far as it still has it: 1 here and 5 bought there are 6.
  void Lives() {
    const P& side = Later(&P::heartReplenishStartTime, &P::hearts, &P::extraHearts);
    const P& other = OtherThan(side);
    const int leftThere = other.hearts + other.extraHearts;
    AddLives(merged_, std::min(GivenOnlyToOther(kGivenLives, side), leftThere));

    const P& longer = Later(&P::unlimitedHeartsEndTime, &P::unlimitedHeartsStartTime);
    const auto givenThere = engine::TimeSpan::FromMinutes(GivenOnlyToOther(kGivenMinutes, longer));
    const auto more = std::min(givenThere, UnlimitedLeft(OtherThan(longer)));
    if (more > engine::TimeSpan()) SetUnlimitedLeft(merged_, UnlimitedLeft(merged_) + more);
  }
  // The joined book has what both were given.
  int GivenOnlyToOther(const std::string& what, const P& side) const {
    return SumOf(merged_.book, what) - SumOf(side.book, what);
  }

  void Store() {
    Union(&P::boughtSpecialSales);
    UnionById(&P::iapPurchaseHistory, &IapPurchaseInfo::transactionId, [](auto&, auto&) {});
    Later(&P::NewLocationSaleEndTime, &P::NewLocationIdForSale);
  }

  void Village() {
    Union(&P::UnlockedCollectionLocations, &P::RewardedDecorationLocations, &P::ownedCostumes,
          &P::wumpleCollectionMissionsCompleted, &P::vuvavedSeenInventory, &P::locationsSeenInventory,
          &P::locationsSeenFirstTimeInventory, &P::unlockedNPCs, &P::decorationsSeenInventory);
    const P& arranged = WhoChanged(Topics::kVillage);
    merged_.placematPositions =
        MergePlacematPositions(arranged.placematPositions, OtherThan(arranged).placematPositions,
                               merged_.UnlockedCollectionLocations);
    Max(&P::wumpleBerriesLastCollectedTime, &P::wumpleLastRequestTime);
    // What is finished stays so. Its villagers' coins are those of the later cycle.
    UnionById(&P::playerLocations, &PlayerRequestLocationData::locationId, [](auto& place, auto& other) {
      const bool isFinished = place.isRequested || other.isRequested;
      if (place.lastTimeRequested < other.lastTimeRequested) place = other;
      place.isRequested = isFinished;
    });
  }

  void Tutorials() {
    Union(&P::completedFtues);
    Either(&P::shopFTUEPopupShown, &P::coinShopFTUEPopupShown, &P::hasSeenQuestFtue, &P::seenFTUESecondChance,
           &P::completeLocationFTUEPopupShown, &P::completeAreaFTUEPopupShown, &P::wumpleberryFTUEShown,
           &P::wumpleberryDecorationsFTUEShown, &P::wumpleRequestFTUEShown, &P::placementStorageFTUEShown,
           &P::rewardedAdsFTUEShown, &P::carouselFTUEShown, &P::hardDifficultyFTUEShown);
  }

  void Ads() {
    Later(&P::rvLastViewTime, &P::rvViewsToday);
    Later(&P::rvLastViewTimeDoubleBerries, &P::rvViewsTodayDoubleBerries);
    Later(&P::rvLastViewTimeCollection, &P::rvCollectionViews);
    Later(&P::rvLastViewInGameBooster, &P::rvInGameBoosterViews);
    Later(&P::interstitialLastViewTime, &P::interstitialViewsToday, &P::interstitialPlaysSinceView);
    Later(&P::interstitialGracePeriodEndDate, &P::interstitialGracePeriodStartDate);
    Either(&P::hasOptedInForTargetedAds);
  }

  void Events() {
    Union(&P::seasonalEventsPlayed, &P::minimapEventsPlayed);
    Either(&P::UnlockedInfinityMode);
    Max(&P::challengeCrownsAcquired, &P::areaChallengeCrownsAcquired);
    Later(&P::highestInfinityLevelCompleted, &P::infinityLevelsPlayed);
    Later(&P::dailyGiftLastTimeAwarded, &P::dailyGiftStreak);
    Later(&P::lastTimeChooseOneEventPlayer, &P::retryTimesChooseOneEvent);
    Later(&P::unlimitedHeartsEventTimeStamp, &P::currentUnlimitedHeartsEvent);
    Later(&P::activeSeasonalEventPlayerStartTime, &P::activeSeasonalEventId, &P::activeSeasonalEventCohort,
          &P::activeSeasonalEventCohortName, &P::activeSeasonalEventSeenProgress,
          &P::activeSeasonalEventPlayerHasSeen, &P::activeSeasonalEventPaidToWin);
    Topics::ForEach([&](const std::string& topic, auto... members) {
      From(topic == Topics::kEventMap ? WhoseMap() : WhoChanged(topic), members...);
    });
    // What one side has finished, or been paid for, is over for the other, too.
    if (Contains(merged_.minimapEventsPlayed, merged_.activeMinimapEventId)) EndEventMap(merged_);
    if (Agree(&P::activeChallengeId)) Either(&P::challengeRewardCollected);
    if (Agree(&P::activeAreaChallengeId)) Either(&P::areaChallengeRewardCollected);
  }

  // Of an event's map the furthest counts, so that no level that was won there is lost.
  const P& WhoseMap() const {
    if (!HaveBothChanged(Topics::kEventMap)) return WhoChanged(Topics::kEventMap);
    return local_.activeMinimapEventId.empty() ? remote_ : Further(&P::activeMinimapEventProgress);
  }
};

}  // namespace

VuvavedPlayerData MergePlayerData(VuvavedPlayerData& localData, const VuvavedPlayerData& remoteData) {
  WriteBook(localData);
  return Merger(localData, remoteData).Run();
}

}  // namespace game
