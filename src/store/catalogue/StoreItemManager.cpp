/*
 * Reads the product list and starts purchases when two things have happened, in whichever order: a
 * list was read, and the file was reported as checked. ReadList and HandleListChecked each set
 * their own flag and test the other's.
 */
#include "store/catalogue/StoreItemManager.h"

#include "foundation/downloads/DownloadManager.h"
#include "store/purchases/PurchaseServiceInitializer.h"

namespace game {

ENGINE_COMPONENT(StoreItemManager);

StoreItemManager::StoreItemManager()
    : file_({.fileName = IapSkusJsonFile, .priority = DownloadPriority::Blocker},
            [this](std::string_view json, ContentFile::Origin) { ReadList(json); }) {}

void StoreItemManager::CreateInstance(DownloadManager* downloadManager) {
  engine::NewObject<StoreItemManager>("StoreItemManager").m_downloadManager = downloadManager;
}

std::vector<std::string> StoreItemManager::GetIAPSkus() {
  return Instance() ? Instance()->m_storeItemDatabase.GetSkuList() : std::vector<std::string>();
}

void StoreItemManager::OnStart() {
  // Added before Load, so that a check that ends during the call is heard too.
  file_.CheckedEvent.Add(this, &StoreItemManager::HandleListChecked);
  file_.Load(m_downloadManager.Get());
}

void StoreItemManager::ReadList(std::string_view json) {
  m_storeItemDatabase.ReadIAPSKUs(json);
  // Reached only if the text parsed; a throw leaves hasList_ as it was.
  hasList_ = true;
  if (isChecked_) VuvavedPurchaseServiceInitializer::CreateInstance();
}

void StoreItemManager::HandleListChecked(bool) {
  isChecked_ = true;
  if (hasList_) VuvavedPurchaseServiceInitializer::CreateInstance();
}

}  // namespace game
