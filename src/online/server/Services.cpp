/*
 * Lists the makers of the services by name, in a basic table and a longer one built upon it.
 */
#include "online/server/Services.h"

#include "online/server/ContentEnvironments.h"
#include "online/server/Service.h"

namespace online {

// Names a function that the service's own file defines:  std::unique_ptr<Service> MakePushService(Server&);
#define SERVICE(name, Make)               \
  std::unique_ptr<Service> Make(Server&); \
  all.emplace(name, Make)

ServiceMakers AllServices() {
  ServiceMakers all;
  // One a line, sorted.
  SERVICE("api", MakeConsentService);
  SERVICE("backend", MakeBackendService);
  SERVICE("content", MakeContentService);
  SERVICE("identity", MakeIdentityService);
  SERVICE("prod", MakeGateway);
  SERVICE("push", MakePushService);
  SERVICE("scores", MakeScoresService);
  return all;
}

ServiceMakers AllServicesWithTestAccounts() {
  ServiceMakers all = AllServices();
  SERVICE("providers", MakeProviderService);
#ifndef RELEASE_BUILD
  // Under the same condition as the file that defines the maker; without it a release build would
  // not link.
  SERVICE(kUploadService, MakeUploadService);
#endif
  return all;
}

}  // namespace online
