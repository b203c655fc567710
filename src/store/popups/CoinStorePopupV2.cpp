/*
 * Decides which items the coin store offers, has its short and long view show them, and runs the
 * popup's opening, switching and closing. OnIntroStart calls Setup, which fills both views once
 * and skips that on later openings until a refresh clears m_shopItemsSetup. Item ids come from the
 * layout of the active scene and are filtered against the catalogue and the player's record.
 * Limited-time bundles are looked at first, because they can displace regular packs. Coin and
 * berry balances reach the meters through events that are bound only while the popup is enabled.
 */
#include "store/popups/CoinStorePopupV2.h"

#include <algorithm>
#include <unordered_map>

#include "content/constants/GameConstants.h"
#include "content/records/StoreItemData.h"
#include "engine/canvas/Text.h"
#include "engine/objects/World.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/gifts/CollectWumpleBerries.h"
#include "progression/gifts/RewardedAdFreeCoins.h"
#include "services/ads/AdFreeManager.h"
#include "services/analytics/Analytics.h"
#include "store/catalogue/LimitedTimeBundles.h"
#include "store/purchases/PurchaseService.h"
#include "store/views/CoinStorePopupLongView.h"
#include "store/views/CoinStorePopupShortView.h"
#include "ui/meters/CoinCountHud.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

using Ids = std::vector<std::string>;

bool IsIn(std::string_view scene) {
  return engine::World::Instance().ActiveSceneName() == scene;
}

// Numbers start at 1: the prefix "STORE_ITEM_COIN_PACK" with count 6 gives STORE_ITEM_COIN_PACK1
// to STORE_ITEM_COIN_PACK6.
void AddNumbered(Ids& ids, const std::string& prefix, int count) {
  for (int number = 1; number <= count; ++number) ids.push_back(prefix + std::to_string(number));
}

// A template because the two free offers have unrelated types that share just Object() and Init().
// The object is activated before Init, and a hidden offer isn't initialized.
template <class Offer>
void ShowFreeOffer(const engine::Ref<Offer>& offer, bool isShown) {
  if (!offer) return;
  offer->Object().SetActive(isShown);
  if (isShown) offer->Init();
}

}  // namespace

ENGINE_COMPONENT(CoinStorePopupV2);

void CoinStorePopupV2::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_coinHud", m_coinHud);
  f("m_berryHud", m_berryHud);
  f("m_shortView", m_shortView);
  f("m_longView", m_longView);
  f("m_animator", m_animator);
  f("m_adFreeViolator", m_adFreeViolator);
  f("m_adFreeText", m_adFreeText);
  f("m_freeBerries", m_freeBerries);
  f("m_freeCoins", m_freeCoins);
  f("m_moreButton", m_moreButton);
}

// --- what is on offer ---

const ShortStoreLayout& CoinStorePopupV2::Layout() {
  // Every scene other than "Collection" gets the gameplay layout.
  return IsIn("Collection") ? GameConstants::StoreItemLayout : GameConstants::StoreGameplayItemLayout;
}

// Limited-time bundles follow their own rules. Any other item needs a player record and is refused
// if the player already owns the wumple it brings; without a record nothing regular is on offer.
bool CoinStorePopupV2::IsOnOffer(StoreItemData& item) {
  if (item.dataType == StoreItemData::DataType::LTO_BUNDLE) return LimitedTimeBundles::IsOnOffer(item);
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  return record && !item.HasOwnedWumple(record->unlockedNPCs);
}

void CoinStorePopupV2::FindValidItems(const Ids& ids, std::vector<Item>& output) {
  // The catalogue has the limited-time bundles of many years.
  std::unordered_map<std::string_view, const Item*> catalogue;
  // The keys are views into the items' own ids, so the map must not outlive the catalogue. For a
  // duplicate id try_emplace keeps the first item.
  for (const Item& item : GameConstants::StoreItemDataInfos) catalogue.try_emplace(item->id, &item);
  for (const std::string& id : ids) {
    const auto found = catalogue.find(id);
    // Unknown ids are skipped silently, and so are packs that a bundle accepted earlier has
    // replaced.
    if (found == catalogue.end() || std::ranges::count(m_bundleIdsReplacedByLTO, id) > 0) continue;
    const Item& item = *found->second;
    if (!IsOnOffer(*item)) continue;
    // Affects only ids that come later, in this call or in further ones until Setup clears the
    // list. If an accepted bundle replaces STORE_ITEM_BUNDLE_PACK2, that pack is dropped when its
    // turn comes, but stays if it was already in the output.
    if (!item->replaceBundlePackId.empty()) m_bundleIdsReplacedByLTO.push_back(item->replaceBundlePackId);
    output.push_back(item);
  }
}

std::vector<CoinStorePopupV2::Item> CoinStorePopupV2::FindValidItems(const Ids& bundleIds,
                                                                     const Ids& coinIds) {
  // The limited-time ids must lead, so that the packs they replace are known before the regular
  // ids are checked.
  Ids ids = Layout().ltoBundleIds;
  ids.insert(ids.end(), bundleIds.begin(), bundleIds.end());
  ids.insert(ids.end(), coinIds.begin(), coinIds.end());
  std::vector<Item> items;
  FindValidItems(ids, items);
  return items;
}

// Copies the layout's lists, since the defaults are appended to them. Each list falls back on its
// own: a layout with bundles but no coins keeps its bundles and gets 6 coin packs and 3
// conversions.
std::vector<CoinStorePopupV2::Item> CoinStorePopupV2::GetValidItemsLongView() {
  Ids bundles = Layout().longBundleIds;
  Ids coins = Layout().longCoinIds;
  if (bundles.empty()) AddNumbered(bundles, "STORE_ITEM_BUNDLE_PACK", 6);
  if (coins.empty()) {
    AddNumbered(coins, "STORE_ITEM_COIN_PACK", 6);
    AddNumbered(coins, "STORE_ITEM_COIN_CONVERSION", 3);
  }
  return FindValidItems(bundles, coins);
}

// --- filling itself ---

void CoinStorePopupV2::Setup() {
  // Runs on every opening, ahead of the early return, because the scene and the event that decide
  // on the free offers can change while the items stay set up.
  SetupFreeStuffs();
  if (m_shopItemsSetup) return;
  ShowView(true);
  if (!PurchaseService::Instance().PurchaseEnabled())
    LogIt::Error(this, "Opening shop but purchasing is not enabled!");
  if (!GameConstants::ConstantsLoaded()) {
    LogIt::Error(this, "Game constants not loaded; Using default data.");
    // AddIfNew keeps a second setup before the constants arrive from subscribing twice. The views
    // are filled with the default data in the meantime.
    GameConstants::ConstantsLoadedEvent.AddIfNew(this, &CoinStorePopupV2::HandleGameConstantsLoaded);
  }
  m_shortView->Populate();
  m_longView->Populate();
  m_shopItemsSetup = true;
  // Cleared once both views are filled, so the next rebuild doesn't hide packs on account of
  // bundles that may have ended.
  m_bundleIdsReplacedByLTO.clear();
}

// A level hides the More button and the free offers; an active choose-one run hides only the
// offers.
void CoinStorePopupV2::SetupFreeStuffs() {
  const bool isInLevel = IsIn("VuvavedGameplay");
  if (m_moreButton) m_moreButton->SetActive(!isInLevel);
  const bool hasFreeOffers = !isInLevel && !ChooseOneEventManager::IsRunActive();
  ShowFreeOffer(m_freeBerries, hasFreeOffers);
  ShowFreeOffer(m_freeCoins, hasFreeOffers);
}

void CoinStorePopupV2::ShowView(bool isShort) {
  m_shortView->Object().SetActive(isShort);
  m_longView->Object().SetActive(!isShort);
}

void CoinStorePopupV2::RefreshInitialization() {
  m_shopItemsSetup = false;
  Setup();
}

// Setup switches back to the short view, so the visible one is noted first and restored
// afterwards. The contents are then expanded and the view made opaque directly, as no intro
// animation runs for a store that is already open.
void CoinStorePopupV2::RefreshContents() {
  const bool wasShort = !m_longView->Object().IsActiveSelf();
  RefreshInitialization();
  ShowView(wasShort);
  m_shortView->ExpandContentPanel();
  m_longView->ExpandContentPanel();
  wasShort ? m_shortView->SetFade(1) : m_longView->SetFade(1);
}

void CoinStorePopupV2::HandleGameConstantsLoaded() {
  // Unsubscribes before refreshing, because Setup may subscribe again if the constants still count
  // as not loaded; removing afterwards would undo that.
  GameConstants::ConstantsLoadedEvent.Remove(this, &CoinStorePopupV2::HandleGameConstantsLoaded);
  RefreshContents();
}

// --- coming and going ---

void CoinStorePopupV2::OnEnable() {
  WumpleInventory::CoinCountChanged.Add(this, &CoinStorePopupV2::HandleCoinCountChanged);
  WumpleInventory::WumpleBerryCountChanged.Add(this, &CoinStorePopupV2::HandleBerryCountChanged);
  // Undoes what DoSwapToLongViewAnimation set during an earlier opening.
  if (m_animator) m_animator->SetBool("More", false);
  // A preview has no player.
  if (VuvavedSaveService::Record()) {
    // The events report changes only, so the meters need the present balances once at the start.
    if (m_coinHud) m_coinHud->HandleNewCoinCount(WumpleInventory::CoinCount(), false);
    if (m_berryHud) m_berryHud->HandleNewCoinCount(WumpleInventory::WumpleBerryCount(), false);
    ShowAdFreeBadge();
  }
  ClosePopup::OnEnable();
}

void CoinStorePopupV2::ShowAdFreeBadge() {
  if (!m_adFreeViolator) return;
  const AdFreeManager& adFree = AdFreeManager::GetInstance();
  // Needs both conditions. The text with the price limit is filled in even while the badge is
  // hidden.
  m_adFreeViolator->SetActive(adFree.IsActive() && adFree.IsAdShown());
  if (m_adFreeText)
    m_adFreeText->SetText(engine::Format(Localization::GetText("Remove_ad"), adFree.GetFreePriceLimit()));
}

void CoinStorePopupV2::OnDisable() {
  WumpleInventory::CoinCountChanged.Remove(this, &CoinStorePopupV2::HandleCoinCountChanged);
  WumpleInventory::WumpleBerryCountChanged.Remove(this, &CoinStorePopupV2::HandleBerryCountChanged);
  if (m_shortView) m_shortView->Object().SetActive(false);
  if (m_longView) m_longView->Object().SetActive(false);
  ClosePopup::OnDisable();
}

// Uses only the new balance; the change, the floater flag and the position are ignored.
void CoinStorePopupV2::HandleCoinCountChanged(int, int balance, bool, engine::Vec3) {
  if (m_coinHud) m_coinHud->HandleNewCoinCount(balance);
}

void CoinStorePopupV2::HandleBerryCountChanged(int, int balance, bool, engine::Vec3) {
  if (m_berryHud) m_berryHud->HandleNewCoinCount(balance);
}

void CoinStorePopupV2::OnIntroStart() {
  ClosePopup::OnIntroStart();
  if (!VuvavedSaveService::Record()) return;
  // A change of scene has hidden that it still waits for an answer.
  if (PurchaseService::Instance().IsBuying()) NewPopupService::Instance()->SetLoadingIndicatorVisible(true);
  // Has to precede the animations, which play on views that are already filled.
  Setup();
  // Both BundleId and CoinConversion open the long view, by the same switch that the More button
  // uses.
  ShowLocation == ViewLocation::Normal ? m_shortView->StartIntroAnimation() : DoSwapToLongViewAnimation();
}

// At most one view plays its outro, and the short one takes precedence if both are active.
void CoinStorePopupV2::OnOutroStart() {
  ClosePopup::OnOutroStart();
  if (m_shortView->Object().IsActive())
    m_shortView->StartOutroAnimation();
  else if (m_longView->Object().IsActive())
    m_longView->StartOutroAnimation();
}

void CoinStorePopupV2::DoSwapToLongViewAnimation() {
  m_shortView->StartSwitchAnimation();
  m_longView->StartIntroAnimation();
  if (m_animator) m_animator->SetBool("More", true);
}

// The level sent is the one being played: with 12 as the last completed level, userLevel is 13.
void CoinStorePopupV2::HandleMoreButtonClick() {
  DoSwapToLongViewAnimation();
  Analytics::Custom_Event("uiInteraction",
                          {{"UIAction", "StoreMoreButtonPressed"},
                           {"UIName", Type().name},
                           {"UIType", "Store"},
                           {"userLevel", VuvavedSaveService::Record()->lastLevelCompleted + 1}});
}

}  // namespace game
