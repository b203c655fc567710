#pragma once

#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class Button;
class ImageView;
class Text;
}  // namespace engine

namespace game {

struct IapResource;
class IconDatabase;

// A product with its kind, as the platform's store tells them apart.
struct SingleIap {
  enum class ProductType { Consumable, NonConsumable, Subscription };

  std::string productId;
  ProductType productType = ProductType::Consumable;

  void Fields(engine::Fields& f);
};

// One coin pack of the older store, with what comes with it. The store does the selling.
class WumplePurchasingButton : public engine::Component {
 public:
  engine::Event<const std::string& /*productId*/> Clicked;

  const std::string& Sku() const { return m_defaultSku; }
  void SetSku(const std::string& sku);
  bool Interactable() const;
  void SetInteractable(bool interactable);

  void UpdateDisplay();
  void HandleButtonClick();
  static std::string GetFormattedCoinQuantity(int coins);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void ShowCoins(const IapResource& pack);
  void ShowDiscount(const IapResource& pack);
  void ShowExtras(const IapResource& pack);
  void ShowBadge(const std::string& saleBanner);
  void ShowPrice();

  bool m_isHeroImage = false;  // The large first pack.
  engine::Ref<engine::Text> m_coinQuantityText, m_localizedPriceText, m_localizedDiscountText;
  engine::Ref<engine::ImageView> m_saleBanner;  // With a text below it.
  engine::Ref<engine::GameObject> m_rewardIcon;
  std::string m_defaultSku;
  std::shared_ptr<IconDatabase> m_iconDb;
  engine::Ref<engine::GameObject> m_bundledBoosterObject, m_bundledWumpleberryObject;
  engine::Ref<engine::ImageView> m_bundledBoosterImage;
  engine::Ref<engine::Text> m_bundledBoosterQty, m_bundledWumpleberryQty;

  engine::Ref<engine::Button> m_button;
  bool reportedNoPrice = false;
};

}  // namespace game
