/*
 * Routes three calls by method and path. The consent texts come from the content service and are
 * handed out only when newer than the caller's. Sweepstakes entries are opened with the envelope's
 * key, checked and stored as plain JSON, with a flag that keeps test entries apart from real ones.
 */
#include "online/gateway/Gateway.h"

#include "engine/data/Format.h"
#include "online/gateway/Envelope.h"
#include "online/server/Form.h"
#include "online/server/Server.h"

namespace online {

using engine::HttpRequest;
using engine::Json;

Gateway::Gateway(Server& server) : server_(server) {
  // The flag is part of the key, so one id can stand once among the real entries and once among
  // the test ones.
  server.GetDatabase().Define(
      {"gateway",
       {"CREATE TABLE sweepstakes (id TEXT, sandbox INTEGER, entry TEXT, PRIMARY KEY (id, sandbox))"}});
}

engine::HttpAnswer Gateway::Answer(const HttpRequest& request) {
  const std::string call = request.method + " " + request.path;
  if (call == "GET /getconsenttranslations") return JsonAnswer(ConsentTexts(request));
  if (call == "POST /sweepstakes") return JsonAnswer(Enter(request, false));
  if (call == "POST /sweepstakes-test") return JsonAnswer(Enter(request, true));
  throw ServiceError(404, "UnknownCall", "The gateway has no such call");
}

// In all languages, whichever is asked for: the device keeps them, and its language may change.
Json Gateway::ConsentTexts(const HttpRequest& request) {
  // This 204 is a member of the JSON answer. It also stands for texts that could not be fetched,
  // so the caller simply keeps what it has.
  const Json noneNewer = Json::MakeObject({{"statusCode", 204}});
  const engine::HttpAnswer file =
      server_.Find("content")->Answer({.method = "GET", .path = "/ConsentTexts.json"});
  if (file.status != 200) return noneNewer;
  const Json texts = Json::Parse(file.body, true);
  const auto published = engine::ParseInt64(texts["lastUpdated"].AsText());
  // With texts published at 200, a caller that sends 200 gets nothing and one that sends 199 gets
  // them all.
  if (published <= engine::ParseInt64(ParseForm(request.query)["lastUpdate"])) return noneNewer;
  // The texts go in as a string of JSON, so the receiver has to parse twice.
  return Json::MakeObject({{"statusCode", 200}, {"body", texts.Write()}});
}

Json Gateway::Enter(const HttpRequest& request, bool isSandbox) {
  RequireShort(request);
  const Json entry = envelope::Open(request.body);
  // One answer for every flaw, which tells nothing about the cipher.
  if (entry["eventName"].AsText() != "sweepstakes" || entry["eventUUID"].AsText().empty())
    throw ServiceError(400, "BadEnvelope", "This is no sweepstakes entry");
  // A repeated id leaves the first entry in place and is still answered with 200, so a sender that
  // missed the answer can send again.
  server_.GetDatabase().Transact([&](Transaction& db) {
    db.Run("INSERT OR IGNORE INTO sweepstakes VALUES (?, ?, ?)", entry["eventUUID"].AsText(), isSandbox,
           entry.Write());
  });
  return Json::MakeObject({{"statusCode", 200}});
}

std::vector<Json> Gateway::SweepstakesEntries(bool ofSandbox) {
  std::vector<Json> entries;
  server_.GetDatabase().Transact([&](Transaction& db) {
    // The rowid gives the order of arrival. A table declared WITHOUT ROWID would not have it.
    for (const Row& row : db.All("SELECT entry FROM sweepstakes WHERE sandbox = ? ORDER BY rowid", ofSandbox))
      entries.push_back(Json::Parse(row.Text(0)));
  });
  return entries;
}

std::unique_ptr<Service> MakeGateway(Server& server) {
  return std::make_unique<Gateway>(server);
}

}  // namespace online
