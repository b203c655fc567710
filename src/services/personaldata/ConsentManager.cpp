/*
 * Sends requests to a consent service from coroutines that run on the ConsentManager instance. The
 * static methods put their arguments into a routine and give it to Start; the routine builds its
 * request with RequestTo and awaits Send, which logs the outcome and returns whether it succeeded.
 * Creating a data subject is the one chain of two requests, both for the same id.
 */
#include "services/personaldata/ConsentManager.h"

#include "engine/base/Log.h"
#include "engine/device/Settings.h"
#include "engine/web/Web.h"
#include "online/Hosts.h"

namespace game {
namespace {

using engine::Json;
using engine::Settings;

// The subject is a whole header entry, not just an id, because the header's name differs:
// "dataSubjectIdentifier" when creating, "identifier" otherwise.
engine::WebRequest RequestTo(const char* method, const std::string& path, engine::WebHeaders::Entry subject,
                             std::string body = {}) {
  return {
      .url = online::HostOf("CONSENT_SERVICE_HOST") + "api/consentmanager/v1/" + path,
      .method = method,
      .headers = {{"Content-Type", "application/json"},
                  subject,
                  {"APIKey", Settings::Get("CONSENT_API_KEY")}},
      .body = std::move(body),
  };
}

// Whether it succeeded.
engine::Task<bool> Send(std::string name, engine::WebRequest request) {
  const std::string line = "[QOLMA Consent]\nConsent " + name + " request ";
  engine::Log::Info(line + "sent.");
  const engine::WebAnswer answer = co_await engine::Web::Send(std::move(request));
  if (answer.IsSuccess()) {
    engine::Log::Info(line + "received.\n" + std::to_string(answer.status));
  } else {
    engine::Log::Warning(line + "error: " + online::FailureOf(answer));
  }
  co_return answer.IsSuccess();
}

std::string DataElement(const char* name, const std::string& value) {
  // Going through Json escapes the value, so a quote in a person's name can't break the body that
  // is joined by hand around it.
  return Json::MakeObject({{"name", name}, {"value", value}}).WriteAscii();
}

std::string Purpose(const char* setting) {
  // Json adds the quotes and escapes: a setting of abc gives {"Id": "abc"}.
  return "{\"Id\": " + Json(Settings::Get(setting)).WriteAscii() + "}";
}

// The id is taken by value, as in the other routines here: the coroutine keeps its own copy across
// the wait, when the caller's string may be gone.
engine::Routine SetPrefCenterDefaultsCR(std::string id) {
  const std::string centre = "preferencecenters/" + Settings::Get("CONSENT_PREFERENCE_CENTRE");
  std::string body =
      "{\"Purposes\": [" + Purpose("CONSENT_PURPOSE_1") + "," + Purpose("CONSENT_PURPOSE_2") + "]}";
  co_await Send("Pref Center PUT",
                RequestTo("PUT", centre + "/datasubjects/preferences", {"identifier", id}, body));
}

engine::Routine CreateDataSubjectCR(std::string id, std::string firstname, std::string lastname) {
  std::string body = "{\"dataElements\": [" + DataElement("FirstName", firstname) + "," +
                     DataElement("LastName", lastname) + "]}";
  // The defaults wait for this answer, and a failure ends the chain, so no preferences are put for
  // a subject whose creation failed.
  if (co_await Send("POST",
                    RequestTo("POST", "datasubjects/dataelements", {"dataSubjectIdentifier", id}, body)))
    co_await SetPrefCenterDefaultsCR(id);
}

engine::Routine GetDataSubjectCR(std::string id) {
  co_await Send("GET", RequestTo("GET", "datasubjects/profiles?properties=linkTokens", {"identifier", id}));
}

}  // namespace

ENGINE_COMPONENT(ConsentManager);

void ConsentManager::CreateDataSubject(std::string id, std::string firstname, std::string lastname) {
  Start(CreateDataSubjectCR(std::move(id), std::move(firstname), std::move(lastname)));
}

void ConsentManager::SetPrefCenterDefaults(std::string id) {
  Start(SetPrefCenterDefaultsCR(std::move(id)));
}

void ConsentManager::GetDataSubject(std::string id) {
  Start(GetDataSubjectCR(std::move(id)));
}

void ConsentManager::Start(engine::Routine routine) {
  if (Instance()) Instance()->StartRoutine(std::move(routine));
}

}  // namespace game
