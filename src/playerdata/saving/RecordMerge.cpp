#include "playerdata/saving/RecordMerge.h"

#include <algorithm>
#include <ranges>
#include <string_view>
#include <tuple>
#include <unordered_set>

#include "content/placeables/WumpleDatabase.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/Localization.h"
#include "playerdata/record/Books.h"
#include "playerdata/record/ChallengeFields.h"
#include "playerdata/record/ChallengeIds.h"
#include "playerdata/record/Harvests.h"
#include "playerdata/record/OneGrant.h"
#include "playerdata/record/PaidPrize.h"
#include "playerdata/record/SeasonalEventEnd.h"
#include "playerdata/saving/CopySync.h"
#include "playerdata/saving/RecordClock.h"
#include "playerdata/saving/RecordRepair.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

using P = VuvavedPlayerData;

bool IsNewGame(const P& record) {
  return record.highestLevelCompletedIndex == -2;
}

// Much is taken from the local side unasked. One that has never met the player's record, and is behind it,
// has nothing to say.
bool IsBeginner(const P& local, const P& remote) {
  return local.highestLevelCompletedIndex < remote.highestLevelCompletedIndex &&
         (IsNewGame(local) || local.playerId != remote.playerId);
}

std::int64_t SecondOf(const IapPurchaseInfo& payment) {
  return payment.date.Ticks() / engine::TimeSpan::kSecond;
}

bool IsSamePayment(const IapPurchaseInfo& one, const IapPurchaseInfo& other) {
  const bool areNamed = !one.transactionId.empty() && !other.transactionId.empty();
  return areNamed ? one.transactionId == other.transactionId : SecondOf(one) == SecondOf(other);
}

// One method for each topic of the record, written in rules that take any number of members.
class Merger {
 public:
  Merger(const P& local, const P& remote) : local_(local), remote_(remote) {}

  P Run() && {
    Player();
    Levels();
    Lives();
    Goods();
    Store();
    Village();
    Progression();
    Tutorials();
    Ads();
    SeasonalEvent();
    Challenges();
    EventMap();
    SmallerEvents();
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
    Max(&P::highestLevelCompletedIndex, &P::lastLevelCompleted, &P::highScore);
    Either(&P::usedFreebeeSecondChance);
    From(RemoteUnlessBehind(&P::highestLevelCompletedIndex), &P::currentLevelAttempts, &P::currentMissionId,
         &P::missionProgress, &P::recentHeartsRecieved);
    From(LocalUnlessBehind(&P::highestLevelCompletedIndex), &P::allLevelsCompletedPopupShown);
    if (Agree(&P::highestLevelCompletedIndex)) Either(&P::allLevelsCompletedPopupShown);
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

  // From the side whose timer started last. One that is yet to start comes from a clock that was ahead, and
  // would take away what has been bought since.
  void Lives() {
    const P& newer = LocalUnlessBehind(&P::heartReplenishStartTime);
    const bool isAhead = newer.heartReplenishStartTime > engine::DateTimeOffset(ServerTime::BestGuess());
    From(isAhead ? local_ : newer, &P::hearts, &P::extraHearts, &P::heartReplenishStartTime);
    Term(&P::unlimitedHeartsStartTime, &P::unlimitedHeartsEndTime);
  }

  void Goods() {
    Ledger(&P::coinTransactions);
    Ledger(&P::wumpleBerryTransactions);
    merged_.wumpleberryCoinConverted = true;
    Ledger(&P::boosterBook);
    Ledger(&P::livesBook);
    From(local_, &P::doneBook);
    Boosters();
    Max(&P::boosterInventoryUpdatedOn, &P::totalBoostersUsed);
    Either(&P::discontinuedBoostersCreditGiven);
    GrantMarks();
    Grantees();
    // What waits to be granted waits on its device: from the other side it would come back once granted.
    From(local_, &P::adWumpleberryReward, &P::adWumpleberryPromise, &P::wumpleberryReward, &P::adCoinReward,
         &P::pendingOfferwallRewards);
  }

  // The oldest go first. What a side has from before the first that both have, the other has given up: that
  // must not come back as the newest. Two that have never met tell nothing by what both have, which may be
  // old for the one and new for the other.
  void GrantMarks() {
    const P::Ids &own = local_.grantMarks, &others = remote_.grantMarks;
    P::Ids& marks = merged_.grantMarks;
    std::unordered_set<std::string_view> known(own.begin(), own.end());
    const auto common =
        std::ranges::find_if(others, [&](const std::string& mark) { return known.contains(mark); });
    if (common == others.end() || IsNewTo(local_, remote_) || IsNewTo(remote_, local_)) {
      marks = Weave(own, others);
      return KeepNewestMarks(marks);
    }
    const auto place = std::ranges::find(own, *common);
    marks.reserve(own.size() + others.size());
    marks.assign(own.begin(), place);
    marks.insert(marks.end(), others.begin(), common);
    marks.insert(marks.end(), place, own.end());
    known.insert(others.begin(), common);
    for (const std::string& mark : std::ranges::subrange(common, others.end()))
      if (known.insert(mark).second) marks.push_back(mark);
    KeepNewestMarks(marks);
  }

  // A device's game that has never met this cloud, nor any other.
  static bool IsNewTo(const P& cloud, const P& own) {
    const DeviceCopy& copy = own.copy;
    return !copy.id.empty() && copy.others.empty() && !cloud.syncs.Has(copy.id);
  }

  // The newest of each side come last.
  static P::Ids Weave(const P::Ids& own, const P::Ids& others) {
    P::Ids marks;
    marks.reserve(own.size() + others.size());
    std::unordered_set<std::string_view> known;
    for (std::size_t age = 1; age <= std::max(own.size(), others.size()); ++age)
      for (const P::Ids* side : {&own, &others})
        if (age <= side->size() && known.insert(*(side->end() - age)).second)
          marks.push_back(*(side->end() - age));
    std::ranges::reverse(marks);
    return marks;
  }

  void Grantees() {
    const MarkSet marks(merged_.grantMarks);
    const auto add = [&](const std::string& run, P::Ids ids, const P::Ids* more) {
      if (more) AddMissing(ids, *more);
      marks.Keep(ids);
      if (!ids.empty()) merged_.grantees[run] = std::move(ids);
    };
    for (const auto& [run, ids] : local_.grantees) add(run, ids, remote_.grantees.Find(run));
    for (const auto& [run, ids] : remote_.grantees)
      if (!local_.grantees.Has(run)) add(run, {}, &ids);
  }

  // For want of a copy that knows what it has changed, they come whole from the side that changed them last.
  // A new game can't have used up those that it has never seen, though.
  void Boosters() {
    const P& newer = LocalUnlessBehind(&P::boosterInventoryUpdatedOn);
    From(newer, &P::boosterInventory);
    if (!IsNewGame(newer) || IsNewGame(local_)) return;
    for (const auto& [kind, count] : local_.boosterInventory.items)
      merged_.boosterInventory.items[kind] = std::max(count, newer.boosterInventory.GetQuantity(kind));
  }

  void Store() {
    From(local_, &P::temporalSpecialSales);
    Payments();
    Longer(&P::activeSpecialSales);
    Union(&P::boughtSpecialSales);
    if (const P* side = SideOfLocationSale())
      From(*side, &P::NewLocationIdForSale, &P::NewLocationSaleEndTime);
  }

  // One may have been delivered on both sides. The first date stays, by which older versions know it.
  void Payments() {
    From(local_, &P::iapPurchaseHistory);
    std::vector<IapPurchaseInfo>& payments = merged_.iapPurchaseHistory;
    const std::ptrdiff_t own = std::ssize(payments);
    for (const IapPurchaseInfo& other : remote_.iapPurchaseHistory) {
      const auto isOther = [&](const IapPurchaseInfo& one) { return IsSamePayment(one, other); };
      const auto end = payments.begin() + own, known = std::find_if(payments.begin(), end, isOther);
      if (known == end) {
        payments.push_back(other);
        continue;
      }
      if (SecondOf(other) < SecondOf(*known)) known->date = other.date;
      if (known->transactionId.empty()) known->transactionId = other.transactionId;
    }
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
    CorrectPlacematData(merged_.placematPositions, merged_.UnlockedCollectionLocations);
    From(local_, &P::CurrentCollectionLocationId, &P::activeWumpleCollectionMissions);
    Wishes();
    Max(&P::wumpleBerriesLastCollectedTime, &P::wumpleLastRequestTime);
    ChosenCostumes();
    From(local_, &P::playerLocations);
    for (const PlayerRequestLocationData& place : remote_.playerLocations) Location(place);
    auto rewarded = [](const P& side) {
      return side.RewardedDecorationLocations.value_or(side.UnlockedCollectionLocations);
    };
    merged_.RewardedDecorationLocations =
        rewarded(rewarded(local_).size() > rewarded(remote_).size() ? local_ : remote_);
  }

  // Each device has its own choice, if it has made one.
  void ChosenCostumes() {
    From(local_, &P::npcSelectedCostumes);
    std::vector<NpcCostumes>& chosen = merged_.npcSelectedCostumes;
    for (const NpcCostumes& other : remote_.npcSelectedCostumes)
      if (std::ranges::find(chosen, other.wumpleId, &NpcCostumes::wumpleId) == chosen.end())
        chosen.push_back(other);
  }

  // The next are due at the same time on all devices, so a villager who asks for nothing here asks for what
  // they do elsewhere.
  void Wishes() {
    auto& wishes = merged_.wumpleDecorRequests;
    for (const auto& [villager, wish] : local_.wumpleDecorRequests) {
      const std::string id = WishId(local_, villager, wish.requestedDecorId);
      if (!IsMarked(remote_.grantMarks, id) && !IsBuiltElsewhere(wish, local_)) wishes[villager] = wish;
    }
    for (const auto& [villager, wish] : remote_.wumpleDecorRequests) {
      const std::string id = WishId(remote_, villager, wish.requestedDecorId);
      if (id.empty() || IsMarked(local_.grantMarks, id) || !CanBeWishedFor(wish)) continue;
      if (IsBuiltElsewhere(wish, remote_)) continue;
      if (!wishes.Has(villager)) wishes[villager] = wish;
      WumpleDecorRequest& own = wishes[villager];
      own.isFulfilled |= own.requestedDecorId == wish.requestedDecorId && wish.isFulfilled;
    }
  }

  // Then nobody would have asked for it, had the device known.
  bool IsBuiltElsewhere(const WumpleDecorRequest& wish, const P& asked) const {
    const std::string& id = wish.requestedDecorId;
    return !wish.isFulfilled && merged_.IsDecorationBuiltOnLocation(id) &&
           !asked.IsDecorationBuiltOnLocation(id);
  }

  // A new version of the game may have taken it off the list.
  static bool CanBeWishedFor(const WumpleDecorRequest& wish) {
    const WumpleDatabase* table = WumpleDatabase::Instance();
    const DecorationData* decoration = table ? table->TryGetDecorationData(wish.requestedDecorId) : nullptr;
    return !decoration || decoration->isRequestable;
  }

  // Its chest is paid once, whoever has opened it. Its coins are those of the later cycle.
  void Location(const PlayerRequestLocationData& remote) {
    merged_.AddPlayerLocation(remote.locationId);
    PlayerRequestLocationData& place = *merged_.GetPlayerLocation(remote.locationId);
    const bool isOpened = place.isRequested || remote.isRequested;
    if (place.lastTimeRequested < remote.lastTimeRequested) {
      place = remote;
    } else if (place.lastTimeRequested == remote.lastTimeRequested) {
      place.extraWumpleCollected = std::max(place.extraWumpleCollected, remote.extraWumpleCollected);
      place.mainWumpleCollected |= remote.mainWumpleCollected;
    }
    place.isRequested = isOpened;
  }

  void Progression() {
    Max(&P::levelIndexOfLastCollectedMissionReward);
    From(local_, &P::currentQuestStatusList, &P::encounteredQuests, &P::lastQuestChangeTime,
         &P::lastQuestRefreshTime);
    LatestCount(&P::dailyGiftLastTimeAwarded, &P::dailyGiftStreak);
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
    Max(&P::adFreePointsAccumulated);
    Either(&P::hasOptedInForTargetedAds);
  }

  void Challenges() {
    Either(&P::UnlockedInfinityMode);
    From(LocalUnlessBehind(&P::highestInfinityLevelCompleted), &P::infinityLevelsPlayed);
    Max(&P::highestInfinityLevelCompleted, &P::challengeCrownsAcquired, &P::areaChallengeCrownsAcquired);
    From(local_, &P::currentInfinityLevelInfo, &P::brunkosChallengeLog, &P::areaChallengeLog);
    for (const ChallengeFields& fields : {kWeeklyChallenge, kAreaChallenge}) {
      Challenge(fields);
      WaitingChallenges(fields);
    }
  }

  // The local side's, unless that is over and another device has gone on to the next.
  void Challenge(const ChallengeFields& fields) {
    const auto& [id, progress, isRewarded, next] = fields;
    if (WeekOf(local_.*id) == WeekOf(remote_.*id)) return ChallengeOfOneWeek(id, progress, isRewarded);
    const auto isOver = [&](const P& side) {
      // Older versions leave no mark.
      const bool isPaid = side.*isRewarded || WasPaid(merged_, side.*id);
      return isPaid || (side.*id).empty() || (side.*progress == 0 && WasTold(merged_, side.*id));
    };
    // Rounds that wait are numbered after the player's, so a side without one needs that of the other.
    const bool isNeeded = WithoutRoundNumber(local_.*id) == local_.*id && !(remote_.*next).empty();
    const bool isOthers = isOver(local_) && (isNeeded || !isOver(remote_));
    From(isOthers ? remote_ : local_, id, progress, isRewarded);
    if (isOver(merged_)) merged_.*isRewarded = true;
  }

  // All others that either side has points in.
  void WaitingChallenges(const ChallengeFields& fields) {
    const auto& [id, progress, isRewarded, next] = fields;
    const std::string_view active = WithoutRoundNumber(merged_.*id);
    const auto add = [&](std::string_view round, int points) {
      const bool isOfItsWeek = EndOf(round) == EndOf(active) && merged_.*progress > 0;
      if (points == 0 || (round != active && (isOfItsWeek || IsRoundSettled(merged_, round)))) return;
      // It may only have been told of, as one without the player's part.
      if (round == active && merged_.*progress == 0) merged_.*isRewarded = WasPaid(merged_, merged_.*id);
      int& known = round == active ? merged_.*progress : (merged_.*next)[std::string(round)];
      known = std::max(known, points);
    };
    for (const P* side : {&local_, &remote_}) {
      for (const auto& [round, points] : side->*next) add(round, points);
      const std::string_view round = WithoutRoundNumber(side->*id);
      // Older versions have paid it without a mark, or not named its round.
      if (round == active || (!(side->*isRewarded) && round != side->*id)) add(round, side->*progress);
    }
  }

  // A player wins one prize in it, also where two devices have joined one each.
  void ChallengeOfOneWeek(std::string P::*id, int P::*progress, bool P::*isRewarded) {
    // A device that has taken no part has only told of the end: the prize is the other's.
    const auto hasCollected = [&](const P& side, const P& other) {
      return side.*isRewarded && (side.*progress > 0 || other.*progress == 0);
    };
    const bool isOver =
        WasPaid(merged_, local_.*id) || hasCollected(local_, remote_) || hasCollected(remote_, local_);
    const bool isSame = WithoutRoundNumber(local_.*id) == WithoutRoundNumber(remote_.*id);
    From(!isSame && !isOver && IsBetterThere(id, progress) ? remote_ : local_, id, progress, isRewarded);
    merged_.*isRewarded = isOver;
    if (isSame) return Max(progress);
    // A village that is just about to pay asks for the mark.
    if (isOver && (local_.*progress > 0 || remote_.*progress > 0)) MarkPaid(merged_, merged_.*id);
  }

  // Two devices that didn't know of each other have joined one each in the same week. The player goes on
  // where they have points, and then in the area that is further on: points of two areas can't be compared.
  bool IsBetterThere(std::string P::*id, int P::*progress) const {
    const auto worth = [&](const P& side) {
      return std::tuple(side.*progress > 0, side.highestLevelCompletedIndex, side.*progress,
                        WithoutRoundNumber(side.*id));
    };
    return worth(local_) < worth(remote_);
  }

  // The local side's, unless the other has begun a later one.
  void SeasonalEvent() {
    Union(&P::seasonalEventsPlayed);
    SeasonalEventOf(local_);
    const std::string &own = local_.activeSeasonalEventId, &next = remote_.activeSeasonalEventId;
    const bool hasOtherBegunNext = !next.empty() && !Contains(local_.seasonalEventsPlayed, next);
    // One that was reached stays until it is paid. Then this side begins the next by itself.
    const bool isDue = WasSeasonalEventReached(local_) && !WasSeasonalEventPaid(merged_, own);
    if (hasOtherBegunNext && isDue) std::erase(merged_.seasonalEventsPlayed, next);
    const bool isOver = own.empty() || (hasOtherBegunNext && !isDue);
    if (isOver && local_.activeSeasonalEventPlayerStartTime < remote_.activeSeasonalEventPlayerStartTime)
      SeasonalEventOf(remote_);
    if (Agree(&P::activeSeasonalEventId)) {
      Max(&P::activeSeasonalEventSeenProgress);
      Either(&P::activeSeasonalEventPlayerHasSeen, &P::activeSeasonalEventPaidToWin);
      FirstStart(&P::activeSeasonalEventPlayerStartTime);
    }
    SeasonalProgress();
    if (WasSeasonalEventPaid(merged_, merged_.activeSeasonalEventId)) EndSeasonalEvent(merged_);
  }

  void SeasonalEventOf(const P& side) {
    From(side, &P::activeSeasonalEventId, &P::activeSeasonalEventCohort, &P::activeSeasonalEventCohortName,
         &P::activeSeasonalEventProgress, &P::activeSeasonalEventSeenProgress,
         &P::activeSeasonalEventPlayerHasSeen, &P::activeSeasonalEventPaidToWin,
         &P::activeSeasonalEventPlayerStartTime);
  }

  // Of the newest events, whichever is active on either side.
  void SeasonalProgress() {
    constexpr std::size_t kMost = 8;
    auto& others = merged_.otherSeasonalProgress;
    const auto add = [&](const std::string& id, int progress) {
      if (progress > 0 && !WasSeasonalEventPaid(merged_, id)) others[id] = std::max(others[id], progress);
    };
    for (const P* side : {&local_, &remote_}) {
      for (const auto& [id, progress] : side->otherSeasonalProgress) add(id, progress);
      add(side->activeSeasonalEventId, side->activeSeasonalEventProgress);
    }
    if (const int* progress = others.Find(merged_.activeSeasonalEventId))
      merged_.activeSeasonalEventProgress = *progress;
    others.Erase(merged_.activeSeasonalEventId);
    while (others.size() > kMost) others.Erase(others.begin()->first);
  }

  void EventMap() {
    Union(&P::minimapEventsPlayed);
    const P& side = SideOfEventMap();
    From(side, &P::activeMinimapEventId, &P::activeMinimapEventStartTime, &P::activeMinimapEventProgress,
         &P::activeMinimapEventFalls, &P::activeMinimapEventLastLevelOutcome,
         &P::activeMinimapLastLevelOutcomeDate, &P::activeMinimapEventFTUEPopupShown,
         &P::activeMinimapEventIntroAnimShown, &P::activeMinimapEventTimeOutPopupShown,
         &P::activeMinimapEventRewardsGiven);
    if (!Agree(&P::activeMinimapEventId)) return;
    FirstStart(&P::activeMinimapEventStartTime);
    Max(&P::activeMinimapEventFalls);
    Either(&P::activeMinimapEventFTUEPopupShown, &P::activeMinimapEventIntroAnimShown,
           &P::activeMinimapEventTimeOutPopupShown, &P::activeMinimapEventRewardsGiven);
  }

  // The one that was played last. Without a level played, or once it is over, a map has nothing to say
  // against the other.
  const P& SideOfEventMap() const {
    const auto isOpen = [&](const P& side) {
      return !side.activeMinimapEventId.empty() &&
             !Contains(merged_.minimapEventsPlayed, side.activeMinimapEventId);
    };
    if (isOpen(local_) != isOpen(remote_)) return isOpen(local_) ? local_ : remote_;
    return LocalUnlessBehind(&P::activeMinimapLastLevelOutcomeDate);
  }

  void SmallerEvents() {
    From(RemoteUnlessBehind(&P::unlimitedHeartsEventTimeStamp), &P::unlimitedHeartsEventTimeStamp,
         &P::currentUnlimitedHeartsEvent);
    From(local_, &P::currentStreakEventId, &P::currentStreakProgress, &P::userViewedStreakProgress);
    LatestCount(&P::lastTimeChooseOneEventPlayer, &P::retryTimesChooseOneEvent);
  }

  // --- the rules ---

  bool Agree(auto member) const { return local_.*member == remote_.*member; }
  const P& LocalUnlessBehind(auto member) const {
    return local_.*member < remote_.*member ? remote_ : local_;
  }
  const P& RemoteUnlessBehind(auto member) const {
    return remote_.*member < local_.*member ? local_ : remote_;
  }

  void From(const P& side, auto... members) { ((merged_.*members = side.*members), ...); }
  void Either(auto... flags) { ((merged_.*flags = local_.*flags || remote_.*flags), ...); }
  // Of what was done this is the least; see DoneCounts.
  void Max(auto... members) { (From(LocalUnlessBehind(members), members), ...); }
  void Longer(auto... lists) {
    (From((remote_.*lists).size() > (local_.*lists).size() ? remote_ : local_, lists), ...);
  }
  void Union(auto... lists) {
    From(local_, lists...);
    (AddMissing(merged_.*lists, remote_.*lists), ...);
  }
  void DistinctUnion(auto... lists) {
    ((merged_.*lists).clear(), ...);
    (AddMissing(merged_.*lists, local_.*lists), ...);
    (AddMissing(merged_.*lists, remote_.*lists), ...);
  }
  // A count that starts anew now and then, so that the larger is not the newer.
  void LatestCount(auto time, int P::*count) {
    From(LocalUnlessBehind(time), time, count);
    if (Agree(time)) Max(count);
  }
  // The one that ends later, unless it is yet to start: that comes from a clock that was ahead, and would
  // begin anew with each sync. Two devices that are right may still differ by a moment.
  const P& Term(auto start, auto end) {
    const P& longer = LocalUnlessBehind(end);
    const engine::DateTime soon = ServerTime::BestGuess() + engine::TimeSpan::FromMinutes(1);
    const bool isYetToStart = longer.*start > std::remove_cvref_t<decltype(longer.*start)>(soon);
    const P& side = isYetToStart ? local_ : longer;
    From(side, start, end);
    return side;
  }
  // A side that has not started is not the earlier one.
  void FirstStart(auto time) {
    const bool isLocal = local_.*time && (!(remote_.*time) || local_.*time < remote_.*time);
    From(isLocal ? local_ : remote_, time);
  }
  void Ledger(P::Ledger P::*ledger) {
    From(local_, ledger);
    JoinBooks(merged_.*ledger, remote_.*ledger);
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
  P merged_ = VuvavedSaveService::NewSave();
};

}  // namespace

VuvavedPlayerData MergePlayerData(const VuvavedPlayerData& localData, const VuvavedPlayerData& remoteData) {
  VuvavedPlayerData merged = IsBeginner(localData, remoteData) ? Merger(remoteData, localData).Run()
                                                               : Merger(localData, remoteData).Run();
  TakeNoDatesAhead(merged, localData, remoteData);
  merged.syncs = localData.syncs.empty() ? remoteData.syncs : localData.syncs;
  // Merged with itself, a record has changed nothing.
  if (&localData == &remoteData) return merged;
  CopySync::JoinEventMap(merged, localData, remoteData);
  CopySync::AddChanges(merged, localData, remoteData);
  return merged;
}

}  // namespace game
