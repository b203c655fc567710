#pragma once

#include <memory>
#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class ImageView;
class Text;
}  // namespace engine

namespace online {
struct Product;
}

namespace game {

class CoinStoreFlowController;
class CollectionPanesController;
class IconDatabase;
struct StoreItemData;
class WumpleThumbnailIconDatabase;

// The village's slots for the limited-time bundles that run: "Village/Sales/Column". A tap opens
// the coin store at the bundle.
class LTOSaleButton : public engine::Component {
 public:
  // Fills the slots anew.
  void Setup();
  void ShowLtoSale(int saleButtonIndex);

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  using Bundle = std::shared_ptr<StoreItemData>;

  engine::Routine SetupOnceKnown();
  // In the next slot; false without a slot or a picture.
  bool Show(const Bundle& bundle);
  bool ShowPicture(std::size_t slot, const StoreItemData& bundle);
  void Countdown(std::size_t slot);
  void HandlePurchaseProductFulfilled(const online::Product& product);

  engine::Ref<CollectionPanesController> m_collectionsPanesController;
  std::shared_ptr<IconDatabase> m_iconDatabase;
  std::shared_ptr<WumpleThumbnailIconDatabase> m_wumpleIconDatabase;
  // One entry for each slot.
  std::vector<engine::Ref<engine::GameObject>> m_artObject, m_defaultArt;
  std::vector<engine::Ref<engine::ImageView>> m_wumpleArt, m_decorationArt;
  std::vector<engine::Ref<engine::Text>> m_timerLabel;

  std::vector<Bundle> m_ltoStoreItemData;  // Those that are shown, by slot.
  std::shared_ptr<CoinStoreFlowController> m_coinStoreFlowController;
};

}  // namespace game
