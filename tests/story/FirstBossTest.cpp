// Level 10 as somebody lives it who has heard nothing of bosses: from the village, through the fight, and
// back.

#include "engine/animation/Animator.h"
#include "engine/canvas/RectTransform.h"
#include "engine/graphs/StateGraph.h"
#include "engine/objects/Time.h"
#include "engine/objects/World.h"
#include "engine/render/Renderer.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/boosters/NewBoosterUnlockedPopup.h"
#include "rules/bosses/BossAnimationController.h"
#include "rules/bosses/BossBubbleShooter.h"
#include "services/ads/Advertising.h"
#include "support/StoryTest.h"
#include "tools/selfplay/PacedDriver.h"
#include "tools/selfplay/SelfPlayer.h"

namespace game {
namespace {

// Plays level 10 from the village to the village and checks what the player sees on the way.
// ArriveBeforeHim prepares the record and hooks WatchHimFall into the driver's frame callback, so
// the fall is timed while PlayUntil does the playing. PlayUntil reports what is in view to
// NoteOnce, which builds the list that the first test compares in order. The second test starts
// from the same preparation but cares for the taps after the victory.
class FirstBossTest : public StoryTest {
 protected:
  static constexpr int kLevel = 10;

  static BossBubbleShooter* Boss() { return engine::FindFirst<BossBubbleShooter>(); }

  void ArriveBeforeHim() {
    StartToPlay();
    // Nine levels are won, and the two marks are erased afterwards so that the tutorials they
    // stand for are still to come.
    MakeVeteran(kLevel - 1);
    for (const char* mark : {"lMFTUE", "brunFTUE"}) std::erase(Record().completedFtues, mark);
    Record().wumpleberryReward = 50;
    VuvavedSaveService::Instance()->Save(false);
    // The old callback is copied into the lambda before the new one replaces it, and it runs
    // first, so the checks see the frame already stepped.
    Play().frame = [this, step = Play().frame] {
      step();
      WatchHimFall();
      const bool isAnnounced = std::ranges::count(Record().completedFtues, "lMFTUE") > 0;
      EXPECT_TRUE(isAnnounced || !engine::FindFirst<NewBoosterUnlockedPopup>())
          << "flashes before his announcement";
    };
    EnterGame();
  }
  void FinishLevel(VuvavedBubbleShooter& level) override {
    PacedDriver finger(Play());
    // The last argument differs from call to call: 1 for the first shot, 2 for the next.
    SelfPlayer(finger, level, PlayerSkill::fair, ++shots_).Shoot();
  }

  void NoteOnce(const std::string& inView) {
    const bool isNews = Play().IsShown("DecorationUnlockedPopup(Clone)");
    const std::string name = isNews ? "DecorationUnlockedPopup" : inView;
    // Drops a repeat of the latest name and nothing else. A, A, B, A becomes A, B, A, so a thing
    // that comes back later spoils the expected list.
    if (name.empty() || (!seen.empty() && seen.back() == name)) return;
    seen.push_back(name);
    if (name == "freezeBall") EXPECT_EQ(Boss()->TurnCount, 1);
    if (name == "bossStrikes") EXPECT_LT(Boss()->bossLife, 1);
  }

  // Once a frame.
  void WatchHimFall() {
    BossAnimationController* figure = Boss() ? Boss()->BossAnimController() : nullptr;
    const auto* moves = figure ? figure->Object().GetInChildren<engine::Animator>() : nullptr;
    if (!moves || !moves->IsInState("Dead")) return;
    if (fallBegan == 0) {
      // Zero means "not yet", so the picture test runs in a single frame. The figure is hidden for
      // one picture, which must differ from the one with him.
      fallBegan = engine::Time::Now();
      auto* drawing = figure->Object().GetInChildren<engine::Renderer>();
      const engine::Image with = Picture("fall");
      drawing->SetEnabled(false);
      EXPECT_FALSE(Play().Picture().pixels == with.pixels) << "something hides him";
      drawing->SetEnabled(true);
    }
    // Reached only in the state "Dead". A win counted before the fall would get the same time as
    // fallBegan and fail the test's margin of one second.
    if (winBegan == 0 && LevelsWon() == kLevel) winBegan = engine::Time::Now();
  }

  std::vector<std::string> seen;
  double fallBegan = 0, winBegan = 0;

 private:
  std::uint64_t shots_ = 0;
};

TEST_F(FirstBossTest, EachThingIsToldAsItHappensAndOnce) {
  ArriveBeforeHim();
  PlayUntil([] { return LevelsWon() >= kLevel && IsVillageAtRest(); },
            [this](const std::string& inView) { NoteOnce(inView); });
  EXPECT_THAT(seen, testing::ElementsAre("MorvathLevelFTUE_Dialog", "NewBoosterPopup", "LevelInfoPopup",
                                         "freezeBall", "bossStrikes", "BossBeatenPopup", "MissionTallyPopup",
                                         "DecorationUnlockedPopup", "hand on Complete",
                                         "WumpleInBubbleRewardSequencePopup", "RescueBrunkoFTUE_Dialog"));
  EXPECT_GT(winBegan, fallBegan + 1) << "nobody cheers before he lies";
}

TEST_F(FirstBossTest, WhoTapsOnInOnePlaceAfterHisFallWatchesNoVideo) {
  ArriveBeforeHim();
  PlayUntil([this] { return Play().IsShown("MissionTallyPopup(Clone)"); });
  // Measured once, so the taps go on hitting this place after the button has gone and something
  // else may lie there.
  const engine::Rect button = engine::RectTransform::Of(Play().Find("Collect")).OnScreen();
  EXPECT_TRUE(Play().IsShown("Double"));
  for (int tap = 0; tap < 60 && !engine::StateGraph::FindByName("FSM"); ++tap) {
    Play().TapAt({button.x + button.width / 2, button.y + button.height / 2});
    Play().Wait(0.3);
    ASSERT_FALSE(Advertising::IsVideoPlaying());
  }
  EXPECT_TRUE(engine::StateGraph::FindByName("FSM")) << "the way leads home";
}

}  // namespace
}  // namespace game
