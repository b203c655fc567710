#include "engine/machine/BootClock.h"
#include "engine/machine/Device.h"
#include "engine/machine/HttpServer.h"
#include "engine/machine/Preferences.h"
#include "engine/machine/Settings.h"
#include "foundation/services/ServerTime.h"
#include "support/RunUntil.h"
#include "support/WorldTest.h"

namespace game {
namespace {

class ServerTimeTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    engine::Device::Instance().isOnline = [] { return true; };
  }
  void TearDown() override {
    engine::Device::Instance() = {};
    engine::Settings::Reload();
    engine::SetTimeZone("");
    WorldTest::TearDown();
  }

  static engine::HttpAnswer Dated(const std::string& date) { return {.headers = {{"Date", date}}}; }
};

TEST_F(ServerTimeTest, GoesOnFromWhatTheFirstServerWithADateTells) {
  std::string date = "Fri, 18 Dec 2026 09:00:00 GMT";
  engine::HttpServer server([&](const engine::HttpRequest& request) {
    EXPECT_TRUE(request.query.starts_with("nocache="));
    return Dated(date);
  });
  engine::Settings::Set("SERVER_TIME_HOST_1", "http://127.0.0.1:1/");
  engine::Settings::Set("SERVER_TIME_HOST_2", server.Address());
  int fetched = 0;
  auto listener = ServerTime::ServerTimeFetchedEvent.Add([&] { ++fetched; });
  ServerTime::CreateInternetChecker();
  EXPECT_FALSE(ServerTime::isServerTimeFetched());
  RunUntil(ServerTime::isServerTimeFetched);
  EXPECT_EQ(ServerTime::GetCurrentServerTime(), 1797584400);
  engine::SetUtcClock([] { return engine::DateTime::FromUnixSeconds(0); });
  Frames(90, 1);
  engine::SetUtcClock({});
  EXPECT_EQ(ServerTime::GetCurrentServerDateTime().Format("HH:mm:ss"), "09:01:30");
  EXPECT_EQ(fetched, 1);
  ServerTime::ServerTimeFetchedEvent.Remove(listener);
}

TEST_F(ServerTimeTest, AsksEveryFiveSecondsWhileThereIsANetwork) {
  std::atomic<int> asked = 0;
  engine::HttpServer useless([&](const engine::HttpRequest&) { return Dated(++asked % 2 ? "0" : "noon"); });
  engine::HttpServer useful([&](const engine::HttpRequest&) { return Dated("12/18/2026 10:00:00"); });
  engine::Settings::Set("SERVER_TIME_HOST_1", useless.Address());
  engine::Settings::Set("SERVER_TIME_HOST_2", useless.Address());
  engine::SetTimeZone("Europe/Berlin");
  engine::Device::Instance().isOnline = [] { return false; };
  ServerTime::CreateInternetChecker();
  Frames(10, 1);
  EXPECT_EQ(asked, 0);

  engine::Device::Instance().isOnline = [] { return true; };
  RunUntil([&] { return asked == 4; });
  EXPECT_GE(engine::Time::Real(), 15);
  engine::Settings::Set("SERVER_TIME_HOST_1", useful.Address());
  RunUntil(ServerTime::isServerTimeFetched);
  EXPECT_EQ(ServerTime::GetCurrentServerTime(), 1797584400) << "a time without a zone is the device's";
}

TEST_F(ServerTimeTest, AsksAgainWhenTheMachineHasSlept) {
  std::atomic<int> hour = 22;
  engine::HttpServer server([&](const engine::HttpRequest&) {
    return Dated("Fri, 18 Dec 2026 " + std::to_string(hour) + ":00:00 GMT");
  });
  engine::Settings::Set("SERVER_TIME_HOST_1", server.Address());
  const engine::DateTime evening = engine::DateTime::UtcNow();
  const double start = engine::Time::Real();
  // The device's clock goes on in the night, the game's own stands still.
  engine::SetUtcClock([&] {
    return evening + engine::TimeSpan::FromSeconds(engine::Time::Real() - start) +
           engine::TimeSpan::FromHours(hour - 22);
  });
  ServerTime::CreateInternetChecker();
  RunUntil(ServerTime::isServerTimeFetched);
  hour = 23;
  RunUntil([] { return ServerTime::GetCurrentServerDateTime().Hour() == 23; });
  EXPECT_LT(engine::Time::Real() - start, 60) << "nobody waited for it";
  engine::SetUtcClock({});
}

// The answer was on its way when the machine fell asleep.
TEST_F(ServerTimeTest, AsksAgainAfterAnAnswerThatIsAsOldAsTheNight) {
  std::atomic<int> hour = 1;
  engine::HttpServer server([&](const engine::HttpRequest&) {
    return Dated("Fri, 18 Dec 2026 0" + std::to_string(hour.exchange(9)) + ":00:00 GMT");
  });
  for (const char* host : {"SERVER_TIME_HOST_1", "SERVER_TIME_HOST_2"})
    engine::Settings::Set(host, server.Address());
  const engine::DateTime evening = engine::DateTime::UtcNow();
  const double start = engine::Time::Real();
  engine::SetUtcClock([&] {
    return evening + engine::TimeSpan::FromSeconds(engine::Time::Real() - start) +
           engine::TimeSpan::FromHours(hour - 1);
  });
  ServerTime::CreateInternetChecker();
  RunUntil(ServerTime::isServerTimeFetched);
  RunUntil([] { return ServerTime::GetCurrentServerDateTime().Hour() == 9; });
  engine::SetUtcClock({});
}

// While a window is hidden there are no frames, not even one before it is closed.
TEST_F(ServerTimeTest, GoesOnFromTheLastRunThoughThatEndedOutOfSight) {
  struct Case {
    std::string boot;
    bool isHidden;
    int hoursPassed, hoursByTheClock, hours;
  };
  engine::Device::Instance().isOnline = [] { return false; };
  const engine::DateTime evening = engine::DateTime::UtcNow();
  engine::DateTime clock;
  engine::BootClock bootClock;
  engine::SetUtcClock([&] { return clock; });
  engine::SetBootClock([&] { return bootClock; });
  for (const Case& one : {Case{"the same", true, 8, 8, 8}, {"", true, 8, 8, 8}, {"", false, 0, -9, 0}}) {
    SCOPED_TRACE(one.boot + std::to_string(one.isHidden));
    clock = evening;
    bootClock = {one.boot, {}};
    ServerTime::CreateInternetChecker();
    Frames(3, 1);
    const engine::DateTime last = ServerTime::BestGuess();
    if (one.isHidden) engine::World::Instance().Pause(true);
    clock = evening + engine::TimeSpan::FromHours(one.hoursPassed);
    bootClock.passed = engine::TimeSpan::FromHours(one.hoursPassed);
    engine::World::Instance().Quit();
    engine::World::Restart();
    clock = evening + engine::TimeSpan::FromHours(one.hoursByTheClock);
    ServerTime::CreateInternetChecker();
    EXPECT_GE(ServerTime::BestGuess(), last);
    EXPECT_NEAR((ServerTime::BestGuess() - last).TotalHours(), one.hours, 0.01);
    engine::World::Restart();
    engine::Preferences::DeleteAll();
  }
  engine::SetUtcClock({});
  engine::SetBootClock({});
}

}  // namespace
}  // namespace game
