/*
 * Builds a mailto link from localized texts and hands it to the device, which leaves the sending
 * to the player and their mail program.
 */
#include "services/legal/DeleteAccount.h"

#include "engine/device/Device.h"
#include "engine/device/Settings.h"
#include "engine/objects/Methods.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

ENGINE_COMPONENT(DeleteAccount);

void DeleteAccount::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("emailAddress", emailAddress);
  f("subjectKey", subjectKey);
  f("bodyKey", bodyKey);
}

void DeleteAccount::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("OpenEmail", &DeleteAccount::OpenEmail);
}

void DeleteAccount::OpenEmail() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // Without a record the id becomes an empty text, so the mail still opens.
  const std::string body = engine::Format(Localization::GetText(bodyKey), record ? record->playerId : "");
  const std::string address = emailAddress.empty() ? engine::Settings::Get("SUPPORT_EMAIL") : emailAddress;
  // Subject and body are escaped separately and after formatting: a raw "&" in either would
  // otherwise begin another field of the link.
  engine::Device::Instance().openUrl("mailto:" + address +
                                     "?subject=" + MyEscapeURL(Localization::GetText(subjectKey)) +
                                     "&body=" + MyEscapeURL(body));
}

std::string DeleteAccount::MyEscapeURL(std::string_view text) {
  return engine::EscapeUrl(text);
}

}  // namespace game
