#include "playerdata/saving/RecordMerge.h"

#include <algorithm>
#include <string_view>
#include <unordered_set>

#include "engine/device/Settings.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/texts/Localization.h"
#include "playerdata/lives/UnlimitedLives.h"
#include "playerdata/record/Books.h"
#include "playerdata/record/EventEnds.h"
#include "playerdata/saving/RecordRepair.h"
#include "playerdata/saving/Topics.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

using P = VuvavedPlayerData;

// By the store's id. Without one, as in the older layout, by the second.
bool IsSamePayment(const IapPurchaseInfo& one, const IapPurchaseInfo& other) {
  if (!one.transactionId.empty() || !other.transactionId.empty())
    return one.transactionId == other.transactionId;
  return one.date.Ticks() / engine::TimeSpan::kSecond == other.date.Ticks() / engine::TimeSpan::kSecond;
}

// One method for each subject of the record, written in rules that take any number of members.
class Merger {
 public:
  Merger(const P& local, const P& remote) : local_(local), remote_(remote) {}

  P Run() && {
    Player();
    Levels();
    Goods();
    Lives();
    Store();
    Village();
    Tutorials();
    Ads();
    Events();
    return std::move(merged_);
  }

 private:
  void Player() {
    for (auto id : {&P::firebaseId, &P::facebookId, &P::appleId})
      From((local_.*id).empty() ? remote_ : local_, id);
    Either(&P::isTester, &P::earnedFacebookIncent, &P::earnedFacebookLikeIncent, &P::wasBackupDataApplied);
    const bool hasBackup = local_.backupData && !local_.backupData->placematData.All().empty();
    From(hasBackup ? local_ : remote_, &P::backupData);
    merged_.timeOfInstall = std::min(local_.timeOfInstall, remote_.timeOfInstall);
    merged_.playerLanguage = Localization::GetLanguage();
  }

  void Levels() {
    Max(&P::highestLevelCompletedIndex, &P::lastLevelCompleted, &P::highScore,
        &P::levelIndexOfLastCollectedMissionReward);
    Either(&P::usedFreebeeSecondChance);
    From(RemoteUnlessBehind(&P::highestLevelCompletedIndex), &P::currentLevelAttempts, &P::currentMissionId,
         &P::missionProgress, &P::recentHeartsRecieved);
    LevelScores();
  }

  // Both are in the order of the levels, and thousands.
  void LevelScores() {
    From(local_, &P::levelScores);
    auto& scores = merged_.levelScores;
    auto own = scores.begin();
    for (const auto& [level, best] : remote_.levelScores) {
      while (own != scores.end() && own->first < level) ++own;
      if (own == scores.end() || own->first != level) own = scores.emplace_hint(own, level, best);
      own->second.score = std::max(own->second.score, best.score);
    }
  }

  void Goods() {
    for (auto ledger : {&P::coinTransactions, &P::wumpleBerryTransactions, &P::book}) {
      From(local_, ledger);
      JoinBooks(merged_.*ledger, remote_.*ledger);
    }
    merged_.wumpleberryCoinConverted = true;
    Max(&P::boosterInventoryUpdatedOn, &P::totalBoostersUsed);
    Either(&P::discontinuedBoostersCreditGiven);
  }

  // Of the side whose timer started last, with those that the other was given unheard, as far as it still has
  // them.
  void Lives() {
    const P& side = Agree(&P::heartReplenishStartTime) ? WhoDecides(Topics::kLives)
                                                       : LocalUnlessBehind(&P::heartReplenishStartTime);
    From(side, &P::hearts, &P::extraHearts, &P::heartReplenishStartTime);
    const P& other = OtherThan(side);
    AddLives(merged_, std::min(Unheard(kGivenLives, side), other.hearts + other.extraHearts));

    const P& longer = Term(&P::unlimitedHeartsStartTime, &P::unlimitedHeartsEndTime);
    const auto more = std::min(engine::TimeSpan::FromMinutes(Unheard(kGivenMinutes, longer)),
                               UnlimitedLeft(OtherThan(longer)));
    if (more > engine::TimeSpan()) SetUnlimitedLeft(merged_, UnlimitedLeft(merged_) + more);
  }
  int Unheard(const std::string& what, const P& side) const {
    return SumOf(merged_.book, what) - SumOf(side.book, what);
  }

  void Store() {
    From(local_.temporalSpecialSales.empty() ? remote_ : local_, &P::temporalSpecialSales);
    From(remote_.activeSpecialSales.size() > local_.activeSpecialSales.size() ? remote_ : local_,
         &P::activeSpecialSales);
    Union(&P::boughtSpecialSales);
    Join(&P::iapPurchaseHistory, IsSamePayment, [](const IapPurchaseInfo&, const IapPurchaseInfo&) {});
    if (const P* side = SideOfLocationSale())
      From(*side, &P::NewLocationIdForSale, &P::NewLocationSaleEndTime);
  }

  const P* SideOfLocationSale() const {
    if (local_.NewLocationIdForSale.empty()) return remote_.NewLocationIdForSale.empty() ? nullptr : &remote_;
    if (remote_.NewLocationIdForSale.empty()) return &local_;
    if (!Agree(&P::NewLocationIdForSale)) return &LocalUnlessBehind(&P::NewLocationSaleEndTime);
    return remote_.NewLocationSaleEndTime < local_.NewLocationSaleEndTime ? &remote_ : &local_;
  }

  void Village() {
    Union(&P::UnlockedCollectionLocations, &P::ownedCostumes, &P::wumpleCollectionMissionsCompleted,
          &P::vuvavedSeenInventory, &P::locationsSeenInventory, &P::locationsSeenFirstTimeInventory);
    DistinctUnion(&P::unlockedNPCs, &P::decorationsSeenInventory);
    merged_.placematPositions = MergePlacematPositions(local_.placematPositions, remote_.placematPositions,
                                                       merged_.UnlockedCollectionLocations);
    if (!local_.device.topics.empty()) ArrangeAs(WhoDecides(Topics::kVillage), merged_);
    CorrectPlacematData(merged_.placematPositions, merged_.UnlockedCollectionLocations);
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
    merged_.RewardedDecorationLocations =
        rewarded(rewarded(local_).size() > rewarded(remote_).size() ? local_ : remote_);
  }

  void Tutorials() {
    Union(&P::completedFtues);
    Either(&P::shopFTUEPopupShown, &P::coinShopFTUEPopupShown, &P::hasSeenQuestFtue, &P::seenFTUESecondChance,
           &P::completeLocationFTUEPopupShown, &P::completeAreaFTUEPopupShown, &P::wumpleberryFTUEShown,
           &P::wumpleberryDecorationsFTUEShown, &P::wumpleRequestFTUEShown, &P::placementStorageFTUEShown,
           &P::rewardedAdsFTUEShown, &P::carouselFTUEShown, &P::hardDifficultyFTUEShown);
  }

  void Ads() {
    From(LocalUnlessBehind(&P::rvLastViewTime), &P::rvLastViewTime, &P::rvViewsToday);
    From(LocalUnlessBehind(&P::rvLastViewTimeDoubleBerries), &P::rvLastViewTimeDoubleBerries,
         &P::rvViewsTodayDoubleBerries);
    LatestCount(&P::rvLastViewTimeCollection, &P::rvCollectionViews);
    LatestCount(&P::rvLastViewInGameBooster, &P::rvInGameBoosterViews);
    From(LocalUnlessBehind(&P::interstitialLastViewTime), &P::interstitialLastViewTime,
         &P::interstitialViewsToday, &P::interstitialPlaysSinceView);
    Term(&P::interstitialGracePeriodStartDate, &P::interstitialGracePeriodEndDate);
    Either(&P::hasOptedInForTargetedAds);
    Max(&P::personalAdsRefusedOn);
  }

  void Events() {
    Union(&P::seasonalEventsPlayed, &P::minimapEventsPlayed);
    Either(&P::UnlockedInfinityMode);
    From(LocalUnlessBehind(&P::highestInfinityLevelCompleted), &P::infinityLevelsPlayed);
    Max(&P::highestInfinityLevelCompleted, &P::challengeCrownsAcquired, &P::areaChallengeCrownsAcquired);
    LatestCount(&P::dailyGiftLastTimeAwarded, &P::dailyGiftStreak);
    LatestCount(&P::lastTimeChooseOneEventPlayer, &P::retryTimesChooseOneEvent);
    From(RemoteUnlessBehind(&P::unlimitedHeartsEventTimeStamp), &P::unlimitedHeartsEventTimeStamp,
         &P::currentUnlimitedHeartsEvent);
    Topics::ForEach([&](const std::string& topic, auto... members) { From(WhoDecides(topic), members...); });
    SeasonalEvent();
    if (Agree(&P::activeChallengeId)) Either(&P::challengeRewardCollected);
    if (Agree(&P::activeAreaChallengeId)) Either(&P::areaChallengeRewardCollected);
    ReadBook(merged_);
    if (merged_.activeSeasonalEventId.empty()) EndSeasonalEvent(merged_);
    if (HasNoMap(merged_)) EndEventMap(merged_);
  }

  // The one that began last. What has ended on one side isn't brought back by the other.
  void SeasonalEvent() {
    const bool isSame = Agree(&P::activeSeasonalEventPlayerStartTime);
    From(isSame && remote_.activeSeasonalEventId.empty()
             ? remote_
             : LocalUnlessBehind(&P::activeSeasonalEventPlayerStartTime),
         &P::activeSeasonalEventId, &P::activeSeasonalEventPlayerStartTime, &P::activeSeasonalEventCohort,
         &P::activeSeasonalEventCohortName, &P::activeSeasonalEventProgress,
         &P::activeSeasonalEventSeenProgress, &P::activeSeasonalEventPlayerHasSeen,
         &P::activeSeasonalEventPaidToWin);
    if (isSame) Max(&P::activeSeasonalEventSeenProgress);
    if (isSame) Either(&P::activeSeasonalEventPlayerHasSeen, &P::activeSeasonalEventPaidToWin);
  }

  // No level that was won on it is lost.
  const P& WhoseMap() const {
    if (HasNoMap(local_) != HasNoMap(remote_)) return HasNoMap(local_) ? remote_ : local_;
    return Agree(&P::activeMinimapEventId) && HaveBothChanged(Topics::kEventMap)
               ? LocalUnlessBehind(&P::activeMinimapEventProgress)
               : WhoChangedLast(Topics::kEventMap);
  }
  bool HasNoMap(const P& side) const {
    const std::string& map = side.activeMinimapEventId;
    return map.empty() || Contains(merged_.minimapEventsPlayed, map);
  }

  // --- the rules ---

  const P& OtherThan(const P& side) const { return &side == &local_ ? remote_ : local_; }
  bool Agree(auto member) const { return local_.*member == remote_.*member; }
  const P& LocalUnlessBehind(auto member) const {
    return local_.*member < remote_.*member ? remote_ : local_;
  }
  const P& RemoteUnlessBehind(auto member) const {
    return remote_.*member < local_.*member ? local_ : remote_;
  }

  const P& WhoDecides(const std::string& topic) const {
    return topic == Topics::kEventMap ? WhoseMap() : WhoChangedLast(topic);
  }
  // Who has never synced with that server knows nothing of what it has, so the game that is further leads.
  const P& WhoChangedLast(const std::string& topic) const {
    const std::string* known = AtLastSync(topic);
    if (!known) return LocalUnlessBehind(&P::highestLevelCompletedIndex);
    return *localTopics_.Find(topic) == *known ? remote_ : local_;
  }
  bool HaveBothChanged(const std::string& topic) const {
    const std::string* known = AtLastSync(topic);
    return !known || (*localTopics_.Find(topic) != *known && *remoteTopics_.Find(topic) != *known);
  }
  const std::string* AtLastSync(const std::string& topic) const {
    return local_.device.server == engine::Settings::Get("SERVER_HOST") ? local_.device.topics.Find(topic)
                                                                        : nullptr;
  }

  void From(const P& side, auto... members) { ((merged_.*members = side.*members), ...); }
  void Either(auto... flags) { ((merged_.*flags = local_.*flags || remote_.*flags), ...); }
  void Max(auto... members) { (From(LocalUnlessBehind(members), members), ...); }
  void Union(auto... lists) {
    From(local_, lists...);
    (AddMissing(merged_.*lists, remote_.*lists), ...);
  }
  void DistinctUnion(auto... lists) {
    ((merged_.*lists).clear(), ...);
    (AddMissing(merged_.*lists, local_.*lists), ...);
    (AddMissing(merged_.*lists, remote_.*lists), ...);
  }
  // Of records, where `add` tells the known one what the other side's has.
  void Join(auto list, auto isSame, auto add) {
    From(local_, list);
    auto& joined = merged_.*list;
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
  // A count that starts anew now and then, so that the larger is not the newer.
  void LatestCount(auto time, int P::*count) {
    From(LocalUnlessBehind(time), time, count);
    if (Agree(time)) Max(count);
  }
  // The one that ends later.
  const P& Term(auto start, auto end) {
    const P& longer = LocalUnlessBehind(end);
    From(longer, start, end);
    return longer;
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

}  // namespace

VuvavedPlayerData MergePlayerData(const VuvavedPlayerData& localData, const VuvavedPlayerData& remoteData) {
  return Merger(localData, remoteData).Run();
}

}  // namespace game
