/*
 * Shows one item large and carries out its purchase or cancellation. The base class holds the
 * flow, while the derived ones supply the item, its picture, the payment and the event for the
 * pane. SetData stores the item and then opens the view with a card and a price. A buy tap checks
 * the berries, pays, updates the card, tells the pane and hides the view, in that order. The card
 * reference doubles as the state: without it there is nothing to buy.
 */
#include "village/panes/DetailViews.h"

#include "content/characters/CollectionNpcGraphicLoader.h"
#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "foundation/texts/Localization.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/record/OwnedGoods.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/CollectionPanesController.h"
#include "village/panes/NpcItemView.h"

namespace game {

ENGINE_COMPONENT(DecorationDetailView);
ENGINE_COMPONENT(WumpleDetailView);

void ItemDetailView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_npcName", m_npcName);
  f("m_npcPrice", m_npcPrice);
  f("m_buyButton", m_buyButton);
  f("m_cancelButton", m_cancelButton);
}

void ItemDetailView::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("ForceBuyButtonClick", &ItemDetailView::ForceBuyButtonClick);
  m("HandleCancelButtonClick", &ItemDetailView::HandleCancelButtonClick);
  m("CancelButtonClick", &ItemDetailView::CancelButtonClick);
  m("ForcePriceForFTUE", &ItemDetailView::ForcePriceForFTUE);
}

void ItemDetailView::OnCreate() {
  if (m_buyButton) m_buyButton->Clicked.Add(this, &ItemDetailView::HandleBuyButtonClick);
  if (m_cancelButton) m_cancelButton->Clicked.Add(this, &ItemDetailView::HandleCancelButtonClick);
}

void ItemDetailView::OnStart() {
  // A view that was opened before its start already has a card and must stay visible.
  if (!m_npcItemView) HideView();
}

void ItemDetailView::Open(NpcItemView& card, int price) {
  // Set before RefreshView activates the object, or OnStart could find no card and hide the view
  // again.
  m_npcItemView = &card;
  price_ = price;
  RefreshView();
}

void ItemDetailView::RefreshView() {
  Object().SetActive(true);
  SetLabel(m_npcName, Localization::GetText(NpcData().nameLocalizationId));
  SetLabel(m_npcPrice, Localization::ConvertInt(price_));
  ShowPicture();
}

void ItemDetailView::HideView() {
  // From here on a buy tap counts as a cancel.
  m_npcItemView = nullptr;
  Object().SetActive(false);
}

// Changes the label alone. With a price of 50 and a forced "0", the purchase still takes 50, and
// the next RefreshView writes 50 again.
void ItemDetailView::ForcePriceForFTUE(const std::string& forcedValue) {
  SetLabel(m_npcPrice, forcedValue);
}

bool ItemDetailView::CanUserPurchase() const {
  // Free items pass without a look at the berries. At a price of 40, 39 berries are too few and 40
  // are enough.
  return price_ <= 0 || VuvavedSaveService::Record()->GetUnadjustedWumpleBerries() >= price_;
}

void ItemDetailView::HandleBuyButtonClick() {
  if (!m_npcItemView) return HandleCancelButtonClick();
  if (!CanUserPurchase())
    return ShowNotEnoughCurrency((m_buyButton ? m_buyButton->GetTransform() : GetTransform()).Position());
  BuyButtonClick();
  HideView();
}

void ItemDetailView::BuyButtonClick() {
  // Kept in a local, since a listener of the pane's event may hide the view and so clear the
  // member.
  NpcItemView* card = m_npcItemView.Get();
  if (!card) return;
  // Some of the last level's berries may be spent: they don't fly in any more, and the counter has them now.
  if (price_ > 0) VuvavedSaveService::Record()->wumpleberryReward = 0;
  Pay();
  // The list may have moved under the view, and given the card to another item.
  if (card->NpcData().id == NpcData().id) {
    card->ShowPlaceButton();
    card->IncrementQuanity();
  }
  // After Pay, because the event tells the pane that the item is paid for, and the pane saves
  // then.
  TellPane(*card);
}

void ItemDetailView::HandleCancelButtonClick() {
  CancelButtonAction();
  HideView();
  CancelEvent();
}

// --- decorations ---

void DecorationDetailView::Fields(engine::Fields& f) {
  ItemDetailView::Fields(f);
  f("m_npcPlacement", m_npcPlacement);
  f("m_whereText", m_whereText);
}

void DecorationDetailView::SetData(const DecorationItemData& row, NpcItemView& card) {
  // A copy, made before Open because the name and the picture are read from it through NpcData.
  m_decorationItemData = row;
  Open(card, row.npcItemPrice);
}

// Holds only until the pane grants the copy, so Pay has to ask before TellPane runs.
bool DecorationDetailView::IsFirst() const {
  return !VuvavedSaveService::Record()->OwnsWumple(NpcData().id);
}

void DecorationDetailView::ShowPicture() {
  // RefreshView can run again for an open view, and the old picture would stay beside the new one.
  DestroyExistingDecoration();
  CollectionNpcGraphicLoader::GetGraphicInstance(NpcData().id, {}, m_npcPlacement.Get());
  TellPlace();
}

void DecorationDetailView::TellPlace() {
  const std::string& here = VuvavedSaveService::Record()->CurrentCollectionLocationId;
  const auto place = CollectionLocationDatabase::Instance().GetLocationData(here);
  // Shown when the player's place is known and isn't the one that unlocks the item. The text names
  // the place where the player is, not the item's own.
  SetShown(m_whereText, place && m_decorationItemData.decorationData.npcUnlockLocation != here);
  if (place)
    SetLabel(m_whereText, engine::Format(Localization::GetText("Detail_Where"),
                                         Localization::GetText(place->NameLocalizationId)));
}

void DecorationDetailView::DestroyExistingDecoration() {
  for (engine::GameObject* picture : m_npcPlacement->Children()) engine::Destroy(picture);
}

void DecorationDetailView::HideView() {
  DestroyExistingDecoration();
  ItemDetailView::HideView();
}

void DecorationDetailView::Pay() {
  const std::string& id = NpcData().id;
  // The price id goes along with the first copy only; further copies pass an empty one.
  WumpleInventory::RemoveBerries(NpcPrice(), BerryEffector::DECORPURCHASE, id,
                                 IsFirst() ? PriceIdOf(id) : "");
}

void DecorationDetailView::TellPane(NpcItemView& card) {
  // Set before the event, so that whoever starts the placing in response finds the flag on.
  if (auto* panes = CollectionPanesController::Instance()) panes->isPlacingDecoration = true;
  BuyButtonAction(m_decorationItemData, card);
}

// --- characters ---

void WumpleDetailView::Fields(engine::Fields& f) {
  ItemDetailView::Fields(f);
  f("m_npcImage", m_npcImage);
}

void WumpleDetailView::SetData(const VuvavedItemData& itemData, NpcItemView& card) {
  m_wumpleItemData = itemData;
  Open(card, itemData.wumpleData.price);
}

void WumpleDetailView::ShowPicture() {
  if (m_npcImage) m_npcImage->SetSprite(WumpleThumbnailIconDatabase::Instance().GetSprite(NpcData().id));
}

void WumpleDetailView::Pay() {
  const std::string& id = NpcData().id;
  // Unlike for decorations, the price id is passed with every purchase.
  WumpleInventory::RemoveBerries(NpcPrice(), BerryEffector::WUMPLEPURCHASE, id, PriceIdOf(id));
}

}  // namespace game
