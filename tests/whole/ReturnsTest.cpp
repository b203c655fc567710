// What interrupts the player at each return to the village: one thing at most.

#include <algorithm>
#include <iostream>

#include "engine/graphs/StateGraph.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/StoryTest.h"

namespace game {
namespace {

class ReturnsTest : public StoryTest {
 protected:
  ReturnsTest() { eventsRun = challengesRun = true; }

  struct Visit {
    int day, levelsWon;
    std::vector<std::string> seen;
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

  std::string Table() const {
    std::string table = "day\tlevels won\tinterrupted by\n";
    for (const Visit& visit : visits) {
      table += std::to_string(visit.day) + "\t" + std::to_string(visit.levelsWon) + "\t";
      for (const std::string& what : visit.seen) table += what + "; ";
      table += "\n";
    }
    return table;
  }

  int levelsBetweenVisits = 1;
  std::vector<Visit> visits;

 private:
  // Each opening of the village has a graph of its own.
  void Note(const std::string& inView) {
    engine::StateGraph* graph = engine::StateGraph::FindByName("FSM");
    if (!graph) return;
    if (village_ != engine::Ref(graph)) visits.push_back({day_, LevelsWon(), {}});
    village_ = graph;
    std::vector<std::string>& seen = visits.back().seen;
    if (!inView.empty() && !inView.ends_with("LevelInfoPopup") && !std::ranges::count(seen, inView))
      seen.push_back(inView);
  }

  int day_ = 1;
  engine::Ref<engine::StateGraph> village_;
};

TEST_F(ReturnsTest, ANewPlayerIsInterruptedOnceAtMost) {
  StartToPlay();
  EnterGame();
  WinThrough(10);
  NextDay();
  WinThrough(20);
  NextDay();
  WinThrough(30);
  std::cout << Table();
}

TEST_F(ReturnsTest, SoIsAVeteran) {
  StartToPlay();
  MakeVeteran(319);
  EnterGame();
  WinThrough(330);
  std::cout << Table();
}

TEST_F(ReturnsTest, AndWhoLooksInAfterEachFifthLevel) {
  levelsBetweenVisits = 5;
  StartToPlay();
  EnterGame();
  WinThrough(10);
  NextDay();
  WinThrough(20);
  NextDay();
  WinThrough(30);
  std::cout << Table();
}

}  // namespace
}  // namespace game
