#include "playerdata/saving/RecordMerge.h"

#include <algorithm>
#include <string_view>
#include <unordered_set>

#include "foundation/collections/ListExtensions.h"
#include "foundation/texts/Localization.h"
#include "playerdata/lives/UnlimitedLives.h"
#include "playerdata/record/Books.h"
#include "playerdata/record/EventEnds.h"
#include "playerdata/saving/Topics.h"
#include "playerdata/saving/VillageMerge.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

using P = VuvavedPlayerData;

// By its id. The date is each device's own, and serves only where the older layout has no id.
bool IsSamePayment(const IapPurchaseInfo& one, const IapPurchaseInfo& other) {
  return one.transactionId == other.transactionId && (!one.transactionId.empty() || one.date == other.date);
}

// What can become of a member. These take any number of them.
class Rules {
 protected:
  Rules(const P& local, const P& remote) : local_(local), remote_(remote) {}

  const P& OtherThan(const P& side) const { return &side == &local_ ? remote_ : local_; }
  bool Agree(auto member) const { return local_.*member == remote_.*member; }
  const P& LocalUnlessBehind(auto member) const {
    return local_.*member < remote_.*member ? remote_ : local_;
  }
  // Before the first sync with a server nobody knows who has changed what, so the game that is further leads.
  const P& SideThatChanged(const std::string& topic) const {
    const std::string* before = local_.device.AtLastSync(topic);
    if (!before) return LocalUnlessBehind(&P::highestLevelCompletedIndex);
    return *localTopics_.Find(topic) == *before ? remote_ : local_;
  }
  bool HaveBothChanged(const std::string& topic) const {
    const std::string* before = local_.device.AtLastSync(topic);
    return !before || (*localTopics_.Find(topic) != *before && *remoteTopics_.Find(topic) != *before);
  }

  void From(const P& side, auto... members) { ((merged_.*members = side.*members), ...); }
  void Either(auto... flags) { ((merged_.*flags = local_.*flags || remote_.*flags), ...); }
  void Max(auto... members) { (From(LocalUnlessBehind(members), members), ...); }
  // The later date, or the larger number, with what goes with it. Answers whose that is.
  const P& Later(auto date, auto... rest) {
    const P& side = LocalUnlessBehind(date);
    From(side, date, rest...);
    return side;
  }
  void Union(auto... lists) {
    From(local_, lists...);
    (AddMissing(merged_.*lists, remote_.*lists), ...);
  }
  // Of records, where `add` tells the known one what the other side's has.
  void Join(auto list, auto isSame, auto add) {
    From(local_, list);
    auto& joined = merged_.*list;
    // Two of one side are two, however alike.
    const auto own = std::ssize(joined);
    for (const auto& other : remote_.*list) {
      const auto end = joined.begin() + own;
      const auto known =
          std::find_if(joined.begin(), end, [&](const auto& one) { return isSame(one, other); });
      if (known == end)
        joined.push_back(other);
      else
        add(*known, other);
    }
  }
  static void AddMissing(P::Ids& list, const P::Ids& more) {
    if (list == more) return;
    list.reserve(list.size() + more.size());  // The views below point into it.
    std::unordered_set<std::string_view> known(list.begin(), list.end());
    for (const std::string& id : more)
      if (known.insert(id).second) list.push_back(id);
  }

  const P& local_;
  const P& remote_;
  const Topics::Fingerprints localTopics_ = Topics::FingerprintsOf(local_),
                             remoteTopics_ = Topics::FingerprintsOf(remote_);
  P merged_ = VuvavedSaveService::NewSave();
};

// A list of the members, by the subjects of the record.
class Merger : Rules {
 public:
  Merger(const P& local, const P& remote) : Rules(local, remote) {}

  P Run() && {
    Player();
    Levels();
    Goods();
    Lives();  // By the book that Goods has joined.
    Store();
    Village();
    Tutorials();
    Ads();
    Events();
    // The numbers of boosters, of points and of progress in events, as the joined book has them.
    ReadBook(merged_);
    return std::move(merged_);
  }

 private:
  void Player() {
    for (auto id : {&P::firebaseId, &P::facebookId, &P::appleId})
      From((local_.*id).empty() ? remote_ : local_, id);
    Either(&P::isTester, &P::earnedFacebookIncent, &P::earnedFacebookLikeIncent, &P::wasBackupDataApplied);
    // Of a village, by whoever repairs records.
    const bool hasBackup = local_.backupData && !local_.backupData->placematData.All().empty();
    From(hasBackup ? local_ : remote_, &P::backupData);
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

  // Lives can be bought. So to those of the side whose timer started last come those that only the other was
  // given, as far as it still has them.
  void Lives() {
    const P& side = Later(&P::heartReplenishStartTime, &P::hearts, &P::extraHearts);
    const P& other = OtherThan(side);
    AddLives(merged_, std::min(GivenOnlyToOther(kGivenLives, side), other.hearts + other.extraHearts));

    const P& longer = Later(&P::unlimitedHeartsEndTime, &P::unlimitedHeartsStartTime);
    const auto more = std::min(engine::TimeSpan::FromMinutes(GivenOnlyToOther(kGivenMinutes, longer)),
                               UnlimitedLeft(OtherThan(longer)));
    if (more > engine::TimeSpan()) SetUnlimitedLeft(merged_, UnlimitedLeft(merged_) + more);
  }
  int GivenOnlyToOther(const std::string& what, const P& side) const {
    return SumOf(merged_.book, what) - SumOf(side.book, what);
  }

  void Store() {
    // Offers that were made on one device stay open on both.
    From(local_.temporalSpecialSales.empty() ? remote_ : local_, &P::temporalSpecialSales);
    From(remote_.activeSpecialSales.size() > local_.activeSpecialSales.size() ? remote_ : local_,
         &P::activeSpecialSales);
    Union(&P::boughtSpecialSales);
    Join(&P::iapPurchaseHistory, IsSamePayment, [](const IapPurchaseInfo&, const IapPurchaseInfo&) {});
    Later(&P::NewLocationSaleEndTime, &P::NewLocationIdForSale);
  }

  void Village() {
    Union(&P::UnlockedCollectionLocations, &P::ownedCostumes, &P::wumpleCollectionMissionsCompleted,
          &P::vuvavedSeenInventory, &P::locationsSeenInventory, &P::locationsSeenFirstTimeInventory,
          &P::unlockedNPCs, &P::decorationsSeenInventory);
    const P& arranged = SideThatChanged(Topics::kVillage);
    merged_.placematPositions =
        MergePlacematPositions(arranged.placematPositions, OtherThan(arranged).placematPositions,
                               merged_.UnlockedCollectionLocations);
    Max(&P::wumpleBerriesLastCollectedTime, &P::wumpleLastRequestTime);
    Join(
        &P::playerLocations,
        [](const auto& one, const auto& other) { return one.locationId == other.locationId; },
        [](PlayerRequestLocationData& place, const PlayerRequestLocationData& other) {
          // What is finished stays so. Its villagers' coins are those of the later cycle.
          const bool isFinished = place.isRequested || other.isRequested;
          if (place.lastTimeRequested < other.lastTimeRequested) place = other;
          place.isRequested = isFinished;
        });
    const auto rewarded = [](const P& side) {
      return side.RewardedDecorationLocations.value_or(side.UnlockedCollectionLocations);
    };
    merged_.RewardedDecorationLocations = rewarded(local_);
    AddMissing(*merged_.RewardedDecorationLocations, rewarded(remote_));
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
    Max(&P::personalAdsRefusedOn);
  }

  void Events() {
    Union(&P::seasonalEventsPlayed, &P::minimapEventsPlayed);
    Either(&P::UnlockedInfinityMode);
    Max(&P::challengeCrownsAcquired, &P::areaChallengeCrownsAcquired);
    Later(&P::highestInfinityLevelCompleted, &P::infinityLevelsPlayed);
    Later(&P::dailyGiftLastTimeAwarded, &P::dailyGiftStreak);
    Later(&P::lastTimeChooseOneEventPlayer, &P::retryTimesChooseOneEvent);
    Later(&P::unlimitedHeartsEventTimeStamp, &P::currentUnlimitedHeartsEvent);
    Topics::ForEach([&](const std::string& topic, auto... members) {
      From(topic == Topics::kEventMap ? WhoseMap() : SideThatChanged(topic), members...);
    });
    SeasonalEvent();
    // Whose prize one side has collected is over for the other, too.
    if (Agree(&P::activeChallengeId)) Either(&P::challengeRewardCollected);
    if (Agree(&P::activeAreaChallengeId)) Either(&P::areaChallengeRewardCollected);
    if (Contains(merged_.minimapEventsPlayed, merged_.activeMinimapEventId)) EndEventMap(merged_);
  }

  // No level that was won on it is lost.
  const P& WhoseMap() const {
    if (!HaveBothChanged(Topics::kEventMap)) return SideThatChanged(Topics::kEventMap);
    return local_.activeMinimapEventId.empty() ? remote_ : LocalUnlessBehind(&P::activeMinimapEventProgress);
  }

  // The one that began last, unless it has ended on the other side.
  void SeasonalEvent() {
    const bool hasEnded =
        Agree(&P::activeSeasonalEventPlayerStartTime) && remote_.activeSeasonalEventId.empty();
    From(hasEnded ? remote_ : LocalUnlessBehind(&P::activeSeasonalEventPlayerStartTime),
         &P::activeSeasonalEventId, &P::activeSeasonalEventPlayerStartTime, &P::activeSeasonalEventCohort,
         &P::activeSeasonalEventCohortName, &P::activeSeasonalEventSeenProgress,
         &P::activeSeasonalEventPlayerHasSeen, &P::activeSeasonalEventPaidToWin);
  }
};

}  // namespace

VuvavedPlayerData MergePlayerData(const VuvavedPlayerData& localData, const VuvavedPlayerData& remoteData) {
  return Merger(localData, remoteData).Run();
}

}  // namespace game
