// What comes up at each return to the village: all that the player is owed, and at most two things that the
// game wants of him. Prints it as a table.

#include <algorithm>
#include <iostream>
#include <set>

#include "engine/graphs/StateGraph.h"
#include "engine/objects/World.h"
#include "online/platform/PlatformSheet.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/StoryTest.h"

namespace game {
namespace {

using Names = std::vector<std::string>;

// The states of the village's graph in which the player gets what he is owed.
const std::set<std::string> kOwed = {"Berries",   "MissionReward", "Thanks",        "Purchases",
                                     "DailyGift", "EventMapPrize", "SeasonalPrize", "BrunkosPrize",
                                     "AreaPrize", "AreaChallenge", "WeeklyPrize",   "UnlimitedLives"};

// Plays many levels and looks at the village's graph along the way. Each state that keeps the
// player busy is put down for that visit, either as something owed to him or as something wanted
// of him.
class ReturnsTest : public StoryTest {
 protected:
  ReturnsTest() { eventsRun = challengesRun = true; }

  // One opening of the village. The lists hold names of states in the order in which they were
  // first seen, each once.
  struct Visit {
    int day, levelsWon;
    Names owed, wanted;
  };

  void WinThrough(int level) {
    while (LevelsWon() < level) {
      // Note is called with what is in view during play, and once more with nothing in view after
      // the level. It does nothing if that many levels are already won.
      PlayThrough(LevelsWon() + 1, [this](const std::string& inView) { Note(inView); });
      Note("");
    }
  }

  void Answer(const std::string& popup) override {
    // With 5 levels between visits, the tally after level 15 is closed here, since 15 % 5 is 0,
    // while after level 16 the usual answer is given.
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

  void ExpectNoMoreThanGiftsAndTwoWishes() const {
    std::cout << "day\tlevels won\towed\twanted\n";
    // The limit is expected and not asserted, so the table is printed to its end even when a visit
    // breaks it.
    for (const Visit& visit : visits) {
      std::cout << visit.day << "\t" << visit.levelsWon << "\t" << testing::PrintToString(visit.owed) << "\t"
                << testing::PrintToString(visit.wanted) << "\n";
      EXPECT_LE(visit.wanted.size(), 2u) << "after level " << visit.levelsWon;
    }
  }
  // Counts visits and not occurrences, whichever of the two lists the state is in.
  int VisitsWith(const std::string& state) const {
    return static_cast<int>(std::ranges::count_if(visits, [&](const Visit& visit) {
      return std::ranges::count(visit.owed, state) + std::ranges::count(visit.wanted, state) > 0;
    }));
  }

  int levelsBetweenVisits = 1;
  std::vector<Visit> visits;

 private:
  // Each opening of the village has a graph of its own.
  void Note(const std::string& inView) {
    engine::StateGraph* graph = engine::StateGraph::FindByName("FSM");
    if (!graph) return;
    // Done before anything is filtered out, so a visit in which nothing came up still gets its
    // row. The first call always adds one, as village_ is empty then, and visits.back() below
    // relies on that.
    if (village_ != engine::Ref(graph)) visits.push_back({day_, LevelsWon(), {}, {}});
    village_ = graph;
    const bool isBusy = !inView.empty() || engine::FindFirst<online::PlatformSheet>();
    const std::string& state = graph->CurrentState();
    if (!isBusy || inView.ends_with("LevelInfoPopup") || state.ends_with("Travel")) return;
    // A state that isn't in kOwed counts as wanted. A new state that gives the player something
    // has to be added there, or it uses up one of the two wishes.
    Names& seen = kOwed.contains(state) ? visits.back().owed : visits.back().wanted;
    if (!std::ranges::count(seen, state)) seen.push_back(state);
  }

  int day_ = 1;
  engine::Ref<engine::StateGraph> village_;
};

TEST_F(ReturnsTest, ANewPlayerGetsWhatHeIsOwedAndIsAskedForTwoThingsAtMost) {
  Device().settings["NOTIFICATION_PERMISSION"] = "";
  StartToPlay();
  EnterGame();
  WinThrough(10);
  for (const int level : {20, 30}) {
    NextDay();
    WinThrough(level);
  }
  ExpectNoMoreThanGiftsAndTwoWishes();
  // Two new days began, and each must bring its gift once.
  EXPECT_EQ(VisitsWith("DailyGift"), 2);
}

TEST_F(ReturnsTest, SoIsAVeteran) {
  StartToPlay();
  MakeVeteran(319);
  EnterGame();
  WinThrough(330);
  ExpectNoMoreThanGiftsAndTwoWishes();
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
  ExpectNoMoreThanGiftsAndTwoWishes();
  EXPECT_EQ(VisitsWith("DailyGift"), 3);
  EXPECT_EQ(VisitsWith("Locations"), 1);
}

TEST_F(ReturnsTest, WhoGoesHomeOnlyWhereNextLeadsThereMissesNeitherGiftsNorPrizesNorPlaces) {
  // No level played here is a multiple of 1000, so Answer leaves every tally to the usual answer.
  levelsBetweenVisits = 1000;
  StartToPlay();
  MakeVeteran(43);
  EnterGame();
  for (const int level : {50, 60, 70}) {
    WinThrough(level);
    NextDay();
  }
  WinThrough(80);
  ExpectNoMoreThanGiftsAndTwoWishes();
  EXPECT_EQ(VisitsWith("DailyGift"), 3);
  EXPECT_EQ(VisitsWith("Locations"), 1);
  EXPECT_GE(VisitsWith("SeasonalPrize"), 1);
  EXPECT_GE(VisitsWith("AreaPrize"), 1);
  EXPECT_EQ(VisitsWith("AreaChallenge"), 2) << "whose places his levels show";
}

}  // namespace
}  // namespace game
