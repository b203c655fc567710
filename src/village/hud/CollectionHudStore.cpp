// The village's ways into the store, and the buttons of offers.

#include <algorithm>

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "content/records/SpecialSaleData.h"
#include "content/tables/IconDatabase.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/ReportKinds.h"
#include "store/campaigns/VEZCampaignData.h"
#include "store/campaigns/VEZCampaignManager.h"
#include "store/campaigns/VEZSaleButton.h"
#include "store/coins/LowItemPurchaseFlow.h"
#include "store/flow/CoinStoreFlowController.h"
#include "store/offers/SpecialSaleHomeButton.h"
#include "store/offers/SpecialSalePopup.h"
#include "store/popups/PurchaseSuccessPopup.h"
#include "store/purchases/PurchaseService.h"
#include "ui/popups/HudPopups.h"
#include "ui/popups/NetworkServiceErrorHandler.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/CollectionPanesController.h"
#include "village/hud/CollectionShopButton.h"

namespace game {

namespace {

using View = CoinStorePopupV2::ViewLocation;

constexpr double kSecondsAfterHarvest = 2;

// Each call makes a new flow. The pointer made here ends with the statement, so whatever must
// outlive StartFlow has to keep its own share of the flow. This asks for neither connection nor
// purchases; TryOpenStore does.
void OpenStore(const CollectionHudManager& hud, View view) {
  std::make_shared<CoinStoreFlowController>(hud.m_panesController.Get())
      ->StartFlow(hud.m_iconDatabase, view, {});
}

// Returns true only when the store flow was started, so a caller can tell whether its request was
// met.
bool TryOpenStore(const CollectionHudManager& hud, View view) {
  if (NetworkServiceErrorHandler::ShownNoInternetConnection()) return false;
  // Purchases can be unavailable although the connection check has passed. The player gets the
  // same message as for a lost connection.
  if (!PurchaseService::Instance().PurchaseEnabled()) {
    NetworkServiceErrorHandler::CallGenericNoInternetEvent();
    return false;
  }
  OpenStore(hud, view);
  return true;
}

// Asks for one kind of lock only. The handlers of taps use it, while links and the opening after a
// harvest do not.
bool IsLocked() {
  return shooter::InputLocker::IsLocked(shooter::InputLocker::OTHER);
}

}  // namespace

// Under a lock the tap is dropped without a message and is not repeated later.
void CollectionHudManager::HandleCoinShopRequested() {
  if (!IsLocked()) TryOpenStore(*this, View::Normal);
}

void CollectionHudManager::HandleCoinConversionShop() {
  if (!IsLocked()) TryOpenStore(*this, View::CoinConversion);
}

// A link does not ask for the input lock, and it learns from the result whether the store could be
// opened.
bool CollectionHudManager::DeeplinkCoinShop() {
  return TryOpenStore(*this, View::Normal);
}

void CollectionHudManager::OpenShop() {
  OpenStore(*this, View::Normal);
}

void CollectionHudManager::OnBerriesFxEnd() {
  StartRoutine(OpenShopAfterHarvest());
}

engine::Routine CollectionHudManager::OpenShopAfterHarvest() {
  co_await engine::Seconds(kSecondsAfterHarvest);
  // Asked after the wait and not before it, because the player may have started a game during
  // those two seconds.
  if (!m_isGameLaunching) OpenShop();
}

// --- for links ---

// One for all: its popup may still be open, or wait below another, when the next link comes.
LowItemPurchaseFlow& CollectionHudManager::PurchaseFlow() {
  // Made at the first request, when the services it refers to must exist, and kept for the later
  // ones.
  if (!purchaseFlow_)
    purchaseFlow_ =
        std::make_shared<LowItemPurchaseFlow>(m_iconDatabase, *VuvavedSaveService::Instance(),
                                              *NewPopupService::Instance(), m_panesController.Get());
  return *purchaseFlow_;
}

void CollectionHudManager::OpenPurchaseBoosterPopup(BoosterType boosterType, int quantity, int cost) {
  PurchaseFlow().StartBoosterFlow(boosterType, quantity, cost);
}

void CollectionHudManager::OpenCoinWumpleberryConversionPopup() {
  PurchaseFlow().StartCoinWumpleberryConversionFlow(View::CoinConversion);
}

// The same flow as for the conversion of coins; only the view that the store starts with differs.
void CollectionHudManager::OpenNormalShopPopup() {
  PurchaseFlow().StartCoinWumpleberryConversionFlow(View::Normal);
}

// --- results ---

void CollectionHudManager::OpenPurchaseSuccessPopup(BoosterType boosterType, int quantityRewarded) {
  auto* popup = GetPopup<PurchaseSuccessPopup>("PurchaseSuccessPopup");
  if (!popup) return;
  popup->SetQuantity(quantityRewarded);
  popup->SetProductIcon(m_iconDatabase->GetIcon(boosterType));
  // When this popup is already in front, the new quantity and icon are enough. A second reward of
  // 5 after one of 3 changes the number on the open popup, and no further routine waits for it to
  // close.
  if (popup != NewPopupService::Instance()->ActivePopup())
    StartRoutine(ShowUntilClosed(popup, Opening::CloseOthers));
}

// What the amount means depends on the type: 2 of UnlimitedHearts are two hours without limit,
// while 2 of another booster are two pieces in the inventory. Either way the record is saved once,
// at the end.
void CollectionHudManager::OpenBoosterGrantedPopup(BoosterType rewardType, int rewardAmount) {
  OpenPurchaseSuccessPopup(rewardType, rewardAmount);
  // Zero or less must not reach the inventory or the heart service, where it would count as a
  // grant.
  if (rewardAmount < 1) return;
  if (rewardType == BoosterType::UnlimitedHearts)
    m_heartService->GrantUnlimitedHeartsBooster(engine::TimeSpan::FromHours(rewardAmount),
                                                LifeEffector::START_UNLIMITED_BOOSTER);
  else
    VuvavedSaveService::Record()->boosterInventory.Add(rewardType, rewardAmount);
  VuvavedSaveService::Instance()->Save(false);
}

void CollectionHudManager::OpenPurchaseFailedPopup() {
  StartRoutine(ShowUntilClosed(GetPopup<ClosePopup>("PurchaseFailPopup")));
}

// --- offers ---

void CollectionHudManager::InitializeSpecialSalesButton() {
  if (m_shopButton) m_shopButton->Init();  // It counts them.
  if (!m_specialSaleButton || !m_buttonsParent) return;
  // This may run again when offers change, so the earlier buttons go first, hidden ones included,
  // or they would pile up.
  for (auto* earlier : m_buttonsParent->GetAllInChildren<SpecialSaleHomeButton>(engine::Inactive::Include)) {
    // Hidden at once, so that the old button is out of sight whenever its destruction takes
    // effect.
    earlier->Object().SetActive(false);
    engine::Destroy(&earlier->Object());
  }
  VuvavedPlayerData::Offers sales = VuvavedSaveService::Record()->GetAllCurrentSpecialSales();
  // Highest priority first; offers of equal priority keep the order of the record.
  std::ranges::stable_sort(sales, std::greater(), [](const auto& sale) { return sale->homeElementPriority; });
  for (const auto& sale : sales) {
    // An offer whose startedTime is -1 gets no button, nor does one that is not meant for the home
    // screen.
    if (!sale->isHomePlacement || sale->startedTime == -1) continue;
    engine::GameObject& object = engine::Instantiate(m_specialSaleButton, m_buttonsParent.Get());
    // Each button goes to the front, which reverses the sorted order: priorities 5, 3 and 1 end as
    // the children 1, 3, 5, before whatever the parent held already.
    object.SetSiblingIndex(0);
    // Switched on explicitly, so the copy shows even if the template is kept inactive.
    object.SetActive(true);
    auto* button = object.Get<SpecialSaleHomeButton>();
    button->SetData(sale);
    button->Init();
  }
}

void CollectionHudManager::ClearOfferButtons() {
  // The list is emptied before the loop, which runs over the old content, so a second call finds
  // nothing to destroy. A button may have gone with its scene, hence the check.
  for (const auto& button : std::exchange(currentOfferButtons, {})) {
    SetShown(button, false);
    if (button) engine::Destroy(&button->Object());
  }
}

void CollectionHudManager::CreateOfferButton(std::shared_ptr<VEZCampaignData> campaign) {
  if (!m_offerButton || !m_buttonsParent) return;
  auto* button = engine::Instantiate(m_offerButton, m_buttonsParent.Get()).Get<VEZSaleButton>();
  button->Init(std::move(campaign));
  currentOfferButtons.push_back(button);
}

// The campaign must not be null. It is marked as shown on every path, also when it has no click
// action or the popup is missing.
void CollectionHudManager::CreateOfferLayoutAndOpen(std::shared_ptr<VEZCampaignData> campaign) {
  if (!campaign->clickAction) {
    LogIt::Warn(this, "Unknown clickAction format: ");
  } else if (auto* popup = GetPopup<SpecialSalePopup>("SpecialSalePopup_v2")) {
    popup->SetData(campaign->clickAction);
    // The popup gets its own share of the campaign, which is still needed here afterwards for its
    // name.
    popup->vezCampaign = campaign;
    SetPopupOpen(true, popup);
  }
  VEZCampaignManager::Instance()->MarkCampaignAsShown(campaign->campaignName);
}

}  // namespace game
