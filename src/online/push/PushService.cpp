/*
 * Checks a posted form and stores its message in a table, from which Inbox reads a user's messages
 * back. A request passes the checks on path, length, key and fields in turn before anything is
 * written, and the first that fails decides the error.
 */
#include "online/push/PushService.h"

#include <algorithm>

#include "engine/device/Settings.h"
#include "online/push/PushKeys.h"
#include "online/server/Form.h"
#include "online/server/Server.h"

namespace online {
namespace {

constexpr int kPushesKept = 10'000;

bool IsKnown(const std::string& key) {
  auto holdsIt = [&](const char* setting) { return engine::Settings::Get(setting) == key; };
  // Without the check for empty, a push with no key would match a setting that holds nothing.
  return !key.empty() && std::ranges::any_of(push_keys::kAll, holdsIt);
}

}  // namespace

PushService::PushService(Server& server) : database_(server.GetDatabase()) {
  database_.Define({"push",
                    {"CREATE TABLE pushes (id INTEGER PRIMARY KEY, user TEXT, key TEXT, message TEXT);"
                     "CREATE INDEX pushes_by_user ON pushes (user)"}});
}

engine::HttpAnswer PushService::Answer(const engine::HttpRequest& request) {
  if (request.method != "POST" || request.path != "/")
    throw ServiceError(404, "UnknownCall", "The push service has no such call");
  RequireShort(request);
  auto form = ParseForm(request.body);
  if (!IsKnown(form["push_key"])) throw ServiceError(403, "UnknownKey", "The push key is not known");
  if (form["user"].empty() || form["message"].empty())
    throw ServiceError(400, "BadRequest", "A push needs a user and a message");

  database_.Transact([&](Transaction& db) {
    // The NULL lets SQLite assign the id, one above the highest in the table.
    db.Run("INSERT INTO pushes VALUES (NULL, ?, ?, ?)", form["user"], form["push_key"], form["message"]);
    // The limit is for all users together, not for each inbox: after row 10,005, the rows up to 5
    // go.
    db.Run("DELETE FROM pushes WHERE id <= ?", db.LastRowId() - kPushesKept);
  });
  return JsonAnswer(engine::Json::MakeObject());
}

std::vector<PushService::Push> PushService::Inbox(const std::string& user) {
  std::vector<Push> inbox;
  database_.Transact([&](Transaction& db) {
    for (const Row& row : db.All("SELECT key, message FROM pushes WHERE user = ? ORDER BY id", user))
      inbox.push_back({row.Text(0), row.Text(1)});
  });
  return inbox;
}

std::unique_ptr<Service> MakePushService(Server& server) {
  return std::make_unique<PushService>(server);
}

}  // namespace online
