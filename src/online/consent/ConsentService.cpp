#include "engine/machine/Settings.h"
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

Json::Array ListIn(const HttpRequest& request, const char* name) {
  Json list = JsonBodyOf(request)[name];
  if (!list.IsArray()) throw ServiceError(400, "BadRequest", std::string("The list is missing: ") + name);
  return list.Elements();
}

Json ProfileOf(const std::string& subject, Transaction& db) {
  auto row = db.One("SELECT elements FROM consent_subjects WHERE id = ?", subject);
  if (!row) throw ServiceError(404, "UnknownSubject", "There is no such subject");
  Json purposes = Json::MakeArray();
  for (const Row& purpose :
       db.All("SELECT id FROM consent_purposes WHERE subject = ? ORDER BY rowid", subject))
    purposes.Add(Json::MakeObject({{"Id", purpose.Text(0)}}));
  return Json::MakeObject(
      {{"identifier", subject}, {"dataElements", Json::Parse(row->Text(0))}, {"Purposes", purposes}});
}

Json CreateSubject(const HttpRequest& request, Transaction& db) {
  const std::string subject = SubjectIn(request, "dataSubjectIdentifier");
  db.Run("INSERT OR REPLACE INTO consent_subjects VALUES (?, ?)", subject,
         Json::MakeArray(ListIn(request, "dataElements")).Write());
  return ProfileOf(subject, db);
}

Json SetPurposes(const HttpRequest& request, Transaction& db) {
  const std::string subject = SubjectIn(request, "identifier");
  db.Run("DELETE FROM consent_purposes WHERE subject = ?", subject);
  for (const Json& purpose : ListIn(request, "Purposes")) {
    if (purpose["Id"].AsText().empty()) throw ServiceError(400, "BadRequest", "A purpose has no id");
    db.Run("INSERT OR IGNORE INTO consent_purposes VALUES (?, ?)", subject, purpose["Id"].AsText());
  }
  return ProfileOf(subject, db);
}

Json Dispatch(const HttpRequest& request, Transaction& db) {
  const std::string call = request.method + " " + request.path;
  const std::string centre = "preferencecenters/" + Settings::Get("CONSENT_PREFERENCE_CENTRE");
  if (call == "POST " + kRoot + "datasubjects/dataelements") return CreateSubject(request, db);
  if (call == "PUT " + kRoot + centre + "/datasubjects/preferences") return SetPurposes(request, db);
  if (call == "GET " + kRoot + "datasubjects/profiles")
    return ProfileOf(SubjectIn(request, "identifier"), db);
  throw ServiceError(404, "UnknownCall", "The consent service has no such call");
}

// The publisher's register of whose personal data it holds, and for which purposes. It answers below "/api".
class ConsentService : public Service {
 public:
  explicit ConsentService(Server& server) : database_(server.GetDatabase()) {
    database_.Define({"consent",
                      {"CREATE TABLE consent_subjects (id TEXT PRIMARY KEY, elements TEXT NOT NULL);"
                       "CREATE TABLE consent_purposes (subject TEXT, id TEXT, PRIMARY KEY (subject, id))"}});
  }

  engine::HttpAnswer Answer(const HttpRequest& request) override {
    const std::string key = request.headers.Get("APIKey");
    if (key.empty() || HashOfSecret(key) != HashOfSecret(Settings::Get("CONSENT_API_KEY")))
      throw ServiceError(401, "WrongKey", "The API key is not known");
    Json answer;
    database_.Transact([&](Transaction& db) { answer = Dispatch(request, db); });
    return JsonAnswer(answer);
  }

  // "dataelements", "preferences" or "profiles".
  std::string NameOf(const HttpRequest& request) const override {
    return request.path.substr(request.path.rfind('/') + 1);
  }

 private:
  Database& database_;
};

}  // namespace

std::unique_ptr<Service> MakeConsentService(Server& server) {
  return std::make_unique<ConsentService>(server);
}

}  // namespace online
