/*
 * Turns the server's answers about friends into the results and events of IFriends. A call goes
 * out through the FabFriends pointer with two call-backs: Reading parses the answer and passes on
 * either its data or its error, and FailureTo covers a call that got no answer. Lists then go
 * through Sorted, which also refreshes the shared Portraits, while operations that change a
 * friendship go through Change, which raises the events. Init has to set the pointer before the
 * first call.
 */
#include "account/friends/PfFriends.h"

#include <algorithm>

#include "account/backend/PfConstants.h"
#include "account/friends/FabFriends.h"
#include "engine/base/Fields.h"
#include "engine/canvas/InputField.h"
#include "foundation/logging/LogIt.h"

namespace game {
namespace {

using TagList = std::optional<std::vector<std::string>>;

// One entry of the server's list. Tags is optional because Sorted tells an entry without a list
// from one whose list is empty.
struct FriendEntry {
  std::string FriendPlayFabId;
  std::optional<online::PlayerProfile> Profile;
  TagList Tags;

  void Fields(engine::Fields& f) {
    f("FriendPlayFabId", FriendPlayFabId);
    f("Profile", Profile);
    f("Tags", Tags);
  }
};

struct FriendEntries {
  std::vector<FriendEntry> Friends;

  void Fields(engine::Fields& f) { f("Friends", Friends); }
};

// What the functions answer; each fills the members that concern it.
struct ResultData {
  // Set by the function itself, or by Reading when the answer does not parse; either way the data
  // is not handed on.
  std::optional<std::string> Error;
  std::optional<FriendEntries> FriendList;
  bool IsInFriends = false;
  std::string FriendID;
  TagList Tags;
  bool IsAsked = false;

  void Fields(engine::Fields& f) {
    f("Error", Error);
    f("FriendList", FriendList);
    f("IsInFriends", IsInFriends);
    f("FriendID", FriendID);
    f("Tags", Tags);
    f("IsAsked", IsAsked);
  }
};

// Tells the call-back of whatever has gone wrong in a function, and else hands on its answer.
template <class Result>
IFabFriends::OnFunction Reading(OnResult<Result> callback, std::function<void(const ResultData&)> onData) {
  // Captures by copy, because the answer arrives after the operation has returned.
  return [=](const online::FunctionAnswer& answer) {
    engine::FieldReader reader(engine::FieldReader::Source::Stored);
    ResultData data;
    if (!answer.error) engine::ReadFields(data, answer.result, reader);
    // Replaces whatever error was read, so a record that was read only in part never gets to
    // onData.
    if (!reader.Problems().empty()) data.Error = "The answer cannot be read";
    if (!answer.error && !data.Error) return onData(data);
    // The answer's own error wins. If it has none, the text in data.Error is wrapped in a
    // FunctionError, for example "The answer cannot be read".
    if (callback)
      callback({.Error = SimpleError::FromTemplate(
                    answer.error.value_or(online::FunctionError{.message = data.Error.value_or("")}))});
  };
}

// Picks the three picture indexes out of the profile's statistics; one that is missing counts as
// 0. The values are given by position, so their order has to follow the fields of AvatarIndexes.
AvatarIndexes PortraitIn(const online::PlayerProfile& profile) {
  const auto value = [&](const char* name) {
    const auto found = std::ranges::find(profile.statistics, name, &online::Statistic::name);
    return found == profile.statistics.end() ? 0 : found->value;
  };
  return {value(PfConstants::PlayerBaseAvatar), value(PfConstants::PlayerFrameShield),
          value(PfConstants::PlayerBaseShield)};
}

// Spreads the entries over the three lists, which may overlap. With acceptedTag "Accept", an entry
// tagged "Accept" and "Request" goes into both AcceptedFriends and RequestedFriends; with
// acceptedTag "Request" the same entry is again in both, and one tagged only "Accept" is in
// neither.
GetFriendsResult Sorted(const ResultData& data, const std::string& acceptedTag) {
  GetFriendsResult result{.IsSuccess = true};
  // An answer without a list is a success with no friends, not an error.
  if (!data.FriendList) return result;
  for (const FriendEntry& entry : data.FriendList->Friends) {
    const PfFriendInfo info{entry.FriendPlayFabId, entry.Profile ? entry.Profile->displayName : "",
                            entry.Profile};
    // Goes by the id in the profile, not by FriendPlayFabId. A later reading overwrites a player's
    // entry, and nothing is erased here.
    if (entry.Profile) (*PfFriends::Portraits)[entry.Profile->playerId] = PortraitIn(*entry.Profile);
    auto has = [&](const std::string& tag) { return entry.Tags && std::ranges::count(*entry.Tags, tag) > 0; };
    if (has(acceptedTag)) result.AcceptedFriends.push_back(info);
    if (has("Request")) result.RequestedFriends.push_back(info);
    if (!entry.Tags) result.NoTagFriends.push_back(info);
  }
  return result;
}

IFabFriends::OnFunction SortingFor(OnResult<GetFriendsResult> callback, std::string acceptedTag) {
  return Reading(callback, [=](const ResultData& data) {
    // The sorting is done only for a call-back that is there; with an empty one the portraits are
    // not refreshed either.
    if (callback) callback(Sorted(data, acceptedTag));
  });
}

}  // namespace

void PfFriends::Init() {
  // The namespace is needed: inside the class the plain name FabFriends means the pointer member,
  // which hides the type.
  FabFriends = &FabExecuter::Get<game::FabFriends>();
}

void PfFriends::GetFriends(OnResult<GetFriendsResult> callback) {
  FabFriends->GetFriendsList(SortingFor(callback, "Accept"),
                             [fail = FailureTo(callback)](const online::BackendError& error) {
                               LogIt::Error("PfFriends", error.message);
                               fail(error);
                             });
}

void PfFriends::GetRequestedFriends(OnResult<GetFriendsResult> callback) {
  // Asks for the same list as GetFriends; only the tag that fills AcceptedFriends differs.
  FabFriends->GetFriendsList(SortingFor(callback, "Request"), FailureTo(callback));
}

void PfFriends::CheckFriendStatus(const std::string& userID, OnResult<IsInFriendsResult> callback) {
  auto report = [callback](const ResultData& data) {
    IsInFriendsResult result{.IsSuccess = true,
                             .IsInFriends = data.IsInFriends,
                             .FriendID = data.FriendID,
                             .IsAsked = data.IsAsked};
    // Joins the tags with commas: "Accept" and "Request" give "Accept", then "Accept, Request",
    // which is the text that IsAccepted searches. No tag list gives an empty text.
    for (const std::string& tag : data.Tags.value_or(std::vector<std::string>()))
      result.Tags += (result.Tags.empty() ? "" : ", ") + tag;
    if (callback) callback(result);
  };
  FabFriends->CheckFriendStatus(userID, Reading(callback, report), FailureTo(callback));
}

// Sends one operation on a user and, on success, tells the call-back first and the events after
// it, in the order given. The answer's data is not used; the id in the result is the one passed
// in.
template <class Operation>
void PfFriends::Change(Operation operation, const std::string& userID, OnResult<FriendActionResult> callback,
                       std::vector<FriendEvent*> events) {
  // The events are members of this object, so their pointers are good only while it lives. self is
  // tested before each one, because the call-back or a handler may have ended the module.
  auto report = [=, self = engine::Ref(this)](const ResultData&) {
    const FriendActionResult result{.IsSuccess = true, .FriendsID = userID};
    if (callback) callback(result);
    for (FriendEvent* event : events)
      if (self) (*event)(result);
  };
  (FabFriends->*operation)(userID, Reading(callback, report), FailureTo(callback));
}

void PfFriends::SendFriendsRequest(const std::string& userID, OnResult<SendFriendsRequestResult> callback) {
  Change(&IFabFriends::SendFriendsRequest, userID, std::move(callback));
}

void PfFriends::RemoveFriend(const std::string& userID, OnResult<RemoveFriendResult> callback) {
  Change(&IFabFriends::RemoveFriend, userID, std::move(callback));
}

void PfFriends::BlockUser(const std::string& userID, OnResult<BlockUserResult> callback) {
  Change(&IFabFriends::BlockUser, userID, std::move(callback), {&OnUserBlock});
}

void PfFriends::UnblockUser(const std::string& userID, OnResult<UnblockUserResult> callback) {
  Change(&IFabFriends::UnblockUser, userID, std::move(callback), {&OnUserUnblock});
}

// Sends the same call as RemoveFriend; the event is all that sets the two apart.
void PfFriends::DeclineFriendRequest(const std::string& userID, OnResult<RemoveFriendResult> callback) {
  Change(&IFabFriends::RemoveFriend, userID, std::move(callback), {&OnFriendDeclined});
}

void PfFriends::AcceptFriend(const std::string& userID, OnResult<AcceptFriendResult> callback) {
  Change(&IFabFriends::AcceptFriend, userID, std::move(callback), {&OnFriendAccepted, &OnFriendAdded});
}

void PfFriends::ForceAddFriend(const std::string& userID, OnResult<AddFriendResult> callback) {
  Change(&IFabFriends::ForceAddFriend, userID, std::move(callback), {&OnFriendAdded});
}

// Reads the field before it returns. An empty text is reported as NoSuchAccount without asking the
// server.
void PfFriends::SearchPlayer(const engine::InputField& field, OnResult<SearchPlayerResult> callback) {
  auto report = [callback](const online::PlayerProfile& profile) {
    if (callback) callback({.IsSuccess = true, .Players = profile});
  };
  // The back-end would take an empty id for the player's own.
  if (field.GetText().empty())
    return FailureTo(callback)({online::BackendErrorCode::NoSuchAccount, "There is no such player"});
  FabFriends->SearchPlayer(field.GetText(), report, FailureTo(callback));
}

}  // namespace game
