/*
 * Passes lives between friends, with one row for each pair of receiver and sender. SendLife writes
 * the row, GetMessages shows it, ClaimMessage ties it to a device and DeleteMessage marks it as
 * taken.
 */
#include "online/backend/service/Mail.h"

#include "online/backend/service/Friends.h"
#include "online/backend/service/Profiles.h"

namespace online::mail {

using engine::Json;
using enum BackendErrorCode;

namespace {

// A row stays after its life was taken, so that it tells when the next may follow. The device that gives the
// life to the player has claimed it.
constexpr char kTables[] = R"(
  CREATE TABLE friend_lives (
    id INTEGER PRIMARY KEY AUTOINCREMENT, player TEXT NOT NULL REFERENCES players,
    sender TEXT NOT NULL REFERENCES players, sent INTEGER NOT NULL, is_taken INTEGER NOT NULL DEFAULT 0,
    claimed_by TEXT,
    UNIQUE (player, sender)
  );
)";
constexpr engine::TimeSpan kBetweenLives{engine::TimeSpan::kDay};

}  // namespace

Schema Tables() {
  return {"mail", {kTables}};
}

Json SendLife(PlayerCall& call, const Json& parameter) {
  const std::string other = parameter["friendID"].AsText("");
  Require(friends::AreFriends(call, call.playerId, other), Forbidden, "Only friends send each other lives");
  // A claimed one makes way too: its device may be gone for good.
  const auto last = call.db.One(
      "SELECT sent, is_taken OR claimed_by IS NOT NULL FROM friend_lives WHERE player = ? AND sender = ?",
      other, call.playerId);
  const auto isRecent = [&] {
    return IsRecent(engine::DateTime::FromUnixMilliseconds(last->Int(0)), kBetweenLives, call.now);
  };
  // A life that still waits unclaimed bars the next however old it is; a claimed or taken one does
  // so only for a day after it was sent.
  if (last && (last->Int(1) == 0 || isRecent())) return {};
  // REPLACE puts a new row in place of the old, neither taken nor claimed. AUTOINCREMENT never
  // gives an id twice, so a late claim or deletion of the old life can't hit the new one.
  call.db.Run("REPLACE INTO friend_lives (player, sender, sent) VALUES (?, ?, ?)", other, call.playerId,
              call.now.UnixMilliseconds());
  return {};
}

Json GetMessages(PlayerCall& call, const Json& parameter) {
  Json messages = Json::MakeArray();
  // An unclaimed life counts as claimed by whichever device asks, so it shows on all of them until
  // one claims it.
  for (const Row& row : call.db.All("SELECT id, sender FROM friend_lives "
                                    "WHERE player = ? AND is_taken = 0 "
                                    "AND ifnull(claimed_by, ?2) = ?2 ORDER BY id",
                                    call.playerId, parameter["device"].AsText(""))) {
    const PlayerProfile sender = profiles::GetProfile(call, {row.Text(1), {.displayName = true}});
    messages.Add(Json::MakeObject({{"id", std::to_string(row.Int(0))},
                                   {"type", "SentLife"},
                                   {"senderId", row.Text(1)},
                                   {"senderName", sender.displayName}}));
  }
  return messages;
}

Json ClaimMessage(PlayerCall& call, const Json& parameter) {
  const std::string device = parameter["device"].AsText("");
  RequireText("The device", device);
  // Test and claim are one statement, so a second device finds the row claimed and changes
  // nothing, while the first matches its own claim again. Ids are compared as text, so one that is
  // no number just matches no row.
  const int claimed = call.db.Run(
      "UPDATE friend_lives SET claimed_by = ?1 WHERE CAST(id AS TEXT) = ?2 AND player = ?3 AND is_taken = 0 "
      "AND ifnull(claimed_by, ?1) = ?1",
      device, parameter["id"].AsText(""), call.playerId);
  return Json::MakeObject({{"isGranted", claimed > 0}});
}

// Only marks the row, because SendLife still needs the time when it was sent.
Json DeleteMessage(PlayerCall& call, const Json& parameter) {
  call.db.Run("UPDATE friend_lives SET is_taken = 1 WHERE CAST(id AS TEXT) = ? AND player = ?",
              parameter["id"].AsText(""), call.playerId);
  return {};
}

}  // namespace online::mail
