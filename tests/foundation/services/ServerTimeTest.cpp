/*
 * Lets ServerTime ask local HTTP servers for a Date header and checks the time it derives. The
 * hosts come from settings, and the network state and time zone from the device, so TearDown
 * restores these globals before the world is taken down. RunUntil keeps the world going until an
 * answer has arrived, since the requests take an unknown number of frames.
 */
#include "engine/device/Device.h"
#include "engine/device/Settings.h"
#include "engine/files/Preferences.h"
#include "engine/web/HttpServer.h"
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
  // No answer is expected at port 1, so the checker has to go on to the second host.
  engine::Settings::Set("SERVER_TIME_HOST_1", "http://127.0.0.1:1/");
  engine::Settings::Set("SERVER_TIME_HOST_2", server.Address());
  int fetched = 0;
  auto listener = ServerTime::ServerTimeFetchedEvent.Add([&] { ++fetched; });
  ServerTime::CreateInternetChecker();
  EXPECT_FALSE(ServerTime::isServerTimeFetched());
  RunUntil(ServerTime::isServerTimeFetched);
  // 1797584400 is 18 December 2026, 09:00 UTC, in Unix seconds.
  EXPECT_EQ(ServerTime::GetCurrentServerTime(), 1797584400);
  // The device clock jumps to 1970 while 90 frames of one second pass. The result 09:01:30 shows
  // that the time goes on from the fetched value without using that clock.
  engine::SetUtcClock([] { return engine::DateTime::FromUnixSeconds(0); });
  Frames(90, 1);
  engine::SetUtcClock({});
  EXPECT_EQ(ServerTime::GetCurrentServerDateTime().Format("HH:mm:ss"), "09:01:30");
  EXPECT_EQ(fetched, 1);
  ServerTime::ServerTimeFetchedEvent.Remove(listener);
}

TEST_F(ServerTimeTest, AsksEveryFiveSecondsWhileThereIsANetwork) {
  std::atomic<int> asked = 0;
  // Odd requests get "0" and even ones "noon"; neither is a date, so the checker must keep asking.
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
  // Four requests are two rounds over two hosts. Ten seconds offline plus the five between the
  // rounds give the 15 checked next.
  RunUntil([&] { return asked == 4; });
  EXPECT_GE(engine::Time::Real(), 15);
  engine::Settings::Set("SERVER_TIME_HOST_1", useful.Address());
  RunUntil(ServerTime::isServerTimeFetched);
  // Berlin is one hour ahead of UTC in December, so 10:00 there is the same 09:00 UTC as in the
  // other test.
  EXPECT_EQ(ServerTime::GetCurrentServerTime(), 1797584400) << "a time without a zone is the device's";
}

}  // namespace
}  // namespace game
