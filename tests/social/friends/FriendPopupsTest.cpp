/*
 * Plays the friends, mail and lives popups by tapping objects by their names, while Ask and Crowd
 * act on the servers as other players or devices. A test sets up a save, changes something on the
 * server behind the game's back, then compares the screen, the save and the mail left on the
 * server. Faults are put in with Spoil and lifted with Mend. Where the order or delay of answers
 * matters, a backend of the test's own takes the place of the one in use. News from the server
 * takes time to show, so tests wait or have the mail read again before they look.
 */
#include "account/backend/PfProfile.h"
#include "account/cloud/CloudBody.h"
#include "account/players/PfUserDataClass.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Toggle.h"
#include "engine/objects/World.h"
#include "foundation/texts/Localization.h"
#include "online/ServiceCall.h"
#include "online/backend/client/Backend.h"
#include "online/backend/service/Friends.h"
#include "online/backend/service/Mail.h"
#include "online/backend/service/TableRule.h"
#include "online/codec/PayloadCodec.h"
#include "online/push/PushService.h"
#include "online/server/Server.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/messages/TransactionalManager.h"
#include "social/friends/LeaderboardItem.h"
#include "social/friends/VuvavedLeaderboardPopup.h"
#include "social/mailbox/MailboxPopup.h"
#include "social/mailbox/SendLivesPopup.h"
#include "social/profile/PictureLists.h"
#include "social/rows/ProfilePicture.h"
#include "story/links/Deeplinks.h"
#include "support/Crowd.h"
#include "support/CutOffTexts.h"
#include "support/GameTest.h"
#include "support/ProcessorTime.h"
#include "ui/popups/NewPopupService.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/parts/CollectionHudLives.h"
#include "village/hud/parts/CollectionHudMailbox.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using enum Inbox::MessageType;

// Answers when it is told to, in any order.
class SlowBackend final : public online::Backend {
 public:
  // A session without contents still counts as one, so whoever asks gets a value and not nullopt.
  std::optional<online::SessionContext> Session() const override { return online::SessionContext(); }
  void ForgetAllCredentials() override {}
  void SetIdentityUser(std::string, std::string) override {}

  // The call's number tells its message apart; without one it fails.
  void Answer(int call, bool isAnswered) {
    // The answer to call 1 lists a single life with the id "1", so the id on show tells which
    // reading it came from.
    const engine::Json life = engine::Json::MakeObject({{"id", std::to_string(call)}, {"type", "SentLife"}});
    // The callbacks stay in the list after use, so the numbers of other calls don't shift. A
    // number that was never sent makes at() throw.
    if (isAnswered)
      waiting_.at(call).first(
          engine::ToJson(online::FunctionAnswer{.result = engine::Json::MakeArray({life})}));
    else
      waiting_.at(call).second({});
  }

 private:
  // Nothing is sent on. Calls are numbered from 0 in the order they come in, whatever their name
  // or request.
  void Send(const std::string&, engine::Json, const std::optional<online::SessionContext>&,
            OnResult<engine::Json> onResult, OnError onError) override {
    waiting_.emplace_back(std::move(onResult), std::move(onError));
  }

  // For each call, first what to run with a result, then what to run on an error.
  std::vector<std::pair<OnResult<engine::Json>, OnError>> waiting_;
};

// Keeps back the server's answer about one player's save, as long as it is told to, and all for a while.
class BackendWithALateSave final : public online::Backend {
 public:
  // The session has to come from the backend that this one replaces, since its ticket goes with
  // every call made here.
  BackendWithALateSave(online::SessionContext session, std::string player)
      : session_(std::move(session)), player_(std::move(player)) {}

  std::optional<online::SessionContext> Session() const override { return session_; }
  void ForgetAllCredentials() override {}
  void SetIdentityUser(std::string, std::string) override {}

  void Release() { release_.Set(); }

  // Real seconds added to every answer, on top of the wait for Release. Zero adds none. It is read
  // when an answer has come, so a test can change it between rounds.
  double secondsForEach = 0;

 private:
  void Send(const std::string& call, engine::Json request, const std::optional<online::SessionContext>&,
            OnResult<engine::Json> onResult, OnError) override {
    Ask(call, std::move(request), std::move(onResult));
  }
  // The arguments are taken by value because the coroutine goes on after Send has returned, when
  // references to them would no longer hold.
  engine::Task<> Ask(std::string call, engine::Json request, OnResult<engine::Json> onResult) {
    // Must be read before the request is moved into the call below.
    const bool isLate = request["parameter"]["rowKey"].AsText("") == player_;
    // The server is asked at once and just its answer is kept back, so a late save is still the
    // one from the time of asking.
    const online::ServiceAnswer answer = co_await online::CallService({.service = online::kBackendService,
                                                                       .call = call,
                                                                       .body = std::move(request),
                                                                       .token = session_.sessionTicket});
    if (secondsForEach > 0) co_await engine::RealSeconds(secondsForEach);
    if (isLate) co_await release_.GetTask();
    onResult(answer.body);
  }

  online::SessionContext session_;
  std::string player_;
  engine::TaskSource<> release_;
};

class FriendPopupsTest : public GameTest {
 protected:
  static CollectionHudManager& Hud() { return *CollectionHudManager::Instance(); }

  // If another kind of popup is in front, the cast to a reference throws, and the test stops there
  // instead of working on the wrong object.
  template <class T>
  T& Shown() {
    Play().Wait(1);
    return dynamic_cast<T&>(*NewPopupService::Instance()->ActivePopup());
  }
  // The second afterwards gives popups and answers time to arrive. Tests that must look or act
  // sooner use Play().Tap or click the button themselves.
  void Tap(const std::string& name) {
    Play().Tap(name);
    Play().Wait(1);
  }
  // As another player or device: friends' and mail functions, about a friend.
  engine::Json Ask(const std::string& who, auto function, const std::string& friendId) {
    // Filled by the function while As runs. What the function throws comes out of here too, which
    // the test about a life for a stranger relies on. Functions that need no friend are given an
    // empty id.
    engine::Json answer;
    online::Crowd(Servers()).As(who, [&](online::PlayerCall& call) {
      answer = function(call, engine::Json::MakeObject({{"friendID", friendId}}));
    });
    return answer;
  }
  // Takes a picture for people to look at and also fails the test if a text doesn't fit its place,
  // so it is worth calling in every new state of a popup.
  void Look(const std::string& name) {
    Play().Wait(1);
    Picture(name);
    std::set<std::string> cutOff;
    FindCutOffTexts(name, cutOff);
    EXPECT_THAT(cutOff, IsEmpty());
  }
};

TEST_F(FriendPopupsTest, ALifeFromTheMailIsSavedAndOneTooManyStaysThere) {
  StartInVillage(12, [this] {
    VuvavedSaveService::Record()->hearts = 4;
    VuvavedSaveService::Record()->heartReplenishStartTime = Now();
  });
  // From here on, Look checks the German words for being cut off.
  Localization::SetLanguage(Language::German);
  Hud().OpenMailboxPopup();
  Look("mailbox-empty");
  EXPECT_TRUE(Play().IsShown("MailboxPopup(Clone)/Frame/Body/List/Empty"));
  Tap("MailboxPopup(Clone)/Frame/CloseButton");

  const std::string ada = online::Crowd(Servers()).AddPlayer({"Ada"}).id;
  const std::string own = PfUserDataClass::PlayerId();
  Ask(ada, online::friends::SendRequest, own);
  Ask(own, online::friends::Accept, ada);
  Ask(ada, online::mail::SendLife, own);
  EXPECT_FALSE(Play().IsShown("PlusButton/MailBadge"));
  // The game reads its mail again by itself within this time. Before that it can't know of the
  // life, hence no badge in the check above.
  Play().Wait(11);
  Look("mail-badge");
  EXPECT_TRUE(Play().IsShown("PlusButton/MailBadge")) << "or nobody would look for the life";
  // From here on the mail can't be read from the server, so no reading can replace the messages
  // added by hand below. Other calls, such as taking a life, still work.
  Spoil(online::Fault::Refuse, {.call = "GetInboxMessages"});
  Inbox& inbox = Mailbox::SharedInbox();
  inbox.AddMessage({"2", heart, ada, "Ada"});
  // No check reads this name. The picture shows how its tags are drawn.
  inbox.AddMessage({"3", heart, "bo", "<b>Bo</b>"});
  inbox.AddMessage({"4", heartRequest, ada, "Ada"});
  Hud().OpenMailboxPopup();
  Look("mailbox");
  EXPECT_EQ(*MailboxPopup::HeartsInMailbox, 2) << "one life from each friend";
  // The first tap raises the lives from 4 to 5. The second finds them full, so it must neither add
  // one nor use up Bo's message, and the same checks hold after both.
  for (int tap = 0; tap < 2; ++tap) {
    Tap("MailItem(Clone)/Answer");
    EXPECT_EQ(SavedRecord()["hearts"].AsInt(), 5);
    EXPECT_EQ(Play().Find("MailItem(Clone)").Get<MailItem>()->mailId, "3");
  }
  EXPECT_EQ(*MailboxPopup::HeartsInMailbox, 1);
  EXPECT_EQ(VuvavedSaveService::Record()->recentHeartsRecieved.size(), 1);
  Tap("MailboxPopup(Clone)/Frame/CloseButton");
  EXPECT_EQ(inbox.messageCount(), 3);
  EXPECT_THAT(inbox.GetUnreadMessages(), IsEmpty());
  // Below full again, so that the plus is on screen and its missing badge says something: the
  // three messages left have all been seen.
  VuvavedSaveService::Record()->hearts = 4;
  Play().Wait(1);
  EXPECT_TRUE(Play().IsShown("HeartCounter/PlusButton"));
  EXPECT_FALSE(Play().IsShown("PlusButton/MailBadge"));
}

TEST_F(FriendPopupsTest, ALifeArrivesWhileThePlayerStaysAndWhileAnotherIsBeingTaken) {
  StartInVillage(12, [this] {
    VuvavedSaveService::Record()->hearts = 0;
    VuvavedSaveService::Record()->heartReplenishStartTime = Now();
  });
  const std::string own = PfUserDataClass::PlayerId();
  const auto sendLife = [&] { online::Crowd(Servers()).SendLife(own); };
  sendLife();
  Deeplinks::Process("heartReceived");
  Play().Wait(1);
  EXPECT_TRUE(Play().IsShown("MailItem(Clone)")) << "the link tells of a life, so it must be there";
  Tap("MailboxPopup(Clone)/Frame/CloseButton");

  sendLife();
  // Still the old count, as the second life is on the server but the mail hasn't been read since.
  EXPECT_EQ(*MailboxPopup::HeartsInMailbox, 1);
  Play().Wait(11);
  EXPECT_TRUE(Play().IsShown("PlusButton/MailBadge"));
  Tap("HeartCounter/PlusButton");
  Tap("BuyHeartRefillPopup(Clone)/Frame/Body/Friends/Accept");
  const auto rows = [] { return engine::FindAll<MailItem>().size(); };
  EXPECT_EQ(rows(), 2u);

  // The mail is read again between the tap and its answer, and lists one more.
  sendLife();
  // Starts a reading without waiting for it. The click on the next line then sends the claim while
  // that reading is still out.
  Hud().mailbox->InitializeInbox();
  Play().Find("MailItem(Clone)/Answer").Get<engine::Button>()->Click();
  Play().Wait(1);
  // Three lives were sent and one is taken, so two rows must be left. A list from before the claim
  // would bring the taken one back, and dropping the new list would lose the third.
  EXPECT_EQ(SavedRecord()["hearts"].AsInt(), 1);
  EXPECT_EQ(rows(), 2u);
  EXPECT_EQ(*MailboxPopup::HeartsInMailbox, 2);
  for (int life = 2; life <= 3; ++life) {
    Tap("MailItem(Clone)/Answer");
    EXPECT_EQ(SavedRecord()["hearts"].AsInt(), life);
  }
  // Long enough for the mail to be read once more, which must not bring back lives already taken.
  Play().Wait(11);
  EXPECT_EQ(rows(), 0u);
}

TEST_F(FriendPopupsTest, ThePopupBehindThePlusOffersAFriendsLifeAsSoonAsItIsThere) {
  StartInVillage(12, [this] {
    VuvavedSaveService::Record()->hearts = 0;
    VuvavedSaveService::Record()->heartReplenishStartTime = Now();
  });
  const std::string own = PfUserDataClass::PlayerId(), ada = online::Crowd(Servers()).AddPlayer({"Ada"}).id;
  Ask(ada, online::friends::SendRequest, own);
  Ask(own, online::friends::Accept, ada);
  // Opened before the life is sent and left open, so the popup has to change from Send alone to
  // offering Accept without being opened anew.
  Tap("HeartCounter/PlusButton");
  EXPECT_FALSE(Play().IsShown("Friends/Accept"));
  EXPECT_TRUE(Play().IsShown("Friends/Send"));
  Ask(ada, online::mail::SendLife, own);
  Play().Wait(11);
  Look("life-arrived");
  ASSERT_TRUE(Play().IsShown("Friends/Accept"));
  Tap("Friends/Accept");
  Tap("MailItem(Clone)/Answer");
  EXPECT_EQ(SavedRecord()["hearts"].AsInt(), 1);
}

TEST_F(FriendPopupsTest, AKillAtAnySaveWhileALifeIsTakenLosesNone) {
  // Runs once with the kill and once after it. The second time the life may already have been
  // taken, so there may be no row to tap.
  const auto take = [this] {
    Hud().OpenMailboxPopup();
    Play().Wait(1);
    if (Play().IsShown("MailItem(Clone)")) Tap("MailItem(Clone)/Answer");
  };
  for (const Moment moment : {Moment::Before, Moment::After}) {
    // Kills at the first save, then at the second, and so on, until taking a life finishes without
    // reaching the save in question. That last round, without a kill, is checked as well.
    for (int save = 1, wasKilled = true; wasKilled; ++save) {
      const std::string round = (moment == Moment::Before ? "before " : "after ") + std::to_string(save);
      SCOPED_TRACE(round);
      // A device of its own for each round, such as "before 1" or "after 2", so that no round
      // starts with the save or mail of another.
      UseDevice(round);
      StartInVillage(12, [this] {
        VuvavedSaveService::Record()->hearts = 1;
        VuvavedSaveService::Record()->heartReplenishStartTime = Now();
      });
      const std::string own = PfUserDataClass::PlayerId();
      online::Crowd(Servers()).SendLife(own);
      wasKilled = KillAtSave(save, take, moment);
      if (wasKilled) {
        StartToPlay();
        EnterGame();
      }
      AwaitVillage();
      take();
      // One life and the one from the mail make two. More would pass, as this looks for losses.
      // The empty mailbox below shows that the life was really claimed and isn't just still
      // waiting.
      EXPECT_GE(VuvavedSaveService::Record()->hearts, 2);
      EXPECT_EQ(Ask(own, online::mail::GetMessages, "").Size(), 0);
    }
  }
}

TEST_F(FriendPopupsTest, ARequestThatIsGoneLeavesTheListInsteadOfBlamingTheNetwork) {
  StartInVillage(40);
  const std::string own = PfUserDataClass::PlayerId(), ada = online::Crowd(Servers()).AddPlayer({"Ada"}).id;
  Ask(ada, online::friends::SendRequest, own);
  Tap("RankingTab");
  Tap("FriendsRanking");
  Ask(own, online::friends::Remove, ada);  // On the player's other device.
  // The row is left from the listing before, while the server no longer knows the request. That is
  // a refusal with a reason and not a lost connection, so the row goes and no popup about the
  // internet comes.
  Tap("FriendRequestRow(Clone)/Accept");
  EXPECT_FALSE(Play().IsShown("FbNoInternetPopup(Clone)"));
  EXPECT_FALSE(Play().IsShown("FriendRequestRow(Clone)"));
  EXPECT_FALSE(PfUserDataClass::IsAcceptedFriend(ada));
}

TEST_F(FriendPopupsTest, AnAcceptanceThatIsLostIsToldOfThoughTheListWasMadeAnewMeanwhile) {
  StartInVillage(40);
  const std::string own = PfUserDataClass::PlayerId();
  for (const char* name : {"Ada", "Bob"})
    Ask(online::Crowd(Servers()).AddPlayer({name}).id, online::friends::SendRequest, own);
  Tap("RankingTab");
  Tap("FriendsRanking");
  // With times at 1, the first acceptance gets no answer and the next one goes through.
  Spoil(online::Fault::Stall, {.call = "AcceptFriend", .times = 1});
  Tap("FriendRequestRow(Clone)/Accept");
  // Presses the Accept buttons that can still be pressed, while the first answer is out. Their
  // answers make the list anew under the one that is waiting.
  for (auto* button : engine::FindAll<engine::Button>())
    if (button->Object().Name() == "Accept" && button->IsInteractable()) button->Click();
  // The wait is this long because a stalled call is missed only when its time runs out.
  Play().WaitUntil(
      "word of it", [this] { return Play().IsShown("FbNoInternetPopup(Clone)"); }, 90);
  Play().Wait(1);
  Tap("FbNoInternetPopup(Clone)/Frame/Answers/Ok");
  // The lost request must be back in the list and able to be accepted, or this tap would find no
  // row.
  Tap("FriendRequestRow(Clone)/Accept");
  EXPECT_FALSE(Play().IsShown("FriendRequestRow(Clone)"));
}

TEST_F(FriendPopupsTest, WithoutTheServerNoListClaimsToBeEmpty) {
  StartInVillage(40);
  // The note is both the expected state and the name of the object under List that shows it. Of
  // Empty and Failed, the one must be shown and the other hidden.
  const auto says = [this](const std::string& popup, const char* note) {
    Look(popup + "-" + note);
    for (const char* other : {"Empty", "Failed"})
      EXPECT_EQ(Play().IsShown(popup + "(Clone)/Frame/Body/List/" + other), std::string(other) == note)
          << popup << " " << other;
    if (std::string(note) == "Failed")
      EXPECT_THAT(Play().TextOf(popup + "(Clone)/Frame/Body/List/Failed/Words"),
                  testing::HasSubstr(popup == "MailboxPopup" ? "Your mail" : "Your friends"));
    Tap(popup + "(Clone)/Frame/CloseButton");
  };
  // Goes through all three lists. ClosePane at the end leaves the ranking tab, so that the next
  // round can open it again.
  const auto openAll = [&](const char* note) {
    Tap("RankingTab");
    Tap("FriendsRanking");
    says("LeaderboardPopup", note);
    Hud().lives->OpenSendLivesPopup();
    says("SendLivesPopup", note);
    Hud().OpenMailboxPopup();
    says("MailboxPopup", note);
    Tap("ClosePane");
  };
  Spoil(online::Fault::Refuse);
  openAll("Failed");
  Mend();
  openAll("Empty");

  // Then it isn't even known whether the game has friends.
  AllowErrors("Failed to fetch manifest");
  // Before, the server refused after a good start. Now the game starts with no network at all, and
  // an unknown list must still not pass for an empty one.
  Device().isOnline = false;
  Restart();
  ReachPlay();
  EnterGame();
  AwaitVillage();
  openAll("Failed");
}

TEST_F(FriendPopupsTest, WhoLooksForFriendsBeforeTheSignInIsDoneSeesThemAfterIt) {
  StartInVillage(40);
  const std::string own = PfUserDataClass::PlayerId(), ada = online::Crowd(Servers()).AddPlayer({"Ada"}).id;
  Ask(ada, online::friends::SendRequest, own);
  Ask(own, online::friends::Accept, ada);
  // The popup's name, a row that proves a friend is listed, and the way to open it.
  const struct {
    std::string popup, row;
    std::function<void()> open;
  } lists[] = {{"LeaderboardPopup", "LeaderboardItem(Clone)",
                [this] {
                  Tap("RankingTab");
                  Tap("FriendsRanking");
                }},
               {"SendLivesPopup", "SendLivesItem(Clone)", [] { Hud().lives->OpenSendLivesPopup(); }}};
  for (const auto& [popup, row, open] : lists) {
    SCOPED_TRACE(popup);
    // Just the sign-in is refused, so the popup below is opened by a game that has no session yet.
    Spoil(online::Fault::Refuse, {.service = online::kBackendService, .call = online::calls::kSignIn.name});
    Restart();
    ReachPlay();
    EnterGame();
    AwaitVillage();
    open();
    Play().Wait(5);
    EXPECT_TRUE(Play().IsShown(popup + "(Clone)/Frame/Body/List/Failed"));
    Mend();
    // The popup stays open, so it must fill itself once the sign-in succeeds. The row is captured
    // under a name of its own because not every compiler lets a plain & capture a structured
    // binding.
    Play().WaitUntil(
        "the friends", [&, &row = row] { return Play().IsShown(row); }, 60);
    Look("early-" + popup);
    EXPECT_FALSE(Play().IsShown(popup + "(Clone)/Frame/Body/List/Failed"));
  }
  EXPECT_EQ(std::ssize(engine::FindAll<SendLivesItem>()), 1) << "Nobody is a friend of their own";
}

TEST_F(FriendPopupsTest, LivesGoToTheChosenFriendsOnce) {
  StartInVillage();
  Hud().OpenMailboxPopup();
  Play().Wait(1);
  Tap("SendLives");
  Look("send-lives-empty");
  auto& popup = Shown<SendLivesPopup>();
  // Rows put in by hand, with the name serving as the id too, so no such friends are needed on the
  // server.
  for (const char* name : {"Ada", "Bo", "Cy"}) popup.CreateSendLifeItem(name, name);
  Play().Frames(2);
  Tap("SendLivesItem(Clone)/Chosen");
  // Ada is chosen already, so this must add Bo and Cy without listing her twice.
  Tap("SelectAll");
  EXPECT_THAT(popup.m_sendHeartsToFriendsList, ElementsAre("Ada", "Bo", "Cy"));
  const auto isAllChosen = [this] { return Play().Find("SelectAll").Get<engine::Toggle>()->IsOn(); };
  EXPECT_TRUE(isAllChosen());
  // The tap finds the first row, Ada's. With one friend left out, the toggle for all must go off
  // by itself and leave the other two chosen.
  Tap("SendLivesItem(Clone)/Chosen");
  EXPECT_FALSE(isAllChosen());
  EXPECT_THAT(popup.m_sendHeartsToFriendsList, ElementsAre("Bo", "Cy"));
  // With Bo and Cy chosen, the first tap completes the list and the second empties it.
  Tap("SelectAll");
  Tap("SelectAll");
  EXPECT_THAT(popup.m_sendHeartsToFriendsList, IsEmpty());
  // All three and then not Ada, so Bo and Cy are the ones to be sent a life.
  Tap("SelectAll");
  Tap("SendLivesItem(Clone)/Chosen");
  Look("send-lives");

  TransactionalManager& pushes = *TransactionalManager::Instance();
  pushes.isLocalNameRequired = false;
  Tap("Buttons/Send");
  // Hands in the data of both, as if it had just been loaded. Ada wasn't chosen and must get no
  // push, while Bo must get exactly one.
  for (const std::string name : {"Ada", "Bo"}) {
    VuvavedPlayerData record;
    record.playerId = record.facebookId = name;
    record.swrveIds = {"android:" + name};
    pushes.HandleFriendDataLoaded(true, false, false, &record);
    Play().Frames(4);
    EXPECT_EQ(Servers().Find<online::PushService>("push")->Inbox(name).size(), name == "Bo" ? 1 : 0);
  }
}

TEST_F(FriendPopupsTest, TwoPlayersBecomeFriendsVisitAndGiveLives) {
  UseDevice("Ada's");
  StartInVillage(45, [] {
    VuvavedSaveService::Record()->lastLevelCompleted = 45;
    VuvavedSaveService::Record()->challengeCrownsAcquired = 4;
  });
  const std::string ada = PfUserDataClass::PlayerId();
  PfModule::Get<PfProfile>().UpdateUserPicture({.profile = 4, .frame = 2, .background = 3}, {});
  // Ada's picture and crowns must have reached the server before the device is changed, as the
  // other player's list reads them from there.
  VuvavedSaveService::Instance()->Save(true);
  Play().Wait(2);
  UseDevice("phone");
  StartInVillage(40, [this] {
    VuvavedSaveService::Record()->hearts = 3;
    VuvavedSaveService::Record()->heartReplenishStartTime = Now();
  });
  const std::string own = PfUserDataClass::PlayerId();
  EXPECT_ANY_THROW(Ask(ada, online::mail::SendLife, own)) << "to a stranger";

  Ask(ada, online::friends::SendRequest, own);
  Tap("RankingTab");
  Tap("FriendsRanking");
  Look("friend-request");
  // The acceptance fails once, and the row must survive it so that the second tap can succeed.
  Spoil(online::Fault::Refuse, {.call = "AcceptFriend"});
  Tap("FriendRequestRow(Clone)/Accept");
  Mend();
  Tap("FbNoInternetPopup(Clone)/Frame/Answers/Ok");
  Tap("FriendRequestRow(Clone)/Accept");
  EXPECT_FALSE(Play().IsShown("FriendRequestRow(Clone)"));
  Look("new-friend");
  // Compares the sprite on the row with the one for picture 4, which Ada chose above.
  const auto showsAda = [this](const std::string& row) {
    return Play().Find(row + "/Picture").Get<ProfilePicture>()->profileImage->GetSprite() ==
           QzScriptableObject::Get<PlayerProfileAvatarList>()->PictureOf(4).sprite;
  };
  EXPECT_TRUE(showsAda("LeaderboardItem(Clone)"));
  EXPECT_EQ(Play().TextOf("LeaderboardItem(Clone)/Crown/Crowns"), "4");
  EXPECT_EQ(Play().TextOf("LeaderboardItem(Clone)/Level"), "46") << "as on her Play button";
  EXPECT_TRUE(PfUserDataClass::IsAcceptedFriend(ada));

  // One life of hers waits at a time, and whoever takes it gets it once.
  Ask(ada, online::mail::SendLife, own);
  Ask(ada, online::mail::SendLife, own);
  Tap("LeaderboardPopup(Clone)/Frame/CloseButton");
  Play().Wait(11);
  Hud().lives->OpenBuyHeartRefillPopup();
  Look("lives-waiting");
  EXPECT_TRUE(Play().IsShown("Friends/Send"));
  Tap("BuyHeartRefillPopup(Clone)/Frame/Body/Friends/Accept");
  // The claim reaches the server but its answer is lost. The second tap asks for a life that this
  // device has already claimed and must still get it, so the lives go from 3 to 4 and not to 5.
  Spoil(online::Fault::Cut, {.call = "ClaimInboxMessage", .times = 1});
  Tap("MailItem(Clone)/Answer");
  Tap("FbNoInternetPopup(Clone)/Frame/Answers/Ok");
  EXPECT_EQ(VuvavedSaveService::Record()->hearts, 3) << "the answer was lost";
  Tap("MailItem(Clone)/Answer");
  EXPECT_EQ(SavedRecord()["hearts"].AsInt(), 4);
  // After a kill and a new start, the life taken must not turn up again, neither in the game nor
  // on the server.
  Kill();
  StartInVillage(40);
  EXPECT_EQ(Mailbox::SharedInbox().messageCount(), 0);
  EXPECT_EQ(Ask(own, online::mail::GetMessages, "").Size(), 0);
  Ask(ada, online::mail::SendLife, own);
  EXPECT_EQ(Ask(own, online::mail::GetMessages, "").Size(), 0) << "the next may follow a day later";
  const auto passDay = [this] {
    // The time is read before the clock is moved, so once the day has passed the daily gift looks
    // as if it had just been given.
    const auto day = engine::TimeSpan::FromDays(1);
    VuvavedSaveService::Record()->dailyGiftLastTimeAwarded =
        engine::DateTime::Now() + day;  // None comes between.
    Pass(day);
  };
  passDay();
  Ask(ada, online::mail::SendLife, own);
  EXPECT_EQ(Ask(own, online::mail::GetMessages, "").Size(), 1);

  AwaitVillage();
  // Has the mail read now instead of waiting for the game to do it, then returns the number of
  // messages.
  const auto look = [this] {
    Hud().mailbox->InitializeInbox();
    Play().Wait(1);
    return Mailbox::SharedInbox().messageCount();
  };
  EXPECT_EQ(look(), 1);
  Hud().OpenMailboxPopup();
  Play().Wait(1);
  EXPECT_TRUE(showsAda("MailItem(Clone)")) << "though this run has listed no friends yet";
  const auto canAccept = [this] {
    return Play().Find("MailItem(Clone)/Answer").Get<engine::Button>()->IsInteractable();
  };
  EXPECT_FALSE(canAccept()) << "lives are full";
  // The popup is open all the while, so the button must follow the lives by itself within a few
  // frames.
  VuvavedSaveService::Record()->hearts = 2;
  VuvavedSaveService::Record()->heartReplenishStartTime = Now();
  Play().Frames();
  EXPECT_TRUE(canAccept());
  // Claims the message under another device's name, while this device still has it in its list.
  // The tap below is then too late and must add nothing.
  online::Crowd(Servers()).As(own, [](online::PlayerCall& call) {
    engine::Json life = online::mail::GetMessages(call, {}).Elements()[0];
    life.Set("device", "tablet");
    online::mail::ClaimMessage(call, life);
  });
  Tap("MailItem(Clone)/Answer");
  EXPECT_EQ(VuvavedSaveService::Record()->hearts, 2) << "another device has taken it";
  EXPECT_EQ(look(), 0);
  Tap("MailboxPopup(Clone)/Frame/CloseButton");
  passDay();
  Ask(ada, online::mail::SendLife, own);
  EXPECT_EQ(look(), 1) << "the next one comes though the tablet was never heard of again";

  Hud().lives->OpenSendLivesPopup();
  Play().Wait(1);
  Tap("SendLivesItem(Clone)/Chosen");
  Tap("Buttons/Send");
  EXPECT_EQ(Ask(ada, online::mail::GetMessages, "").Size(), 1);
  Tap("SendLivesPopup(Clone)/Frame/CloseButton");

  Tap("RankingTab");
  Tap("FriendsRanking");
  Tap("LeaderboardItem(Clone)");
  Tap("Visit");
  Play().WaitUntil("the visit",
                   [] { return engine::World::Instance().ActiveSceneName() == "CollectionFriend"; });
  Play().Wait(2);
  Picture("friend-village");
}

TEST_F(FriendPopupsTest, AFriendWhoSavesManyZerosHoldsUpNobody) {
  StartInVillage(40);
  const std::string own = PfUserDataClass::PlayerId(), eve = online::Crowd(Servers()).AddPlayer({"Eve"}).id;
  Ask(eve, online::friends::SendRequest, own);
  Ask(own, online::friends::Accept, eve);
  online::Crowd(Servers()).As(eve, [](online::PlayerCall& call) {
    // Three million equal values pack into very little but unpack into a great deal. They aren't a
    // player's record either, yet the friend's row must still come up.
    const auto zeros = engine::Json::MakeArray(engine::Json::Array(3'000'000, 0));
    online::rows::Put(call, {"PlayerData", "", "Eve"}, online::CompressionTool::SaveData(zeros));
  });
  Tap("RankingTab");
  // Counts processor time, so the second that Tap waits isn't held against the game.
  const double before = ProcessorSeconds();
  Tap("FriendsRanking");
  EXPECT_LT(ProcessorSeconds() - before, 3);
  EXPECT_TRUE(Play().IsShown("LeaderboardItem(Clone)"));
}

TEST_F(FriendPopupsTest, AFriendWhoseSaveIsLateHoldsUpNoRow) {
  StartInVillage(40);
  const std::string own = PfUserDataClass::PlayerId();
  std::string eve;
  // Eve comes first, so hers is the id kept for the late save. Crowns are a tenth of the level: 9,
  // 6 and 2.
  for (const auto& [name, level] : {std::pair("Eve", 90), std::pair("Ada", 60), std::pair("Bob", 20)}) {
    const std::string id = online::Crowd(Servers()).AddPlayer({name, level}).id;
    if (eve.empty()) eve = id;
    Ask(id, online::friends::SendRequest, own);
    Ask(own, online::friends::Accept, id);
    online::Crowd(Servers()).As(id, [&](online::PlayerCall& call) {
      VuvavedPlayerData record;
      record.challengeCrownsAcquired = level / 10;
      const std::string body = CloudBody::Write(record, Now());
      online::rows::Put(call, {"PlayerData", "", name},
                        online::CompressionTool::SaveData(engine::Bytes(body.begin(), body.end())));
    });
  }
  auto late = std::make_unique<BackendWithALateSave>(*online::Backend::Instance().Session(), eve);
  // Taken before the pointer is moved away, since the test still has to steer the backend
  // afterwards.
  BackendWithALateSave& backend = *late;
  online::Backend::Use(std::move(late));
  // The crowns by rank, with -1 for a row whose save hasn't come. The map sorts by rank, so the
  // order in which rows are found doesn't matter.
  const auto crowns = [] {
    std::map<int, int> byRank;
    for (const LeaderboardItem* row : engine::FindAll<LeaderboardItem>())
      byRank[row->PlayerRank] = row->PlayerData ? row->PlayerData->challengeCrownsAcquired : -1;
    return byRank;
  };
  Tap("RankingTab");
  Tap("FriendsRanking");
  Play().Wait(1);
  Look("friends-late-save");
  // Ranked by level: Eve 90, Ada 60, the player 40, Bob 20. Eve has her place already, though her
  // crowns are still unknown.
  EXPECT_THAT(crowns(), ElementsAre(Pair(1, -1), Pair(2, 6), Pair(3, 0), Pair(4, 2)));
  backend.Release();
  Look("friends-save-came");
  EXPECT_THAT(crowns(), ElementsAre(Pair(1, 9), Pair(2, 6), Pair(3, 0), Pair(4, 2)));
  EXPECT_EQ(Play().TextOf("LeaderboardItem(Clone)/Crown/Crowns"), "9");

  // Slow answers aren't failed ones. The list is watched for four times the delay, 6 and then 12
  // seconds, in steps of a quarter.
  for (const double seconds : {1.5, 3.0}) {
    SCOPED_TRACE(seconds);
    Tap("LeaderboardPopup(Clone)/Frame/CloseButton");
    backend.secondsForEach = seconds;
    // Without the fixture's wait of a second, so that the watch begins right after the tap.
    Play().Tap("FriendsRanking");
    for (double passed = 0; passed < 4 * seconds; passed += 0.25) {
      EXPECT_FALSE(Play().IsShown("LeaderboardPopup(Clone)/Frame/Body/List/Failed")) << passed;
      Play().Wait(0.25);
    }
    EXPECT_THAT(crowns(), ElementsAre(Pair(1, 9), Pair(2, 6), Pair(3, 0), Pair(4, 2)));
  }
}

TEST_F(FriendPopupsTest, AServerThatKeepsSilentIsMissedAfterAFewSeconds) {
  StartInVillage(40);
  const std::string own = PfUserDataClass::PlayerId();
  const std::string ada = online::Crowd(Servers()).AddPlayer({"Ada"}).id;
  Ask(ada, online::friends::SendRequest, own);
  Tap("RankingTab");
  const std::string note = "LeaderboardPopup(Clone)/Frame/Body/List/Failed", row = "FriendRequestRow(Clone)";
  Spoil(online::Fault::Stall);
  Tap("FriendsRanking");
  // One second of silence is still too early to speak of a failure. Five more are enough.
  EXPECT_FALSE(Play().IsShown(note));
  Play().Wait(5);
  EXPECT_TRUE(Play().IsShown(note));
  Play().Wait(20);
  Look("friends-silent");

  Mend();
  Tap("LeaderboardPopup(Clone)/Frame/CloseButton");
  Tap("FriendsRanking");
  EXPECT_TRUE(Play().IsShown(row));
  // Time enough for the note to come up wrongly, either from this reading or from the stalled one
  // before.
  Play().Wait(5);
  EXPECT_FALSE(Play().IsShown(note));
  Tap("LeaderboardPopup(Clone)/Frame/CloseButton");

  const std::string mailNote = "MailboxPopup(Clone)/Frame/Body/List/Failed";
  Spoil(online::Fault::Stall);
  Hud().OpenMailboxPopup();
  Play().Wait(1);
  EXPECT_FALSE(Play().IsShown(mailNote));
  Play().Wait(5);
  EXPECT_TRUE(Play().IsShown(mailNote));

  Mend();
  Tap("MailboxPopup(Clone)/Frame/CloseButton");
  Hud().OpenMailboxPopup();
  for (int second = 1; second <= 15; ++second) {
    Play().Wait(1);
    EXPECT_FALSE(Play().IsShown(mailNote)) << second << ": the earlier reading has failed, not this one";
  }
}

TEST_F(FriendPopupsTest, TheLatestMailIsShownInWhateverOrderItIsAnswered) {
  Start("EmptyScene");
  using Answers = std::vector<std::pair<int, bool>>;
  // The pairs are the call's number and whether it succeeds. In the second round the older answer
  // comes last and must not replace the newer. In the third the older call fails last and must not
  // turn a finished reading into a failed one.
  for (const Answers& answers :
       {Answers{{0, true}, {1, true}}, {{1, true}, {0, true}}, {{1, true}, {0, false}}}) {
    SCOPED_TRACE(testing::PrintToString(answers));
    auto slow = std::make_unique<SlowBackend>();
    SlowBackend& backend = *slow;
    online::Backend::Use(std::move(slow));
    Inbox inbox;
    // Both readings are out before either is answered, as calls 0 and 1.
    for (int reading = 0; reading < 2; ++reading) inbox.FetchMessages({});
    for (const auto& [call, isAnswered] : answers) backend.Answer(call, isAnswered);
    ASSERT_EQ(inbox.messageCount(), 1);
    EXPECT_EQ(inbox.GetMessages()[0].id, "1");
    EXPECT_EQ(inbox.LastReading(), Inbox::Reading::Done);
  }
}

TEST_F(FriendPopupsTest, AFriendsRowLeadsToTheCardAndThatIntoTheVillage) {
  StartInVillage(40);
  Tap("RankingTab");
  Look("friends-button");
  Tap("FriendsRanking");
  Look("friends-empty");
  EXPECT_TRUE(Play().IsShown("ConnectOffer"));
  Tap("LeaderboardPopup(Clone)/Frame/CloseButton");
  // With an account connected and its reward received, the offer to connect must be gone when the
  // list opens again.
  VuvavedSaveService::Record()->facebookId = "me";
  VuvavedSaveService::Record()->earnedFacebookIncent = true;
  Tap("FriendsRanking");
  EXPECT_FALSE(Play().IsShown("ConnectOffer"));
  auto& popup = Shown<VuvavedLeaderboardPopup>();
  auto crowned = std::make_shared<VuvavedPlayerData>();
  crowned->challengeCrownsAcquired = 12;
  popup.CreateOrUpdateLeaderboardItem("me", 11, 4, nullptr, true)->HandleUsernameCallback("Me");
  popup.CreateOrUpdateLeaderboardItem("bo", 30, 2, crowned, false)->HandleFirstLastNameCallback("Bo", "É");
  popup.CreateOrUpdateLeaderboardItem("ada", 40, 3, nullptr, false)
      ->HandleFirstLastNameCallback("Ada", "Über");
  // The same id again changes the row there is instead of adding one. Ada moves from rank 3 to 1,
  // so after the reordering hers is the first row, the one tapped below.
  popup.CreateOrUpdateLeaderboardItem("ada", 40, 1, nullptr, false);
  popup.ReorderLeaderboardItems();
  Look("friends");

  Tap("LeaderboardItem(Clone)");
  Look("friend-card");
  // This Ada was never added on the server, so loading her fails. The visit must lead to the
  // village scene all the same.
  AllowErrors("HandleLoadPlayerCallback did not succeed");
  Tap("Visit");
  const LeaderboardUserInfoData card = LeaderboardUserInfoData::LoadDataFromPref();
  // The surname is cut to its first letter, from "Über" to "Ü.". That letter takes two bytes in
  // UTF-8, so cutting after one byte would break it.
  EXPECT_EQ(std::tie(card.FacebookId, card.FbUserName, card.Rank, card.Level),
            std::tuple("ada", "Ada Ü.", 1, 42));
  Play().WaitUntil("the visit",
                   [] { return engine::World::Instance().ActiveSceneName() == "CollectionFriend"; });
}

}  // namespace
}  // namespace game
