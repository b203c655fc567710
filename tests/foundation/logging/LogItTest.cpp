/*
 * Runs LogIt against a captured console and three subscribers, then compares the exact text that
 * reaches them. The fixture puts the shared settings and device into a known state before a test
 * and resets them afterwards, because LogIt reads both as global state. A test makes its log calls
 * and looks at the console lines, the lines heard by the speakers and the analytics events written
 * as JSON. Listeners are served by the main thread, so a message from another thread reaches them
 * later than it reaches the console.
 */
#include <gmock/gmock.h>

#include <thread>

#include "engine/base/MainThread.h"
#include "engine/device/Device.h"
#include "engine/objects/Time.h"
#include "foundation/logging/LogIt.h"
#include "support/CapturedLog.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct Speaker : engine::Trackable {
  void Hear(const std::string& line) { heard.push_back(line); }
  std::vector<std::string> heard;
};

class LogItTest : public testing::Test {
 protected:
  LogItTest() {
    LogIt::Settings() = {};
    engine::Device::Instance().build = engine::BuildKind::Development;
    // The version ends up in the analytics JSON, so it has to be fixed for the exact comparison in
    // the first test.
    engine::Device::Instance().version = "3.1";
    LogIt::LogEvent.Add(&speaker, &Speaker::Hear);
    LogIt::ErrorEvent.Add(&errors, &Speaker::Hear);
    LogIt::CustomEvent.Add(&speaker, [this](const std::string& name, const engine::Json& data) {
      events.push_back(name + data.Write());
    });
  }
  ~LogItTest() override {
    LogIt::Settings() = {};
    engine::Device::Instance() = {};
  }

  CapturedLog console;
  Speaker speaker, errors;
  std::vector<std::string> events;
};

TEST_F(LogItTest, AnErrorGoesToConsoleListenersAndAnalytics) {
  LogIt::Error(&speaker, "No bubble", {{"column", 3}, {"why", "empty"}});
  // The "error: " prefix belongs to the console; listeners get the same text without it.
  EXPECT_THAT(console.lines, ElementsAre("error: Speaker: No bubble\ncolumn: 3\nwhy: empty"));
  EXPECT_THAT(speaker.heard, ElementsAre("Speaker: No bubble\ncolumn: 3\nwhy: empty"));
  EXPECT_EQ(errors.heard, speaker.heard);
  // The caller's fields come first in their given order, followed by class, message and version.
  EXPECT_THAT(
      events,
      ElementsAre(
          R"(error{"column":3,"why":"empty","class":"Speaker","message":"No bubble","version":"3.1"})"));
}

TEST_F(LogItTest, NamesItsReporter) {
  const engine::Trackable* base = &speaker;
  const Speaker* nobody = nullptr;
  // The pointer is declared as the base type, yet the name comes from the object it points to.
  EXPECT_EQ(Reporter(base).ClassName(), "Speaker");
  EXPECT_EQ(Reporter(nobody).ClassName(), "null");
  EXPECT_EQ(Reporter("Server.Time").ClassName(), "Server.Time");
  std::vector<Speaker> many;
  EXPECT_TRUE(Reporter(&many).ClassName().starts_with("vector<"));
}

TEST_F(LogItTest, AnErrorWithoutMessageOnlyComplains) {
  LogIt::Error("Board", "");
  EXPECT_THAT(console.lines, ElementsAre(testing::HasSubstr("Cannot log error properly.")));
  EXPECT_THAT(events, IsEmpty());
  EXPECT_THAT(speaker.heard, IsEmpty());
}

TEST_F(LogItTest, ColorsLinesAndChannels) {
  // Channels are rounded to bytes: 0.65 * 255 = 165.75 becomes 166, or A6, and 0.17 * 255 = 43.35
  // becomes 43, or 2B.
  LogIt::Log("hello", {0.65f, 0.17f, 0.17f, 1});
  LogIt::Brask("Board", "full");
  LogIt::Dromik("alone");
  LogIt::Warn("Board", "low");
  EXPECT_THAT(
      console.lines,
      ElementsAre("<color=#A62B2BFF>hello</color>", "<b><color=#808000FF>Brask:</color></b> Board: full",
                  "<b><color=#008080FF>Dromik:</color></b> alone",
                  "warning: " + std::to_string(engine::Time::Frame()) + " Board: low"));
}

TEST_F(LogItTest, PutsValuesIntoWhatItPrints) {
  LogIt::ErrorFormat("Board", "{0} of {1}", 3, "blue");
  // A placeholder without a matching value stays in the text as it is.
  LogIt::ErrorFormat("Board", "{2}", 3);
  LogIt::LogFormat("row {0:00}", 7);
  LogIt::Settings().MuteWarnings = true;
  LogIt::WarnFormat("Board", "low: {0}", 1);
  EXPECT_THAT(console.lines, ElementsAre("error: Board: 3 of blue", "error: Board: {2}", "row 07"));
}

TEST_F(LogItTest, MutesEachKindOrTheWholeBuildButNeverErrors) {
  auto speakAll = [] {
    LogIt::Log("log");
    LogIt::Warn("warning");
    LogIt::Vardo("vardo");
    LogIt::Error("Board", "error");
  };
  LogIt::Settings().MuteWarnings = LogIt::Settings().MuteVardo = true;
  speakAll();
  EXPECT_THAT(console.Take(), ElementsAre("log", "error: Board: error"));

  LogIt::Settings() = {};
  // A release build silences the three other kinds even with default settings.
  engine::Device::Instance().build = engine::BuildKind::Release;
  speakAll();
  EXPECT_THAT(console.Take(), ElementsAre("error: Board: error"));
}

TEST_F(LogItTest, ListenersHearOtherThreadsInTheMainOne) {
  // Joining first ensures that the message has been logged before the checks, so the empty
  // listener list shows a delay and not a race.
  std::thread([] { LogIt::Error("Download", "cut short"); }).join();
  EXPECT_THAT(console.lines, ElementsAre("error: Download: cut short"));
  EXPECT_THAT(errors.heard, IsEmpty());
  engine::RunMainThreadWork();
  EXPECT_THAT(errors.heard, ElementsAre("Download: cut short"));
}

}  // namespace
}  // namespace game
