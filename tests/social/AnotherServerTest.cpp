#include "online/backend/service/Friends.h"
#include "online/backend/service/Mail.h"
#include "online/server/Server.h"
#include "online/server/boards/Statistics.h"
#include "playerdata/backend/PfConstants.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "social/mailbox/Inbox.h"
#include "social/players/PfUserDataClass.h"
#include "support/Crowd.h"
#include "support/GameTest.h"
#include "support/TestFolder.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/parts/CollectionHudMailbox.h"

namespace game {
namespace {

using engine::Json;
using engine::TimeSpan;
using online::PlayerCall;

// Somebody plays alone for a while, and then joins the server of friends, which numbers everything anew.
class AnotherServerTest : public GameTest {
 protected:
  AnotherServerTest() {
    friends_.SetClock([this] { return Now(); });
  }

  void JoinFriends() {
    Quit();
    Device().settings["SERVER_HOST"] = friends_.Address();
  }
  void Enter() {
    StartInVillage(60);
    PfUserDataClass::SaveUserStatistics();
    Play().Frames(3);
  }

  engine::TestFolder folder_;
  online::Server friends_{{.folder = folder_.Path("friends")}};
};

TEST_F(AnotherServerTest, TheAccountThereOpensToNobodyWhoHasSeenItsId) {
  Enter();
  const std::string alone = PfUserDataClass::PlayerId();
  JoinFriends();
  Enter();
  const std::string id = PfUserDataClass::PlayerId();
  EXPECT_NE(id, alone);
  const std::string customId = VuvavedSaveService::Record()->firebaseId;
  ASSERT_NE(customId, "");
  Quit();

  const std::string signIn = Json::MakeObject({{"titleId", "WUMPLE"},
                                               {"createAccount", true},
                                               {"credential", Json::MakeObject({{"value", customId}})}})
                                 .Write();
  EXPECT_EQ(friends_.Answer({.method = "POST", .path = "/backend/SignIn", .body = signIn}).status, 401);
  Enter();
  EXPECT_EQ(PfUserDataClass::PlayerId(), id) << "the owner need not sign in anew";
}

TEST_F(AnotherServerTest, ItsWeeksPayThoughAsManyWerePaidBefore) {
  for (online::Server* server : {&Servers(), &friends_}) {
    if (server == &friends_) JoinFriends();
    Enter();
    const auto look = [&] {
      Play().Tap("RankingTab");
      Play().Wait(0.5);
      Play().Tap("WeeklyRankingTab");
      Play().Wait(3);
    };
    look();
    const std::string id = PfUserDataClass::PlayerId();
    online::Crowd(*server).As(id, [&](PlayerCall& call) {
      online::statistics::Set(call, id, PfConstants::WeeklyLeaderboardLowKey, 40);
    });
    Quit();
    Pass(TimeSpan::FromDays(7));
    Enter();
    const int coins = VuvavedSaveService::Record()->GetCoins();
    look();
    EXPECT_EQ(VuvavedSaveService::Record()->GetCoins() - coins, 600);
  }
}

TEST_F(AnotherServerTest, ALifeThereIsNotTakenForOneThatWasTakenBefore) {
  for (online::Server* server : {&Servers(), &friends_}) {
    if (server == &friends_) JoinFriends();
    Enter();
    const std::string own = PfUserDataClass::PlayerId(), ada = online::Crowd(*server).AddPlayer({"Ada"}).id;
    const auto as = [&](const std::string& who, auto function, const std::string& other) {
      online::Crowd(*server).As(who, [&](PlayerCall& call) {
        function(call, Json::MakeObject({{"friendID", other}}));
      });
    };
    as(ada, online::friends::SendRequest, own);
    as(own, online::friends::Accept, ada);
    as(ada, online::mail::SendLife, own);
    CollectionHudManager::Instance()->mailbox->InitializeInbox();
    Play().Wait(1);
    Inbox& inbox = CollectionHudMailbox::SharedInbox();
    ASSERT_EQ(inbox.messageCount(), 1);
    // The first server never hears that its life was taken.
    Spoil(online::Fault::Refuse, {.call = "DeleteInboxMessage"});
    inbox.DeleteMessage(inbox.GetListedMessages()[0].id);
    Play().Wait(1);
  }
}

}  // namespace
}  // namespace game
