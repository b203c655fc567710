/*
 * Decides whether a web request is to fail. The first Take splits the address into service, call
 * and name; the second looks for the earliest fault that fits them and counts the request against
 * it.
 */
#include "support/Faults.h"

#include "engine/base/Json.h"
#include "engine/data/Format.h"
#include "engine/web/Web.h"
#include "online/backend/BackendCalls.h"
#include "online/server/Services.h"

namespace online {

// As the server finds who is to answer.
std::optional<Fault> Faults::Take(const engine::WebRequest& request) {
  if (faults_.empty()) return {};
  static const ServiceMakers services = AllServicesWithTestAccounts();
  const std::size_t host = request.url.find("://") + 3;
  // An address without a path gives an empty call, as the smaller position is then its last
  // character.
  std::string call = request.url.substr(std::min(request.url.find('/', host), request.url.size() - 1) + 1);
  // The query is cut off before unescaping, so an escaped question mark stays in the path.
  call = engine::UnescapeUrl(call.substr(0, call.find('?')));
  std::string service = call.substr(0, call.find('/'));
  if (service != "content" && services.contains(service)) {
    call.erase(0, service.size() + 1);
  } else {
    service = "content";
  }
  const std::string name = call == calls::kRunFunction.name
                               ? engine::Json::Parse(request.body)["name"].AsText()
                               : call.substr(call.rfind('/') + 1);
  return Take(service, call, name);
}

std::optional<Fault> Faults::Take(const std::string& service, const std::string& call,
                                  const std::string& name) {
  for (auto& [fault, target] : faults_) {
    const bool fits = (target.service.empty() || target.service == service) &&
                      (target.call.empty() || target.call == call || target.call == name);
    if (!fits || target.times == 0) continue;
    if (target.after == 0) {
      --target.times;
      return fault;
    }
    // A fault still waiting lets the search go on, so later ones may count or strike too. With
    // after = 1 and times = 1, only the second fitting request fails.
    --target.after;
  }
  return {};
}

}  // namespace online
