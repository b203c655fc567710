#pragma once

#include "store/views/CoinStoreView.h"

namespace engine {
class ScrollView;
}

namespace game {

// All that the store has, in one list: bundles, coin packs in two columns, and the conversions in a row.
class CoinStorePopupLongView : public CoinStoreView {
 public:
  void Populate() override;
  void ExpandContentPanel() override;
  // Ends at the place that the store was opened for.
  void StartIntroAnimation();
  void StartOutroAnimation();

  void Fields(engine::Fields& f) override;

 protected:
  engine::RectTransform* PanelFor(const StoreItemData& item) const override;
  void Prepare(CoinStoreButton& button) override;

 private:
  engine::Routine DoIntroAnimation();
  engine::Routine DoOutroAnimation();
  // How far down the list that place is; nothing for one that it doesn't have.
  std::optional<float> DepthOfLocation() const;

  engine::Ref<engine::RectTransform> m_coinsPanel, m_berriesPanel, m_offersPanel;
  engine::Ref<engine::ScrollView> m_scrollView;
  float m_moveToCoinConversionDuration = 0.2f;
  engine::Curve m_moveToCoinConversionCurve;
};

}  // namespace game
