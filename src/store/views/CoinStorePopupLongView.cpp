/*
 * Fills the long list of the store and brings it in and out of sight. Populate replaces the
 * buttons, and ExpandContentPanel places them in their panels and stacks the panels. The intro
 * runs that layout itself, then staggers the buttons in and scrolls to the place asked for, which
 * it can find only from the finished layout. Intro and outro both stop the running routines first,
 * so that an old outro can't hide a list that has just come back.
 */
#include "store/views/CoinStorePopupLongView.h"

#include <algorithm>

#include "content/constants/GameConstants.h"
#include "content/records/SpecialSaleData.h"
#include "engine/animation/Tween.h"
#include "engine/canvas/ScrollView.h"
#include "store/buttons/CoinStoreButtonMoreOffers.h"
#include "store/buttons/CurrencyButtons.h"
#include "store/popups/CoinStorePopupV2.h"

namespace game {

ENGINE_COMPONENT(CoinStorePopupLongView);

void CoinStorePopupLongView::Fields(engine::Fields& f) {
  CoinStoreView::Fields(f);
  f("m_coinsPanel", m_coinsPanel);
  f("m_berriesPanel", m_berriesPanel);
  f("m_offersPanel", m_offersPanel);
  f("m_scrollView", m_scrollView);
  f("m_moveToCoinConversionDuration", m_moveToCoinConversionDuration);
  f("m_moveToCoinConversionCurve", m_moveToCoinConversionCurve);
}

// --- its buttons ---

// By the village's layout, in every scene.
engine::RectTransform* CoinStorePopupLongView::PanelFor(const StoreItemData& item) const {
  const ShortStoreLayout& layout = GameConstants::StoreItemLayout;
  const auto ifIn = [&](const std::vector<std::string>& ids,
                        const engine::Ref<engine::RectTransform>& panel) {
    // Null tells CreateButton to make no button for the item and to log an error.
    return std::ranges::count(ids, item.id) > 0 ? panel.Get() : nullptr;
  };
  if (item.dataType == DataType::BUNDLE) return ifIn(layout.longBundleIds, m_bundlesPanel);
  if (item.dataType == DataType::LTO_BUNDLE) return ifIn(layout.ltoBundleIds, m_bundlesPanel);
  // Conversions are looked up in longCoinIds as well; the type decides only between the two
  // panels.
  return ifIn(layout.longCoinIds, item.dataType == DataType::COIN_PACK ? m_coinsPanel : m_berriesPanel);
}

void CoinStorePopupLongView::Prepare(CoinStoreButton& button) {
  if (auto* conversion = button.Object().Get<CoinStoreButtonBerry>()) conversion->SetBig(false);
}

void CoinStorePopupLongView::Populate() {
  DestroyButtons();
  CreateSpecialSalesButtons(&SpecialSaleData::longViewOffer);
  for (const Item& item : m_popupRoot->GetValidItemsLongView()) CreateButton(item);
  if (m_offersPanel) {
    // This button is part of the panel and isn't put into m_buttons, so DestroyButtons and the
    // staggered motions pass it by.
    auto& moreOffers =
        *m_offersPanel->Object().GetInChildren<CoinStoreButtonMoreOffers>(engine::Inactive::Include);
    Wire(moreOffers);
    moreOffers.ValidateData(false);
  }
  m_scrollView->SetScrolled({});
}

void CoinStorePopupLongView::ExpandContentPanel() {
  ExpandBundlesPanel();
  // Parts of the panel's width, counted from its middle: in a panel 1000 wide the columns stand at
  // -240 and 240.
  PlaceInRows(*m_coinsPanel, {-0.24f, 0.24f});
  PlaceInRows(*m_berriesPanel, {-0.32f, 0, 0.32f});
  StackSections({m_bundlesPanel.Get(), m_coinsPanel.Get(), m_berriesPanel.Get(), m_offersPanel.Get()});
}

// --- coming and going ---

void CoinStorePopupLongView::StartIntroAnimation() {
  StopAllRoutines();
  ResetButtons();
  Object().SetActive(true);
  StartRoutine(DoIntroAnimation());
}

engine::Routine CoinStorePopupLongView::DoIntroAnimation() {
  // Keeps the list unseen while it is laid out and for the 0.2 seconds after.
  SetFade(0);
  m_scrollView->SetScrolled({});
  ExpandContentPanel();
  co_await engine::Seconds(0.2f);
  SetFade(1);
  // The delay goes by the place in m_buttons, so a hidden button leaves a gap of one kStagger.
  for (std::size_t i = 0; i < m_buttons.size(); ++i)
    if (m_buttons[i]->Object().IsActiveSelf())
      m_intro.StartIntro(*m_buttons[i], static_cast<float>(i) * kStagger);

  const std::optional<float> depth = DepthOfLocation();
  if (!depth) co_return;
  co_await engine::Seconds(0.3f);
  const auto scroll = [this](float y) {
    m_scrollView->SetScrolled({0, y});
    m_popupRoot->LetSettle();
  };
  // A place 900 down in a list that can scroll by 600 ends at 600.
  const float end = std::clamp(*depth, 0.0f, m_scrollView->Range().y);
  engine::TweenValue(*m_scrollView, m_scrollView->Scrolled().y, end, m_moveToCoinConversionDuration, scroll)
      .With(m_moveToCoinConversionCurve);
}

std::optional<float> CoinStorePopupLongView::DepthOfLocation() const {
  using enum CoinStorePopupV2::ViewLocation;
  constexpr float kRoomAbove = 20;
  // The whole height of the content, which the clamp in DoIntroAnimation cuts down to the end of
  // the list.
  if (m_popupRoot->ShowLocation == CoinConversion) return m_contentPanel->Height();
  if (m_popupRoot->ShowLocation != BundleId) return {};
  const auto depthOf = [](engine::GameObject& object) {
    // What lies below the top has a negative y, so the sign is turned to get a depth.
    return -engine::RectTransform::Of(object).AnchoredPosition().y;
  };
  std::optional<float> depth;
  for (const auto& button : m_buttons) {
    engine::GameObject& object = button->Object();
    // A panel at -400 with the bundle's button at -150 gives 400 + 150 - 20 = 530. Hidden buttons
    // don't count, and if several match, the last one wins.
    if (object.IsActiveSelf() && button->storeItemData()->id == m_popupRoot->ShowBundleId)
      depth = depthOf(*object.Parent()) + depthOf(object) - kRoomAbove;
  }
  return depth;
}

void CoinStorePopupLongView::StartOutroAnimation() {
  StopAllRoutines();
  StartRoutine(DoOutroAnimation());
}

engine::Routine CoinStorePopupLongView::DoOutroAnimation() {
  for (std::size_t i = 0; i < m_buttons.size(); ++i)
    m_outro.StartOutro(*m_buttons[i], static_cast<float>(i) * kStagger);
  co_await engine::Seconds(0.3f);
  ResetButtons();
  Object().SetActive(false);
}

}  // namespace game
