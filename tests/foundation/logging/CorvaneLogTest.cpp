/*
 * Checks which messages the log prints by level and filter, how it formats them, and how a touch
 * gesture raises the level. The static calls go to the instance that Init registers, so most steps
 * need Init first. Input and settings outlast a test, so the fixture resets them before and after.
 */
#include "engine/device/Input.h"
#include "engine/device/Settings.h"
#include "foundation/logging/CorvaneLog.h"
#include "support/CapturedLog.h"
#include "support/WorldTest.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class CorvaneLogTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    engine::Input::Reset();
    // The digits are numbers of fingers, to be put down one group after another: 3, 2, 4, 2, 3.
    engine::Settings::Set("LOG_GESTURE", "32423");
    log = &engine::NewObject<CorvaneLog>("Corvane");
  }
  void TearDown() override {
    engine::Input::Reset();
    engine::Settings::Reload();
    WorldTest::TearDown();
  }

  // Holds so many fingers down until the watch has counted them.
  void Touch(int fingers) {
    for (int i = 0; i < fingers; ++i) engine::Input::TouchDown(i, {100.0f * i, 100});
    Frames(15);
    for (int i = 0; i < fingers; ++i) engine::Input::TouchUp(i, {100.0f * i, 100});
    // The pause with no finger down keeps two touches from running into one.
    Frames(3);
  }

  CorvaneLog* log;
};

TEST_F(CorvaneLogTest, PrintsWhatLevelAndFilterLetThrough) {
  CapturedLog console;
  CorvaneLog::Error("Ads", "early");
  EXPECT_THAT(console.Take(), ElementsAre("warning: CorvaneLog is being called, but instance is null."));

  log->Init();
  // A second instance does not take over: the output below still follows the level of the first.
  engine::NewObject<CorvaneLog>("Second").Init();
  auto speakAll = [&] {
    CorvaneLog::Log(log, "plain");
    CorvaneLog::Warning("Ads", "careful");
    CorvaneLog::Error(log, "wrong");
    return console.Take();
  };
  const std::string plain = "\n[game::CorvaneLog]\nplain", careful = "warning: \n[Ads]\ncareful",
                    wrong = "error: \n[game::CorvaneLog]\nwrong";
  log->logLevel = CorvaneLogLevel::LOG;
  EXPECT_THAT(speakAll(), ElementsAre(plain, careful, wrong));
  log->logLevel = CorvaneLogLevel::WARNING;
  EXPECT_THAT(speakAll(), ElementsAre(careful, wrong));
  log->logLevel = CorvaneLogLevel::DISABLED;
  EXPECT_THAT(speakAll(), IsEmpty());

  log->logLevel = CorvaneLogLevel::LOG;
  log->isLogSourceIgnored = [&](const engine::Component& source) { return &source == log; };
  // The filter drops the plain message of this source, while its error still passes.
  EXPECT_THAT(speakAll(), ElementsAre(careful, wrong));

  log->isEditor = true;
  log->highlight = {1, 0.5f, 0, 1};
  // Half of 255 is 127.5, rounded to 128, which is 80 in hexadecimal.
  EXPECT_EQ(log->FormatText("Ads", "text"), "<color=#FF8000><b>[Ads]</b></color>   text\n");
}

TEST_F(CorvaneLogTest, TheGestureOpensItInTheFirstMinuteOnly) {
  CapturedLog console;
  log->Init();
  // Four are wrong as a third step and change nothing, one starts over.
  for (int fingers : {3, 2, 3, 4, 2, 1, 3, 2, 4, 2}) Touch(fingers);
  // The last four touches, 3, 2, 4, 2, are the gesture without its end, so the level has not
  // changed yet.
  EXPECT_EQ(log->logLevel, CorvaneLogLevel::WARNING);
  Touch(3);
  EXPECT_EQ(log->logLevel, CorvaneLogLevel::LOG);
  EXPECT_TRUE(log->logLiveOps);
}

TEST_F(CorvaneLogTest, TheGestureComesTooLate) {
  log->Init();
  // 61 frames of one second pass the first minute, after which even the right gesture changes
  // nothing.
  Frames(61, 1);
  for (int fingers : {3, 2, 4, 2, 3}) Touch(fingers);
  EXPECT_EQ(log->logLevel, CorvaneLogLevel::WARNING);
}

}  // namespace
}  // namespace game
