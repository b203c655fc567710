#pragma once

#include "store/buttons/CoinStoreButton.h"

namespace game {

// The older bundle button, which shows the goods in fixed boxes: resources on the left, the rest on the
// right.
class CoinStoreButtonBundle : public CoinStoreButton {
 public:
  void SetData(const Item& item) override;
  void Fields(engine::Fields& f) override;

 private:
  using Part = engine::Ref<engine::GameObject>;

  void ShowBoxes(const StoreItemData& item);
  void ShowBoosters(const StoreItemData& item);
  void ShowBox(const Part& box, const StoreItemData& item);
  void ShowBanner(const std::string& saleBanner);

  Part m_left8Box, m_left6Box, m_left3Box, m_left2Box, m_right1Box, m_right2Box, m_whole3Box;
  Part m_headerBox;
  engine::Ref<engine::Text> m_headerText;
  Part m_mostPopularBanner, m_bestValueBanner, m_bestDealBanner, m_specialOfferBanner, m_saleBanner;
  Part m_designBooster3, m_designBooster5;
};

}  // namespace game
