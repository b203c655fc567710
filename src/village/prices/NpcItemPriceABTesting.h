#pragma once

#include <optional>
#include <string>

#include "content/tables/CohortSheet.h"
#include "engine/objects/Component.h"
#include "foundation/downloads/ContentFile.h"
#include "foundation/services/Singleton.h"

namespace game {

// Prices of decorations, in berries, that are tried out on cohorts of players without a new build.
class NpcItemPriceABTesting : public engine::Component, public Singleton<NpcItemPriceABTesting> {
 public:
  static constexpr const char* csvFileName = "NpcItemWumpleberryPrices.csv";

  static void CreateInstance(DownloadManager* downloadManager);

  // The player's cohort.
  static std::string Group();
  // Nothing for an item that keeps its own price.
  std::optional<int> GetNpcPrice(const std::string& itemId) const;

 protected:
  void OnCreate() override { BecomeInstance(); }
  void OnStart() override { file_.Load(downloadManager_.Get()); }

 private:
  engine::Ref<DownloadManager> downloadManager_;
  CohortSheet prices_;
  ContentFile file_{{.fileName = csvFileName, .protection = Protection::EncipheredOrPlain},
                    [this](std::string_view csv, ContentFile::Origin) { prices_.Add(csv); }};
};

}  // namespace game
