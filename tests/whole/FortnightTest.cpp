// A new player's first two weeks with all events running, by taps alone. Only luck is decided for the player:
// a level that the other shots haven't won is won with the last one, and one that is to be lost has no
// others.

#include <map>

#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "account/players/PfUserDataClass.h"
#include "content/records/QuestEventBus.h"
#include "content/tables/BoosterDatabase.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/World.h"
#include "engine/resources/Asset.h"
#include "online/server/teams/LifeRequests.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/quests/Quest.h"
#include "progression/quests/QuestManager.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "support/Crowd.h"
#include "support/Reports.h"
#include "support/StoryTest.h"
#include "tools/selfplay/PacedDriver.h"
#include "tools/selfplay/SelfPlayer.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"

namespace game {
namespace {

using Counts = std::map<std::string, int>;

#if __has_feature(address_sanitizer)
constexpr bool kIsSanitized = true;
#else
constexpr bool kIsSanitized = false;
#endif

constexpr int kFullLives = 5;
const engine::TimeSpan kRegrowth = engine::TimeSpan::FromMinutes(30);
constexpr int kLastTutorialLevel = 27;

// Raised in the input phase of each frame. It stands before tellsFrames because the globals of a
// file are initialized from top to bottom, and initializing that one registers the step that calls
// this event.
engine::Event<> frameBegins;
const bool tellsFrames = engine::AddFrameStep(engine::FramePhase::Input, -90, [] { frameBegins(); });

// Keeps accounts of its own beside the game's record: books_ for money, boostersDue_ for boosters,
// livesDue_ for lives and lastNight_ for all belongings. The deeds and WatchRewards enter what
// should have changed, and CheckBooks compares at the end of each day. A deed that changes lives
// or uses a booster must enter it here too, or the day's check fails.
class FortnightTest : public StoryTest {
 protected:
  FortnightTest() { eventsRun = true; }

  // --- the days ---

  // Starts the game, does the day's deeds, plays on to that level and quits.
  void Day(int level, const std::function<void()>& deeds = {}) {
    SCOPED_TRACE("day " + std::to_string(++day_));
    Start();
    // Each device asks once.
    if (devicesKnown_.insert(&Device()).second)
      for (const char* key : {"Key3", "Key4", "Okay"}) Tap(key);
    ReachPlay();
    frameBegins.Add([this] { WatchRewards(); });
    // Compared before EnterGame, so that nothing the new day brings, such as a gift, has been
    // added yet. On the first day there is no evening to compare with.
    if (day_ > 1) EXPECT_EQ(Belongings(), lastNight_) << "changed overnight";
    EnterGame();
    if (day_ > 1) {
      Rest();
      EXPECT_EQ(Lives(), LivesDue());
    }
    if (deeds) deeds();
    WinThrough(level);
    EXPECT_EQ(LevelsWon(), level);
    CheckBooks();
    lastNight_ = Belongings();
    Quit();
    Pass(engine::TimeSpan::FromHours(24));
  }
  void WinThrough(int level) {
    // Answer reads goal_ to know when to return to the village instead of going on to the next
    // level.
    goal_ = level;
    PlayThrough(level);
  }
  // Back to a village that has nothing more to say.
  void Rest() { WinThrough(LevelsWon()); }

  // --- the sums ---

  static int Coins() { return Record().GetUnadjustedCoins(); }
  static int Berries() { return Record().GetUnadjustedWumpleBerries(); }
  static int Lives() { return Record().hearts + Record().extraHearts; }
  static Counts Held() {
    Counts held;
    // Boosters with a count of 0 are left out, so that the map can equal boostersDue_, which drops
    // its zeros as well.
    for (const auto& [booster, count] : Record().boosterInventory.items)
      if (count != 0) held[engine::EnumName(booster)] = count;
    return held;
  }
  static Counts Belongings() {
    Counts all = {{"coins", Coins()}, {"berries", Berries()}, {"levels", LevelsWon()}};
    all.merge(Held());
    // Villagers are counted by place, so one that moves overnight is noticed even though their
    // number stays the same.
    for (const NpcPlacematData& placed : Record().placematPositions.All())
      ++all[placed.npcId + " in " + placed.location];
    return all;
  }

  // The balances are what the analytics were told has come and gone since the first day.
  void CheckBooks() {
    // Changes have a sign, so the sums are balances. earnings counts how often a source paid, not
    // how much.
    for (const MoneyReport& told : TakeMoneyReports()) {
      books_[told.currency] += told.change;
      if (told.change > 0) ++earnings[told.reason];
    }
    EXPECT_EQ(Coins(), books_["COIN"]);
    EXPECT_EQ(Berries(), books_["BERRY"]);
    // Tutorials hand out boosters and use them. After those, all come out of chests.
    if (LevelsWon() <= kLastTutorialLevel) boostersDue_ = Held();
    std::erase_if(boostersDue_, [](const auto& due) { return due.second == 0; });
    EXPECT_EQ(Held(), boostersDue_);
    EXPECT_EQ(Lives(), LivesDue());
  }

  // One comes back each half hour, up to five.
  int LivesDue() {
    const engine::DateTime now = engine::DateTime::UtcNow();
    // The time moves on by whole half hours, so a started one isn't lost: with 2 lives after 70
    // minutes there are 4, and 10 minutes already count for the next. With five lives nothing
    // regrows.
    for (; livesDue_ < kFullLives && now - regrowingSince_ >= kRegrowth; ++livesDue_)
      regrowingSince_ = regrowingSince_ + kRegrowth;
    return livesDue_;
  }
  void LoseLife() {
    // The clock starts only when the first of the five is lost; a further loss leaves the running
    // one alone. LivesDue is called first to enter what has grown back by now.
    if (LivesDue() == kFullLives) regrowingSince_ = engine::DateTime::UtcNow();
    --livesDue_;
  }

  // --- the deeds ---

  void Tap(const std::string& button) {
    Play().WaitUntil(button, [&] { return Play().IsShown(button); }, 40);
    Play().Wait(1);
    Play().ScrollTo(button);
    Play().Frames(3);
    Play().Tap(button);
    Play().Wait(1.5);
  }
  void PlayUntilShown(const std::string& popup) {
    PlayUntil([&] { return Play().IsShown(popup + "(Clone)"); });
  }

  void RunOutOfBubbles() {
    // While this is set, FinishLevel leaves the shooter one bubble at each shot, so the level soon
    // runs out. It is taken back afterwards, or the bubbles of a second chance would go the same
    // way.
    isUnlucky_ = true;
    PlayUntilShown("SecondChancePopup");
    isUnlucky_ = false;
    TapIfShown("Hint");
  }
  void LoseLevel() {
    const int lives = Lives(), coins = Coins(), level = LevelsWon();
    RunOutOfBubbles();
    // A free second chance may be offered first. It is taken and used up as well, so that the
    // level is really lost.
    if (Play().IsShown("Free")) {
      Tap("Free");
      RunOutOfBubbles();
    }
    PlayUntilShown("VuvavedLosePopup");
    LoseLife();
    EXPECT_EQ(Lives(), lives - 1);
    EXPECT_EQ(Coins(), coins);
    Rest();
    EXPECT_EQ(LevelsWon(), level);
  }
  void WinBySecondChance(const std::string& button, int price) {
    const int lives = Lives(), level = LevelsWon();
    RunOutOfBubbles();
    // Read right before the tap, so that the difference is the price alone.
    const int coins = Coins();
    Tap(button);
    Play().WaitUntil(
        "the next turn", [] { return engine::FindFirst<VuvavedBubbleShooter>()->InputEnabled(); }, 60);
    EXPECT_EQ(Coins(), coins - price);
    WinThrough(level + 1);
    EXPECT_EQ(Lives(), lives);
  }

  void BuyCoins() {
    const int coins = Coins();
    Tap("TopBar/CoinCounter/PlusButton");
    Tap("ShortView/More");
    Tap("CoinStoreButton STORE_ITEM_COIN_PACK2/Card/Buy");
    Play().WaitUntil("the platform asks", [&] { return Play().IsShown("StoreSheet"); });
    Play().Wait(0.5);
    // PathBelow picks the button of the sheet, as the shop behind it has a Buy button too.
    Tap(PathBelow("StoreSheet", "Buy"));
    Tap("Answers/Take");
    Rest();
    EXPECT_EQ(Coins(), coins + 3300);
    EXPECT_EQ(Record().iapPurchaseHistory.size(), 1u);
  }
  void BuyDecoration(const std::string& id) {
    const int berries = Berries();
    Tap("DecorationsTab");
    Tap(id + "/Face/Buttons/Buy");
    TapIfShown("Confirm");
    Play().Wait(4);
    EXPECT_LT(Berries(), berries);
    Rest();
    EXPECT_TRUE(Record().IsDecorationBuiltOnLocation(id)) << id;
  }
  void Harvest() {
    const int berries = Berries();
    Tap("HarvestButton");
    Tap("StoreHarvestButton");
    Rest();
    EXPECT_GT(Berries(), berries);
  }
  void WatchVideo() {
    const int coins = Coins();
    Tap("FreeCoinsButton");
    Play().WaitUntil("the reward", [&] { return Play().IsShown("Item/Quantity"); }, 60);
    Play().Wait(0.8);
    // The coins are in the record before the popup is closed, so their growth must match the
    // amount shown.
    EXPECT_EQ(Play().TextOf("Item/Quantity"), "x" + std::to_string(Coins() - coins));
    Rest();
  }
  void CollectQuest() {
    const auto& quests = QuestManager::GetActiveQuests();
    const auto isNoneDone = [&] {
      return std::ranges::none_of(quests, [](const auto& quest) { return quest->IsCompleted(); });
    };
    // Up to three more levels are won in the hope that one of the quests gets finished on the way.
    for (int level = 0; level < 3 && isNoneDone(); ++level) WinThrough(LevelsWon() + 1);
    // All of a day's may ask for boosters, which this player saves.
    if (const QuestData& quest = quests[0]->questData; isNoneDone())
      QuestEventBus::Publish(quest.questType, quest.goalAmount, quest.decorationId);
    const std::size_t chests = met["RewardSequencePopup"].size();
    Tap("MissionTab");
    Play().Wait(2);
    const std::vector<engine::Button*> buttons = engine::FindAll<engine::Button>();
    const auto collect = std::ranges::find(
        buttons, "Collect", [](const engine::Button* button) { return button->Object().Name(); });
    ASSERT_NE(collect, buttons.end());
    // Several cards can have a Collect button, so this one is tapped by its place on the screen
    // instead of by name.
    Play().TapAt((*collect)->Object().GetInParents<engine::Canvas>()->WorldToScreen(
        (*collect)->Object().transform.Position()));
    Rest();
    EXPECT_EQ(met["RewardSequencePopup"].size(), chests + 1);
  }

  void WinWithBooster(const std::string& booster) {
    PlayUntilShown("LevelInfoPopup");
    // Entered before the booster is used; one that the player doesn't have would become -1 and
    // fail CheckBooks.
    --boostersDue_[booster];
    Tap("Boosters/" + booster);
    WinThrough(LevelsWon() + 1);
  }

  void WinOnEventMap(int levels) {
    const int campaign = LevelsWon();
    Tap("MapButton");
    for (int won = 1; won <= levels; ++won) {
      // A popup can still open after the map has come to rest, so the rest is awaited twice with a
      // pause between.
      PlayUntil(IsMapAtRest);
      Play().Wait(3);
      PlayUntil(IsMapAtRest);
      Tap("PlayButton");
      PlayUntilShown("MissionTallyPopup");
      PlayUntil(IsMapAtRest);
      EXPECT_EQ(Record().activeMinimapEventProgress, won);
    }
    Play().Wait(3);
    PlayUntil(IsMapAtRest);
    Tap("HomeButton");
    Rest();
    EXPECT_EQ(LevelsWon(), campaign);
  }

  void JoinTeamAndSwapLives() {
    online::Crowd crowd(Servers());
    const std::string mate = crowd.AddTeam({.name = "Foxes", .members = 1}).members[0].id;
    crowd.AskForLives(mate);
    LoseLevel();
    Tap("TeamTab");
    Tap("SearchTeams");
    Tap("Content/0");
    Tap("Frame/Join");
    EXPECT_EQ(Play().TextOf("Members/Value"), "2/20");
    const int coins = Coins(), lives = Lives();
    Tap("TeamRequestsTab");
    Tap("Content/0/Accept");
    EXPECT_EQ(Play().TextOf("Content/0/Lives"), "1/3");
    EXPECT_GT(Coins(), coins);
    EXPECT_EQ(Lives(), lives);

    Tap("AskForLives");
    crowd.As(mate, [&](online::PlayerCall& call) {
      online::teams::lives::Give(call, online::teams::MemberOf(call, mate).value(),
                                 PfUserDataClass::PlayerId());
    });
    Play().Wait(30);
    EXPECT_EQ(Lives(), lives + 1);
    // A life that was given doesn't come from regrowth, so it is entered by hand and the clock
    // stays as it is.
    ++livesDue_;
    Rest();
  }

  // How often coins or berries came from each source.
  Counts earnings;

 private:
  static bool IsMapAtRest() {
    return engine::World::Instance().ActiveSceneName() == "VuvavedMiniMap" && ArePopupsAtRest();
  }
  std::string PathBelow(const std::string& root, const std::string& name) {
    // Takes the first part with that name and climbs from it to the root: Buy under Row under
    // StoreSheet becomes StoreSheet/Row/Buy. Without a match the bare name comes back.
    for (engine::Component* part : Play().Find(root).GetAllInChildren<engine::Component>()) {
      if (part->Object().Name() != name) continue;
      std::string path = name;
      for (auto* above = part->Object().Parent(); above->Name() != root; above = above->Parent())
        path = above->Name() + "/" + path;
      return root + "/" + path;
    }
    return name;
  }

  // Counts the boosters that come out of a chest, or with a freed villager.
  void WatchRewards() {
    IPopup* popup = NewPopupService::Instance()->ActivePopup();
    // Forgetting the item once no such popup is open lets the next chest count the same booster
    // again.
    if (!dynamic_cast<BaseRewardSequencePopup*>(popup)) return lastItem_.clear();
    if (NewPopupService::Instance()->IsTransitioning()) return;
    const bool isChest = dynamic_cast<RewardSequencePopup*>(popup);
    const std::string item = isChest ? "Item/" : "Extras/Booster/";
    if (!Play().IsShown(item + "Icon")) return;
    const std::string amount = Play().TextOf(item + (isChest ? "Quantity" : "Amount"));
    if (amount.empty()) return;
    const auto icon = Play().Find(item + "Icon").Get<engine::ImageView>()->GetSprite();
    // The booster is recognized by its picture: the icon shown is compared with that of each
    // booster in the database.
    for (const BoosterData& booster : engine::Load<BoosterDatabase>("BoosterDatabase")->boosters) {
      if (icon != engine::Load<IconDatabase>("IconDatabase")->GetIcon(booster.boosterType)) continue;
      const std::string name = engine::EnumName(booster.boosterType);
      // An item is shown for many frames, so it is counted only when its name differs from the
      // last one. The amount has a sign in front that is cut off: x3 adds 3.
      if (name != std::exchange(lastItem_, name)) boostersDue_[name] += std::stoi(amount.substr(1));
      return;
    }
  }

  void Answer(const std::string& popup) override {
    // With the goal reached, the way leads back to the village; before that, or without such a
    // button, StoryTest answers.
    if (popup == "MissionTallyPopup" && LevelsWon() >= goal_ && TapIfShown("Regular/Village")) return;
    StoryTest::Answer(popup);
  }
  void FinishLevel(VuvavedBubbleShooter& level) override {
    if (isUnlucky_) {
      level.GetBubbleQueue()->SetBubbleCount(1);
      return Shoot();
    }
    if (level.GetBubbleQueue()->BubbleCount() <= 1) return StoryTest::FinishLevel(level);
    PacedDriver finger(Play());
    SelfPlayer(finger, level, PlayerSkill::fair, ++shots_).Shoot();
  }

  int day_ = 0;
  int goal_ = 0;
  bool isUnlucky_ = false;
  int shots_ = 0;
  std::set<const TestDevice*> devicesKnown_;
  Counts lastNight_;
  Counts books_;
  Counts boostersDue_;
  int livesDue_ = kFullLives;
  engine::DateTime regrowingSince_;
  std::string lastItem_;
};

TEST_F(FortnightTest, ANewPlayerReachesLevel60AndGoesOnOnATablet) {
  if (kIsSanitized) GTEST_SKIP() << "It would take many minutes";
  Device().settings["GAMES_PLATFORM_PLAYER"] = "pia";
  Day(7);
  Day(12, [&] {
    Harvest();
    LoseLevel();
  });
  Day(17, [&] { BuyDecoration("GardenBenchDecor"); });
  Day(22, [&] {
    BuyDecoration("TrampolineDecor");
    WinBySecondChance("Buy", 1000);
  });
  Day(27, [&] {
    WatchVideo();
    WinBySecondChance("Watch", 0);
  });
  Day(31, [&] { BuyCoins(); });
  Day(35, [&] { WinOnEventMap(3); });
  Day(39, [&] { CollectQuest(); });
  Day(44, [&] {
    WinThrough(42);
    EXPECT_EQ(Record().currentStreakProgress, 3);
    LoseLevel();
    EXPECT_LT(Record().currentStreakProgress, 3);
  });
  Day(47, [&] { WinWithBooster("StarShower"); });
  Day(51, [&] { JoinTeamAndSwapLives(); });
  Day(54, [&] { BuyDecoration("SnowWumpleDecor"); });
  Day(57);
  Day(60);
  // Fourteen days bring 13 gifts, and the wins are the 60 levels and the 3 of the event map.
  EXPECT_EQ(earnings["DAILYGIFT"], 13);
  EXPECT_EQ(earnings["LEVELWIN"], 60 + 3);
  EXPECT_EQ(met["AreaChallengeEndPopup"].size(), 1u);
  EXPECT_EQ(earnings["CHALLENGE_AREA"], 1) << "the area's prize";

  // The same platform player on a new device has to find the same account: Day compares the
  // belongings with those of the last evening on the first device, and the lives and books go on
  // as well.
  UseDevice("tablet").settings["GAMES_PLATFORM_PLAYER"] = "pia";
  Device().screen = {720, 960};
  Day(61, [&] {
    EXPECT_EQ(Record().CurrentCollectionLocationId, "winterLocation");
    Tap("TeamTab");
    EXPECT_EQ(Play().TextOf("TeamName"), "Foxes");
    EXPECT_GT(Record().book["weekly prize/week"], 0) << "a week's ranking";
  });
}

}  // namespace
}  // namespace game
