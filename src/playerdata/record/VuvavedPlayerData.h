#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "BubbleShooterFramework/data/InfinityLevelDifficulty.h"
#include "content/records/BoosterType.h"
#include "content/records/NpcPlacematData.h"
#include "content/records/QuestStatus.h"
#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "playerdata/record/Books.h"
#include "playerdata/record/DeviceNotes.h"
#include "playerdata/record/Inventory.h"
#include "playerdata/record/PlayerData.h"
#include "playerdata/record/RecordEntries.h"

namespace engine {
class FieldReader;
class Json;
template <class T>
struct FieldType;
}  // namespace engine

namespace game {

class CollectionLocationDatabase;
class WumpleDatabase;
enum class NpcType;
struct SpecialSaleData;

// All that is saved of a player. The save service holds the one in play; the game changes its members
// directly and then asks the service to save, for nothing here saves.
//
// A new member goes to those of its subject below, and needs a key in RecordFields.cpp and a rule in
// RecordMerge.cpp, Topics.h or, if it adds up, Books.cpp, or a sync forgets it. A date that the player waits
// from goes into RecordClock.cpp, too.
struct VuvavedPlayerData : PlayerData {
  using Ids = std::vector<std::string>;
  // Shared with the campaigns and views that show them. Never null.
  using Offers = std::vector<std::shared_ptr<SpecialSaleData>>;

  // What a new player's coins and berries are booked under, and were once.
  static constexpr const char* NewCoinsGuid = "NewGame";
  static constexpr const char* OldNewCoinsGuid = "e474d574";

  static inline engine::Event<const std::shared_ptr<SpecialSaleData>&> OnSaleAdded;

  // Not inline: with so many members they would weigh on every file that copies a record.
  VuvavedPlayerData();
  VuvavedPlayerData(const VuvavedPlayerData&);
  VuvavedPlayerData(VuvavedPlayerData&&);
  VuvavedPlayerData& operator=(const VuvavedPlayerData&);
  VuvavedPlayerData& operator=(VuvavedPlayerData&&);
  ~VuvavedPlayerData() override;

  // The running app's.
  std::string Version() const override;
  void Fields(engine::Fields& f);
  std::string Dump() const;

  // This device's; see Books.h. While something is given once, that thing's.
  std::string NameInBooks() const;
  std::string CurrencyEarnedKey() const { return NameInBooks() + "_earned"; }
  std::string CurrencySpentKey() const { return NameInBooks() + "_spent"; }
  // What `give` adds counts once, however many of the player's devices are given it. For payments, which the
  // store delivers to each, and for what comes once in a life, such as a place's chest: a note of it stays.
  void GiveOnce(const std::string& id, const std::function<void()>& give);
  bool WasGiven(const std::string& id) const;
  // For what isn't a number of the record.
  void Book(const std::string& what, int change);
  // These only book. The game goes through WumpleInventory, which tells the screens and the analytics.
  void AddCoins(int value, const std::string& transactionId = {});
  void AddWumpleBerries(int value, const std::string& transactionId = {});
  // Never below 0, unlike the unadjusted sums.
  int GetCoins() const;
  int GetWumpleBerries() const;
  int GetUnadjustedCoins() const;
  int GetUnadjustedWumpleBerries() const;
  void ConvertCoinsToWumpleberries() { wumpleberryCoinConverted = true; }

  int GetTotalBoosters() const;
  // True for a new best.
  bool AddLevelScore(int levelId, int score);
  void AddEncounteredQuest(const std::string& questId);
  // The day value of the gift that is due; nothing once today's has been given.
  std::optional<int> GetDailyGiftDay() const;
  // A calendar of gifts is a week long for some cohorts, four weeks for the others.
  static int DaysOfGifts();
  // The day on which the gift calendar opens.
  int GetDailyGiftActualDay() const;

  // Adds the locations that the player's level has reached; never takes one away.
  void CorrectUnlockedLocations(const CollectionLocationDatabase& locationDatabase);

  Offers GetAllSpecialSales() const;
  // Those that run now and are not bought. Starts the clock of a timed offer whose level is reached.
  Offers GetAllCurrentSpecialSales();
  // Unless it is there already, is bought, or grants a character or costume that the player has.
  void AddSpecialSale(const std::shared_ptr<SpecialSaleData>& sale);
  void RemoveSpecialSale(std::string saleId);
  void BuySpecialSale(std::string saleId);

  Ids GetOwnedNpcs() const;
  bool OwnsWumple(const std::string& wumpleId) const;
  // A character is placed once at most, and so is a decoration without `useUniqueId`: its first copy.
  void AddNpcToInventory(const std::string& npcId, const WumpleDatabase& npcDatabase, bool wasPurchased,
                         const std::string& locationId, int2 position, bool useUniqueId = true);
  Ids GetNPCInLocation(const std::string& collectionId, NpcType npcType, bool allowDuplicates) const;
  // Whether it stands in the location that it belongs to.
  bool IsDecorationBuiltOnLocation(const std::string& decorationId) const;

  // The cycles in which a location's villagers give coins. A location that was not added is left alone.
  void AddPlayerLocation(const std::string& locationId);
  PlayerRequestLocationData* GetPlayerLocation(const std::string& locationId);
  void SetCoinsCollectedPlayerLocation(const std::string& locationId, bool mainWumple);
  // Opens one extra reward for each character beyond the first, as far as the location allows.
  void RefreshPlayerLocation(const std::string& locationId);
  void CompletePlayerLocationRequest(const std::string& locationId);
  void ResetPlayerLocationRequest(const std::string& locationId);
  // Until the bush bears berries again; negative once they are ripe.
  engine::TimeSpan TimeUntilRipe() const;

  // Who the player is.
  std::string playerId;     // The identity's user id, or the hashed device id before a first sync.
  std::string oldPlayerId;  // What playerId was before it became the identity's.
  std::string firebaseId;
  std::string facebookId;
  std::string appleId;
  Ids swrveIds;  // At the messaging service.
  std::string playerLanguage;
  engine::DateTimeOffset timeOfInstall = engine::DateTime::Now();
  bool isTester = false;
  bool earnedFacebookIncent = false;
  bool earnedFacebookLikeIncent = false;
  std::optional<BackupData> backupData;
  bool wasBackupDataApplied = false;
  DeviceNotes device;

  // Levels.
  int lastLevelCompleted = -1;
  int currentLevelAttempts = 0;
  std::map<int, LevelScore> levelScores;  // By level id.
  int highScore = 0;
  bool usedFreebeeSecondChance = false;
  bool allLevelsCompletedPopupShown = false;

  // Goods.
  Ledger coinTransactions;
  Ledger wumpleBerryTransactions;
  bool wumpleberryCoinConverted = false;
  Ledger book;  // Of all else that adds up.
  Inventory<BoosterType> boosterInventory;
  int boosterInventoryUpdatedOn = 0;  // When the analytics last heard of it, in Unix seconds.
  int totalBoostersUsed = 0;
  bool discontinuedBoostersCreditGiven = false;
  engine::OrderedMap<std::string, engine::DateTimeOffset> recentHeartsRecieved;  // By sender.
  int wumpleberryReward = 0;
  int adWumpleberryReward = 0;
  int adCoinReward = 0;
  int pendingOfferwallRewards = 0;

  // The store.
  std::vector<IapPurchaseInfo> iapPurchaseHistory;
  Offers activeSpecialSales;    // Those that run for so many minutes.
  Offers temporalSpecialSales;  // All others.
  Ids boughtSpecialSales;
  std::string NewLocationIdForSale;
  std::int64_t NewLocationSaleEndTime = 0;  // Ticks.

  // The village.
  PlacematPlayerData placematPositions;
  Ids unlockedNPCs;  // Every character and decoration ever obtained.
  Ids ownedCostumes;
  std::vector<NpcCostumes> npcSelectedCostumes;
  std::string CurrentCollectionLocationId = kDefaultLocation;
  Ids UnlockedCollectionLocations;
  Ids RewardedDecorationLocations;
  std::vector<PlayerRequestLocationData> playerLocations;
  engine::DateTimeOffset wumpleBerriesLastCollectedTime;
  engine::DateTimeOffset wumpleLastRequestTime;
  engine::OrderedMap<std::string, WumpleDecorRequest> wumpleDecorRequests;
  std::string activeWumpleCollectionMissions;
  Ids wumpleCollectionMissionsCompleted;

  // What needs no badge any more.
  Ids vuvavedSeenInventory;
  Ids decorationsSeenInventory;
  Ids locationsSeenInventory;
  Ids locationsSeenFirstTimeInventory;

  // Missions, quests and the daily gift.
  std::string currentMissionId;
  int levelIndexOfLastCollectedMissionReward = -2;
  engine::OrderedMap<std::string, MissionProgress> missionProgress;
  std::vector<QuestStatus> currentQuestStatusList;
  std::vector<QuestCountPair> encounteredQuests;
  engine::DateTimeOffset lastQuestRefreshTime;
  engine::DateTimeOffset lastQuestChangeTime;
  engine::DateTimeOffset dailyGiftLastTimeAwarded;
  int dailyGiftStreak = 0;  // The day value of the last gift.

  // Tutorials.
  Ids completedFtues;
  bool hasSeenQuestFtue = false;
  bool seenFTUESecondChance = false;
  bool shopFTUEPopupShown = false;
  bool coinShopFTUEPopupShown = false;
  bool completeLocationFTUEPopupShown = false;
  bool completeAreaFTUEPopupShown = false;
  bool wumpleberryFTUEShown = false;
  bool wumpleberryDecorationsFTUEShown = false;
  bool wumpleRequestFTUEShown = false;
  bool placementStorageFTUEShown = false;
  bool rewardedAdsFTUEShown = false;
  bool carouselFTUEShown = false;
  bool hardDifficultyFTUEShown = false;

  // Ads: rewarded videos (rv) and interstitials.
  int rvViewsToday = 0;
  engine::DateTimeOffset rvLastViewTime;
  int rvViewsTodayDoubleBerries = 0;
  engine::DateTime rvLastViewTimeDoubleBerries;
  int rvCollectionViews = 0;
  engine::DateTimeOffset rvLastViewTimeCollection;
  int rvInGameBoosterViews = 0;
  engine::DateTime rvLastViewInGameBooster;
  int interstitialViewsToday = 0;
  int interstitialPlaysSinceView = 0;
  engine::DateTimeOffset interstitialLastViewTime;
  engine::DateTime interstitialGracePeriodStartDate;  // From the last purchase on.
  engine::DateTime interstitialGracePeriodEndDate;
  bool hasOptedInForTargetedAds = false;
  float adFreePointsAccumulated = 0;

  // Endless levels and their challenge.
  bool UnlockedInfinityMode = false;
  int highestInfinityLevelCompleted = 0;
  std::string currentInfinityLevelInfo;
  std::map<InfinityLevelDifficulty, std::vector<int>> infinityLevelsPlayed{
      {InfinityLevelDifficulty::Easy, {}},
      {InfinityLevelDifficulty::Medium, {}},
      {InfinityLevelDifficulty::Hard, {}}};
  std::string activeChallengeId;
  int challengeProgress = 0;
  bool challengeRewardCollected = false;
  int challengeCrownsAcquired = 0;
  std::string brunkosChallengeLog;

  // The area challenge.
  std::string activeAreaChallengeId;
  int areaChallengeProgress = 0;
  bool areaChallengeRewardCollected = false;
  int areaChallengeCrownsAcquired = 0;
  std::string areaChallengeLog;

  // Seasonal events.
  Ids seasonalEventsPlayed;
  std::string activeSeasonalEventId;
  int activeSeasonalEventCohort = 0;
  std::string activeSeasonalEventCohortName;
  int activeSeasonalEventProgress = 0;
  int activeSeasonalEventSeenProgress = 0;
  bool activeSeasonalEventPlayerHasSeen = false;
  bool activeSeasonalEventPaidToWin = false;
  engine::DateTime activeSeasonalEventPlayerStartTime;  // Or when the last one ended.

  // Event maps.
  std::string activeMinimapEventId;
  int activeMinimapEventProgress = 0;
  bool activeMinimapEventFTUEPopupShown = false;
  bool activeMinimapEventTimeOutPopupShown = false;
  engine::DateTimeOffset activeMinimapEventStartTime;
  std::string activeMinimapEventLastLevelOutcome;
  engine::DateTimeOffset activeMinimapLastLevelOutcomeDate;
  bool activeMinimapEventIntroAnimShown = false;
  bool activeMinimapEventRewardsGiven = false;
  Ids minimapEventsPlayed;

  // Smaller events.
  std::string currentUnlimitedHeartsEvent;
  engine::DateTimeOffset unlimitedHeartsEventTimeStamp;
  std::string currentStreakEventId;
  int currentStreakProgress = 0;
  int userViewedStreakProgress = 0;
  std::int64_t lastTimeChooseOneEventPlayer = 0;  // Ticks of a local date; -1 after a reset.
  int retryTimesChooseOneEvent = 0;

 private:
  std::string EntryOf(int value, const std::string& transactionId) const;
  std::string IdOfCopy(const std::string& npcId) const;

  std::string givenOnce_;  // While that is given.
};

}  // namespace game

template <>
struct engine::FieldType<game::VuvavedPlayerData::Offers> {
  static void Read(game::VuvavedPlayerData::Offers& offers, const Json& from, FieldReader& reader);
  static Json Write(const game::VuvavedPlayerData::Offers& offers);
};
