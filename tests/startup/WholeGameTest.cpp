/*
 * Runs the whole game on simulated devices against servers that the tests can spoil, and checks
 * what outlives a restart, a kill, a lost network or a change of device. The fixture's calls start
 * and end runs, while Play() advances the frames in which routines and requests get on.
 * Preferences and files belong to the device in use, so cases that must not touch each other each
 * take a device of their own. TakeRequests and TakeErrors hand over what has gathered since they
 * were last called, which makes their place in a test matter.
 */
#include "content/constants/GameConstants.h"
#include "engine/base/PerRun.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/objects/World.h"
#include "engine/web/Web.h"
#include "foundation/services/ServerTime.h"
#include "online/Hosts.h"
#include "support/GameTest.h"

namespace game {
namespace {

using engine::DateTime;
using engine::Files;
using engine::Preferences;
using engine::TimeSpan;
using online::Fault;
using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;

void Save(const std::string& key, int value) {
  Preferences::SetInt(key, value);
  Preferences::SaveSoon();
}

// Returns at once with the transfer under way. The limit of 7 seconds is what the stalled request
// further down is measured against.
engine::WebTransfer Fetch(const std::string& path) {
  return engine::Web::Send({.url = online::HostOf() + path, .silenceLimit = 7});
}

// Notes on the disk what the application tells it.
class Witness : public engine::Component {
 protected:
  void OnPause(bool paused) override { Note(paused ? "paused" : "resumed"); }
  void OnFocus(bool focused) override { Note(focused ? "focused" : "unfocused"); }
  void OnQuit() override { Note("quit"); }
  void OnDestroy() override { Note("destroyed"); }

 private:
  // Saves at once, because the last notes come while the run is ending and the next run has to
  // find them on the disk.
  static void Note(const std::string& what) {
    Preferences::SetText("seen", Preferences::GetText("seen") + what + " ");
    Preferences::Save();
  }
};

class WholeGameTest : public GameTest {
 protected:
  void StartAndLoad() {
    Start("");
    Play().WaitUntil("the constants are there", GameConstants::ConstantsLoaded, 60);
  }

  // The answer, and how many seconds it took.
  std::pair<engine::WebAnswer, double> Await(engine::WebTransfer transfer) {
    const DateTime sent = Now();
    std::optional<engine::WebAnswer> answer;
    engine::StartRoutine(Keep(transfer, &answer));
    Play().WaitUntil("it is answered", [&] { return answer.has_value(); });
    // The time is that of the test's clock, which moves with the frames played, so the wait for an
    // answer can be checked to within a few hundredths of a second.
    return {*answer, (Now() - sent).TotalSeconds()};
  }
  // Writes through a pointer to a local variable of Await, which therefore must not return before
  // the answer is there.
  static engine::Routine Keep(engine::WebTransfer transfer, std::optional<engine::WebAnswer>* answer) {
    *answer = co_await transfer;
  }
};

TEST_F(WholeGameTest, TwoFreshDevicesDoTheSameFrameByFrame) {
  auto play = [&](const std::string& device) {
    UseDevice(device);
    Preferences::SetInt("AgeGateKey", 30);
    Start();
    std::vector<std::string> requests;
    // What Start itself has sent counts as frame 0. The frame number goes in front of each
    // address, so a request that is one frame late makes the lists differ; anything from the
    // question mark on is left out of the comparison.
    for (int frame = 0; frame < 60; ++frame, Play().Frames())
      for (const std::string& url : TakeRequests())
        requests.push_back(std::to_string(frame) + url.substr(0, url.find('?')));
    EXPECT_TRUE(GameConstants::ConstantsLoaded());
    EXPECT_TRUE(Play().IsShown("PlayButton"));
    return std::pair(requests, Picture(device).EncodePng());
  };
  const auto first = play("phone"), second = play("tablet");
  EXPECT_THAT(first.first, Contains(HasSubstr("RemoteConfig")));
  EXPECT_EQ(first.first, second.first);
  // Compared inside EXPECT_TRUE, since EXPECT_EQ would print the bytes of both pictures on
  // failure.
  EXPECT_TRUE(first.second == second.second) << "the pictures differ";
}

TEST_F(WholeGameTest, ARestartKeepsTheDiskAndNothingElse) {
  static engine::PerRun<int> counted;
  int told = 0;
  StartAndLoad();
  ++*counted;
  GameConstants::ints["HEART_LIMIT"] = 9;
  GameConstants::ConstantsLoadedEvent.Add([&] { ++told; });
  Preferences::SetInt("kept", 1);
  engine::WebTransfer underWay = Fetch("RemoteConfig/production.json");

  Restart("");
  EXPECT_FALSE(GameConstants::ConstantsLoaded());
  // Read while the constants are not loaded yet, so the 5 is the value a run begins with and the 9
  // is gone.
  EXPECT_EQ(GameConstants::ints["HEART_LIMIT"], 5);
  Play().WaitUntil("the constants are there", GameConstants::ConstantsLoaded);
  EXPECT_EQ(*counted, 0);
  EXPECT_EQ(told, 0);
  // By now the new run has loaded its constants, yet the request of the old run has not been
  // completed by it.
  EXPECT_FALSE(underWay.IsDone());
  EXPECT_EQ(Preferences::GetInt("kept"), 1);
}

TEST_F(WholeGameTest, AKilledGameIsToldNothingAndKeepsOnlyWhatItSaved) {
  Start();
  engine::NewObject<Witness>("Witness");
  Leave();
  Return();
  Restart();
  // Leave gives the first two words, Return the next two and Restart the last two.
  const std::string seen = "unfocused paused resumed focused quit destroyed ";
  EXPECT_EQ(Preferences::GetText("seen"), seen);

  engine::NewObject<Witness>("Witness");
  Save("coins", 1);
  Preferences::SetInt("coins", 2);
  Kill();
  Start();
  // The second witness was there when the game was killed and added no word.
  EXPECT_EQ(Preferences::GetText("seen"), seen);
  EXPECT_EQ(Preferences::GetInt("coins"), 1);
}

TEST_F(WholeGameTest, AfterAKillAtASaveNothingReachesDiskOrServer) {
  struct Case {
    int save;
    Moment moment;
    bool isKilled;
    int step;
    std::vector<std::string> files;
  };
  // A kill before save 1 leaves nothing, and one after it leaves the number 1 but no file, since
  // the file is written after the save. Save 2 repeats this with the first file in place. The
  // steps save just twice, so a kill at save 3 does not happen and both files exist.
  const Case cases[] = {{1, Moment::Before, true, 0, {}},
                        {1, Moment::After, true, 1, {}},
                        {2, Moment::Before, true, 1, {"1"}},
                        {2, Moment::After, true, 2, {"1"}},
                        {3, Moment::Before, false, 2, {"1", "2"}}};
  for (const Case& one : cases) {
    const std::string name = std::to_string(&one - cases);
    SCOPED_TRACE(name);
    UseDevice(name);
    Start("");
    // Drops the requests of the start, so that those of the steps stand alone.
    TakeRequests();
    std::vector<std::string> sent;
    auto steps = [&] {
      for (int step : {1, 2}) {
        Save("step", step);
        EXPECT_TRUE(Files::Write(Device().Path("persistent/steps/" + std::to_string(step)), "done"));
        Fetch(std::to_string(step));
      }
      // Without its first character the address of step 1 reads "1", like the name of its file,
      // and one list serves for both checks.
      for (const std::string& url : TakeRequests()) sent.push_back(url.substr(1));
      // The condition cannot come true, so in a killed case the steps do not run to their end.
      if (one.isKilled) Play().WaitUntil("what never comes", [] { return false; });
    };
    EXPECT_EQ(KillAtSave(one.save, steps, one.moment), one.isKilled);
    EXPECT_EQ(IsRunning(), !one.isKilled);
    EXPECT_EQ(Preferences::GetInt("step"), one.step);
    EXPECT_EQ(Files::List(Device().Path("persistent/steps")), one.files);
    EXPECT_EQ(sent, one.files);
  }
}

TEST_F(WholeGameTest, ServersTellTheTrueTimeAndTheDeviceItsOwn) {
  SetDate("2027-12-24T18:00:00Z");
  Device().SetZone("Asia/Tokyo");
  Device().clockAhead = TimeSpan::FromMinutes(-30);
  Start();
  Play().WaitUntil("the time is known", ServerTime::isServerTimeFetched, 1);
  // 18:00 UTC is 03:00 on the 25th in Tokyo, and the device's clock is 30 minutes behind.
  EXPECT_EQ(DateTime::Now().Format("dd HH:mm"), "25 02:30");

  Play().Wait(5);
  Pass(TimeSpan::FromMinutes(1));
  Leave();
  Pass(TimeSpan::FromHours(10));
  Return();
  // 5 seconds, 1 minute and 10 hours after 18:00:00 UTC. The device adds 9 hours and takes off 30
  // minutes: 12:31.
  EXPECT_EQ(Now().Format("dd HH:mm:ss"), "25 04:01:05");
  EXPECT_EQ(DateTime::Now().Format("dd HH:mm"), "25 12:31");
  EXPECT_NEAR(ServerTime::GetCurrentServerTime(), Now().UnixSeconds(), 1);
}

TEST_F(WholeGameTest, AnAnswerTakesOneFrameAndAStalledRequestItsTimeLimit) {
  Serve("note.txt", "Hello, valley");
  Start("");
  struct Case {
    std::optional<Fault> fault;
    bool isSuccess;
    double seconds;
  };
  for (const Case& one : {Case{Fault::Refuse, false, 0}, Case{Fault::Garble, true, 0},
                          Case{Fault::Cut, false, 0}, Case{Fault::Stall, false, 7}, Case{{}, true, 0}}) {
    SCOPED_TRACE(one.fault ? static_cast<int>(*one.fault) : -1);
    // Spoils a single request, so the fault does not reach the next case.
    if (one.fault) Spoil(*one.fault, {.call = "note.txt", .times = 1});
    const auto [answer, seconds] = Await(Fetch("note.txt"));
    // A garbled answer still counts as a success and differs in its body alone.
    EXPECT_EQ(answer.IsSuccess(), one.isSuccess);
    EXPECT_EQ(answer.body == "Hello, valley", !one.fault);
    EXPECT_NEAR(seconds, one.seconds, 0.04);
  }

  EXPECT_EQ(Await(engine::Web::Send({.url = "https://example.com/"})).first.failure,
            "There is no connection");
}

TEST_F(WholeGameTest, TheGameStartsWhateverTheServersDo) {
  for (Fault fault : {Fault::Refuse, Fault::Garble, Fault::Cut, Fault::Stall}) {
    SCOPED_TRACE(static_cast<int>(fault));
    UseDevice(std::to_string(static_cast<int>(fault)));
    Spoil(fault);
    // The constants count as loaded even when the servers fail; the game then goes on with its own
    // values, such as the 5 below.
    StartAndLoad();
    EXPECT_EQ(GameConstants::GetInt("HEART_LIMIT"), 5);
    EXPECT_THAT(TakeErrors(), Contains(HasSubstr("Error loading remote settings")));
    Mend();
  }
}

TEST_F(WholeGameTest, ADeviceWithoutANetworkCatchesUpWhenItHasOne) {
  AllowErrors("The server does not answer");
  Device().isOnline = false;
  Start();
  Play().Wait(6);
  EXPECT_FALSE(engine::Device::Instance().isOnline());
  EXPECT_FALSE(ServerTime::isServerTimeFetched());
  EXPECT_THAT(TakeRequests(), IsEmpty());
  Device().isOnline = true;
  // The same run gets the time once the network is back, without a restart.
  Play().WaitUntil("the time is known", ServerTime::isServerTimeFetched, 6);
}

TEST_F(WholeGameTest, EachDeviceKeepsItsOwnRecord) {
  Prepare(R"({"hearts": 2, "highestLevelCompletedIndex": 7})");
  // Changes the hearts alone: the level index 7 from the first call is still in the record at the
  // end.
  Prepare(R"({"hearts": 3})");
  Start();
  const std::string id = engine::Device::Instance().id();
  UseDevice("tablet");
  EXPECT_NE(engine::Device::Instance().id(), id);
  EXPECT_TRUE(SavedRecord().IsNull());
  UseDevice("phone");
  EXPECT_EQ(SavedRecord()["hearts"].AsInt(), 3);
  EXPECT_EQ(SavedRecord()["highestLevelCompletedIndex"].AsInt(), 7);
}

}  // namespace
}  // namespace game
