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

  // As a won level does.
  void Win(int points) {
    PfUserDataClass::AddWeeklyPoints(points);
    VuvavedSaveService::Instance()->Save(true);
    PfUserDataClass::SaveUserStatistics();
    Play().Wait(1);
  }
  int PointsThere() {
    int points = 0;
    online::Crowd(*server_).As(PfUserDataClass::PlayerId(), [&](PlayerCall& call) {
      points = online::statistics::Get(call, call.playerId, PfConstants::WeeklyLeaderboardLowKey);
    });
    return points;
  }

  engine::TestFolder folder_;
  std::optional<online::Server> server_;
};

TEST_F(RestoredServerTest, AGameThatStaysOpenShowsTheLifeThatAFriendSendsNext) {
  StartInVillage(40);
  while (HeartService::Any().HeartsRemaining() > 1) HeartService::Any().RemoveHeart();
  const std::string own = PfUserDataClass::PlayerId();
  const auto ask = [&](const std::string& who, auto function, const std::string& other) {
    online::Crowd(*server_).As(who, [&](PlayerCall& call) {
      function(call, engine::Json::MakeObject({{"friendID", other}}));
    });
  };
  std::vector<std::string> friends;
  for (const char* name : {"Ada", "Bob"}) {
    friends.push_back(online::Crowd(*server_).AddPlayer({name}).id);
    ask(friends.back(), online::friends::SendRequest, own);
    ask(own, online::friends::Accept, friends.back());
  }
  Save();
  for (int i = 0; i < 2; ++i) {
    if (i == 1) PutBack();
    Pass(TimeSpan::FromMinutes(1));
    ask(friends[i], online::mail::SendLife, own);
    CollectionHudManager::Instance()->OpenMailboxPopup();
    Play().Wait(2);
    ASSERT_TRUE(Play().IsShown("MailItem(Clone)/Answer")) << i;
    Play().Tap("MailItem(Clone)/Answer");
    Play().Wait(1);
    EXPECT_EQ(HeartService::Any().HeartsRemaining(), 2 + i);
    Play().Tap("MailboxPopup(Clone)/Frame/CloseButton");
    Play().Wait(1);
  }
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

}  // namespace
}  // namespace game
