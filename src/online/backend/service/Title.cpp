/*
 * Hands out the title's data and the server's time, and logs the events that players report, up to
 * a fixed number for all players together.
 */
#include "online/backend/service/Title.h"

namespace online::title {
namespace {

constexpr std::size_t kLargestEvent = 2'000;
constexpr int kEventsKept = 100'000;

}  // namespace

DataAnswer GetData(PlayerCall& call, const KeyList& request) {
  TextMap data;
  for (const Row& row : call.db.All("SELECT key, value FROM title_data"))
    if (Selects(request.keys, row.Text(0))) data[row.Text(0)] = row.Text(1);
  return {std::move(data)};
}

ServerTime GetTime(PlayerCall& call, const Nothing&) {
  return {call.now};
}

Nothing WriteEvent(PlayerCall& call, const PlayerEvent& event) {
  RequireText("An event's name", event.name);
  Require(event.body.IsObject() || event.body.IsNull(), BackendErrorCode::MalformedCall,
          "An event's body must be an object");
  // A missing body is stored as an empty object, so the column holds a JSON object in each row.
  std::string body = event.body.IsNull() ? "{}" : event.body.Write();
  RequireSize("The size of an event", body.size(), kLargestEvent);
  call.db.Run("INSERT INTO player_events (player, name, body, time) VALUES (?, ?, ?, ?)", call.playerId,
              event.name, body, call.now.UnixMilliseconds());
  // Must follow the insert directly, whose id it uses. After id 100,005 the rows up to 5 go; up to
  // id 100,000 the bound is not above zero and matches nothing.
  call.db.Run("DELETE FROM player_events WHERE id <= ?", call.db.LastRowId() - kEventsKept);
  return {};
}

}  // namespace online::title
