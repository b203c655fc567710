/*
 * Fills a row of sale buttons with the limited-time bundles now on offer, each with a picture and
 * a countdown, and opens the coin store at the one that is tapped. Setup rebuilds the row from
 * nothing, first when constants, server time and store are ready, and again after a purchase of a
 * listed bundle. The art, timer and bundle lists share one index, the slot, so an entry stays in
 * m_ltoStoreItemData even when its button is hidden.
 */
#include "village/hud/LTOSaleButton.h"

#include <algorithm>

#include "content/characters/CollectionNpcGraphicLoader.h"
#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "content/constants/GameConstants.h"
#include "content/records/StoreItemData.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/RectTransform.h"
#include "engine/objects/Methods.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "services/consent/PlayerConsent.h"
#include "store/catalogue/LimitedTimeBundles.h"
#include "store/flow/CoinStoreFlowController.h"
#include "store/purchases/PurchaseService.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/CollectionPanesController.h"

namespace game {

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
  for (const auto& slot : m_artObject) SetShown(slot, false);
  PurchaseService::Instance().ProductFulfilled().Add(this, &LTOSaleButton::HandlePurchaseProductFulfilled);
  StartRoutine(SetupOnceKnown());
}

// The player may have come without a network, which brings the time and the store's prices later.
engine::Routine LTOSaleButton::SetupOnceKnown() {
  co_await engine::Until([] {
    return GameConstants::ConstantsLoaded() && ServerTime::isServerTimeFetched() &&
           PurchaseService::Instance().PurchaseEnabled();
  });
  Setup();
}

void LTOSaleButton::Setup() {
  for (const auto& slot : m_artObject) SetShown(slot, false);
  m_ltoStoreItemData.clear();
  // Tested again because a purchase also leads here, not just the wait in SetupOnceKnown. The
  // slots are hidden by now, so returning leaves no sale in sight.
  if (!ServerTime::isServerTimeFetched() || PlayerConsent::IsMinor() ||
      !PurchaseService::Instance().PurchaseEnabled())
    return;
  std::vector<Bundle> bundles;
  for (const Bundle& item : GameConstants::StoreItemDataInfos)
    if (LimitedTimeBundles::IsOnOffer(*item)) bundles.push_back(item);
  LimitedTimeBundles::Arrange(std::move(bundles), [this](const Bundle& bundle) { return Show(bundle); });
}

bool LTOSaleButton::Show(const Bundle& bundle) {
  // The next free slot is the number of bundles shown so far: with two in the list, the third goes
  // to slot 2. A bundle that is turned down isn't added, so its slot stays free for the next call.
  const std::size_t slot = m_ltoStoreItemData.size();
  if (slot == m_artObject.size() || !ShowPicture(slot, *bundle)) return false;
  SetShown(m_artObject[slot], true);
  m_ltoStoreItemData.push_back(bundle);
  // After push_back, because Countdown reads the bundle from the list by its slot.
  Countdown(slot);
  return true;
}

// False for a decoration whose picture isn't on the device.
bool LTOSaleButton::ShowPicture(std::size_t slot, const StoreItemData& bundle) {
  std::string character, decoration;
  // The first character decides the picture. Failing that, the first id in wumpleIdList is taken
  // as a decoration, then the first in decorationIdList; a bundle with none of these gets the
  // default art.
  if (const auto characters = bundle.CharacterIds(); !characters.empty()) {
    character = characters.front();
    m_wumpleArt[slot]->SetSprite(m_wumpleIconDatabase->GetSprite(character));
  } else if (!bundle.wumpleIdList.empty() || !bundle.decorationIdList.empty()) {
    decoration =
        bundle.wumpleIdList.empty() ? bundle.decorationIdList.begin()->first : bundle.wumpleIdList[0];
    auto thumbnail = CollectionNpcGraphicLoader::GetDecorationThumbnailSprite(decoration);
    if (!thumbnail) return false;
    // The pivot is read before the next line moves the thumbnail away.
    engine::RectTransform::Of(m_decorationArt[slot]->Object()).SetPivot(thumbnail->pivot);
    m_decorationArt[slot]->SetSprite(std::move(thumbnail));
  }
  SetShown(m_wumpleArt[slot], !character.empty());
  SetShown(m_decorationArt[slot], !decoration.empty());
  SetShown(m_defaultArt[slot], character.empty() && decoration.empty());
  return true;
}

void LTOSaleButton::OnUpdate() {
  // A slot that has run out is skipped, and stays hidden until Setup runs again.
  for (std::size_t slot = 0; slot < m_ltoStoreItemData.size(); ++slot)
    if (m_artObject[slot]->IsActiveSelf()) Countdown(slot);
}

void LTOSaleButton::Countdown(std::size_t slot) {
  const engine::TimeSpan left = LimitedTimeBundles::TimeLeft(*m_ltoStoreItemData[slot]);
  SetLabel(m_timerLabel[slot], ToClockString(left));
  if (left == engine::TimeSpan()) SetShown(m_artObject[slot], false);
}

void LTOSaleButton::ShowLtoSale(int saleButtonIndex) {
  // A negative index turns into a huge number here, so the one comparison below refuses it too.
  const auto slot = static_cast<std::size_t>(saleButtonIndex);
  if (slot >= m_ltoStoreItemData.size() || !m_artObject[slot]->IsActiveSelf()) return;
  // Held in a member, so that the flow outlives this call.
  m_coinStoreFlowController = std::make_shared<CoinStoreFlowController>(m_collectionsPanesController.Get());
  m_coinStoreFlowController->StartFlow(m_iconDatabase, CoinStorePopupV2::ViewLocation::BundleId,
                                       m_ltoStoreItemData[slot]->id);
}

void LTOSaleButton::HandlePurchaseProductFulfilled(const online::Product& product) {
  // An empty suffix is ruled out first, since find would report it in any id and each purchase
  // would seem to match. With the suffix "bundle5", the id "shop.bundle5" matches.
  const auto isSoldAs = [&](const std::string& suffix) {
    return !suffix.empty() && product.id.find(suffix) != std::string::npos;
  };
  if (std::ranges::any_of(m_ltoStoreItemData, [&](const Bundle& bundle) {
        return isSoldAs(bundle->skuSuffix) || isSoldAs(bundle->saleSkuSuffix);
      }))
    Setup();
}

}  // namespace game
