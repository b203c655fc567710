#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "content/records/StoreItemData.h"
#include "engine/animation/Curve.h"
#include "engine/objects/Component.h"

namespace engine {
class CanvasGroup;
class RectTransform;
class Template;
}  // namespace engine

namespace game {

class CoinStoreButton;
class CoinStorePopupV2;
struct SpecialSaleData;
class StoreAnimatedButtons;

// How the buttons of a view come or go. What has no curve doesn't change.
struct StoreMotion {
  float duration = 0.2f;
  std::optional<engine::Curve> position, scale, alpha;

  void StartIntro(StoreAnimatedButtons& button, float delay) const;
  void StartOutro(StoreAnimatedButtons& button, float delay) const;
  void Fields(engine::Fields& f);
};

// What the two views of the coin store have in common: they make buttons for items and offers, and set them
// in sections, one below the other, with the bundles on top.
class CoinStoreView : public engine::Component {
 public:
  using Item = std::shared_ptr<StoreItemData>;

  // Makes all buttons anew.
  virtual void Populate() = 0;
  // Places the buttons, and makes the list as high as they need.
  virtual void ExpandContentPanel() = 0;
  void SetFade(float alpha);
  static bool isOneResSale(const SpecialSaleData& sale);

  void Fields(engine::Fields& f) override;

 protected:
  using DataType = StoreItemData::DataType;
  using Buttons = std::vector<engine::Ref<CoinStoreButton>>;

  // From the motion of one button to that of the next.
  static constexpr float kStagger = 0.05f;

  // Where the button of an item goes; null for one that this view doesn't list.
  virtual engine::RectTransform* PanelFor(const StoreItemData& item) const = 0;
  // Of a button that has just been made.
  virtual void Prepare(CoinStoreButton&) {}

  void DestroyButtons();
  // For the player's current offers that have the flag. False when the player has none at all.
  bool CreateSpecialSalesButtons(bool SpecialSaleData::* isForThisView);
  // True when the item has got a button that is shown.
  bool CreateButton(const Item& item);
  void Wire(CoinStoreButton& button);

  // Those of a panel, validated again.
  std::vector<CoinStoreButton*> ShownButtonsOf(const engine::RectTransform& panel) const;
  // In rows with these places, each a share of the panel's width from its middle.
  void PlaceInRows(engine::RectTransform& panel, const std::vector<float>& places);
  // Answers whether there is a bundle.
  bool ExpandBundlesPanel();
  void StackSections(const std::vector<engine::RectTransform*>& sections);
  void ResetButtons();

  engine::Ref<CoinStorePopupV2> m_popupRoot;
  Buttons m_buttons;
  engine::Ref<engine::RectTransform> m_contentPanel, m_bundlesPanel;
  engine::Ref<engine::CanvasGroup> m_canvasGroup;
  StoreMotion m_intro, m_outro;

 private:
  void CreateSpecialSaleButton(const std::shared_ptr<SpecialSaleData>& sale);
  const std::shared_ptr<engine::Template>& TemplateFor(DataType type) const;

  std::shared_ptr<engine::Template> m_bundleButtonPrefab, m_bundleLTOButtonPrefab, m_coinButtonPrefab,
      m_berryButtonPrefab, m_specialSaleButtonPrefab, m_specialSaleButton1resPrefab;
  float m_verticalSpacingPerItem = 10;
  float m_verticalSpacingPerSection = 20;
};

}  // namespace game
