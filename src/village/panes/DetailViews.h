#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "village/panes/ItemData.h"

namespace engine {
class Button;
class ImageView;
class Text;
}  // namespace engine

namespace game {

class NpcItemView;

// Shows the item of a card large and asks whether to buy it. This is where its berries are taken; the pane
// grants it and saves.
class ItemDetailView : public engine::Component {
 public:
  // Before the view hides, and after.
  engine::Event<> CancelButtonAction;
  engine::Event<> CancelEvent;
  // Where the buy button is. The view stays open.
  engine::Event<engine::Vec3> ShowNotEnoughCurrencyAction;

  void RefreshView();
  virtual void HideView();
  bool IsOpen() const { return Object().IsActiveSelf(); }

  int NpcPrice() const { return price_; }
  bool CanUserPurchase() const;
  void HandleBuyButtonClick();
  void ForceBuyButtonClick() { HandleBuyButtonClick(); }
  // Takes the price, whatever the player has, and tells the card and the pane. The view stays open.
  void BuyButtonClick();
  void ShowNotEnoughCurrency(engine::Vec3 position) { ShowNotEnoughCurrencyAction(position); }
  void HandleCancelButtonClick();
  void CancelButtonClick() { CancelButtonAction(); }
  void ForcePriceForFTUE(const std::string& forcedValue);

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void Open(NpcItemView& card, int price);
  virtual const BasePlaceableData& NpcData() const = 0;
  virtual void ShowPicture() = 0;
  virtual void Pay() = 0;
  virtual void TellPane(NpcItemView& card) = 0;
  void OnCreate() override;
  void OnStart() override;

 private:
  engine::Ref<engine::Text> m_npcName;
  engine::Ref<engine::Text> m_npcPrice;
  engine::Ref<engine::Button> m_buyButton;
  engine::Ref<engine::Button> m_cancelButton;

  engine::Ref<NpcItemView> m_npcItemView;
  int price_ = 0;
};

class DecorationDetailView : public ItemDetailView {
 public:
  // It is paid for.
  engine::Event<const DecorationItemData&, NpcItemView&> BuyButtonAction;

  void SetData(const DecorationItemData& row, NpcItemView& card);
  void HideView() override;
  void Fields(engine::Fields& f) override;

 private:
  const BasePlaceableData& NpcData() const override { return m_decorationItemData.decorationData; }
  void ShowPicture() override;
  void Pay() override;
  void TellPane(NpcItemView& card) override;
  void DestroyExistingDecoration();
  // What belongs to another place is built here, too.
  void TellPlace();
  bool IsFirst() const;  // Of those that the player has.

  engine::Ref<engine::GameObject> m_npcPlacement;
  engine::Ref<engine::Text> m_whereText;
  DecorationItemData m_decorationItemData;
};

class WumpleDetailView : public ItemDetailView {
 public:
  // It is paid for.
  engine::Event<const VuvavedItemData&, NpcItemView&> BuyButtonAction;

  void SetData(const VuvavedItemData& itemData, NpcItemView& card);
  void Fields(engine::Fields& f) override;

 private:
  const BasePlaceableData& NpcData() const override { return m_wumpleItemData.wumpleData; }
  void ShowPicture() override;
  void Pay() override;
  void TellPane(NpcItemView& card) override { BuyButtonAction(m_wumpleItemData, card); }

  engine::Ref<engine::ImageView> m_npcImage;
  VuvavedItemData m_wumpleItemData;
};

}  // namespace game
