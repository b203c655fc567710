#pragma once

#include <initializer_list>
#include <memory>

#include "engine/objects/Component.h"

namespace engine {
class Button;
class Template;
class Text;
}  // namespace engine

namespace game {

class IconDatabase;
struct SpecialSaleData;
class WumpleThumbnailIconDatabase;

// What the popup and the panels of an offer have in common: texts, prices, and a cell for each of the goods.
// A template may leave out any of it.
class OfferFace {
 public:
  using Container = engine::Ref<engine::GameObject>;

  void ShowTexts(const SpecialSaleData& offer) const;
  // Without a network at the start, the store tells them only later.
  void ShowPrices(const SpecialSaleData& offer) const;

  void DrawVuvaved(const SpecialSaleData& offer, const Container& container) const;
  void DrawCostumes(const SpecialSaleData& offer, const Container& container) const;
  void DrawDecors(const SpecialSaleData& offer, const Container& container) const;
  void DrawResources(const SpecialSaleData& offer, const Container& container) const;
  // Removes the cells that were drawn. A container is shown only while it has some.
  static void Clean(std::initializer_list<Container> containers);

  void Fields(engine::Fields& f);

  engine::Ref<engine::Button> m_buyButton;
  Container itemsTemplatesContent, wumpleTemplatesContent;

 private:
  engine::Ref<engine::Text> m_titleText, m_mainText, m_secondaryText, m_priceText, m_oldPriceText;
  std::shared_ptr<engine::Template> itemTemplate, wumpleTemplate;  // Each is a CoinStoreButtonBundleItem.
  std::shared_ptr<IconDatabase> m_iconDatabase;
  std::shared_ptr<WumpleThumbnailIconDatabase> m_thumbnailDatabase;
};

}  // namespace game
