/*
 * Lays out up to six coin packs by cohort and carries a purchase from the click to the granted
 * goods. A click locks the page, starts a timeout and asks the purchase service. The service's
 * answer only enters a queue, and a later update takes it out, unlocks the page and delivers or
 * reports a failure. If the store stays silent too long, the timeout unlocks the page and may look
 * for the payment among the unfulfilled products. m_isInTransaction, currentlyPurchasingSku and
 * wait_ describe the running purchase and have to change together.
 */
#include "store/older/CoinStorePopup.h"

#include <algorithm>

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "content/records/GameConstantsUtils.h"
#include "content/records/RewardData.h"
#include "engine/canvas/RectTransform.h"
#include "engine/objects/Time.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/currency/WumpleInventory.h"
#include "progression/rewards/RewardSystemService.h"
#include "services/analytics/Analytics.h"
#include "store/older/WumplePurchasingButton.h"
#include "store/purchases/PurchaseDelivery.h"
#include "store/purchases/Sale.h"
#include "ui/popups/NewPopupService.h"
#include "ui/widgets/OptionalParts.h"

namespace game {
namespace {

constexpr std::size_t kSlots = 6;
constexpr double kTimeOut = 180;

// Spending is recorded first, then coins, berries and boosters are added. Amounts of 0 or less are
// skipped, and so are NPCUnlock entries.
void Grant(const IapResource& pack, const online::Product& product) {
  PurchaseDelivery::RecordSpending(product);
  if (pack.coinAmount > 0) WumpleInventory::AddCoins(pack.coinAmount, CoinEffector::BUYCOINS);
  if (pack.wumpleberries > 0) WumpleInventory::AddBerries(pack.wumpleberries, BerryEffector::BUYBERRIES);
  for (const BoosterTouple& entry : GameConstantsUtils::CreateBoosterToupleInIapResource(pack))
    if (entry.booster != BoosterType::NPCUnlock)
      RewardSystemService::UpdateInventory(entry, RewardSequenceType::IAP);
}

// Until the platform's store has kept silent for so long. While it asks the player it doesn't.
engine::Routine StoreSilence(double seconds) {
  // Each frame in which the store is asking moves the end. With 180 seconds, a question open from
  // second 100 to 160 puts the timeout at about 340 instead of 180.
  for (double end = engine::Time::Now() + seconds; engine::Time::Now() < end;) {
    co_await engine::NextFrame();
    if (online::PlatformStore::Instance().IsAsking()) end = engine::Time::Now() + seconds;
  }
}

}  // namespace

ENGINE_COMPONENT(CoinStorePopup);
ENGINE_COMPONENT(CoinFlowPopup);

void CoinStorePopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_header", m_header);
  f("m_background", m_background);
  f("m_buttonGrids", m_buttonGrids);
}

// --- the page ---

// Not later: the first intro begins before the first frame.
void CoinStorePopup::OnCreate() {
  ClosePopup::OnCreate();
  // The layout must come first: it fills m_buttons, and the product ids are then dealt out by
  // position in that list.
  UpdateStoreLayout();
  SetSegmentedProductIdsForButtons();
}

void CoinStorePopup::UpdateStoreLayout() {
  // A player without a cohort counts as "CONTROL". Only "B" gets the second grid and the taller
  // page; other values use the first grid.
  const std::string cohort =
      GameConstants::TryGetString(GameConstantsKeys::CoinStoreLayoutCohort).value_or("CONTROL");
  const bool isTall = cohort == "B";
  if (m_header) engine::RectTransform::Of(*m_header).SetAnchoredPosition({0, isTall ? 700.0f : 665.0f});
  if (m_background) m_background->transform.SetLocalScale({1, isTall ? 1.05f : 1});

  m_buttons.clear();
  const std::size_t chosen = isTall ? 1 : 0;
  for (std::size_t grid = 0; grid < m_buttonGrids.size(); ++grid)
    SetShown(m_buttonGrids[grid], grid == chosen);
  // m_buttons is empty by now, so the later steps simply find no buttons to work on.
  if (chosen >= m_buttonGrids.size()) return LogIt::Error(this, "There is no grid for the cohort " + cohort);
  for (engine::GameObject* child : m_buttonGrids[chosen]->Children()) {
    auto* button = child->Get<WumplePurchasingButton>();
    if (!button) continue;
    // Buttons beyond the sixth are hidden and left out. A slot of 6 would make kSlots - 1 - slot
    // wrap around to a huge index.
    if (m_buttons.size() < kSlots) {
      m_buttons.push_back(button);
    } else {
      child->SetActive(false);
    }
  }
  // Moves the first button behind the third: a, b, c becomes b, c, a. Nothing moves on the screen,
  // but the packs dealt out next land on different buttons.
  if (cohort == "A" && m_buttons.size() >= 3)
    std::rotate(m_buttons.begin(), m_buttons.begin() + 1, m_buttons.begin() + 3);
}

void CoinStorePopup::SetSegmentedProductIdsForButtons() {
  const bool ascend = GameConstants::TryGetInt(GameConstantsKeys::StorePricesAscending) == 1;
  // Ascending, slot 0 takes pack 0; otherwise slot 0 takes pack 5 and slot 5 takes pack 0. The
  // table needs six entries even when there are fewer buttons, as the reversed order starts from
  // the last.
  for (std::size_t slot = 0; slot < m_buttons.size(); ++slot)
    m_buttons[slot]->SetSku(
        ProductIdOf(GameConstants::CoinpackInfos[ascend ? slot : kSlots - 1 - slot].skuSuffix));
}

void CoinStorePopup::OnIntroStart() {
  ClosePopup::OnIntroStart();
  for (const auto& button : m_buttons) {
    button->UpdateDisplay();
    SetShown(button, false);
  }
}

void CoinStorePopup::OnIntroEnd() {
  for (const auto& button : m_buttons) {
    SetShown(button, true);
    button->UpdateDisplay();
    // AddIfNew keeps a repeated intro from handling one click twice. OnOutroStart removes the
    // handler again.
    button->Clicked.AddIfNew(this, &CoinStorePopup::HandleButtonClick);
  }
  if (!PurchaseService::Instance().PurchaseEnabled()) LogIt::Error(this, "Purchasing not ready.");
  ClosePopup::OnIntroEnd();
}

void CoinStorePopup::OnOutroStart() {
  if (m_isInTransaction) LogIt::Warn(this, "OnOutroStart while isInTransaction");
  // Also stops the timeout and hides the loading indicator, so neither outlasts the page.
  SetIsInTransaction(false);
  for (const auto& button : m_buttons) {
    button->Clicked.Remove(this, &CoinStorePopup::HandleButtonClick);
    SetShown(button, false);
  }
  ClosePopup::OnOutroStart();
}

void CoinStorePopup::OnCloseClicked() {
  if (m_isInTransaction)
    return LogIt::Warn("CoinStorePopup", "Trying to close before transaction has finished");
  ClosePopup::OnCloseClicked();
}

// --- selling ---

void CoinStorePopup::SetIsInTransaction(bool isInTransaction) {
  m_isInTransaction = isInTransaction;
  // Ending a transaction cancels its timeout, whichever way it ended.
  if (!isInTransaction) wait_.Stop();
  if (auto* popups = NewPopupService::Instance()) popups->SetLoadingIndicatorVisible(isInTransaction);
  for (const auto& button : m_buttons) button->SetInteractable(!isInTransaction);
}

void CoinStorePopup::HandleButtonClick(const std::string& sku) {
  IPurchaseService& purchases = PurchaseService::Instance();
  if (m_isInTransaction) return LogIt::Error(this, "Why are we trying to double purchase?");
  if (!purchases.PurchaseEnabled())
    return LogIt::Error(
        this,
        "Purchase attempted when not enabled. Need to handle this error. Should display an error here.");
  if (!purchases.HasProductDataFor(sku)) return LogIt::Error(this, "Cannot find product data for " + sku);

  Analytics::Store_Event(StoreEffectorEnum::ATTEMPT, sku, GameConstants::GetCoinQuantityForIap(sku));
  // The page is locked and the timeout running before the service is called, so both are in place
  // however soon it answers.
  SetIsInTransaction(true);
  wait_ = StartRoutine(WaitForPurchaseResult());
  if (!currentlyPurchasingSku.empty()) LogIt::Error(this, "previously existing currentlyPurchasingSku");
  currentlyPurchasingSku = sku;
  try {
    // The callback may come after the popup is gone, hence the checked reference. The product is
    // copied because the result is read only in a later update, when the pointer may no longer be
    // valid.
    purchases.PurchaseProduct(sku, [self = engine::Ref<CoinStorePopup>(this)](
                                       const std::string& bought, const online::Product* product,
                                       bool wasSuccessful, const std::function<void()>& fulfill) {
      if (self)
        self->HandlePurchaseResult(
            {bought, product ? std::optional(*product) : std::nullopt, wasSuccessful, fulfill});
    });
  } catch (const std::exception& error) {
    LogIt::Error(this, "HandleButtonClick received " + Describe(error));
    // No answer is expected after an exception, so the request is undone here and the player can
    // try again without waiting for the timeout.
    currentlyPurchasingSku.clear();
    SetIsInTransaction(false);
  }
}

void CoinStorePopup::HandlePurchaseResult(PurchaseResult result) {
  purchaseResultQueue.push_back(std::move(result));
}

void CoinStorePopup::OnUpdate() {
  ClosePopup::OnUpdate();
  // One result per frame; others stay queued in the order they arrived.
  if (!purchaseResultQueue.empty()) ProcessPurchaseResultQueue();
}

void CoinStorePopup::ProcessPurchaseResultQueue() {
  const PurchaseResult result = std::move(purchaseResultQueue.front());
  purchaseResultQueue.pop_front();
  // Both values are taken before SetIsInTransaction clears the flag, because the branches below
  // need to know whether somebody was still waiting.
  const bool wasAwaited = m_isInTransaction;
  const std::string awaited = std::exchange(currentlyPurchasingSku, {});
  SetIsInTransaction(false);

  if (!result.product) {
    LogIt::Error(this, "null product. Expected " + awaited);
    PurchaseFailed(result.sku, "nullProduct");
  } else if (result.success) {
    // A success after the timeout is still delivered, as the player has paid.
    if (!wasAwaited) LogIt::Error(this, "Received success response after timeout");
    Deliver(result);
  } else if (wasAwaited) {
    // Only an awaited failure is reported. After a timeout the listeners have already heard of
    // one, and a second report would repeat it.
    PurchaseFailed(result.product->id, "Error");
  } else if (!awaited.empty()) {
    LogIt::Error(this, "isInTransation is null so currentlyPurchasingSku is expected to be null");
  }
}

void CoinStorePopup::Deliver(const PurchaseResult& result) {
  const online::Product& product = *result.product;
  const IapResource* pack = GameConstants::GetInfoForIap(product.id);
  // Without a known pack nothing is granted, and fulfillAction isn't called either, so the service
  // isn't told that the goods were handed over.
  if (!pack) return PurchaseFailed(product.id, "Error");
  const auto finish = [&] {
    // Listeners hear of the success before the service is told that the purchase is fulfilled.
    PurchaseSuccessful(product.id);
    if (result.fulfillAction) result.fulfillAction();
  };
  if (!PurchaseDelivery::Deliver(
          product, [&] { Grant(*pack, product); }, finish))
    LogIt::Error(this, "Unable to get SaveService");
}

engine::Routine CoinStorePopup::WaitForPurchaseResult() {
  co_await StoreSilence(kTimeOut);
  // The handle is dropped first, since SetIsInTransaction(false) stops whatever wait_ holds, and
  // that would be this very routine.
  wait_ = {};
  LogIt::Error(this, "ERROR: WaitForPurchaseResult timeout!");
  SetIsInTransaction(false);
  // The id is cleared as it is passed on, so a late answer finds nothing awaited.
  HandleTimeOut(std::exchange(currentlyPurchasingSku, {}));
}

// The payment may have gone through without an answer.
void CoinStorePopup::HandleTimeOut(const std::string& sku) {
  // A value of 0 skips the search and reports the timeout at once.
  if (GameConstants::GetInt(GameConstantsKeys::TimeoutPurchaseValidation) != 0) {
    // A pending product with the same id is treated like a successful answer. Its fulfil step
    // holds a copy of the product, as the loop's reference ends with the loop.
    for (const online::Product& pending : PurchaseService::Instance().GetUnfulfilledProducts())
      if (pending.id == sku)
        return Deliver(
            {sku, pending, true, [pending] { PurchaseService::Instance().FulfillUnfulfilled(pending); }});
    LogIt::Error(this, "Cannot find product and timed out");
  }
  // Reached when the search is turned off or has found nothing.
  PurchaseFailed(sku, "Timeout");
}

}  // namespace game
