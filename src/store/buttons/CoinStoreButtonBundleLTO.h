#pragma once

#include "store/buttons/CoinStoreButtonBundleV2.h"

namespace game {

// A limited-time bundle, which counts down to its end and then has the store fill itself anew.
class CoinStoreButtonBundleLTO : public CoinStoreButtonBundleV2 {
 public:
  void SetData(const Item& item) override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  engine::Routine Tick();
  void UpdateLabel();

  engine::Ref<engine::Text> m_ltoLabel;
  // Where the label's parent stands when a banner needs its place.
  engine::Ref<engine::RectTransform> m_bannerAnchor;
  std::string m_timerTextKey;
  std::string m_labelPrefix;
  engine::RoutineHandle tick_;
};

}  // namespace game
