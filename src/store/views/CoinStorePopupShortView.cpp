/*
 * Shows a small choice from the store. Populate picks the items by the layout and by the number of
 * places, and the intro lays them out, fits the viewport and lets them come in one after another.
 * Both ways out run through Leave and differ just in the motion; a routine then hides the object.
 * The "More" button is tied to the popup while the view is enabled.
 */
#include "store/views/CoinStorePopupShortView.h"

#include <algorithm>

#include "content/constants/GameConstants.h"
#include "content/records/SpecialSaleData.h"
#include "engine/animation/Tween.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/ScrollView.h"
#include "engine/objects/World.h"
#include "foundation/logging/LogIt.h"
#include "store/buttons/CoinStoreButton.h"
#include "store/catalogue/LimitedTimeBundles.h"
#include "store/popups/CoinStorePopupV2.h"

namespace game {
namespace {

using Ids = std::vector<std::string>;

// For "More" and the free offers.
constexpr float kFooterHeight = 186.05f;

Ids OrElse(const Ids& ids, const Ids& otherwise) {
  return ids.empty() ? otherwise : ids;
}

}  // namespace

ENGINE_COMPONENT(CoinStorePopupShortView);

void CoinStorePopupShortView::Fields(engine::Fields& f) {
  CoinStoreView::Fields(f);
  f("m_currencyPanel", m_currencyPanel);
  f("m_viewPort", m_viewPort);
  f("m_moreButton", m_moreButton);
  f("m_coinButton", m_coinButton);
  f("m_berryButton", m_berryButton);
  f("m_introDelay", m_introDelay);
  f("m_switch", m_switch);
}

void CoinStorePopupShortView::OnEnable() {
  // Paired with the removal in OnDisable, so that showing the view again doesn't add the handler a
  // second time.
  if (m_popupRoot) m_moreButton->Clicked.Add(m_popupRoot.Get(), &CoinStorePopupV2::HandleMoreButtonClick);
  SetFade(0);
}

void CoinStorePopupShortView::OnDisable() {
  if (m_popupRoot && m_moreButton)
    m_moreButton->Clicked.Remove(m_popupRoot.Get(), &CoinStorePopupV2::HandleMoreButtonClick);
  SetFade(0);
}

// --- its buttons ---

engine::RectTransform* CoinStorePopupShortView::PanelFor(const StoreItemData& item) const {
  // The long lists are searched too, because Populate may offer default items that the short lists
  // don't name. A default that neither list names gets no button.
  const ShortStoreLayout& layout = CoinStorePopupV2::Layout();
  const auto names = [&](const Ids& ids) { return std::ranges::count(ids, item.id) > 0; };
  if (item.dataType == DataType::LTO_BUNDLE)
    return names(layout.ltoBundleIds) ? m_bundlesPanel.Get() : nullptr;
  if (item.dataType == DataType::BUNDLE)
    return names(layout.shortBundleIds) || names(layout.longBundleIds) ? m_bundlesPanel.Get() : nullptr;
  return names(layout.shortCoinIds) || names(layout.longCoinIds) ? m_currencyPanel.Get() : nullptr;
}

void CoinStorePopupShortView::Populate() {
  DestroyButtons();
  const ShortStoreLayout& layout = CoinStorePopupV2::Layout();
  const bool hasSales = CreateSpecialSalesButtons(&SpecialSaleData::shortViewOffer);
  // An empty list in the layout is replaced by two fixed ids, so there are still candidates to
  // try.
  const std::vector<Item> candidates = m_popupRoot->FindValidItems(
      OrElse(layout.shortBundleIds, {"STORE_ITEM_BUNDLE_PACK3", "STORE_ITEM_BUNDLE_PACK1"}),
      OrElse(layout.shortCoinIds, {"STORE_ITEM_COIN_PACK2", "STORE_ITEM_COIN_CONVERSION2"}));

  // Limited-time bundles take the places of regular ones, of which one is tried all the same.
  const std::ptrdiff_t bundlePlaces = hasSales ? 1 : std::ssize(layout.shortBundleIds);
  std::vector<Item> limited = candidates;
  std::erase_if(limited, [](const Item& item) { return item->dataType != DataType::LTO_BUNDLE; });
  int shown = LimitedTimeBundles::Arrange(std::move(limited),
                                          [this](const Item& item) { return CreateButton(item); });
  for (const Item& item : candidates) {
    if (item->dataType != DataType::BUNDLE) continue;
    // Adds 0 or 1: an item without a visible button takes no place, and the next is tried. The
    // test comes after the attempt, so with three places and three limited bundles shown, one
    // regular bundle is still tried before the loop ends.
    shown += CreateButton(item);
    if (shown >= bundlePlaces) break;
  }
  // At least one place, for the defaults when the layout names no coins. Here the attempt itself
  // uses up the place, even if no button comes of it. Bundles don't, as the count is reached only
  // for other items.
  std::ptrdiff_t currencyPlaces = std::max<std::ptrdiff_t>(std::ssize(layout.shortCoinIds), 1);
  for (const Item& item : candidates)
    if (!item->IsBundle() && currencyPlaces-- > 0) CreateButton(item);
}

void CoinStorePopupShortView::ExpandContentPanel() {
  // Only logged: the currencies are laid out all the same.
  if (!ExpandBundlesPanel()) LogIt::Error(this, "There were no valid bundles to display in the short view!");
  PlaceInRows(*m_currencyPanel, {-0.24f, 0.24f});
  StackSections({m_bundlesPanel.Get(), m_currencyPanel.Get()});
}

void CoinStorePopupShortView::ExpandViewport() {
  engine::Margins margins = m_viewPort->GetMargins();
  // The footer's height is kept free at the bottom in every scene but this one.
  margins.bottom = engine::World::Instance().ActiveSceneName() == "VuvavedGameplay" ? 0 : kFooterHeight;
  m_viewPort->SetMargins(margins);
  if (auto* list = m_contentPanel->Object().GetInParents<engine::ScrollView>()) list->SetScrolled({});
}

// --- coming and going ---

void CoinStorePopupShortView::StartIntroAnimation() {
  StopAllRoutines();
  ResetButtons();
  Object().SetActive(true);
  ExpandContentPanel();
  ExpandViewport();
  // Also stops a fade that is still running, which would otherwise work against the new one.
  SetFade(0);
  // Leave has turned touches off, and nothing else here turns them on again.
  m_canvasGroup->SetBlocksTouches(true);
  engine::AlphaTo(*m_canvasGroup, 1, 0.2f);

  // Grows only for visible buttons, so hidden ones leave no gap. The two shortcuts come together
  // at the end: after three buttons, at m_introDelay plus three times kStagger.
  float delay = m_introDelay;
  for (const auto& button : m_buttons) {
    if (!button->Object().IsActiveSelf()) continue;
    m_intro.StartIntro(*button, delay);
    delay += kStagger;
  }
  for (const auto& shortcut : {m_coinButton, m_berryButton})
    if (shortcut) m_intro.StartIntro(*shortcut, delay);
}

void CoinStorePopupShortView::Leave(const StoreMotion& motion) {
  if (!Object().IsActive()) return;
  // Off before the motion starts, so that a button on its way out can't be tapped.
  m_canvasGroup->SetBlocksTouches(false);
  float delay = 0;
  for (const auto& button : m_buttons) {
    if (!button->Object().IsActiveSelf()) continue;
    motion.StartOutro(*button, delay);
    delay += kStagger;
  }
  // One kStagger after the last button has started: four visible buttons give four times kStagger,
  // none gives 0. If the view is shown again before that, StopAllRoutines in the intro cancels the
  // hiding.
  StartRoutine(HideAfter(delay));
}

engine::Routine CoinStorePopupShortView::HideAfter(float seconds) {
  co_await engine::Seconds(seconds);
  ResetButtons();
  Object().SetActive(false);
}

}  // namespace game
