/*
 * Runs a real game against a server that is set back to an older copy of its data, and checks that
 * lives sent afterwards still arrive and that the week's points return. Save() copies the server's
 * folder and PutBack() copies it back; both stop the server and start it on the same port, so the
 * game needs no new address. Friends act through calls made directly on the server, while the
 * player uses the mailbox as shown.
 */
#include <filesystem>
#include <optional>

#include "account/backend/PfConstants.h"
#include "account/players/PfUserDataClass.h"
#include "online/backend/service/Friends.h"
#include "online/backend/service/Mail.h"
#include "online/server/Server.h"
#include "online/server/boards/Statistics.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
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

  // Port 0 lets the system choose a free one; a restart passes the old one.
  void Run(int port = 0) {
    server_.emplace(online::ServerOptions{.folder = folder_.Path("present"), .http = {.port = port}});
    server_->SetClock([this] { return Now(); });
    Device().settings["SERVER_HOST"] = server_->Address();
  }
  void Copy(const char* from, const char* to) {
    // The address must be read before the server goes. From "host:8080" the part after the last
    // colon gives 8080. The server is stopped before the copy, so that no file changes under it.
    const std::string address = server_->Address();
    server_.reset();
    std::filesystem::remove_all(folder_.Path(to));
    std::filesystem::copy(folder_.Path(from), folder_.Path(to), std::filesystem::copy_options::recursive);
    Run(std::stoi(address.substr(address.rfind(':') + 1)));
  }
  void Save() { Copy("present", "copy"); }
  void PutBack() { Copy("copy", "present"); }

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
  int PointsThere() {
    // Asks the server itself, so a total known only to the game can't pass for one that was
    // restored.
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
  StartWithOneLife();
  const std::string friends[] = {AddFriend("Ada"), AddFriend("Bob")};
  Save();
  for (int i = 0; i < 2; ++i) {
    // Ada's life is taken after the copy was made, so the restored server knows nothing of it.
    // Bob's must still count as new: from 1 life to 2, then to 3.
    if (i == 1) PutBack();
    Pass(TimeSpan::FromMinutes(1));
    SendLife(friends[i]);
    EXPECT_TRUE(TakeLife()) << i;
    EXPECT_EQ(HeartService::Any().HeartsRemaining(), 2 + i);
  }
}

TEST_F(RestoredServerTest, ThePointsOfTheWeekThatTheCopyLacksComeBack) {
  int all = 0;
  for (int time = 0; time < 2; ++time) {
    StartInVillage(40);
    Win(10);
    Save();
    Win(20);
    Quit();
    PutBack();
    StartToPlay();
    Win(5);
    // 10 points are in the copy, 20 are lost with the disk and 5 come after: 35 a round, and 70
    // after the second, which shows that nothing is added twice.
    all += 35;
    EXPECT_EQ(PointsThere(), all);
    EXPECT_EQ(PfUserDataClass::GetStatistic(PfConstants::WeeklyLeaderboardLowKey), all);
    Quit();
  }
}

}  // namespace
}  // namespace game
