/*
 * Keeps each friendship as two rows, one in either player's list, and a request as one row in the
 * list of whoever was asked. The calls find the other player through OtherOf, then read or change
 * rows through TagOf, Tag and Part. Blocks have a table of their own, which is looked at before a
 * request or a forced friendship. Both rows of a friendship have to be written and removed
 * together, since AreFriends reads only one of them.
 */
#include "online/backend/service/Friends.h"

#include "online/backend/service/Profiles.h"
#include "online/backend/service/Testers.h"

namespace online::friends {

using engine::Json;
using enum BackendErrorCode;

namespace {

// Both words are stored in the rows and sent to the game as tags, so changing one would leave the
// rows already stored without a meaning.
constexpr char kAccepted[] = "Accept";
constexpr char kRequested[] = "Request";

// A new row's id is one above the highest there is, so ids order the rows by age. The UNIQUE pair
// is what lets Tag change a row instead of adding a second.
constexpr char kTables[] = R"(
  CREATE TABLE friends (
    id INTEGER PRIMARY KEY, player TEXT NOT NULL REFERENCES players, other TEXT NOT NULL REFERENCES players,
    tag TEXT NOT NULL, UNIQUE (player, other)
  );
  CREATE TABLE blocks (
    player TEXT NOT NULL REFERENCES players, other TEXT NOT NULL REFERENCES players, PRIMARY KEY (player, other)
  ) WITHOUT ROWID;
  CREATE INDEX friends_of_other ON friends (other, tag);
)";

// The oldest request makes way for one too many, or a crowd of strangers would keep every friend out.
constexpr int kMostRequests = 50;
// Requests take no place; only accepted rows count.
constexpr int kMostFriends = 200;

// Go on with the id that this returns, not with the parameter's: it has been through the checks
// here and in profiles::Named.
std::string OtherOf(PlayerCall& call, const Json& parameter) {
  const std::string other = parameter["friendID"].AsText("");
  RequireText("A friend's id", other);
  Require(other != call.playerId, Forbidden, "Nobody is their own friend");
  return profiles::Named(call, other);
}

// Empty for somebody who isn't in the player's list.
std::string TagOf(PlayerCall& call, const std::string& player, const std::string& other) {
  auto row = call.db.One("SELECT tag FROM friends WHERE player = ? AND other = ?", player, other);
  return row ? row->Text(0) : "";
}

// A request that is accepted keeps its row and its id, so the friend stays at the same place in
// GetList.
void Tag(PlayerCall& call, const std::string& player, const std::string& other, const char* tag) {
  call.db.Run(
      "INSERT INTO friends (player, other, tag) VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET tag = "
      "excluded.tag",
      player, other, tag);
}

// Can be negative, since TakeOver joins two lists without looking at the limit: 150 and 120
// different friends leave 200 - 270 = -70 places. So callers must test for more than 0.
std::int64_t PlacesOf(PlayerCall& call, const std::string& player) {
  return kMostFriends -
         call.db.One("SELECT count(*) FROM friends WHERE player = ? AND tag = ?", player, kAccepted)->Int(0);
}

// Who is a friend already needs no new place, so befriending the same player again works even with
// a full list.
bool HasPlaceFor(PlayerCall& call, const std::string& player, const std::string& newcomer) {
  return AreFriends(call, player, newcomer) || PlacesOf(call, player) > 0;
}

// Looks at both lists before it writes to either, so that a refusal can't leave a friendship with
// only one side.
bool TryBefriend(PlayerCall& call, const std::string& other) {
  if (!HasPlaceFor(call, call.playerId, other) || !HasPlaceFor(call, other, call.playerId)) return false;
  Tag(call, call.playerId, other, kAccepted);
  Tag(call, other, call.playerId, kAccepted);
  return true;
}

void Befriend(PlayerCall& call, const std::string& other) {
  Require(TryBefriend(call, other), LimitReached, "One of the two has too many friends");
}

// Deletes whatever stands between the two, friendship or request, in both directions. Nothing
// there is no error.
void Part(PlayerCall& call, const std::string& player, const std::string& other) {
  call.db.Run("DELETE FROM friends WHERE player = ?1 AND other = ?2 OR player = ?2 AND other = ?1", player,
              other);
}

// It doesn't matter which of the two has blocked the other.
bool IsBlocked(PlayerCall& call, const std::string& other) {
  return call.db
      .One("SELECT 1 FROM blocks WHERE player = ?1 AND other = ?2 OR player = ?2 AND other = ?1",
           call.playerId, other)
      .has_value();
}

void RequireNoBlock(PlayerCall& call, const std::string& other) {
  Require(!IsBlocked(call, other), Forbidden, "This player cannot be asked");
}

// Any row that is there already ends this: asking again doesn't make a request younger, and a
// friend doesn't turn back into somebody who asks.
void AddRequest(PlayerCall& call, const std::string& player, const std::string& from) {
  if (!TagOf(call, player, from).empty()) return;
  Tag(call, player, from, kRequested);
  // Counted from the newest, OFFSET 50 finds the 51st request, and it goes with all older ones.
  // With 50 or fewer the inner query gives null, and nothing is deleted.
  call.db.Run(
      "DELETE FROM friends WHERE player = ?1 AND tag = ?2 AND id <= "
      "(SELECT id FROM friends WHERE player = ?1 AND tag = ?2 ORDER BY id DESC LIMIT 1 OFFSET ?3)",
      player, kRequested, kMostRequests);
}

Json Done() {
  return Json::MakeObject({{"IsSuccess", true}});
}

}  // namespace

Schema Tables() {
  return {"friends", {kTables}};
}

std::vector<std::string> AcceptedOf(PlayerCall& call, std::string_view playerId) {
  std::vector<std::string> ids;
  for (const Row& row :
       call.db.All("SELECT other FROM friends WHERE player = ? AND tag = ?", playerId, kAccepted))
    ids.push_back(row.Text(0));
  return ids;
}

bool AreFriends(PlayerCall& call, const std::string& player, const std::string& other) {
  return TagOf(call, player, other) == kAccepted;
}

// Part has to come first, or a row between the two would make the caller their own friend. Where
// the caller already has a row with the same player, OR IGNORE leaves the guest's as it is, and
// the last statement deletes it.
void TakeOver(PlayerCall& call, const std::string& guest) {
  Part(call, call.playerId, guest);
  call.db.Run("UPDATE OR IGNORE friends SET player = ? WHERE player = ?", call.playerId, guest);
  call.db.Run("UPDATE OR IGNORE friends SET other = ? WHERE other = ?", call.playerId, guest);
  call.db.Run("DELETE FROM friends WHERE player = ?1 OR other = ?1", guest);
}

// Requests that the player has received are in the answer too; only the tag tells them from
// friends.
Json GetList(PlayerCall& call, const Json&) {
  Json::Array entries;
  for (const Row& row :
       call.db.All("SELECT other, tag FROM friends WHERE player = ? ORDER BY id", call.playerId)) {
    const PlayerProfile profile =
        profiles::GetProfile(call, {row.Text(0), {.displayName = true, .statistics = true}});
    entries.push_back(Json::MakeObject({{"FriendPlayFabId", row.Text(0)},
                                        {"Profile", engine::ToJson(profile)},
                                        {"Tags", Json::MakeArray({row.Text(1)})}}));
  }
  Json answer = Done();
  answer.Set("FriendList", Json::MakeObject({{"Friends", Json::MakeArray(std::move(entries))}}));
  return answer;
}

// Looks into both lists. After the caller has asked, IsInFriends is false and IsAsked true; for
// the player who was asked, IsInFriends is true, with the tag of a request.
Json CheckStatus(PlayerCall& call, const Json& parameter) {
  const std::string other = OtherOf(call, parameter), tag = TagOf(call, call.playerId, other);
  Json answer = Done();
  answer.Set("IsInFriends", !tag.empty());
  answer.Set("FriendID", other);
  if (!tag.empty()) answer.Set("Tags", Json::MakeArray({tag}));
  answer.Set("IsAsked", TagOf(call, other, call.playerId) == kRequested);
  return answer;
}

Json SendRequest(PlayerCall& call, const Json& parameter) {
  const std::string other = OtherOf(call, parameter);
  RequireNoBlock(call, other);
  AddRequest(call, other, call.playerId);
  return Done();
}

// The row must be in the caller's own list, so nobody can accept a request they sent themselves.
// If both have asked, accepting turns both rows into a friendship.
Json Accept(PlayerCall& call, const Json& parameter) {
  const std::string other = OtherOf(call, parameter);
  Require(!TagOf(call, call.playerId, other).empty(), Forbidden, "This player has not asked");
  Befriend(call, other);
  return Done();
}

Json Remove(PlayerCall& call, const Json& parameter) {
  Part(call, call.playerId, OtherOf(call, parameter));
  return Done();
}

Json Block(PlayerCall& call, const Json& parameter) {
  call.db.Run("INSERT OR IGNORE INTO blocks VALUES (?, ?)", call.playerId, OtherOf(call, parameter));
  return Remove(call, parameter);
}

// Lifts only the caller's own block: one by the other player still bars requests. A friendship
// that the block ended doesn't come back.
Json Unblock(PlayerCall& call, const Json& parameter) {
  call.db.Run("DELETE FROM blocks WHERE player = ? AND other = ?", call.playerId, OtherOf(call, parameter));
  return Done();
}

// Skips the request, but blocks and the limit on friends still hold.
Json ForceAdd(PlayerCall& call, const Json& parameter) {
  Require(AllowsTesters(), Forbidden, "This server makes no friends unasked");
  const std::string other = OtherOf(call, parameter);
  RequireNoBlock(call, other);
  Befriend(call, other);
  return Done();
}

}  // namespace online::friends
