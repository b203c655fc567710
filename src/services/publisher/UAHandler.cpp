/*
 * Parks install and purchase details in the preferences, one key for each, so that they outlast
 * the run. A later call passes the install text on, once the collector is ready, and then forgets
 * it.
 */
#include "services/publisher/UAHandler.h"

#include "engine/data/Format.h"
#include "engine/files/Preferences.h"
#include "services/personaldata/DataCollection.h"

namespace game {
namespace {

using engine::Preferences;

constexpr const char* kInstallKey = "CORVANEDATA_INSTALL_STRING";
constexpr const char* kPurchaseKey = "CORVANEDATA_PURCHASE_STRING";

void KeepFirst(const char* key, const std::string& text) {
  if (!Preferences::Has(key)) Preferences::SetText(key, text);
}

}  // namespace

void UAHandler::SetPrecalledData(const std::string& attribution) {
  KeepFirst(kInstallKey, attribution);
}

void UAHandler::SetPrecalledPurchaseData(const std::string& productID, float productPriceLocal,
                                         const std::string& currencyCode) {
  // Three parts in one text: "pack", 2.5 and "EUR" become pack|2.5|EUR.
  KeepFirst(kPurchaseKey, engine::Format("{0}|{1}|{2}", productID, productPriceLocal, currencyCode));
}

void UAHandler::ProcessPrecalledData() {
  // While the collector isn't ready the text stays stored, so the call can be repeated. Deleting
  // it afterwards keeps an install from being tracked twice.
  if (!Preferences::Has(kInstallKey) || !DataCollection::IsReady()) return;
  DataCollection::TrackAppInstall(Preferences::GetText(kInstallKey));
  Preferences::Delete(kInstallKey);
}

}  // namespace game
