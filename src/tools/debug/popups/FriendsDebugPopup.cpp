/*
 * Runs the operations of the friends service from buttons and logs what comes back. The buttons
 * reach the Handle methods by name; those that act on one player take the id from the input field,
 * mostly by way of Call. The service is looked up whenever the popup is enabled, and the handlers
 * do without it if it is missing. The callbacks hold no pointer to the popup, so an answer may
 * come after it has closed.
 */
#include "tools/debug/popups/FriendsDebugPopup.h"

#include "account/friends/IFriendService.h"
#include "account/players/PfUserDataClass.h"
#include "engine/base/Log.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/Text.h"
#include "engine/data/Format.h"
#include "engine/objects/Methods.h"
#include "foundation/services/ServiceLocator.h"

namespace game {
namespace {

using engine::Format;
using engine::Log;

// A template, since it needs nothing of a result but IsSuccess and Error. Callers use the return
// value to stop before they read the rest of a failed result.
template <class Result>
bool Report(const Result& result, const char* errorPrefix) {
  Log::Info(Format("Success: {0}", result.IsSuccess));
  if (!result.IsSuccess) Log::Error(errorPrefix + result.Error.ToString());
  return result.IsSuccess;
}

// Makes the callback for operations whose answer is no more than yes or no. It keeps the bare
// pointers until the answer comes, so both texts must be literals or live as long.
auto Reporting(const char* success, const char* errorPrefix) {
  return [=](const FriendActionResult& result) {
    if (Report(result, errorPrefix)) Log::Info(success);
  };
}

// `list` is "List" or "Requests", `entries` what it holds.
auto Listing(const char* list, const char* entries, const char* errorPrefix) {
  return [=](const GetFriendsResult& result) {
    if (!Report(result, errorPrefix)) return;
    const std::vector<PfFriendInfo>& found = result.AcceptedFriends;
    // Two friends give "Friends List Retrieved Successfully. Found 2 Friends!". With none,
    // `entries` is left out and the lonely text takes its place, for both lists.
    Log::Info(Format("Friends {0} Retrieved Successfully. Found {1} {2}", list, found.size(),
                     found.empty() ? "Friend Requests! Feels kinda lonely here..." : entries));
    for (const PfFriendInfo& info : found) Log::Info("Friend request: " + info.ProfileID);
  };
}

}  // namespace

ENGINE_COMPONENT(FriendsDebugPopup);

void FriendsDebugPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_playerIdInput", m_playerIdInput);
  f("m_userID", m_userID);
}

void FriendsDebugPopup::Methods(engine::Methods& m) {
  using Self = FriendsDebugPopup;
  // Keeps the entries of the base popup, which this override would otherwise hide.
  ClosePopup::Methods(m);
  m("HandleSendFriendRequestClick", &Self::HandleSendFriendRequestClick);
  m("HandleRemoveFriendClick", &Self::HandleRemoveFriendClick);
  m("HandleAcceptFriendClick", &Self::HandleAcceptFriendClick);
  m("HandleDeclineFriendClick", &Self::HandleDeclineFriendClick);
  m("HandleForceAddFriendClick", &Self::HandleForceAddFriendClick);
  m("HandleGetFriendsClick", &Self::HandleGetFriendsClick);
  m("HandleGetFriendRequestsClick", &Self::HandleGetFriendRequestsClick);
  m("HandleCheckFriendStatusClick", &Self::HandleCheckFriendStatusClick);
  m("HandleBlockUserClick", &Self::HandleBlockUserClick);
  m("HandleUnblockUserClick", &Self::HandleUnblockUserClick);
  m("HandleClearFieldClick", &Self::HandleClearFieldClick);
}

void FriendsDebugPopup::OnEnable() {
  ClosePopup::OnEnable();
  const ServiceLocator& services = ServiceLocator::Instance();
  // Asks before it gets, so that a missing service leaves a null pointer for the handlers to test.
  // The pointer is borrowed, not owned.
  _friendService = services.Contains<IFriendService>() ? &services.GetService<IFriendService>() : nullptr;
  m_userID->SetText("User ID: " + PfUserDataClass::PlayerId());
}

// The action is a pointer to a member of the service, so one method does the id check for all
// operations with this signature. When the id is empty or the service is missing, onResult is
// never called.
void FriendsDebugPopup::Call(Action action, OnAction onResult) {
  const std::string& id = m_playerIdInput->GetText();
  if (id.empty()) return Log::Error("Friend ID cannot be empty!");
  if (_friendService) (_friendService->*action)(id, std::move(onResult));
}

void FriendsDebugPopup::HandleSendFriendRequestClick() {
  // Doesn't use Reporting, because the answer also carries an id to log. The lambda is passed as
  // an OnAction, so a FriendActionResult must be usable as its parameter.
  Call(&IFriendService::SendFriendRequest, [](const SendFriendsRequestResult& result) {
    if (!Report(result, "Error sending friend request: ")) return;
    Log::Info("Friend Request Sent Successfully");
    Log::Info("FriendsID: " + result.FriendsID);
  });
}

void FriendsDebugPopup::HandleRemoveFriendClick() {
  Call(&IFriendService::RemoveFriend, Reporting("Friend Removed Successfully", "Error removing friend: "));
}

void FriendsDebugPopup::HandleAcceptFriendClick() {
  Call(&IFriendService::AcceptFriend,
       Reporting("Friend Request Accepted Successfully", "Error accepting friend request: "));
}

void FriendsDebugPopup::HandleDeclineFriendClick() {
  Call(&IFriendService::DeclineFriendRequest,
       Reporting("Friend Request Declined Successfully", "Error declining friend request: "));
}

void FriendsDebugPopup::HandleForceAddFriendClick() {
  Call(&IFriendService::ForceAddFriend, Reporting("Friend Added Successfully", "Error adding friend: "));
}

void FriendsDebugPopup::HandleBlockUserClick() {
  Call(&IFriendService::BlockFriend, Reporting("Friend Blocked Successfully", "Error blocking friend: "));
}

void FriendsDebugPopup::HandleUnblockUserClick() {
  Call(&IFriendService::UnblockFriend,
       Reporting("Friend Unblocked Successfully", "Error unblocking friend: "));
}

// Needs no id, so it works with an empty field and goes past Call.
void FriendsDebugPopup::HandleGetFriendsClick() {
  if (_friendService)
    _friendService->GetFriends(Listing("List", "Friends!", "Error retrieving friends list: "));
}

void FriendsDebugPopup::HandleGetFriendRequestsClick() {
  if (!_friendService) return;
  _friendService->GetRequestedFriends(
      Listing("Requests", "Friend Requests!", "Error retrieving friend request list: "));
}

// Repeats the checks of Call, as its callback takes another kind of result than OnAction does.
void FriendsDebugPopup::HandleCheckFriendStatusClick() {
  const std::string& id = m_playerIdInput->GetText();
  if (id.empty()) return Log::Error("Friend ID cannot be empty");
  if (!_friendService) return;
  _friendService->CheckFriendStatus(id, [](const IsInFriendsResult& result) {
    if (!Report(result, "Error checking friend status: ")) return;
    // A "No" is a successful answer, not an error. The id and the tags are logged just for a
    // friend.
    if (!result.IsInFriends) return Log::Info("Is Friend?: No");
    Log::Info("Is Friend?: Yes");
    Log::Info("Friend ID: " + result.FriendID);
    Log::Info("Tags of friend: " + result.Tags);
  });
}

// After this, the buttons that need an id log an error until one is typed in.
void FriendsDebugPopup::HandleClearFieldClick() {
  m_playerIdInput->SetText("");
}

}  // namespace game
