/*
 * Fills a row of sale buttons with the limited-time bundles now on offer, and opens the coin store
 * at a bundle when its button is tapped. Setup rebuilds the whole row; it runs once the constants
 * are loaded and again after a listed bundle is bought. The bundle list and the art arrays share
 * one index, so entry 0 belongs to the first button. A bundle that runs out is hidden but keeps
 * its entry, which leaves the indices of the others valid.
 */
#include "store/offers/LTOSaleButton.h"

#include <algorithm>

#include "content/characters/CollectionNpcGraphicLoader.h"
#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "content/records/StoreItemData.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/RectTransform.h"
#include "engine/objects/Methods.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/consent/PlayerConsent.h"
#include "store/flow/CoinStoreFlowController.h"
#include "store/purchases/PurchaseService.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/CollectionPanesController.h"

namespace game {
namespace {

// In the order in which they get a slot.
std::vector<std::shared_ptr<StoreItemData>> BundlesOnOffer(const VuvavedPlayerData& record) {
  // One reading of the clock serves all bundles. The end time itself is already outside the offer,
  // in step with Countdown, which hides a slot when nothing is left.
  const engine::DateTimeOffset now = ServerTime::GetCurrentServerDateTime();
  std::vector<std::shared_ptr<StoreItemData>> bundles;
  for (const auto& item : GameConstants::StoreItemDataInfos)
    if (item->dataType == StoreItemData::DataType::LTO_BUNDLE && item->limitedTimeOfferStartTime <= now &&
        item->limitedTimeOfferEndTime > now && !item->HasOwnedWumple(record.unlockedNPCs) &&
        !item->IsMarkedAsBought())
      bundles.push_back(item);
  // Slot 1 with priority 5 sorts as 105, before slot 2 with priority 0 as 200. Priorities must
  // stay within 0 to 99, or a bundle would sort among those of another slot. Equal keys keep the
  // order of the constants.
  std::ranges::stable_sort(bundles, {},
                           [](const auto& item) { return item->ltoSlot * 100LL + item->ltoSlotPriority; });
  return bundles;
}

}  // namespace

ENGINE_COMPONENT(LTOSaleButton);

void LTOSaleButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_collectionsPanesController", m_collectionsPanesController);
  f("m_iconDatabase", m_iconDatabase);
  f("m_wumpleIconDatabase", m_wumpleIconDatabase);
  f("m_artObject", m_artObject);
  f("m_wumpleArt", m_wumpleArt);
  f("m_defaultArt", m_defaultArt);
  f("m_timerLabel", m_timerLabel);
  f("m_decorationArt", m_decorationArt);
}

void LTOSaleButton::Methods(engine::Methods& m) {
  m("ShowLtoSale", &LTOSaleButton::ShowLtoSale);
}

void LTOSaleButton::OnStart() {
  // Hidden right away, because the constants may arrive much later and Setup waits for them.
  for (const auto& slot : m_artObject) SetShown(slot, false);
  PurchaseService::Instance().ProductFulfilled().Add(this, &LTOSaleButton::HandlePurchaseProductFulfilled);
  if (GameConstants::ConstantsLoaded()) return Setup();
  GameConstants::ConstantsLoadedEvent.Add(this, &LTOSaleButton::Setup);
}

void LTOSaleButton::Setup() {
  // Cleared ahead of the early return, so that a player who may not buy is left with no button and
  // no bundle to open.
  for (const auto& slot : m_artObject) SetShown(slot, false);
  m_ltoStoreItemData.clear();
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record || !ServerTime::isServerTimeFetched() || PlayerConsent::IsMinor() ||
      !PurchaseService::Instance().PurchaseEnabled())
    return;

  const std::vector<Bundle> bundles = BundlesOnOffer(*record);
  const auto isAskedFor = [&](int slot) {
    return std::ranges::any_of(bundles, [slot](const Bundle& bundle) { return bundle->ltoSlot == slot; });
  };
  // Slots are binding only if both 1 and 2 are asked for. Bundles with slots 1, 1, 2 then put the
  // first in button 0, skip the second and put the third in button 1. If all ask for slot 2, they
  // simply fill the buttons from the front.
  const bool areSlotsStrict = isAskedFor(1) && isAskedFor(2);
  for (const Bundle& bundle : bundles) {
    // The number of bundles placed so far is the next free button, so a skipped bundle leaves no
    // gap.
    const std::size_t slot = m_ltoStoreItemData.size();
    if (slot == m_artObject.size()) break;
    if (areSlotsStrict && bundle->ltoSlot != static_cast<int>(slot) + 1) continue;
    if (!ShowPicture(slot, *bundle)) continue;
    SetShown(m_artObject[slot], true);
    m_ltoStoreItemData.push_back(bundle);
    // Must follow push_back, since it reads the bundle by its slot. Doing it now gives the label
    // its time before the first update.
    Countdown(slot);
  }
}

// False for a decoration whose picture isn't on the device.
bool LTOSaleButton::ShowPicture(std::size_t slot, const StoreItemData& bundle) {
  std::string character, decoration;
  // A character takes precedence over a decoration, and a bundle with neither gets the default
  // art. For decorations the first wumple id is preferred to the first entry of the decoration
  // list.
  if (const auto characters = bundle.CharacterIds(); !characters.empty()) {
    character = characters.front();
    m_wumpleArt[slot]->SetSprite(m_wumpleIconDatabase->GetSprite(character));
  } else if (!bundle.wumpleIdList.empty() || !bundle.decorationIdList.empty()) {
    decoration =
        bundle.wumpleIdList.empty() ? bundle.decorationIdList.begin()->first : bundle.wumpleIdList[0];
    auto thumbnail = CollectionNpcGraphicLoader::GetDecorationThumbnailSprite(decoration);
    // Leaves before the art is switched, and Setup then offers the same slot to the next bundle.
    if (!thumbnail) return false;
    // The pivot has to be read before the sprite is moved away on the next line.
    engine::RectTransform::Of(m_decorationArt[slot]->Object()).SetPivot(thumbnail->pivot);
    m_decorationArt[slot]->SetSprite(std::move(thumbnail));
  }
  SetShown(m_wumpleArt[slot], !character.empty());
  SetShown(m_decorationArt[slot], !decoration.empty());
  SetShown(m_defaultArt[slot], character.empty() && decoration.empty());
  return true;
}

void LTOSaleButton::OnUpdate() {
  // A slot that Countdown has hidden is passed over from then on, until Setup fills it again.
  for (std::size_t slot = 0; slot < m_ltoStoreItemData.size(); ++slot)
    if (m_artObject[slot]->IsActiveSelf()) Countdown(slot);
}

// By the clock that chose the bundle, whatever the device's says.
void LTOSaleButton::Countdown(std::size_t slot) {
  const engine::TimeSpan left =
      m_ltoStoreItemData[slot]->limitedTimeOfferEndTime - ServerTime::GetCurrentServerDateTime();
  SetLabel(m_timerLabel[slot], ToClockString(left));
  if (left <= engine::TimeSpan()) SetShown(m_artObject[slot], false);
}

void LTOSaleButton::ShowLtoSale(int saleButtonIndex) {
  // The cast turns a negative index into a huge one, so the single size check below rejects both
  // ends.
  const auto slot = static_cast<std::size_t>(saleButtonIndex);
  if (slot >= m_ltoStoreItemData.size() || !m_artObject[slot]->IsActiveSelf()) return;
  // Held in a member so that the flow outlives this call; the next tap replaces it.
  m_coinStoreFlowController = std::make_shared<CoinStoreFlowController>(m_collectionsPanesController.Get());
  m_coinStoreFlowController->StartFlow(m_iconDatabase, CoinStorePopupV2::ViewLocation::BundleId,
                                       m_ltoStoreItemData[slot]->id);
}

void LTOSaleButton::HandlePurchaseProductFulfilled(const online::Product& product) {
  const auto isSoldAs = [&](const std::string& suffix) {
    // An empty suffix would be found in every product id, so it must not count as a match.
    return !suffix.empty() && product.id.find(suffix) != std::string::npos;
  };
  // The search is finished before Setup clears the list it runs over.
  if (std::ranges::any_of(m_ltoStoreItemData, [&](const Bundle& bundle) {
        return isSoldAs(bundle->skuSuffix) || isSoldAs(bundle->saleSkuSuffix);
      }))
    Setup();
}

}  // namespace game
