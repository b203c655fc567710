/*
 * Exercises the box game's event from its download to the claim of its prizes. A test either
 * serves an encrypted table before a session begins, which covers download and parsing, or begins
 * with whatever event arrives and then hands its own to the controller. The run tests drive that
 * controller directly, without the boxes on the screen, while the last tests work through the
 * rules popup. The controller, the player's record and the game constants are shared state reached
 * through statics, so the order of serving, beginning, loading and switching on matters.
 */
#include "content/placeables/WumpleDatabase.h"
#include "content/records/RewardData.h"
#include "content/tables/BoosterDatabase.h"
#include "engine/data/Random.h"
#include "engine/render/Atlas.h"
#include "events/chooseone/ChooseOneEventController.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "events/chooseone/ChooseOneEventRulePopup.h"
#include "events/chooseone/DailyStarts.h"
#include "events/chooseone/RunPrizes.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/protection/Encryption.h"
#include "playerdata/currency/WumpleInventory.h"
#include "progression/gifts/RewardedAdFreeCoins.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "support/CutOffTexts.h"
#include "support/RewardTest.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

using engine::TimeSpan;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using Boxes = ChooseOneEventManager;
using enum BoosterType;

// The minLevel of the built-in copy. It differs from the 10 and the 3 of the served tables, so the
// level alone tells which copy is in use.
constexpr int kBuiltInLevel = 24;

// Two stages of two rolls. The tables give 1, 10 and 100 coins, so an amount tells where it is from.
ChooseOneEventData SmallEvent() {
  // The configuration holds the weights of common, uncommon and rare prizes and then the
  // multiplier of amounts. The two amounts below set how many common and rare prizes are shown as
  // fakes, here three in all.
  const ChooseOneEventStageData stage{.rolls = {{}, {}},
                                      .rewardConfiguration = {70, 25, 5, 1},
                                      .commonRewardsAmount = 2,
                                      .rareRewardAmount = 1};
  ChooseOneEventData event;
  // Compared with a zero-based index of the last completed level: 9 is enough, 8 is not.
  event.minLevel = 10;
  event.stages = {stage, stage};
  // One entry for each start of a day, and the last one repeats: free, then 100 coins, then 25
  // berries for the third start and those after it.
  event.tryCostList = {{RetryType::None, 0}, {RetryType::Coin, 100}, {RetryType::Berries, 25}};
  // The last price repeats here too, so three retries cost 5, 6 and 6.
  event.continueCostList = {{RetryType::Coin, 5}, {RetryType::Coin, 6}};
  event.commonRewardTable.rewards = {{CoinsSingle, 1, ""}};
  event.uncommonRewardTable.rewards = {{CoinsSingle, 10, ""}};
  event.rareRewardTable.rewards = {{CoinsSingle, 100, ""}};
  return event;
}

class ChooseOneTest : public RewardTest {
 protected:
  void ServeText(const std::string& text) { Serve("Production/ChooseOneEvent.json", text); }
  // The event goes out as encrypted JSON, so it passes through the game's own decryption and
  // parsing, which Load skips.
  void ServeEvent(const ChooseOneEventData& event) {
    ServeText(Encryption::Encrypt(engine::ToJson(event).Write()));
  }
  // The value is compared exactly, so "True" switches the event on and "true" does not.
  static void SwitchOn(const std::string& value = "True") {
    GameConstants::strings[GameConstantsKeys::ChooseOneEventEnable] = value;
  }
  // Ends a session that is still running, so that a newly served table is fetched by a new one. It
  // returns once an event is there, which lets a following Load have the last word.
  void BeginWithEvent() {
    if (IsRunning()) Quit();
    Begin();
    Play().WaitUntil("the event", Boxes::GetCurrentEvent);
  }
  static ChooseOneEventController& Run() { return *Boxes::EventController(); }
  // Gives the controller its own copy of the event. During a run the copy is held back until the
  // run ends, so load before StartEvent.
  static void Load(const ChooseOneEventData& event) {
    Run().Init(std::make_shared<ChooseOneEventData>(event));
  }
};

// --- the table ---

TEST_F(ChooseOneTest, TheGamesOwnEventIsOnAndAllThatItNamesExists) {
  eventsRun = true;
  BeginWithEvent();
  EXPECT_TRUE(Boxes::IsEventActiveAndEnable());
  const ChooseOneEventData& event = *Boxes::GetCurrentEvent();
  for (const auto& remarks :
       {event.fizzoGenericText, event.wenlaGenericText, event.fizzoBombText, event.fizzoOutText}) {
    EXPECT_FALSE(remarks.empty());
    for (const std::string& id : remarks) EXPECT_TRUE(Localization::HasTextId(id)) << id;
  }
  // One bundle of the prizes in the three tables, so that a single level check and a single claim
  // cover them together.
  RewardData all;
  for (const auto& table : {event.commonRewardTable, event.uncommonRewardTable, event.rareRewardTable})
    for (const RewardElementData& reward : table.rewards) {
      all.boosters.emplace_back(reward.type, reward.amount, reward.npcId);
      // Holds in both directions: a character prize must name a known character, and another kind
      // of prize must not.
      EXPECT_EQ(reward.type == NPCUnlock, WumpleDatabase::Instance()->HasWumpleData(reward.npcId));
    }
  // A player who has just reached the event must already be able to use what it pays.
  EXPECT_LE(all.GetRequiredLevel(), event.minLevel);
  Boxes::StartRewardCollection(all);  // Logs an error for a kind that it can't pay.
}

TEST_F(ChooseOneTest, APaidRunCostsMoreThanItsPrizesInTheShopHoweverManyBombsAreUndone) {
  eventsRun = true;
  BeginWithEvent();
  const auto boosters = engine::Load<BoosterDatabase>("BoosterDatabase");
  // Value of a prize in coins. Two berries count as one coin, rounded down, so 5 berries are worth
  // 2. What has no booster price counts as one refill of hearts for each unit.
  const auto worth = [&](const RewardElementData& prize) {
    if (prize.type == CoinsSingle) return prize.amount;
    if (prize.type == WumpleberrySingle) return prize.amount / 2;
    if (boosters->HasBoosterData(prize.type)) return prize.amount * boosters->GetCoinCost(prize.type);
    return prize.amount * GameConstants::GetInt(GameConstantsKeys::RefillHeartsCost);
  };
  // A fixed seed gives the same sums each time, so the comparison can't fail by chance.
  engine::Random::Shared().Seed(1);
  // How many bombs the player pays to undo before giving up: 0 stops at the first bomb, 99 stands
  // for one who hardly ever stops.
  for (const int undone : {0, 1, 2, 3, 99}) {
    int paid = 0, won = 0;
    for (int run = 0; run < 2000; ++run) {
      // The price of the second start, as if the free one of the day were already used.
      paid += Boxes::GetCurrentEvent()->tryCostList[1].cost;
      Run().StartEvent();
      do {
        Run().NextRoll();
        if (Run().bombRoll) {
          if (Run().retriesUsed == undone) break;
          paid += Run().GetActualRetryData()->cost;
          Run().RetryRoll(true);
        }
        won += worth(Run().rollReward);
      } while (Run().ThereAreMoreRolls());
    }
    EXPECT_LT(won, paid) << undone;
  }
}

TEST_F(ChooseOneTest, ItIsOnOnlyByTheExactSwitchBeyondItsLevelAndWhenItCanBePlayed) {
  BeginWithEvent();
  Load(SmallEvent());
  SwitchOn("true");
  EXPECT_FALSE(Boxes::IsEventActiveAndEnable());
  SwitchOn();
  // Index 8 is one short of minLevel 10, and index 9 is the first that passes. It stays at 9 with
  // the switch on, so below only the spoiled table can turn the event off.
  Record().highestLevelCompletedIndex = 8;
  EXPECT_FALSE(Boxes::IsEventActiveAndEnable());
  Record().highestLevelCompletedIndex = 9;
  EXPECT_TRUE(Boxes::IsEventActiveAndEnable());

  using Event = ChooseOneEventData;
  const std::pair<const char*, void (*)(Event&)> faults[] = {
      {"no stages", [](Event& e) { e.stages.clear(); }},
      {"no rolls", [](Event& e) { e.stages[1].rolls.clear(); }},
      {"no weights",
       [](Event& e) {
         // Only the weights are zero; the multiplier stays 1. The first stage is left intact, so
         // the check has to look beyond it.
         e.stages[1].rewardConfiguration = {0, 0, 0, 1};
       }},
      {"no common rewards", [](Event& e) { e.commonRewardTable = {}; }},
      {"no uncommon rewards", [](Event& e) { e.uncommonRewardTable = {}; }},
      {"no rare rewards", [](Event& e) { e.rareRewardTable = {}; }},
      {"no price of a start", [](Event& e) { e.tryCostList.clear(); }},
      {"no price of a retry", [](Event& e) { e.continueCostList.clear(); }}};
  for (const auto& [name, spoil] : faults) {
    // Each fault starts from a fresh event, so that faults don't add up.
    Event event = SmallEvent();
    spoil(event);
    Load(event);
    EXPECT_FALSE(Boxes::IsEventActiveAndEnable()) << name;
    // A start of an unplayable event must be ignored, even when the controller is called directly.
    Run().StartEvent();
    EXPECT_FALSE(Boxes::IsRunActive()) << name;
  }
}

TEST_F(ChooseOneTest, ADamagedDownloadKeepsTheCopyBeforeItAndAFailedOneBringsTheBuiltInCopy) {
  // Nothing was accepted before this, so the built-in copy is the one to fall back on.
  ServeText("damaged");
  BeginWithEvent();
  EXPECT_EQ(Boxes::GetCurrentEvent()->minLevel, kBuiltInLevel);
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("ChooseOneEvent.json")));
  AllowErrors("ChooseOneEvent.json");

  ServeEvent(SmallEvent());
  BeginWithEvent();
  EXPECT_EQ(Boxes::GetCurrentEvent()->minLevel, 10);

  // This decrypts well but has a number where the stages belong. Its level 3 could be read, so the
  // 10 shows that a bad table is dropped whole and the copy accepted before it stays.
  ServeText(Encryption::Encrypt(R"({"minLevel": 3, "stages": 7})"));
  BeginWithEvent();
  EXPECT_EQ(Boxes::GetCurrentEvent()->minLevel, 10);

  // A refused download, unlike a damaged one, leads to the built-in level 24 and not back to the
  // 10 accepted earlier.
  Spoil(online::Fault::Refuse, {.service = "content", .call = "Production/ChooseOneEvent.json"});
  BeginWithEvent();
  EXPECT_EQ(Boxes::GetCurrentEvent()->minLevel, kBuiltInLevel);
}

TEST_F(ChooseOneTest, ItsAtlasesAreReadBeforeASceneOpensAlsoAfterOneThatIsMissing) {
  ChooseOneEventData event = SmallEvent();
  // The missing atlas comes first, so a loader that gave up at an error would not reach the
  // second.
  event.downloadAtlas = {"Missing", "HarvestSale"};
  ServeEvent(event);
  StartToPlay();
  DownloadManager& downloads = *DownloadManager::Instance();
  for (const char* file : {"HarvestSale.png", "HarvestSale.txt"}) {
    // Puts both files on the device first, so that what follows depends on when they are read and
    // not on the network.
    downloads.Download(file, DownloadPriority::Normal);
    Play().WaitUntil(file,
                     [&] { return downloads.IsDownloaded(file) && Boxes::Instance()->isInitialized(); });
  }
  // Downloaded but not yet read: the sprites come with entering the game, which is the step under
  // test.
  EXPECT_FALSE(engine::SpriteLibrary::Instance().Has("HarvestSale.png"));
  EnterGame();
  EXPECT_TRUE(engine::SpriteLibrary::Instance().Has("HarvestSale.png"));
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("Not able to download from url :file:// Error :")));
}

// --- a run ---

TEST_F(ChooseOneTest, BombsSpareTheFirstTwoRollsWenlasAndEveryRetry) {
  BeginWithEvent();
  ChooseOneEventData event = SmallEvent();
  const ChooseOneEventRollData certain{.bombPercentage = 100},
      free{.freeBombRoll = true, .bombPercentage = 100};
  // Traced as "..*.*.*": the first two rolls of a run are spared despite their 100 percent, the
  // third is a bomb, Wenla's is free, the fifth is a bomb, the sixth has no chance of one and the
  // seventh is a bomb again.
  event.stages[0].rolls = {certain, certain, certain, free};
  event.stages[1].rolls = {certain, {.bombPercentage = 0}, certain};
  Load(event);

  // The second run must repeat the first, which shows that StartEvent resets the count of spared
  // rolls and the retry prices.
  for (int run = 0; run < 2; ++run) {
    std::string bombs;
    std::vector<int> prices;
    // StartEvent already makes the first roll, so NextRoll comes only after each pass.
    for (Run().StartEvent();; Run().NextRoll()) {
      bombs += Run().bombRoll ? '*' : '.';
      if (Run().bombRoll) {
        // Read before RetryRoll, which counts the retry and so moves on to the next price.
        prices.push_back(Run().GetActualRetryData()->cost);
        Run().RetryRoll(true);
        EXPECT_FALSE(Run().bombRoll);
      }
      ASSERT_TRUE(Boxes::IsRunActive());
      // This call ends the run when it finds no roll left: the run is still active one line above,
      // and over after the loop with nothing else called in between.
      if (!Run().ThereAreMoreRolls()) break;
    }
    EXPECT_EQ(bombs, "..*.*.*");
    EXPECT_THAT(prices, ElementsAre(5, 6, 6));
    EXPECT_FALSE(Boxes::IsRunActive());
  }
}

TEST_F(ChooseOneTest, OrdinaryRollsAreCommonAndSafeOnesFollowTheWeights) {
  BeginWithEvent();
  engine::Random::Shared().Seed(1);
  ChooseOneEventData event = SmallEvent();
  // All the weight is on rare prizes, so a common one can only come from a roll that ignores the
  // weights.
  event.stages[0].rewardConfiguration = {0, 0, 100, 3};
  Load(event);
  Run().StartEvent();
  // The common 1 times the multiplier 3, although common has no weight.
  EXPECT_EQ(Run().rollReward.amount, 3);
  const auto Amount = [](int amount) { return testing::Field(&RewardElementData::amount, amount); };
  // The fakes are multiplied as well: two common ones of 1 x 3 and a rare one of 100 x 3.
  EXPECT_THAT(Run().fakeRollRewards, ElementsAre(Amount(3), Amount(3), Amount(300)));
  // A retry is a safe roll and follows the weights, hence 100 x 3.
  Run().RetryRoll(false);
  EXPECT_EQ(Run().rollReward.amount, 300);

  // The second stage still has the weights 70, 25 and 5 and the multiplier 1, so 1000 rolls should
  // give about 700, 250 and 50. Each RetryRoll draws again for the same box, so the run doesn't
  // advance.
  Run().currentStageIndex = 1;
  std::map<int, int> times;
  for (int i = 0; i < 1000; ++i) {
    Run().RetryRoll(false);
    ++times[Run().rollReward.amount];
  }
  EXPECT_NEAR(times[1], 700, 40);
  EXPECT_NEAR(times[10], 250, 40);
  EXPECT_NEAR(times[100], 50, 20);
}

TEST_F(ChooseOneTest, ACharacterWhoIsOwnedGivesWayToAnotherAndAtLastToCoins) {
  BeginWithEvent();
  ChooseOneEventData event = SmallEvent();
  // With a multiplier of 3, an amount of 1 below proves that a character is not multiplied.
  event.stages[0].rewardConfiguration.multiplier = 3;
  event.commonRewardTable.rewards = {{NPCUnlock, 1, "PipWumple"}};
  Load(event);
  Run().StartEvent();
  EXPECT_EQ(Run().rollReward.npcId, "PipWumple");
  ASSERT_TRUE(Run().ThereAreMoreRolls());
  Run().NextRoll();
  EXPECT_NE(Run().rollReward.npcId, "PipWumple") << "won in this run";
  // A new start forgets what the run before it had won. Only characters in the record stay
  // excluded, and this one was never put there.
  Run().StartEvent();
  EXPECT_EQ(Run().rollReward.npcId, "PipWumple") << "but never claimed";

  std::set<std::string> won;
  // Each character is added to the record as soon as it is rolled, until none is left to give. The
  // check for repeats also stops the loop if the same one came again and again.
  for (; Run().rollReward.type == NPCUnlock; Run().NextRoll()) {
    EXPECT_EQ(Run().rollReward.amount, 1);
    ASSERT_TRUE(won.insert(Run().rollReward.npcId).second);
    Own(Run().rollReward.npcId);
  }
  EXPECT_GT(won.size(), 1u);
  EXPECT_EQ(Run().rollReward.type, CoinsSingle);
  EXPECT_EQ(Run().rollReward.amount, 900);
  EXPECT_EQ(Run().rollReward.npcId, "");
}

TEST_F(ChooseOneTest, AnEventThatComesDuringARunWaitsForItsEnd) {
  BeginWithEvent();
  SwitchOn();
  Load(SmallEvent());
  Run().StartEvent();
  // An empty event can't be played. While the run lasts, the old one stays in force with its three
  // fakes; the empty one takes over at EndEvent and turns the event off.
  Load({});
  EXPECT_TRUE(Boxes::IsRunActive());
  EXPECT_TRUE(Boxes::IsEventActiveAndEnable());
  EXPECT_EQ(Run().fakeRollRewards.size(), 3u);
  Run().EndEvent();
  EXPECT_FALSE(Boxes::IsEventActiveAndEnable());
}

TEST_F(ChooseOneTest, AKillAroundAClaimLeavesAllOfItOrNothingAndItIsSavedBeforeItShows) {
  RewardData claim;
  claim.boosters = {
      {CoinsSingle, 150, ""}, {StarShower, 2, ""}, {UnlimitedHearts, 1, ""}, {NPCUnlock, 1, "PipWumple"}};
  BeginWithEvent();
  // Reads the live record anew at each call, so the same lambda serves after each restart.
  const auto holdings = [] {
    return std::tuple(Record().GetCoins(), Record().boosterInventory.GetQuantity(StarShower),
                      Record().OwnsWumple("PipWumple"));
  };
  const auto before = holdings();
  const std::tuple after(std::get<0>(before) + 150, std::get<1>(before) + 2, true);

  // The game dies just before its first save, so the next session must find nothing of the claim.
  ASSERT_TRUE(KillAtSave(
      1, [&] { Boxes::StartRewardCollection(claim); }, Moment::Before));
  BeginWithEvent();
  EXPECT_EQ(holdings(), before);

  // Dies once that same save is done. As one save must hold the coins, the boosters and the
  // character together, splitting the claim over several saves would break this.
  ASSERT_TRUE(KillAtSave(1, [&] { Boxes::StartRewardCollection(claim); }));
  BeginWithEvent();
  EXPECT_EQ(holdings(), after);

  // The popup only shows.
  Boxes::StartRewardCollection(claim);
  // Taken before the popup is touched: the claim has already paid, and closing the popup must not
  // add to it.
  const auto paidAgain = holdings();
  TapReward();
  EXPECT_THAT(NewPopupService::Instance()->GetPopup<RewardSequencePopup>("RewardSequencePopup")->npcRewards,
              ElementsAre("PipWumple"));
  AwaitNoPopup();
  EXPECT_EQ(holdings(), paidAgain);
}

TEST_F(ChooseOneTest, TheStoreHidesItsFreeOffersDuringARun) {
  StartInVillage();
  for (const bool isRunning : {true, false}) {
    isRunning ? Run().StartEvent() : Run().EndEvent();
    ChooseOneEventRulePopup::OnOpenShopClicked();
    Play().Wait(1.5);
    const engine::GameObject& store = NewPopupService::Instance()->ActivePopup()->GetGameObject();
    // Inactive objects are included, or the hidden offer would not be found and the test could not
    // tell hidden from absent.
    const auto* offer = store.GetInChildren<RewardedAdFreeCoinsShop>(engine::Inactive::Include);
    ASSERT_TRUE(offer);
    EXPECT_EQ(offer->Object().IsActiveSelf(), !isRunning);
    Play().Back();
    AwaitNoPopup();
  }
}

// --- starting ---

class ChooseOneRulesTest : public ChooseOneTest {
 protected:
  // Init comes before the popup opens, and the wait lets it settle before a test reads its
  // buttons.
  ChooseOneEventRulePopup& OpenRules() {
    auto* rules =
        NewPopupService::Instance()->GetPopup<ChooseOneEventRulePopup>("ChooseOneEventRulePopupSPRING");
    rules->Init();
    NewPopupService::Instance()->OpenAndCloseOthers(rules);
    Play().Wait(0.6);
    return *rules;
  }
  // Puts what the player sees into words, such as "free", "100 coins" or "25 berries". If both
  // currency icons were shown, the text would name both and match no expectation.
  std::string Offer() {
    if (Play().IsShown("FreeStart")) return "free";
    if (!Play().IsShown("PaidStart")) return "none";
    return Play().TextOf("PaidStart/Price") + (Play().IsShown("PaidStart/Coin") ? " coins" : "") +
           (Play().IsShown("PaidStart/Berry") ? " berries" : "");
  }
};

TEST_F(ChooseOneRulesTest, TheStartIsFreeAgainAtLocalMidnight) {
  // Each is at eight in the evening.
  const std::pair<const char*, const char*> evenings[] = {{"America/Los_Angeles", "2027-03-02T04:00:00Z"},
                                                          {"Etc/GMT-12", "2027-03-05T08:00:00Z"}};
  ServeEvent(SmallEvent());
  // Los Angeles is 8 hours behind UTC at that date, and Etc/GMT-12 is 12 hours ahead, as the signs
  // of those zone names are reversed. Both have four hours to local midnight, and neither midnight
  // is that of UTC.
  for (const auto& [zone, date] : evenings) {
    SCOPED_TRACE(zone);
    // Each zone gets a device of its own, so the start counted in one doesn't use up the free
    // start of the other.
    UseDevice(std::string(zone).substr(0, 3)).SetZone(zone);
    SetDate(date);
    BeginWithEvent();
    OpenRules();
    EXPECT_EQ(Offer(), "free");
    DailyStarts(Record()).CountStart();
    // The next BeginWithEvent quits this session, so the count has to be saved to be seen again.
    VuvavedSaveService::Instance()->Save(false);

    BeginWithEvent();
    OpenRules();
    EXPECT_EQ(Offer(), "100 coins");
    // The open last digit leaves up to ten seconds for the game to start.
    EXPECT_THAT(Play().TextOf("Countdown/Time"), testing::StartsWith("03:59:5"));
    // Three seconds are left. After 1.5 the start still costs coins; after 4.5 it must be free,
    // with the popup open throughout.
    Pass(DailyStarts(Record()).TimeLeft() - TimeSpan::FromSeconds(3));
    Play().Wait(1.5);
    EXPECT_EQ(Offer(), "100 coins");
    Play().Wait(3);
    EXPECT_EQ(Offer(), "free");
    EXPECT_EQ(Record().retryTimesChooseOneEvent, 0);
  }
}

TEST_F(ChooseOneRulesTest, WithoutAnEventNoStartIsOfferedUntilItComes) {
  AllowErrors("The server does not answer");
  Device().isOnline = false;
  // Not BeginWithEvent, which would wait for the event that can't come yet.
  Begin();
  OpenRules();
  EXPECT_EQ(Offer(), "none");
  EXPECT_TRUE(Play().IsShown("Waiting"));
  Picture("rules-waiting");
  Device().isOnline = true;
  // The popup stays open while the connection returns, so it has to notice the event by itself.
  Play().WaitUntil(
      "the free start", [&] { return Offer() == "free"; }, 90);
  EXPECT_FALSE(Play().IsShown("Waiting"));
}

TEST_F(ChooseOneRulesTest, EachFurtherStartOfADayIsPaidOnceOrLeadsToTheStore) {
  ServeEvent(SmallEvent());
  StartInVillage(12, [] {
    SwitchOn();
    GameConstants::strings[GameConstantsKeys::Theme] = "Dusk";  // Has no popups of its own.
    // Sets exactly 130 coins, enough for one start at 100 with 30 left, and below 24 berries, one
    // short of the 25 for the next.
    Record().AddCoins(130 - Record().GetCoins());
    WumpleInventory::RemoveBerries(WumpleInventory::WumpleBerryCount() - 24, BerryEffector::OTHER);
  });
  const auto visit = [&] {
    NewPopupService::Instance()->CloseAllPopups();
    AwaitNoPopup();
    Play().Tap("ChooseOneButton");
    Play().Wait(0.6);
    return Offer();
  };
  // Ends the run at once, as only the start matters here, and clears the kept prizes so that the
  // next visit begins without them.
  const auto awaitRun = [&] {
    Play().WaitUntil("a run", Boxes::IsRunActive);
    Run().EndEvent();
    RunPrizes::Keep({});  // As after a claim.
  };
  Picture("village");

  EXPECT_EQ(visit(), "free");
  Picture("rules-free");
  Play().Tap("FreeStart");
  awaitRun();
  EXPECT_EQ(Saved().retryTimesChooseOneEvent, 1);

  EXPECT_EQ(visit(), "100 coins");
  Picture("rules-paid");
  auto* rules =
      NewPopupService::Instance()->GetPopup<ChooseOneEventRulePopup>("ChooseOneEventRulePopupSPRING");
  Play().Tap("PaidStart");
  // A second press while the first is under way. The 30 coins and the count of 2 show that it
  // neither pays nor counts again.
  rules->StartPayButton();
  awaitRun();
  EXPECT_EQ(Saved().GetCoins(), 30);
  EXPECT_EQ(Saved().retryTimesChooseOneEvent, 2);

  EXPECT_EQ(visit(), "25 berries");
  Play().Tap("PaidStart");
  // Waits for the transition to end as well, so that the active popup is the store and not the
  // rules on their way out.
  Play().WaitUntil("the store", [&] {
    return !Play().IsShown("PaidStart") && !NewPopupService::Instance()->IsTransitioning();
  });
  EXPECT_THAT(NewPopupService::Instance()->ActivePopup()->GetGameObject().Name(), HasSubstr("Store"));
  EXPECT_EQ(Record().retryTimesChooseOneEvent, 2);
  // The one missing berry. Going back must lead to the same offer, which can now be paid and takes
  // all 25.
  WumpleInventory::AddBerries(1, BerryEffector::OTHER);
  Play().Back();
  Play().Wait(1.5);
  Play().Tap("PaidStart");
  awaitRun();
  EXPECT_EQ(WumpleInventory::WumpleBerryCount(), 0);

  // The fourth start is past the end of the price list and keeps its last price.
  EXPECT_EQ(visit(), "25 berries");
  std::set<std::string> cutOff;
  for (const std::string& language : Localization::GetActiveLanguages()) {
    Localization::SetLanguage(language);
    // Gives the texts two frames to change to the new language before they are measured. Findings
    // gather in one set, so a failure names them for all languages together.
    Play().Frames(2);
    FindCutOffTexts("rules", cutOff);
    if (language == "German") Picture("rules-german");
  }
  EXPECT_THAT(cutOff, testing::IsEmpty());
  Play().Back();
  AwaitNoPopup();
}

}  // namespace
}  // namespace game
