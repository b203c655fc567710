#include <filesystem>
#include <optional>

#include "online/backend/service/Friends.h"
#include "online/backend/service/Mail.h"
#include "online/server/Server.h"
#include "online/server/boards/Statistics.h"
#include "playerdata/backend/PfConstants.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "social/players/PfUserDataClass.h"
#include "support/Crowd.h"
#include "support/GameTest.h"
#include "support/TestFolder.h"
#include "village/hud/CollectionHudManager.h"

namespace game {
namespace {

using engine::TimeSpan;
using online::PlayerCall;

// A shared server whose disk fails, so that its owner puts back an older copy of its data, perhaps on another
// machine.
class RestoredServerTest : public GameTest {
 protected:
  RestoredServerTest() {
    AllowErrors("");
    Run();
  }

  void Run(int port = 0) {
    server_.emplace(online::ServerOptions{.folder = folder_.Path("present"), .http = {.port = port}});
    server_->SetClock([this] { return Now(); });
    Device().settings["SERVER_HOST"] = server_->Address();
  }
  void Copy(const char* from, const char* to) {
    const std::string address = server_->Address();
    server_.reset();
    std::filesystem::remove_all(folder_.Path(to));
    std::filesystem::copy(folder_.Path(from), folder_.Path(to), std::filesystem::copy_options::recursive);
    Run(std::stoi(address.substr(address.rfind(':') + 1)));
  }
  void Save() { Copy("present", "copy"); }
  void PutBack() { Copy("copy", "present"); }
  // Between two runs of the game.
  void Move() {
    server_.reset();
    Run();
  }

  void StartWithOneLife() {
    StartInVillage(40);
    while (HeartService::Any().HeartsRemaining() > 1) HeartService::Any().RemoveHeart();
  }
  void Ask(const std::string& who, engine::Json (*function)(PlayerCall&, const engine::Json&),
           const std::string& other) {
    online::Crowd(*server_).As(who, [&](PlayerCall& call) {
      function(call, engine::Json::MakeObject({{"friendID", other}}));
    });
  }
  std::string AddFriend(const std::string& name) {
    const std::string id = online::Crowd(*server_).AddPlayer({name}).id;
    Ask(id, online::friends::SendRequest, PfUserDataClass::PlayerId());
    Ask(PfUserDataClass::PlayerId(), online::friends::Accept, id);
    return id;
  }
  void SendLife(const std::string& sender) {
    Ask(sender, online::mail::SendLife, PfUserDataClass::PlayerId());
  }
  // False when the mailbox shows none.
  bool TakeLife() {
    CollectionHudManager::Instance()->OpenMailboxPopup();
    Play().Wait(2);
    const bool isThere = Play().IsShown("MailItem(Clone)/Answer");
    if (isThere) Play().Tap("MailItem(Clone)/Answer");
    Play().Wait(1);
    Play().Tap("MailboxPopup(Clone)/Frame/CloseButton");
    Play().Wait(1);
    return isThere;
  }

  // As a won level does.
  void Win(int points) {
    PfUserDataClass::AddWeeklyPoints(points);
    VuvavedSaveService::Instance()->Save(true);
    PfUserDataClass::SaveUserStatistics();
    Play().Wait(1);
  }
  int PointsThere() { return PointsOn(*server_); }
  static int PointsOn(online::Server& server) {
    int points = 0;
    online::Crowd(server).As(PfUserDataClass::PlayerId(), [&](PlayerCall& call) {
      points = online::statistics::Get(call, call.playerId, PfConstants::WeeklyLeaderboardLowKey);
    });
    return points;
  }

  engine::TestFolder folder_;
  std::optional<online::Server> server_;
};

TEST_F(RestoredServerTest, AGameThatStaysOpenShowsTheLifeThatAFriendSendsNext) {
  StartWithOneLife();
  const std::string friends[] = {AddFriend("Ada"), AddFriend("Bob")};
  Save();
  for (int i = 0; i < 2; ++i) {
    if (i == 1) PutBack();
    Pass(TimeSpan::FromMinutes(1));
    SendLife(friends[i]);
    EXPECT_TRUE(TakeLife()) << i;
    EXPECT_EQ(HeartService::Any().HeartsRemaining(), 2 + i);
  }
}

TEST_F(RestoredServerTest, ALifeThatTheCopyStillHasComesNoSecondTimeAndHidesNoneOfTheSameFriend) {
  StartWithOneLife();
  const std::string ada = AddFriend("Ada");
  SendLife(ada);
  Save();
  EXPECT_TRUE(TakeLife());
  PutBack();
  EXPECT_FALSE(TakeLife());
  Pass(TimeSpan::FromHours(25));
  SendLife(ada);
  EXPECT_TRUE(TakeLife());
}

TEST_F(RestoredServerTest, ThePointsOfTheWeekThatTheCopyLacksComeBackAlsoAtANewAddress) {
  int all = 0;
  for (const bool isMoved : {false, true, true}) {
    StartInVillage(40);
    Win(10);
    Save();
    Win(20);
    Quit();
    PutBack();
    if (isMoved) Move();
    StartToPlay();
    Win(5);
    all += 35;
    EXPECT_EQ(PointsThere(), all) << isMoved;
    EXPECT_EQ(PfUserDataClass::GetStatistic(PfConstants::WeeklyLeaderboardLowKey), all);
    Quit();
  }
}

// The server counts points, but its answer is lost. Then it moves with all that it has, and the game learns
// only at its second start there which one it is.
TEST_F(RestoredServerTest, PointsWhoseAnswerWasLostCountOnceAtANewAddress) {
  StartInVillage(40);
  Win(10);
  server_->GetFaults().Add(online::Fault::Cut, {.call = "UpdateStatisticListByPlayerID"});
  Win(20);
  EXPECT_EQ(PointsThere(), 30);
  Quit();
  Move();
  server_->GetFaults().Add(online::Fault::Refuse, {.call = "GetLeaderboard"});
  for (int all : {35, 40}) {
    StartToPlay();
    Win(5);
    EXPECT_EQ(PointsThere(), all);
    Quit();
    server_->GetFaults().Clear();
  }
}

TEST_F(RestoredServerTest, AnotherThatBeginsAtTheOldAddressCountsOnlyWhatIsWonThere) {
  StartInVillage(40);
  Win(10);
  Quit();
  const std::string address = server_->Address();
  Move();
  online::Server another{{.folder = folder_.Path("another"),
                          .http = {.port = std::stoi(address.substr(address.rfind(':') + 1))}}};
  another.SetClock([this] { return Now(); });
  const struct {
    online::Server& server;
    int all;
  } visits[] = {{*server_, 15}, {another, 5}, {*server_, 20}, {another, 10}};
  for (const auto& [server, all] : visits) {
    Device().settings["SERVER_HOST"] = server.Address();
    StartToPlay();
    Win(5);
    EXPECT_EQ(PointsOn(server), all) << server.Address();
    Quit();
  }
}

}  // namespace
}  // namespace game
