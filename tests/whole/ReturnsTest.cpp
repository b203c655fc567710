// What comes up at each return to the village: all that the player is owed, or else one thing at most that
// the game wants of him. Prints it as a table.

#include <algorithm>
#include <iostream>

#include "engine/graphs/StateGraph.h"
#include "engine/objects/World.h"
#include "online/platform/PlatformSheet.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "support/StoryTest.h"

namespace game {
namespace {

using Names = std::vector<std::string>;

// What is owed, and steps that only follow it, without a name.
const std::map<std::string, std::string> kOwed = {{"WumpleInBubbleRewardSequencePopup", "a rescue"},
                                                  {"DailyGiftCalendar7Popup", "the daily gift"},
                                                  {"AreaChallengeEndPopup", "the area's prize"},
                                                  {"AreaChallengeAdvisePopup", "the area's next challenge"},
                                                  {"SeasonalEventCompletedPopup", "the goal's prize"},
                                                  {"RewardSequencePopup", ""},
                                                  {"RescueZinnetFTUEDialog", ""},
                                                  {"RescueZinnetFTUEDialog2", ""},
                                                  {"RescueBrunkoFTUE_Dialog", ""},
                                                  {"RescueQuilloFTUE_Dialog", ""},
                                                  {"RescueTumboFTUE_Dialog", ""}};

// What is told, shown and tapped in several steps.
const std::pair<std::string, Names> kSeveralSteps[] = {
    {"the first decoration",
     {"PurchaseFTUEDialog_Zinnet", "hand on DecorationsHighlight", "hand on Buttons",
      "hand on TutorialPurchase", "PurchaseFTUEDialog_TuvoWumple"}},
    {"the first wish",
     {"WumpleDecorationRequestFTUE_1", "hand on TutorialPurchase", "WumpleDecorationRequestFTUE_4",
      "CoreLoopPrefab"}},
    {"the Pombles", {"RescueLevelFTUE_Dialog", "RescueLevelFTUE_Dialog_2"}},
    {"a reminder to build", {"BuyDecorationReminderFTUE_Dialog", "hand on DecorationsHighlight"}},
    {"the coin store", {"FtueCoinShopPopup", "hand on CoinCounter(Clone)", "CoinStoreV2Popup"}},
    {"the profile", {"SocialFTUE_Dialog", "hand on SettingsHighlight", "SettingsPopup", "EditProfilePopup"}},
    {"all friends", {"DefeatMorvelFTUE_Dialog", "hand on CharactersHighlight", "WumpleBarFTUE_Dialog"}},
    {"the first place", {"gymLocation_Dialog", "hand on LocationsPane"}},
    {"a new place", {"NewLocationPopup", "winterLocation_Dialog"}},
    {"the storage", {"DecorationWumplePlacementStoreFTUE", "FtueStoreWumplePopUp", "FtuePlaceWumplePopUp"}},
    {"the elder's quests", {"QuestFtuePopup", "TuvosQuestDialog"}},
    {"coins for a video", {"RewardedAdsFTUE_Dialog", "hand on Spotlight"}},
    {"the wardrobe", {"WardrobeFTUE_Dialog", "hand on WardrobeHighlight", "WardrobeFTUE2_Dialog"}}};

// Empty for what has nothing to do with each other.
std::string OneNameFor(const Names& seen) {
  const auto isStepOf = [](const Names& steps) {
    return [&steps](const std::string& name) { return std::ranges::count(steps, name) > 0; };
  };
  for (const auto& [name, steps] : kSeveralSteps)
    if (seen.size() > 1 && std::ranges::all_of(seen, isStepOf(steps))) return name;
  return seen.empty() ? "-" : seen.size() == 1 ? seen[0] : "";
}

class ReturnsTest : public StoryTest {
 protected:
  ReturnsTest() { eventsRun = challengesRun = true; }

  struct Visit {
    int day, levelsWon;
    Names owed, wanted;
  };

  void WinThrough(int level) {
    while (LevelsWon() < level) {
      PlayThrough(LevelsWon() + 1, [this](const std::string& inView) { Note(inView); });
      Note("");
    }
  }

  void Answer(const std::string& popup) override {
    const bool looksIn = LevelsWon() % levelsBetweenVisits == 0;
    if (popup != "MissionTallyPopup" || !looksIn) return StoryTest::Answer(popup);
    if (!TapIfShown("Collect")) Play().Back();
  }

  void NextDay() {
    Quit();
    Pass(engine::TimeSpan::FromHours(24));
    ++day_;
    StartToPlay();
    EnterGame();
  }

  void ExpectGiftsOrOneWish() const {
    std::cout << "day\tlevels won\twanted\towed\n";
    for (const Visit& visit : visits) {
      std::cout << visit.day << "\t" << visit.levelsWon << "\t" << OneNameFor(visit.wanted);
      for (const std::string& gift : visit.owed) std::cout << "\t" << gift;
      std::cout << "\n";
      EXPECT_TRUE(visit.owed.empty() ? OneNameFor(visit.wanted) != "" : visit.wanted.empty())
          << "after level " << visit.levelsWon << ": " << testing::PrintToString(visit.wanted);
    }
  }
  int VisitsWith(const std::string& name) const {
    return static_cast<int>(std::ranges::count_if(visits, [&](const Visit& visit) {
      return OneNameFor(visit.wanted) == name || std::ranges::count(visit.owed, name) > 0;
    }));
  }

  int levelsBetweenVisits = 1;
  std::vector<Visit> visits;

 private:
  // Each opening of the village has a graph of its own.
  void Note(const std::string& inView) {
    engine::StateGraph* graph = engine::StateGraph::FindByName("FSM");
    if (!graph) return;
    if (village_ != engine::Ref(graph)) visits.push_back({day_, LevelsWon(), {}, {}});
    village_ = graph;
    const std::string what = engine::FindFirst<online::PlatformSheet>() ? "the platform's question" : inView;
    if (what.empty() || what.ends_with("LevelInfoPopup")) return;
    const auto owed = kOwed.find(what);
    const std::string& name = owed == kOwed.end() ? what : owed->second;
    Names& seen = owed == kOwed.end() ? visits.back().wanted : visits.back().owed;
    if (!name.empty() && !std::ranges::count(seen, name)) seen.push_back(name);
  }

  int day_ = 1;
  engine::Ref<engine::StateGraph> village_;
};

TEST_F(ReturnsTest, ANewPlayerGetsWhatHeIsOwedOrIsAskedForOneThing) {
  Device().settings["NOTIFICATION_PERMISSION"] = "";
  StartToPlay();
  EnterGame();
  WinThrough(10);
  for (const int level : {20, 30}) {
    NextDay();
    WinThrough(level);
  }
  ExpectGiftsOrOneWish();
  EXPECT_EQ(VisitsWith("the daily gift"), 2);
}

TEST_F(ReturnsTest, SoIsAVeteranWhosePlayAlwaysPlays) {
  StartToPlay();
  MakeVeteran(319);
  EnterGame();
  WinThrough(330);
  ExpectGiftsOrOneWish();
}

TEST_F(ReturnsTest, SoIsWhoLooksInAfterEachFifthLevelAndStillSeesGiftsAndPlaces) {
  levelsBetweenVisits = 5;
  StartToPlay();
  EnterGame();
  WinThrough(15);
  for (const int level : {30, 45, 60}) {
    NextDay();
    WinThrough(level);
  }
  ExpectGiftsOrOneWish();
  EXPECT_EQ(VisitsWith("the daily gift"), 3);
  EXPECT_EQ(VisitsWith("a new place"), 1);
}

TEST_F(ReturnsTest, WhoGoesHomeOnlyWhereNextLeadsThereMissesNeitherGiftsNorPrizesNorPlaces) {
  levelsBetweenVisits = 1000;
  StartToPlay();
  MakeVeteran(43);
  EnterGame();
  for (const int level : {50, 60, 70}) {
    WinThrough(level);
    NextDay();
  }
  WinThrough(80);
  ExpectGiftsOrOneWish();
  EXPECT_EQ(VisitsWith("the daily gift"), 3);
  EXPECT_EQ(VisitsWith("a new place"), 1);
  EXPECT_GE(VisitsWith("the goal's prize"), 1);
  EXPECT_GE(VisitsWith("the area's prize"), 1);
  EXPECT_EQ(VisitsWith("the area's next challenge"), 2) << "whose places his levels show";
}

TEST_F(ReturnsTest, WhoLeavesThePhoneInALevelOverNightIsLedToEachDaysGift) {
  levelsBetweenVisits = 1000;
  StartToPlay();
  MakeVeteran(60);
  EnterGame();
  const auto& gifts = met["DailyGiftCalendar7Popup"];
  for (std::size_t day = 1; day <= 3; ++day) {
    PlayUntil([] { return engine::FindFirst<VuvavedBubbleShooter>() != nullptr; });
    Leave();
    Pass(engine::TimeSpan::FromHours(24));
    Return();
    const int won = LevelsWon();
    PlayUntil([&] { return gifts.size() == day || LevelsWon() > won + 1; });
    EXPECT_EQ(gifts.size(), day);
  }
}

}  // namespace
}  // namespace game
