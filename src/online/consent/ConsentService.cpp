/*
 * Serves the consent register over HTTP. Answer checks the request's size and key before it opens
 * a transaction, in which Dispatch picks the handler by method and path. The handlers take the
 * subject from a header and their lists from the JSON body, and refuse bad input with a
 * ServiceError. Their inserts leave existing rows as they are, and every successful call echoes
 * the subject.
 */
#include "engine/device/Settings.h"
#include "online/identity/Secrets.h"
#include "online/server/Server.h"
#include "online/server/Service.h"

namespace online {
namespace {

using engine::HttpRequest;
using engine::Json;
using engine::Settings;

const std::string kRoot = "/consentmanager/v1/";

std::string SubjectIn(const HttpRequest& request, const char* header) {
  std::string subject = request.headers.Get(header);
  if (subject.empty()) throw ServiceError(400, "NoSubject", std::string("The header is missing: ") + header);
  return subject;
}

// A member that is absent or no array is refused with 400; an empty array passes.
Json::Array ListIn(const HttpRequest& request, const char* name) {
  Json list = JsonBodyOf(request)[name];
  if (!list.IsArray()) throw ServiceError(400, "BadRequest", std::string("The list is missing: ") + name);
  return list.Elements();
}

// Every installation has the key, so the answer tells nothing that the caller doesn't know, not even whether
// the subject is there. The publisher reads the tables.
Json Acknowledged(const std::string& subject) {
  return Json::MakeObject({{"identifier", subject}});
}

Json CreateSubject(const HttpRequest& request, Transaction& db) {
  const std::string subject = SubjectIn(request, "dataSubjectIdentifier");
  // The first entry wins: when the subject is there already, its stored elements stay. The list is
  // still read, so a bad body is refused for a known subject as well.
  db.Run("INSERT OR IGNORE INTO consent_subjects VALUES (?, ?)", subject,
         Json::MakeArray(ListIn(request, "dataElements")).Write());
  return Acknowledged(subject);
}

Json SetPurposes(const HttpRequest& request, Transaction& db) {
  const std::string subject = SubjectIn(request, "identifier");
  // Asked once, before the loop. Inside it, the first purpose inserted would make the subject look
  // settled, and the rest of the same list would be dropped.
  const bool isSettled = db.One("SELECT 1 FROM consent_purposes WHERE subject = ?", subject).has_value();
  for (const Json& purpose : ListIn(request, "Purposes")) {
    // Checked for a settled subject too; otherwise a bad list would show by its answer whether the
    // subject has purposes.
    if (purpose["Id"].AsText().empty()) throw ServiceError(400, "BadRequest", "A purpose has no id");
    if (!isSettled)
      db.Run("INSERT OR IGNORE INTO consent_purposes VALUES (?, ?)", subject, purpose["Id"].AsText());
  }
  return Acknowledged(subject);
}

Json Dispatch(const HttpRequest& request, Transaction& db) {
  const std::string call = request.method + " " + request.path;
  // The centre is part of the path that is compared, so a call that names another centre ends in
  // the 404 below.
  const std::string centre = "preferencecenters/" + Settings::Get("CONSENT_PREFERENCE_CENTRE");
  if (call == "POST " + kRoot + "datasubjects/dataelements") return CreateSubject(request, db);
  if (call == "PUT " + kRoot + centre + "/datasubjects/preferences") return SetPurposes(request, db);
  // Reads no table: the profile is the identifier from the header, whether or not it was ever
  // entered.
  if (call == "GET " + kRoot + "datasubjects/profiles") return Acknowledged(SubjectIn(request, "identifier"));
  throw ServiceError(404, "UnknownCall", "The consent service has no such call");
}

// The publisher's register of whose personal data it holds, and for which purposes. It answers below "/api",
// and over the wire a subject can only be entered: what stands there is neither told nor changed.
class ConsentService : public Service {
 public:
  explicit ConsentService(Server& server) : database_(server.GetDatabase()) {
    database_.Define({"consent",
                      {"CREATE TABLE consent_subjects (id TEXT PRIMARY KEY, elements TEXT NOT NULL);"
                       "CREATE TABLE consent_purposes (subject TEXT, id TEXT, PRIMARY KEY (subject, id))"}});
  }

  engine::HttpAnswer Answer(const HttpRequest& request) override {
    RequireShort(request);
    const std::string key = request.headers.Get("APIKey");
    // The empty key is refused by itself, because it would match a setting that is empty.
    if (key.empty() || HashOfSecret(key) != HashOfSecret(Settings::Get("CONSENT_API_KEY")))
      throw ServiceError(401, "WrongKey", "The API key is not known");
    Json answer;
    database_.Transact([&](Transaction& db) { answer = Dispatch(request, db); });
    return JsonAnswer(answer);
  }

 private:
  // Borrowed from the server, so it has to outlive this service.
  Database& database_;
};

}  // namespace

std::unique_ptr<Service> MakeConsentService(Server& server) {
  return std::make_unique<ConsentService>(server);
}

}  // namespace online
