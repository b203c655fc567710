/*
 * Takes two accounts through asking, accepting, refusing and blocking in a single running game,
 * and checks the friend lists that each of them sees. Only one player is signed in at a time: Does
 * and ListOf go through Become first, so whoever they named last stays signed in for the calls
 * that follow. Await turns the service's callbacks into plain return values. One test swaps the
 * backend for fixed replies, to check how unusual answers are read.
 */
#include "account/friends/IFriendService.h"
#include "engine/canvas/InputField.h"
#include "engine/device/Settings.h"
#include "engine/objects/World.h"
#include "foundation/services/ServiceLocator.h"
#include "support/CannedBackend.h"
#include "support/GameTest.h"

namespace game {
namespace {

using online::CannedBackend;
using testing::HasSubstr;
using testing::Not;
using Action = void (IFriendService::*)(const std::string&, OnResult<FriendActionResult>);

class FriendsTest : public GameTest {
 protected:
  // Ada is made last, so she is the one signed in when a test begins.
  FriendsTest() {
    Start("EmptyScene");
    bo_ = Become("Bob");
    ada_ = Become("Ada");
  }
  // A test here changes a setting that the server looks at, and reloading keeps that from reaching
  // the next test.
  ~FriendsTest() override { engine::Settings::Reload(); }

  static IFriendService& Friends() { return ServiceLocator::Instance().GetService<IFriendService>(); }

  // Collects the answers in a list instead of keeping the last, and runs two frames more after the
  // first, so that a callback made twice is noticed. The list is gone once this returns, so ask
  // must not answer later than that.
  template <class Result>
  Result Await(const std::function<void(OnResult<Result>)>& ask) {
    std::vector<Result> results;
    ask([&](const Result& result) { results.push_back(result); });
    Play().WaitUntil("the answer", [&] { return !results.empty(); }, 120);
    Play().Frames(2);
    EXPECT_EQ(results.size(), 1);
    return results.front();
  }

  // The same name leads to the same player each time, which lets the tests go back and forth
  // between the two. The display name is set as well because ListOf prints it.
  std::string Become(const std::string& name) {
    online::Backend& backend = online::Backend::Instance();
    const auto answer = Await<online::SignInAnswer>(
        [&](auto done) { backend.Call(online::calls::kSignIn, {{.value = name}, true}, done); });
    Await<online::DisplayName>(
        [&](auto done) { backend.Call(online::calls::kUpdateDisplayName, {name}, done); });
    return answer.playerId;
  }

  // Tells only whether the action succeeded. The player who acted stays signed in.
  bool Does(const std::string& who, Action action, const std::string& other) {
    Become(who);
    return Await<FriendActionResult>([&](auto done) { (Friends().*action)(other, done); }).IsSuccess;
  }

  // "Bob" for a friend, "Bob?" for one who has asked.
  std::string ListOf(const std::string& who) {
    Become(who);
    const auto result = Await<GetFriendsResult>([](auto done) { Friends().GetFriends(done); });
    std::string list;
    for (const PfFriendInfo& info : result.AcceptedFriends) list += info.DisplayName;
    for (const PfFriendInfo& info : result.RequestedFriends) list += info.DisplayName + "?";
    return list;
  }

  std::string ada_, bo_;
};

TEST_F(FriendsTest, BothListsFollowEachStep) {
  using S = IFriendService;
  // Each step starts from what the one before it left, so their order matters. A request shows
  // only in the list of the one asked, and the asker can't accept it herself. Asking a friend
  // again succeeds and changes nothing. A block belongs to the one who made it: Ada's unblocking
  // succeeds, yet her request fails until Bob unblocks her.
  const struct {
    const char* who;
    Action action;
    bool succeeds;
    const char *adasList, *bobsList;
  } steps[] = {
      {"Bob", &S::AcceptFriend, false, "", ""},         {"Ada", &S::ForceAddFriend, false, "", ""},
      {"Ada", &S::SendFriendRequest, true, "", "Ada?"}, {"Ada", &S::AcceptFriend, false, "", "Ada?"},
      {"Bob", &S::DeclineFriendRequest, true, "", ""},  {"Ada", &S::SendFriendRequest, true, "", "Ada?"},
      {"Bob", &S::AcceptFriend, true, "Bob", "Ada"},    {"Ada", &S::SendFriendRequest, true, "Bob", "Ada"},
      {"Ada", &S::RemoveFriend, true, "", ""},          {"Ada", &S::SendFriendRequest, true, "", "Ada?"},
      {"Bob", &S::BlockFriend, true, "", ""},           {"Ada", &S::UnblockFriend, true, "", ""},
      {"Ada", &S::SendFriendRequest, false, "", ""},    {"Bob", &S::UnblockFriend, true, "", ""},
      {"Ada", &S::SendFriendRequest, true, "", "Ada?"},
  };
  for (const auto& step : steps) {
    SCOPED_TRACE(&step - steps);
    // The other party is whoever isn't acting. One side is made a std::string so that the text is
    // compared and not the pointers.
    EXPECT_EQ(Does(step.who, step.action, step.who == std::string("Ada") ? bo_ : ada_), step.succeeds);
    EXPECT_EQ(ListOf("Ada"), step.adasList);
    EXPECT_EQ(ListOf("Bob"), step.bobsList);
  }
  // The log names the player whose request was answered, so Bob's accepting shows Ada's id. Her
  // own attempt to accept failed and must leave no such line.
  EXPECT_THAT(Log(), HasSubstr("Friend request accepted: " + ada_));
  EXPECT_THAT(Log(), Not(HasSubstr("Friend request accepted: " + bo_)));
  EXPECT_THAT(Log(), Not(HasSubstr("Friend request declined: " + bo_))) << "Ada only removed him";

  // Bob is still signed in from the last ListOf, and Ada's last request is open. This call hands
  // those who asked over in AcceptedFriends, not in RequestedFriends.
  EXPECT_EQ(
      Await<GetFriendsResult>([](auto done) { Friends().GetRequestedFriends(done); }).AcceptedFriends.size(),
      1);
  EXPECT_EQ(Await<IsInFriendsResult>([&](auto done) { Friends().CheckFriendStatus(ada_, done); }).Tags,
            "Request");
}

TEST_F(FriendsTest, OnlyAnotherPlayerCanBeAskedAndOnlyATestersServerForces) {
  // Ada herself, nobody, and a text that is no player's id.
  for (const std::string& id : {ada_, std::string(), std::string("' OR 1 --")})
    EXPECT_FALSE(Does("Ada", &IFriendService::SendFriendRequest, id)) << id;
  // The same call failed among the steps above, without this setting. Now it makes them friends at
  // once, so Bob's list says "Ada" and not "Ada?".
  engine::Settings::Set("SERVER_ALLOWS_TESTERS", "true");
  EXPECT_TRUE(Does("Ada", &IFriendService::ForceAddFriend, bo_));
  EXPECT_EQ(ListOf("Bob"), "Ada");

  // Refused or stalled, the call must still give exactly one answer, and that answer must be a
  // failure.
  for (online::Fault fault : {online::Fault::Refuse, online::Fault::Stall}) {
    Spoil(fault, {.call = "RemoveFriend", .times = 1});
    EXPECT_FALSE(Does("Bob", &IFriendService::RemoveFriend, ada_));
  }
}

TEST_F(FriendsTest, AnswersThatOurServerNeverGivesAreReadToo) {
  online::Backend::Use(
      std::make_unique<CannedBackend>(R"({"Tags":["Accept","Request"],"FriendList":{"Friends":[
      {"FriendPlayFabId":"1","Tags":["Accept"]}, {"FriendPlayFabId":"2","Tags":["Request"]},
      {"FriendPlayFabId":"3","Tags":["Accept","Request"]}, {"FriendPlayFabId":"4","Tags":[]},
      {"FriendPlayFabId":"5","Tags":null}, {"FriendPlayFabId":"6","Tags":["accept"]}]}})"));
  // Gives the ids of the accepted, the requested and the untagged, each group closed by a
  // semicolon, or the error's message if the call failed.
  auto sortedBy = [this](void (IFriendService::*read)(OnResult<GetFriendsResult>)) {
    const auto result = Await<GetFriendsResult>([&](auto done) { (Friends().*read)(done); });
    std::string ids;
    for (const auto& list : {result.AcceptedFriends, result.RequestedFriends, result.NoTagFriends}) {
      for (const PfFriendInfo& info : list) ids += info.ProfileID;
      ids += ";";
    }
    return result.IsSuccess ? ids : result.Error.Message;
  };
  // Friend 3 has both tags and so is in both groups. A null for tags counts as untagged, but the
  // empty list of 4 and the lower-case tag of 6 put them in no group.
  EXPECT_EQ(sortedBy(&IFriendService::GetFriends), "13;23;5;");
  // Here the first group holds those who asked, so 2 and 3 appear twice.
  EXPECT_EQ(sortedBy(&IFriendService::GetRequestedFriends), "23;23;5;");
  EXPECT_EQ(Await<IsInFriendsResult>([&](auto done) { Friends().CheckFriendStatus(bo_, done); }).Tags,
            "Accept, Request");

  online::Backend::Use(std::make_unique<CannedBackend>(R"({"Error":null})"));
  // A null error with no word on success is read as a success without friends.
  EXPECT_EQ(sortedBy(&IFriendService::GetFriends), ";;;");

  online::Backend::Use(std::make_unique<CannedBackend>(R"({"IsSuccess":true,"Error":"No"})"));
  // An error text outweighs the claim of success beside it.
  EXPECT_EQ(sortedBy(&IFriendService::GetFriends), "No");
  EXPECT_EQ(Await<FriendActionResult>([&](auto done) { Friends().AcceptFriend(bo_, done); }).Error.ErrorCode,
            1210);
  EXPECT_THAT(Log(), Not(HasSubstr("Friend request accepted")));
}

TEST_F(FriendsTest, APlayerIsFoundById) {
  auto& field = engine::NewObject<engine::InputField>("Search");
  // Only the whole id finds Bob. His name and an empty field both fail and leave the found
  // player's name empty.
  for (const std::string& text : {bo_, std::string("Bob"), std::string()}) {
    field.SetText(text);
    const auto found = Await<SearchPlayerResult>([&](auto done) { Friends().SearchPlayer(field, done); });
    EXPECT_EQ(found.IsSuccess, text == bo_);
    EXPECT_EQ(found.Players.displayName, text == bo_ ? "Bob" : "");
  }
}

}  // namespace
}  // namespace game
