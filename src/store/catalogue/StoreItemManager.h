#pragma once

#include "engine/objects/Component.h"
#include "foundation/downloads/ContentFile.h"
#include "foundation/services/Singleton.h"
#include "store/catalogue/StoreItemDatabase.h"

namespace game {

// Fetches the list of the products that the game may sell, and starts the purchase service once it is settled
// which copy counts. Without any copy nothing can be bought.
class StoreItemManager : public engine::Component, public Singleton<StoreItemManager> {
 public:
  static constexpr const char* IapSkusJsonFile = "IAPSKUs.json";

  StoreItemManager();
  static void CreateInstance(DownloadManager* downloadManager);
  // Whole product ids; none before a list has been read.
  static std::vector<std::string> GetIAPSkus();

 protected:
  void OnCreate() override { BecomeInstance(); }
  void OnStart() override;

 private:
  void ReadList(std::string_view json);
  void HandleListChecked(bool isFresh);

  engine::Ref<DownloadManager> m_downloadManager;
  StoreItemDatabase m_storeItemDatabase;
  ContentFile file_;
  bool hasList_ = false;
  bool isChecked_ = false;
};

}  // namespace game
