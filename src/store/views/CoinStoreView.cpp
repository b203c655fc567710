/*
 * Makes the store's buttons from templates, places them in panels and starts their motions, for
 * the views built on it. CreateButton gets the panel from the view's PanelFor, lets its Prepare
 * adjust the button, then wires, fills and validates it. The buttons are kept in m_buttons, and
 * destroying, resetting and placing all go by that list. PlaceInRows sets the height of a panel
 * and StackSections reads it, so the rows must be placed before the sections are stacked.
 */
#include "store/views/CoinStoreView.h"

#include <algorithm>

#include "content/records/SpecialSaleData.h"
#include "engine/animation/Tween.h"
#include "engine/base/Log.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/RectTransform.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "store/offers/SpecialSaleStoreButton.h"
#include "store/popups/CoinStorePopupV2.h"
#include "store/purchases/PurchaseService.h"

namespace game {
namespace {

using engine::RectTransform;

bool IsShownInThisScene(const SpecialSaleData& sale) {
  const std::string& scene = engine::World::Instance().ActiveSceneName();
  const bool isAtHome = scene == "Collection" || scene == "VuvavedMiniMap";
  // mustShowInGamePlayShop is enough in any scene, mustShowInCollectionShop just in the two above.
  return (sale.mustShowInCollectionShop && isAtHome) || sale.mustShowInGamePlayShop;
}

void SetProducts(CoinStoreButton& button, const StoreItemData& item) {
  const std::string regular = ProductIdOf(item.skuSuffix);
  const std::string reduced = ProductIdOf(item.saleSkuSuffix);
  const bool isOnSale =
      !item.saleSkuSuffix.empty() && !PurchaseService::Instance().GetProductPrice(reduced).empty();
  // The reduced product is used only if the item names one and the store has a price for it. Then
  // the regular one is set as well, as the slashed one.
  button.SetSKU(isOnSale ? reduced : regular);
  if (isOnSale) button.SetSlashedSKU(regular);
}

}  // namespace

void StoreMotion::Fields(engine::Fields& f) {
  f("duration", duration);
  f("position", position);
  f("scale", scale);
  f("alpha", alpha);
}

// Each part is optional: a motion with nothing but alpha set just fades. All that are set share
// one delay and one duration.
void StoreMotion::StartIntro(StoreAnimatedButtons& button, float delay) const {
  if (position) button.StartIntroMoveAnimation(delay, duration, *position);
  if (alpha) button.StartIntroFadeAnimation(delay, duration, *alpha);
  if (scale) button.StartIntroScaleAnimation(delay, duration, *scale);
}

void StoreMotion::StartOutro(StoreAnimatedButtons& button, float delay) const {
  // An intro may still be running and would pull the button the other way.
  engine::StopTweens(button);
  if (position) button.StartOutroMoveAnimation(delay, duration, *position);
  if (alpha) button.StartOutroFadeAnimation(delay, duration, *alpha);
  if (scale) button.StartOutroScaleAnimation(delay, duration, *scale);
}

void CoinStoreView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_popupRoot", m_popupRoot);
  f("m_contentPanel", m_contentPanel);
  f("m_bundlesPanel", m_bundlesPanel);
  f("m_canvasGroup", m_canvasGroup);
  f("m_bundleButtonPrefab", m_bundleButtonPrefab);
  f("m_bundleLTOButtonPrefab", m_bundleLTOButtonPrefab);
  f("m_coinButtonPrefab", m_coinButtonPrefab);
  f("m_berryButtonPrefab", m_berryButtonPrefab);
  f("m_specialSaleButtonPrefab", m_specialSaleButtonPrefab);
  f("m_specialSaleButton1resPrefab", m_specialSaleButton1resPrefab);
  f("m_verticalSpacingPerItem", m_verticalSpacingPerItem);
  f("m_verticalSpacingPerSection", m_verticalSpacingPerSection);
  f("m_intro", m_intro);
  f("m_outro", m_outro);
}

void CoinStoreView::SetFade(float alpha) {
  if (!m_canvasGroup) return;
  // A tween left running would overwrite the alpha set next.
  engine::StopTweens(*m_canvasGroup);
  m_canvasGroup->SetAlpha(alpha);
}

// --- making buttons ---

// Not at once: it may be one of them that has asked for the new ones.
void CoinStoreView::DestroyButtons() {
  // The list is emptied before the loop starts, so nothing that runs meanwhile finds the old
  // buttons in it. They are switched off here because the destroying itself comes later.
  for (const auto& button : std::exchange(m_buttons, {})) {
    button->Object().SetActive(false);
    engine::Destroy(&button->Object());
  }
}

bool CoinStoreView::isOneResSale(const SpecialSaleData& sale) {
  return sale.npcUnlock.empty() && sale.GetItemsFromSale().size() == 1;
}

bool CoinStoreView::CreateSpecialSalesButtons(bool SpecialSaleData::*isForThisView) {
  auto sales = VuvavedSaveService::Record()->GetAllCurrentSpecialSales();
  // Lowest shopElementPriority first; equal ones keep the order they had in the record.
  // PlaceInRows follows the order in which buttons are made, so this is also their order on the
  // screen.
  std::ranges::stable_sort(sales, {}, &SpecialSaleData::shopElementPriority);
  for (const auto& sale : sales)
    if (*sale.*isForThisView && IsShownInThisScene(*sale)) CreateSpecialSaleButton(sale);
  // Tells whether there are current sales at all, not whether one of them got a button here.
  return !sales.empty();
}

void CoinStoreView::CreateSpecialSaleButton(const std::shared_ptr<SpecialSaleData>& sale) {
  // Without a template of its own, a sale of one item gets the general look. If that isn't set
  // either, the sale gets no button.
  const bool isSingle = isOneResSale(*sale) && m_specialSaleButton1resPrefab;
  const auto& look = isSingle ? m_specialSaleButton1resPrefab : m_specialSaleButtonPrefab;
  if (!look) return;
  auto& button = *engine::Instantiate(look, &m_bundlesPanel->Object()).Get<SpecialSaleStoreButton>();
  button.Object().SetName("CoinStoreButton " + sale->offerId);
  button.SetSKU(ProductIdOf(sale->sku));
  Wire(button);
  button.SetData(button.TransformSaleToStoreItemData(sale));
  button.SetTitleAndTime();
  button.ValidateData(false);
  m_buttons.emplace_back(&button);
}

const std::shared_ptr<engine::Template>& CoinStoreView::TemplateFor(DataType type) const {
  if (type == DataType::BUNDLE) return m_bundleButtonPrefab;
  if (type == DataType::LTO_BUNDLE) return m_bundleLTOButtonPrefab;
  // Whatever is neither a bundle nor a coin pack gets the berry button, conversions included.
  return type == DataType::COIN_PACK ? m_coinButtonPrefab : m_berryButtonPrefab;
}

bool CoinStoreView::CreateButton(const Item& item) {
  RectTransform* panel = PanelFor(*item);
  if (!panel) {
    engine::Log::Error("(" + Type().name + ") Failed to create store button for `" + item->id + "`");
    return false;
  }
  auto& button = *engine::Instantiate(TemplateFor(item->dataType), &panel->Object()).Get<CoinStoreButton>();
  button.Object().SetName("CoinStoreButton " + item->id);
  // A conversion gets no product id.
  if (item->dataType != DataType::COIN_CONVERSION) SetProducts(button, *item);
  Prepare(button);
  Wire(button);
  button.SetData(item);
  // Comes after the product and the data are set; whether the button may be seen is then read from
  // its active flag.
  button.ValidateData(false);
  m_buttons.emplace_back(&button);
  // A hidden button stays in m_buttons but counts as not made, which lets the short view try
  // another item in its place.
  return button.Object().IsActiveSelf();
}

void CoinStoreView::Wire(CoinStoreButton& button) {
  button.owner = m_popupRoot;
  // Populate in the long view wires the same button for more offers each time; AddIfNew keeps a
  // tap on it from being handled twice.
  button.TappedButton().OnClicked.AddIfNew(m_popupRoot.Get(), &CoinStorePopupV2::HandleCoinStoreButtonClick);
}

void CoinStoreView::ResetButtons() {
  for (const auto& button : m_buttons) button->ResetAnimationProperties();
}

// --- placing them ---

std::vector<CoinStoreButton*> CoinStoreView::ShownButtonsOf(const RectTransform& panel) const {
  std::vector<CoinStoreButton*> shown;
  for (const auto& button : m_buttons) {
    if (button->Object().Parent() != &panel.Object()) continue;
    // Asked again at each layout, as a button may have to be shown or hidden since it was made.
    button->ValidateData(false);
    if (button->Object().IsActiveSelf()) shown.push_back(button.Get());
  }
  return shown;
}

// Places are parts of the panel's width from its middle, one for each column, and there must be at
// least one. With {-0.24, 0.24}, a width of 1000, a spacing of 20 and heights of 300, 280 and 300,
// the first two stand at (-240, 0) and (240, 0), the third at (-240, -320), and the panel becomes
// 620 high.
void CoinStoreView::PlaceInRows(RectTransform& panel, const std::vector<float>& places) {
  constexpr engine::Vec2 kTop{0.5f, 1};
  float rowTop = 0, bottom = 0;
  std::size_t count = 0;
  for (CoinStoreButton* button : ShownButtonsOf(panel)) {
    const std::size_t place = count++ % places.size();
    // A new row begins below the tallest button so far, not below the last one.
    if (place == 0 && count > 1) rowTop = bottom + m_verticalSpacingPerItem;
    RectTransform& rect = RectTransform::Of(button->Object());
    // With anchors and pivot at the top middle, x counts from the middle and y goes down from 0
    // into the negative.
    rect.SetAnchors({kTop, kTop});
    rect.SetPivot(kTop);
    rect.SetAnchoredPosition({panel.Width() * places[place], -rowTop});
    bottom = std::max(bottom, rowTop + rect.Height());
  }
  panel.SetHeight(bottom);
}

bool CoinStoreView::ExpandBundlesPanel() {
  PlaceInRows(*m_bundlesPanel, {0});
  // A panel without visible buttons gets the height 0, so this tells whether a bundle is shown.
  return m_bundlesPanel->Height() > 0;
}

void CoinStoreView::StackSections(const std::vector<RectTransform*>& sections) {
  float bottom = 0;
  for (RectTransform* section : sections) {
    // A missing or hidden section takes no room, and the next one moves up.
    if (!section || !section->Object().IsActiveSelf()) continue;
    section->SetAnchoredPosition({0, -bottom});
    // The spacing is added after the last section too: heights of 600 and 300 with a spacing of 40
    // put the second at -640 and make the content 980 high.
    bottom += section->Height() + m_verticalSpacingPerSection;
  }
  m_contentPanel->SetHeight(bottom);
}

}  // namespace game
