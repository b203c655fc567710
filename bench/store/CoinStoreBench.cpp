/*
 * Measures how long the coin store takes to rebuild its contents. The setup starts the services
 * against the embedded server, opens the village scene and the store popup, and lets the opening
 * play out. Each iteration then refreshes the store and runs one frame, and the teardown undoes
 * the setup so that a later benchmark starts afresh.
 */
#include <benchmark/benchmark.h>

#include "content/constants/GameConstants.h"
#include "content/records/StoreItemData.h"
#include "engine/base/PerRun.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "online/Hosts.h"
#include "startup/ServiceInitializer.h"
#include "store/buttons/CoinStoreButton.h"
#include "store/popups/CoinStorePopupV2.h"
#include "store/purchases/PurchaseService.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

CoinStorePopupV2& OpenStoreInTheVillage() {
  engine::World::Restart();
  // Set before the services start, so that they already find the embedded server counted as
  // online.
  online::CountOwnServerAsOnline();
  ServiceInitializer::Initialize("Title");
  GameConstants::OnVEZResourcesUpdated();
  engine::World::Instance().OpenScene(*engine::Load<engine::Template>("Scenes/EmptyScene"), "Collection");
  std::vector<std::string> products;
  for (const auto& item : GameConstants::StoreItemDataInfos) products.push_back(ProductIdOf(item->skuSuffix));
  auto& store = *NewPopupService::Instance()->GetPopup<CoinStorePopupV2>("CoinStoreV2Popup");
  // The purchase service gets the product ids of the whole catalogue before the store is opened.
  PurchaseService::Instance().InitService(products, false, {},
                                          *NewPopupService::Instance()->AttachPoint().Components()[0]);
  // Sixty frames of 0.02 s are 1.2 s of game time. They are played once before the store opens and
  // once after, so that neither the scene's start nor the opening falls into the measurement.
  const auto play = [] {
    for (int i = 0; i < 60; ++i) engine::World::Instance().Frame(0.02f);
  };
  play();
  NewPopupService::Instance()->OpenAndCloseOthers(&store);
  play();
  return store;
}

// Both views with the whole catalogue, made and placed, and the frame that ends the old buttons. Must stay
// below 8 ms.
void BuildingTheCoinStore(benchmark::State& state) {
  CoinStorePopupV2& store = OpenStoreInTheVillage();
  for (auto _ : state) {
    store.RefreshContents();
    engine::World::Instance().Frame(0.02f);
  }
  double buttons = 0;
  // Inactive objects are included, because the view that is not showing has buttons too.
  for (auto* button : store.Object().GetAllInChildren<CoinStoreButton>(engine::Inactive::Include))
    buttons += button->Object().Name().starts_with("CoinStoreButton");
  state.counters["buttons"] = buttons;
  engine::World::Instance().Quit();
  engine::World::Restart();
  engine::ForgetRun();
  online::StopEmbeddedServer();
}
BENCHMARK(BuildingTheCoinStore)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace game
