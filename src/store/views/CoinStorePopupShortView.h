#pragma once

#include "store/views/CoinStoreView.h"

namespace engine {
class Button;
}

namespace game {

// What the store shows first: a few bundles, one row of currencies, and the way to the long view.
class CoinStorePopupShortView : public CoinStoreView {
 public:
  void Populate() override;
  void ExpandContentPanel() override;
  void StartIntroAnimation();
  // Makes room for the long view.
  void StartSwitchAnimation() { Leave(m_switch); }
  void StartOutroAnimation() { Leave(m_outro); }

  void Fields(engine::Fields& f) override;

 protected:
  engine::RectTransform* PanelFor(const StoreItemData& item) const override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void ExpandViewport();
  void Leave(const StoreMotion& motion);
  engine::Routine HideAfter(float seconds);

  engine::Ref<engine::RectTransform> m_currencyPanel, m_viewPort;
  engine::Ref<engine::Button> m_moreButton;
  engine::Ref<StoreAnimatedButtons> m_coinButton, m_berryButton;
  float m_introDelay = 0.2f;
  StoreMotion m_switch;
};

}  // namespace game
