// A player who comes home to a lesson, a welcome or a reward, and taps whatever there is at any moment. Then
// he does what he is told: the village must let him, teach what is due, and owe him nothing.
//
// The usual seeds have found faults, and the last meets the events. For more, in a build folder that is
// optimized:
//
//   MONKEY_SEED=1000-2999 build/whole_tests --gtest_filter='*VillageMonkey*' --gtest_brief=1
//   MONKEY_SEED=1234 MONKEY_TRACE=1 VALLEY_PICTURES=/tmp/walk build/whole_tests
//   --gtest_filter='*VillageMonkey*'
//
// GTEST_TOTAL_SHARDS and GTEST_SHARD_INDEX share them out among several programs.

#include <iostream>

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LevelStart.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "account/cloud/VuvavedDynamoDB.h"
#include "content/records/QuestEventBus.h"
#include "engine/graphs/StateGraph.h"
#include "engine/objects/World.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "foundation/texts/Localization.h"
#include "level/tutorials/FtueManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/quests/Quest.h"
#include "progression/quests/QuestManager.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "ui/popups/NewPopupService.h"
#include "ui/tooltips/ToolTipText.h"
#include "village/hud/CollectionPanesController.h"
#include "whole/monkey/EventLessons.h"
#include "whole/monkey/Monkey.h"
#include "whole/monkey/RewardBook.h"

namespace game {
namespace {

using engine::TimeSpan;

struct Lesson {
  const char* name;
  int levelsWon;
  // Where the record keeps that it was taught.
  const char* mark = nullptr;
  bool VuvavedPlayerData::*flag = nullptr;

  void Forget(VuvavedPlayerData& record) const {
    if (mark) std::erase(record.completedFtues, mark);
    if (flag) record.*flag = false;
  }
  void Learn(VuvavedPlayerData& record) const {
    if (mark) record.completedFtues.push_back(mark);
    if (flag) record.*flag = true;
  }
  bool IsKnown(const VuvavedPlayerData& record) const {
    return flag ? record.*flag : !mark || std::ranges::count(record.completedFtues, mark) > 0;
  }
};

using Data = VuvavedPlayerData;
constexpr Lesson kLessons[] = {
    // These lead the player somewhere.
    {"first purchase", 2, nullptr, &Data::shopFTUEPopupShown},
    {"first wish", 3, nullptr, &Data::wumpleRequestFTUEShown},
    {"profile", 3, "SOCIAL_CONFIGURE_FTUE"},
    {"coin store", 6, nullptr, &Data::coinShopFTUEPopupShown},
    {"Morvath beaten", 10, "dMFTUE"},
    {"first place", 15, "INITIAL_LOCATION_FTUE"},
    {"quests", 23, nullptr, &Data::hasSeenQuestFtue},
    {"video", 26, nullptr, &Data::rewardedAdsFTUEShown},
    {"wardrobe", 39, "warFTUE"},
    {"pages", 99, nullptr, &Data::carouselFTUEShown},
    {"first reminder", 5, "remFTUE"},
    // These only talk.
    {"Zinnet", 1, "zinnetFTUE"},
    {"rescues", 4, "rLFTUE"},
    {"second reminder", 7, "rem2FTUE"},
    {"Morvath", 9, "lMFTUE"},
    {"Brunko", 10, "brunFTUE"},
    {"third reminder", 11, "rem3FTUE"},
    {"storage", 17, nullptr, &Data::placementStorageFTUEShown},
    {"Quillo", 20, "quilFTUE"},
    {"Tumbo", 25, "tumbFTUE"}};
constexpr int kLeading = 11;
// Those of the day are all new to him, and he has quests.
constexpr Lesson kEvents = {"events", 59};

enum class Way { FromTitle, AfterWin, AfterLoss, AfterQuit, FromEventMap, HoursLater, NextDay };
ENGINE_ENUM(Way, FromTitle, AfterWin, AfterLoss, AfterQuit, FromEventMap, HoursLater, NextDay)

engine::Event<> frameEnds;
const bool tellsFrames = engine::AddFrameStep(engine::FramePhase::Draw, 99, [] { frameEnds(); });

class VillageMonkeyTest : public testing::WithParamInterface<int>, public Monkey {
 protected:
  VillageMonkeyTest() : Monkey(GetParam()), lesson(PickLesson()) {
    // Fridays have all events.
    SetDate(OneIn(2) ? "2027-03-05T18:00:00Z" : "2027-03-02T09:00:00Z");
    frameEnds.Add(&rewards, &RewardBook::Watch);
    // The first wish's lesson asks for a second, and all who could have one may have it.
    AllowErrors("No wumple is selected in force request");
    // Veterans have freed nobody, not even him who moves to the first place.
    AllowErrors("Unable to find npcId BrunkoWumple");
  }

  Lesson PickLesson() {
    if (GetParam() % 4 == 0) return AnyOf(kLessons);
    return GetParam() % 4 == 2 ? kEvents : kLessons[GetParam() % kLeading];
  }

  // As often the lesson's neighbour waits too, or a prize.
  void Owe() {
    VuvavedPlayerData& record = Record();
    record.timeOfInstall = Now() - TimeSpan::FromDays(9);
    record.discontinuedBoostersCreditGiven = true;
    lesson.Forget(record);
    if (OneIn(3)) AnyOf(kLessons).Forget(record);
    // Else it would say that the first purchase was made.
    record.wumpleberryDecorationsFTUEShown = record.shopFTUEPopupShown;
    if (OneIn(3)) record.dailyGiftLastTimeAwarded = Now() - TimeSpan::FromHours(25);
    if (OneIn(3)) --record.levelIndexOfLastCollectedMissionReward;
    if (OneIn(3)) WinEventMap();
    if (OneIn(3)) ReachSeasonalGoal();
  }
  static void WinEventMap() {
    const auto event = MinimapEventManager::ShownEvent();
    if (event) MinimapEventManager::Instance()->RecordLevelWin(event->numberOfLevels());
  }
  static void ReachSeasonalGoal() {
    SeasonalEventManager::Init();
    auto state = SeasonalEventManager::GetCurrentSeasonalEventState();
    if (!state) return;
    state->progress = ActiveSeasonalEvent::Definition()->amount;
    SeasonalEventManager::SetNewSeasonalEventData(*state, false);
  }

  void Arrive(Way way) {
    Note("comes to " + std::string(lesson.name) + " " + engine::EnumName(way));
    StartToPlay();
    const bool isYetToWin = way == Way::AfterWin;
    MakeVeteran(lesson.levelsWon - isYetToWin);
    Owe();
    VuvavedSaveService::Instance()->Save(false);
    if (way == Way::AfterWin || way == Way::AfterLoss || way == Way::AfterQuit) {
      PlayLevel({.levelIndex = LevelsWon()}, way);
    } else if (way == Way::FromEventMap && MinimapEventManager::ShownEvent()) {
      PlayLevel({.levelIndex = 0, .isOnEventMap = true}, Way::AfterWin);
    } else {
      EnterGame();
    }
    if (way != Way::HoursLater && way != Way::NextDay) return;
    Play().Wait(OneIn(2) ? 0.5 : 6);
    Leave();
    Pass(TimeSpan::FromHours(way == Way::NextDay ? 25 : 3));
    Return();
  }
  // Up to the shot that decides it.
  void PlayLevel(const shooter::LevelStart& start, Way way) {
    FtueManager::Instance()->LoadSteps("[]");
    shooter::BaseGameInitializer::Start(start);
    PlayUntil([] {
      const auto* level = engine::FindFirst<VuvavedBubbleShooter>();
      return level && level->InputEnabled() && !IsCovered();
    });
    if (way == Way::AfterQuit) return;
    auto& level = *engine::FindFirst<VuvavedBubbleShooter>();
    way == Way::AfterWin ? void(level.isWinCheatActivated = true) : level.GetBubbleQueue()->SetBubbleCount(1);
    Shoot();
  }

  // A second device of the player's, on which the lesson was taught and today's gift taken, writes into the
  // cloud. The next sync brings it here.
  void PlayElsewhere() {
    VuvavedDynamoDB* cloud = VuvavedDynamoDB::Instance();
    if (!cloud) return;
    Note("plays on another device");
    const auto playOn = [this, cloud](const LoadFromAzureResult& read) {
      if (!read.playerData) return;
      VuvavedPlayerData& other = *read.playerData;
      lesson.Learn(other);
      other.dailyGiftLastTimeAwarded = Now();
      other.coinTransactions["tablet"] = 100;
      other.highestLevelCompletedIndex = std::max(other.highestLevelCompletedIndex, lesson.levelsWon);
      cloud->SavePlayer([kept = read.playerData](bool) {}, &other);
    };
    cloud->LoadPlayerById(playOn, VuvavedSaveService::Instance()->playFabId);
    Play().Wait(1);
    VuvavedSaveService::Instance()->Save(true);
  }

  // So that there is something to collect.
  static void FinishQuests() {
    for (const auto& quest : QuestManager::GetActiveQuests())
      QuestEventBus::Publish(quest->questData.questType, quest->questData.goalAmount,
                             quest->questData.decorationId);
  }

  void Wander(int steps) {
    const int stepElsewhere = GetParam() % 4 == 3 ? steps / 3 : -1;
    // He follows half of what he is told, or he would never see the end of a lesson.
    static constexpr Habit kHabits[] = {
        {100, &VillageMonkeyTest::TapTwice}, {600, &VillageMonkeyTest::TapTarget},
        {300, &VillageMonkeyTest::TapHand},  {60, &VillageMonkeyTest::TapAnywhere},
        {30, &VillageMonkeyTest::Drag},      {110, &VillageMonkeyTest::BackKey},
        {50, &VillageMonkeyTest::Idle},      {50, &VillageMonkeyTest::SwitchAway},
        {4, &VillageMonkeyTest::KillNow}};
    for (int step = 0; step < steps; ++step) {
      ++moves;
      if (step == stepElsewhere) PlayElsewhere();
      if (step == 5 && OneIn(2)) FinishQuests();
      if (step % 8 == 6 && lesson.levelsWon == kEvents.levelsWon) OpenTab("MissionTab");
      // Another level would only take him away from here.
      if (Scene() == "VuvavedGameplay" && !OneIn(3)) {
        StepTowardsHome();
        Play().Wait(0.4);
      } else {
        Move(kHabits);
      }
    }
  }

  // As a player who reads, follows every hand and closes the rest.
  void ComeToRest() {
    std::string seen;
    engine::DateTime since = Now();
    const auto isPatient = [&] { return Now() - since < TimeSpan::FromMinutes(1); };
    const auto look = [&](const std::string& inView) {
      const engine::StateGraph* graph = engine::StateGraph::FindByName("FSM");
      const std::string now = inView + " in " + (graph ? graph->CurrentState() : Scene());
      if (std::exchange(seen, now) != now) since = Now();
      if (!isPatient()) throw engine::DriverError("Nothing follows " + now);
      if (Scene() != "Collection") throw engine::DriverError("An invitation has led him away");
    };
    while (true) {
      LeaveOtherScenes();
      try {
        PlayThrough(0, look);
        // The shop comes back a moment after a harvest, and the village may open anew once it is left alone.
        Play().Wait(6);
        if (IsVillageAtRest()) return;
      } catch (const engine::DriverError&) {
        if (!isPatient()) throw;
        // Something lay above what he wanted.
        StepTowardsHome();
        Play().Wait(0.4);
      }
    }
  }
  void LeaveOtherScenes() {
    for (int step = 0; Scene() != "Collection" && step < 1000; ++step) {
      StepTowardsHome();
      Play().Wait(0.4);
    }
  }

  // The back key doesn't end a run with the boxes; it only asks. Nobody may stop before the first one.
  void Answer(const std::string& popup) override {
    if (popup.starts_with("ChooseOneEventPopup"))
      for (const char* button : {"Claim", "Stop", "GiveUp", "Box0"})
        if (TapIfShown(button)) return;
    StoryTest::Answer(popup);
  }

  // All within reach, and one of them tried.
  void ExpectTabsToAnswer() {
    using Panes = CollectionPanesController;
    const auto always = [](const Panes&) { return true; };
    const struct {
      std::string name;
      std::function<bool(const Panes&)> isUnlocked;
    } tabs[] = {{"MissionTab", always},
                {"CharactersTab", always},
                {"DecorationsTab", &Panes::IsDecorationTabUnlocked},
                {"LocationsTab", always},
                {"WardrobeTab", &Panes::IsWardrobeTabUnlocked},
                {"RankingTab", [](const Panes&) { return Panes::IsSocialTabUnlocked(); }},
                {"TeamTab", &Panes::IsTeamsTabUnlocked}};
    const std::vector<Target> targets = TargetsOnScreen();
    for (const auto& tab : tabs)
      EXPECT_TRUE(std::ranges::any_of(targets, [&](auto& target) { return target.path.ends_with(tab.name); }))
          << tab.name << LastMoves();
    const auto tab = AnyOf(tabs);
    Note("opens " + tab.name);
    Play().WaitUntil("what he has bought stands", [] { return !Panes::Instance()->IsNpcBeingPlaced(); });
    Play().Tap(tab.name);
    Play().Wait(1.2);
    EXPECT_EQ(Panes::Instance()->IsPaneOpen(), tab.isUnlocked(*Panes::Instance())) << tab.name << LastMoves();
    ComeToRest();
  }

  // Where it is within reach.
  void OpenTab(const std::string& name) {
    for (const Target& target : TargetsOnScreen()) {
      if (!target.path.ends_with(name)) continue;
      Note("opens " + name);
      Play().TapAt(target.place);
      return Play().Wait(1.2);
    }
  }

  static std::set<std::string> FinishedQuests() {
    std::set<std::string> ids;
    for (const auto& quest : QuestManager::GetActiveQuests())
      if (quest->IsCompleted()) ids.insert(quest->questData.id);
    return ids;
  }
  // Each opens one chest. That may finish another quest.
  void CollectQuests() {
    FinishQuests();
    for (auto due = FinishedQuests(); !due.empty(); due = FinishedQuests()) {
      const int shown = rewards.Shown();
      OpenTab("MissionTab");
      Play().Wait(0.5);
      Note("collects a quest");
      Play().Tap("Collect");
      ComeToRest();
      ASSERT_EQ(rewards.Shown(), shown + 1) << LastMoves();
      std::erase_if(due, [](const std::string& id) { return FinishedQuests().contains(id); });
      ASSERT_EQ(due.size(), 1U) << LastMoves();
    }
  }

  // Each of a column's buttons leads somewhere, also those that wait behind its door.
  void ExpectColumnToAnswer(const std::string& column, const std::string& door) {
    const auto findButtons = [&] {
      std::map<std::string, engine::Vec2> buttons;
      for (const Target& target : TargetsOnScreen())
        if (target.path.find("/" + column + "/") != std::string::npos) buttons[target.path] = target.place;
      return buttons;
    };
    const auto openDoor = [&] {
      for (const auto& [path, place] : findButtons())
        if (path.ends_with(door)) Play().TapAt(place);
      Play().Wait(0.5);
    };
    auto all = findButtons();
    // Where nobody waits, the door may lead elsewhere.
    openDoor();
    all.merge(findButtons());
    EXPECT_GE(all.size(), 2U) << LastMoves();
    ComeToRest();
    for (const auto& [path, unused] : all) {
      if (path.ends_with(door)) continue;
      if (!findButtons().contains(path)) openDoor();
      const auto buttons = findButtons();
      const auto button = buttons.find(path);
      // An offer may have ended meanwhile, and then the door has led elsewhere.
      if (button != buttons.end()) {
        Note("taps " + path);
        Play().TapAt(button->second);
        Play().Wait(0.5);
        EXPECT_TRUE(IsCovered() || shooter::LoadingScreen::IsLoading() || Scene() != "Collection" ||
                    engine::FindFirst<ToolTipText>())
            << path << LastMoves();
        Play().Wait(0.5);
      }
      ComeToRest();
    }
  }

  // Whatever has flown into them.
  void ExpectCountersToAgree() {
    const auto agree = [this] {
      return Play().TextOf("CoinCounter/Number") == Localization::ConvertInt(Record().GetCoins()) &&
             Play().TextOf("BerryCounter/Number") == Localization::ConvertInt(Record().GetWumpleBerries());
    };
    Play().Wait(2);
    // A villager may pay for his wish at any moment.
    for (int step = 0; step < 20 && !agree(); ++step) Play().Wait(0.3);
    EXPECT_TRUE(agree()) << Play().TextOf("CoinCounter/Number") << " and "
                         << Play().TextOf("BerryCounter/Number") << " of " << Record().GetCoins() << " and "
                         << Record().GetWumpleBerries() << LastMoves();
  }

  // A visit teaches or tells two things at most, but nothing is put off for ever.
  void ComeBackForTheRest() {
    constexpr int kMostDue = 12;
    const auto isTaught = [this] { return lesson.IsKnown(Record()) || LevelsWon() > lesson.levelsWon; };
    for (int visit = 0; !isTaught() || !UntoldEvents().empty(); ++visit) {
      ASSERT_LT(visit, kMostDue) << lesson.name << testing::PrintToString(UntoldEvents()) << LastMoves();
      Note("comes back for the rest");
      Reopen();
      ReachPlay();
      EnterGame();
      ComeToRest();
    }
  }

  const Lesson lesson;
  RewardBook rewards;
};

TEST_P(VillageMonkeyTest, IsTaughtAndPaidAndFindsACalmVillage) {
  const auto way = static_cast<Way>(GetParam() % 7);
  try {
    Arrive(way);
    Wander(GetParam() % 3 * 15 + 10);
    Note("does what he is told");
    ComeToRest();
    ExpectCountersToAgree();
    ExpectTabsToAnswer();
    if (lesson.levelsWon == kEvents.levelsWon) {
      ExpectColumnToAnswer("Events", "EventWallButton");
      ExpectColumnToAnswer("Sales", "OffersButton");
    }
    if (QuestManager::IsUnlocked()) CollectQuests();
    ExpectCountersToAgree();
    ComeBackForTheRest();
    EXPECT_EQ(rewards.Differences(), "") << LastMoves();
  } catch (const engine::DriverError& error) {
    const std::string text = error.what();
    FAIL() << text.substr(0, text.find('\n')) << LastMoves();
  }
  EXPECT_THAT(TakeErrors(), testing::IsEmpty()) << LastMoves();
  if (std::getenv("VALLEY_PICTURES")) Picture("village" + std::to_string(GetParam()));
  std::cout << "Seed " << GetParam() << ": " << moves << " moves at " << lesson.name << " "
            << engine::EnumName(way) << ", " << rewards.Shown() << " rewards, fingerprint " << std::hex
            << fingerprint << std::dec << "\n";
}

INSTANTIATE_TEST_SUITE_P(Seeds, VillageMonkeyTest, testing::ValuesIn(Monkey::Seeds({3045, 3091, 1694})),
                         testing::PrintToStringParamName());

}  // namespace
}  // namespace game
