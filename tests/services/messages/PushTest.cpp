/*
 * Exercises how TransactionalManager turns requests into pushes, with the test servers' push
 * service at the far end. SendNotifications only records a request; pushes go out when a friend's
 * loaded record is handed to the manager, which is what Deliver does. A test therefore shapes
 * friend_ first, then requests, then delivers, and finally reads the inboxes. A request that could
 * not be served yet stays open for the next delivery.
 */
#include <gmock/gmock.h>

#include "content/constants/GameConstants.h"
#include "engine/device/Settings.h"
#include "online/push/PushService.h"
#include "online/server/Server.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/messages/TransactionalManager.h"
#include "support/GameTest.h"

namespace game {
namespace {

using engine::Settings;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using Push = online::PushService::Push;
using enum TransactionalManager::NotificationType;

class PushTest : public GameTest {
 protected:
  // The player's index 41 is one above the friend's 40, which makes a PassedFriend request apply
  // to this friend. The index counts from zero: 41 is announced as level 42.
  PushTest() {
    Start("EmptyScene");
    Play().Frames(10);
    VuvavedSaveService::Record()->playerId = "me";
    VuvavedSaveService::Record()->highestLevelCompletedIndex = 41;
    friend_.playerId = "friend";
    friend_.facebookId = "social-7";
    friend_.highestLevelCompletedIndex = 40;
    friend_.swrveIds = {"android:7"};
  }

  static TransactionalManager& Manager() { return *TransactionalManager::Instance(); }
  // The user is the part of a swrveIds entry behind the colon, so "android:7" is read as "7".
  std::vector<Push> Inbox(const std::string& user) {
    return Servers().Find<online::PushService>("push")->Inbox(user);
  }

  // How many pushes the friend's record brings.
  std::size_t Deliver() {
    // An inbox keeps the pushes of earlier deliveries, so only the growth is counted, and only for
    // user 7.
    const std::size_t before = Inbox("7").size();
    Manager().HandleFriendDataLoaded(true, false, false, &friend_);
    // The pushes need some frames to reach the service before the inbox is counted again.
    Play().Frames(4);
    EXPECT_FALSE(Play().IsShown("TransactionalNotification"));
    return Inbox("7").size() - before;
  }

  VuvavedPlayerData friend_;
};

TEST_F(PushTest, EachDeviceOfAFriendGetsOnePushInTheFriendsLanguage) {
  friend_.playerLanguage = "German";
  // The first device is listed twice, yet its inbox must hold a single push.
  friend_.swrveIds = {"android:7", "ios:8", "android:7"};
  Manager().SendNotifications(PassedFriend);
  EXPECT_EQ(Deliver(), 0u) << "The player's name is not known yet";
  // No new request is made here: the one from before the name was known must still be waiting. The
  // "&" and "+" have a meaning in a form body, so they arrive intact only if the message is
  // escaped.
  Manager().HandleLocalNameLoaded("Jo & Bo+");
  Deliver();
  const std::string message = "Jo & Bo+ hat dich in Level 42 überholt. Hol auf!";
  EXPECT_THAT(Inbox("7"), ElementsAre(Push{Settings::Get("PUSH_KEY_PASSED_FRIEND_ANDROID"), message}));
  EXPECT_THAT(Inbox("8"), ElementsAre(Push{Settings::Get("PUSH_KEY_PASSED_FRIEND_IOS"), message}));
}

TEST_F(PushTest, OnlyWhomARequestConcernsIsTold) {
  // Without a name to wait for, the texts speak of "Your friend" instead.
  Manager().isLocalNameRequired = false;
  GameConstants::NotificationRules.allowPassedFriend = false;
  Manager().SendNotifications(PassedFriend);
  // The rule is allowed again before the delivery, so the zero below shows that the request was
  // turned down when it was made.
  GameConstants::NotificationRules.allowPassedFriend = true;
  EXPECT_EQ(Deliver(), 0u);
  // With the friend at 39 the player at 41 is two ahead, and has not just passed this friend.
  friend_.highestLevelCompletedIndex = 39;
  Manager().SendNotifications(PassedFriend);
  EXPECT_EQ(Deliver(), 0u);
  // Recipients are named by facebookId, not by playerId or push id; an empty list, as below, does
  // not exclude the friend.
  Manager().SendNotifications(HeartRequested, {"social-7"});
  EXPECT_EQ(Deliver(), 1u);
  Manager().SendNotifications(WumpleUnlocked, {}, "Tuvo");
  ASSERT_EQ(Deliver(), 1u);
  EXPECT_THAT(Inbox("7").back().message, HasSubstr("Tuvo has moved in with Your friend"));
  Manager().SendNotifications(NewFriendPlaying);
  EXPECT_EQ(Deliver(), 1u);
  // Neither request may bring a push: the first names someone else, and the second repeats what
  // this friend was told just before.
  Manager().SendNotifications(HeartSent, {"somebody else"});
  Manager().SendNotifications(NewFriendPlaying);
  EXPECT_EQ(Deliver(), 0u);
}

TEST_F(PushTest, BadIdsMissingTextsAndUnknownKeysReachNobody) {
  Manager().HandleLocalNameLoaded("Jo");
  Manager().SendNotifications(HeartSent, {"social-7"});
  // The first has no colon, the second nothing behind it, and the third a platform without a push
  // key. They yield the three errors below in this order.
  friend_.swrveIds = {"android7", "android:", "web:7"};
  EXPECT_EQ(Deliver(), 0u);
  EXPECT_THAT(TakeErrors(),
              ElementsAre(HasSubstr("out of range"), HasSubstr("out of range"), HasSubstr("No API key")));
  // The id is good now, so the heart request, still open, gets as far as looking up its text and
  // fails for want of the language.
  friend_.swrveIds = {"android:7"};
  friend_.playerLanguage = "Latin";
  EXPECT_EQ(Deliver(), 0u);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("NO KEY")));
  EXPECT_EQ(
      Servers().Answer({.method = "POST", .path = "/push", .body = "push_key=x&user=7&message=Hi"}).status,
      403);
  EXPECT_THAT(Inbox("7"), IsEmpty());
}

}  // namespace
}  // namespace game
