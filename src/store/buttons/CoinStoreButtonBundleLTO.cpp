/*
 * Keeps a countdown on the button while it is enabled. SetData fetches the label's prefix and
 * writes the label; Tick, started in OnEnable and stopped in OnDisable, rewrites it every second.
 * When no time is left, Tick has the owner refresh its contents and ends.
 */
#include "store/buttons/CoinStoreButtonBundleLTO.h"

#include "content/records/StoreItemData.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Text.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "store/catalogue/LimitedTimeBundles.h"
#include "store/popups/CoinStorePopupV2.h"

namespace game {

ENGINE_COMPONENT(CoinStoreButtonBundleLTO);

void CoinStoreButtonBundleLTO::Fields(engine::Fields& f) {
  CoinStoreButtonBundleV2::Fields(f);
  f("m_ltoLabel", m_ltoLabel);
  f("m_bannerAnchor", m_bannerAnchor);
  f("m_timerTextKey", m_timerTextKey);
}

void CoinStoreButtonBundleLTO::OnEnable() {
  CoinStoreButtonBundleV2::OnEnable();
  tick_ = StartRoutine(Tick());
}

void CoinStoreButtonBundleLTO::OnDisable() {
  tick_.Stop();
  CoinStoreButtonBundleV2::OnDisable();
}

void CoinStoreButtonBundleLTO::SetData(const Item& item) {
  CoinStoreButtonBundleV2::SetData(item);
  if (!item || !m_ltoLabel) return;
  m_labelPrefix = Localization::GetText(m_timerTextKey);
  if (!item->saleBanner.empty() && m_bannerAnchor)
    engine::RectTransform::Of(*m_ltoLabel->Object().Parent())
        .SetAnchoredPosition(m_bannerAnchor->AnchoredPosition());
  // Otherwise the new item's time would wait up to a second for Tick.
  UpdateLabel();
}

void CoinStoreButtonBundleLTO::UpdateLabel() {
  if (m_ltoLabel && m_storeItemData)
    m_ltoLabel->SetText(m_labelPrefix + " " + ToClockString(LimitedTimeBundles::TimeLeft(*m_storeItemData)));
}

engine::Routine CoinStoreButtonBundleLTO::Tick() {
  // Without an item the loop goes on, as one may still be set. The label is written before the
  // test, so it also shows the time run out.
  do {
    co_await engine::Seconds(1);
    UpdateLabel();
  } while (!m_storeItemData || LimitedTimeBundles::TimeLeft(*m_storeItemData) > engine::TimeSpan());
  if (owner) owner->RefreshContents();
}

}  // namespace game
