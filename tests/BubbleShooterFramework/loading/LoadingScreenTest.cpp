/*
 * Takes the loading screen through scene changes and checks which scene is active afterwards, what
 * was reported on the way and when touches are caught. Loading goes on over many frames, so the
 * tests call LoadLevel and then step the world until IsLoading is false. The last test stands
 * apart and covers the typed defaults of the level configuration.
 */
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/loading/LoadingScreenLoader.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Screen.h"
#include "foundation/protection/SecurePlayerPrefs.h"
#include "services/analytics/Analytics.h"
#include "support/Reports.h"
#include "support/WorldTest.h"

namespace shooter {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class LoadingScreenTest : public WorldTest {
 protected:
  static void WaitUntilLoaded() {
    for (int frames = 0; LoadingScreen::IsLoading(); ++frames) {
      // A load that never ends fails here instead of hanging. The assertion leaves only this
      // helper, so the calling test goes on.
      ASSERT_LT(frames, 1200);
      Frames(1);
    }
  }
  static const std::string& Scene() { return engine::World::Instance().ActiveSceneName(); }
};

TEST_F(LoadingScreenTest, ChangesScenesOneAtATime) {
  std::vector<std::string> events;
  game::StartAnalytics();
  game::Analytics::BeginTrackLoadTime(game::LoadTimeTrackType::COLLECTION_GAME);
  // Both listeners refer to a local vector, so they are removed again before the test ends.
  engine::EventToken unloaded = engine::World::Instance().SceneUnloaded.Add(
      [&](const std::string& scene) { events.push_back("-" + scene); });
  engine::EventToken before = LoadingScreen::PreLoadLevelEvent.Add([&] { events.emplace_back("before"); });
  LoadingScreen::LoadLevel("VuvavedGameplay");
  // Asked for while the first load is still running, this is dropped and not queued: one "before"
  // and one unloaded scene are all that is reported.
  LoadingScreen::LoadLevel("EmptyScene");
  WaitUntilLoaded();
  EXPECT_EQ(Scene(), "VuvavedGameplay");
  EXPECT_THAT(events, ElementsAre("before", "-EmptyScene"));
  EXPECT_EQ(game::SecurePlayerPrefs::GetInt("ANALYTICS_ONETIMEFUNNELGAMEPLAY_SCREEN_LOADED"), 1);
  EXPECT_FALSE(game::Analytics::IsTrackingLoadTime());
  TakeErrors();  // There is no level to play.

  // Back to where it came from.
  events.clear();
  LoadingScreen::LoadLevel("Nowhere");
  WaitUntilLoaded();
  EXPECT_EQ(Scene(), "VuvavedGameplay");
  EXPECT_THAT(TakeErrors(), testing::Contains(HasSubstr("no scene \"Nowhere\"")));
  engine::World::Instance().SceneUnloaded.Remove(unloaded);
  LoadingScreen::PreLoadLevelEvent.Remove(before);
}

TEST_F(LoadingScreenTest, TakesTouchesOnlyWhileItLoads) {
  const auto takesTouches = [] { return engine::Canvas::Hit(engine::Screen::Size() * 0.5f) != nullptr; };
  EXPECT_FALSE(LoadingScreen::IsLoading());  // Which makes it.
  EXPECT_FALSE(takesTouches());
  LoadingScreen::LoadLevel("EmptyScene");
  // Touches are checked before each frame, so the screen must catch them from the moment LoadLevel
  // returns.
  for (; LoadingScreen::IsLoading(); Frames(1)) ASSERT_TRUE(takesTouches());
  EXPECT_FALSE(takesTouches());
}

// Shared by the test and the routine below. It has to be true again at the end, since the
// preparation stays registered and later loads would wait for it as well.
bool isOnline = true;

engine::Routine Fetch(std::string) {
  co_await engine::Until([] { return isOnline; });
}

TEST_F(LoadingScreenTest, OpensWithoutArtThatNeverComes) {
  LoadingScreenLoader::AddPreparation(Fetch);
  isOnline = false;
  const double start = engine::Time::Real();
  LoadingScreen::LoadLevel("EmptyScene");
  WaitUntilLoaded();
  EXPECT_EQ(Scene(), "EmptyScene");
  // The art never arrives, so the screen gives up on it after 10 to 11 seconds of real time and
  // opens the scene anyway.
  EXPECT_NEAR(engine::Time::Real() - start, 10.5, 0.5);
  isOnline = true;
}

TEST(LevelConfigurationTest, GivesTheDefaultForWhatIsNotThere) {
  using Initializer = BaseGameInitializer;
  EXPECT_EQ(Initializer::GetLevelConfiguration("test", 7), 7);
  Initializer::SetLevelConfiguration("test", true);
  // A stored value of another type counts as missing: the true is not turned into 1, and the
  // default 7 comes back.
  EXPECT_EQ(Initializer::GetLevelConfiguration("test", 7), 7);
  Initializer::SetLevelConfiguration("test", "North");
  EXPECT_EQ(Initializer::GetLevelConfiguration("test", std::string()), "North");
  // Null hides the "North" set before, so the default is given once more.
  Initializer::SetLevelConfiguration("test", nullptr);
  EXPECT_EQ(Initializer::GetLevelConfiguration("test", std::string("none")), "none");
}

}  // namespace
}  // namespace shooter
