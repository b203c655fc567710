#pragma once

#include "store/buttons/CoinStoreButton.h"

namespace game {

class CoinStoreCurrencyImage;

// A coin pack, or berries for coins.
class CoinStoreButtonSingleItem : public CoinStoreButton {
 public:
  void SetData(const Item& item) override;
  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<CoinStoreCurrencyImage> m_imageController;
};

// A conversion in two sizes, for a row of two and a row of three. It stands for the one that is shown.
class CoinStoreButtonBerry : public CoinStoreButton {
 public:
  CoinStoreButton& activeButton() const { return isBig_ ? *m_bigButton : *m_smallButton; }
  void SetBig(bool isBig);

  const std::string& SKU() const override { return activeButton().SKU(); }
  void SetSKU(const std::string& sku) override;
  const std::string& SlashedSKU() const override { return activeButton().SlashedSKU(); }
  void SetSlashedSKU(const std::string& sku) override;
  const IconDatabase* iconDatabase() const override { return activeButton().iconDatabase(); }
  WumpleThumbnailIconDatabase* thumbnailDatabase() const override {
    return activeButton().thumbnailDatabase();
  }
  const Item& storeItemData() const override { return activeButton().storeItemData(); }
  void SetData(const Item& item) override;
  void HandleButtonClick() override { activeButton().HandleButtonClick(); }
  CoinStoreButton& TappedButton() override { return activeButton(); }

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override { SetBig(isBig_); }

 private:
  engine::Ref<CoinStoreButton> m_smallButton, m_bigButton;
  bool isBig_ = true;
};

}  // namespace game
