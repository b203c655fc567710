/*
 * Fills the labels and the containers of goods that the views of an offer share. Texts are
 * overwritten by each call, but the Draw methods only append cells, so Clean has to run before
 * another offer is drawn into the same containers. Cells are added through one helper that also
 * switches the container on, which is why a container that receives nothing stays hidden after
 * Clean.
 */
#include "store/offers/OfferFace.h"

#include "content/characters/CollectionNpcGraphicLoader.h"
#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/records/GoodsText.h"
#include "content/records/SpecialSaleData.h"
#include "content/records/StoreItemData.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/Strings.h"
#include "playerdata/record/CostumesManager.h"
#include "store/contents/CoinStoreButtonBundleItem.h"
#include "store/purchases/PurchaseService.h"
#include "ui/widgets/OptionalParts.h"

namespace game {
namespace {

void AddCell(const std::shared_ptr<engine::Template>& cellTemplate, const OfferFace::Container& container,
             std::shared_ptr<engine::Sprite> picture, const std::string& caption, bool isCostume = false) {
  // A layout without this template or container just goes without the cell.
  if (!cellTemplate || !container) return;
  container->SetActive(true);
  CoinStoreButtonBundleItem::Add(cellTemplate, *container, std::move(picture), caption)
      .SetCostumeIcon(isCostume);
}

std::string PriceOf(const std::string& sku) {
  // Empty means that there is no price to show, which ShowPrices takes as its cue for a
  // substitute.
  return sku.empty() ? std::string() : PurchaseService::Instance().GetProductPrice(ProductIdOf(sku));
}

}  // namespace

// Writes into the list of its owner, as in OfferPanel::Fields, so these keys must not clash with
// the owner's.
void OfferFace::Fields(engine::Fields& f) {
  f("m_titleText", m_titleText);
  f("m_mainText", m_mainText);
  f("m_secondaryText", m_secondaryText);
  f("m_priceText", m_priceText);
  f("m_oldPriceText", m_oldPriceText);
  f("m_buyButton", m_buyButton);
  f("itemsTemplatesContent", itemsTemplatesContent);
  f("wumpleTemplatesContent", wumpleTemplatesContent);
  f("itemTemplate", itemTemplate);
  f("wumpleTemplate", wumpleTemplate);
  f("m_iconDatabase", m_iconDatabase);
  f("m_thumbnailDatabase", m_thumbnailDatabase);
}

// What an offer lacks is cleared, for the same widgets have shown others before it.
void OfferFace::ShowTexts(const SpecialSaleData& offer) const {
  // An empty id isn't looked up but passed on as empty text, which clears the label.
  const auto textOf = [](const std::string& id) { return id.empty() ? id : Localization::GetText(id); };
  SetLabel(m_titleText, textOf(offer.titleLocalization));
  SetLabel(m_mainText, textOf(offer.mainTextLocalization));
  SetLabel(m_secondaryText, textOf(offer.secondaryTextLocalization));
  ShowPrices(offer);
}

void OfferFace::ShowPrices(const SpecialSaleData& offer) const {
  const std::string price = PriceOf(offer.sku), oldPrice = PriceOf(offer.originalSku);
  // The buy label needs some text, so it falls back to a general one; an old price that is missing
  // is hidden instead.
  SetLabel(m_priceText, price.empty() ? Localization::GetText("Store_Buy") : price);
  SetLabel(m_oldPriceText, oldPrice);
  SetShown(m_oldPriceText, !oldPrice.empty());
}

void OfferFace::DrawVuvaved(const SpecialSaleData& offer, const Container& container) const {
  const WumpleDatabase* database = WumpleDatabase::Instance();
  if (!database || !m_thumbnailDatabase) return;
  // The list can hold decorations as well, which DrawDecors picks out. Ids without wumple data get
  // no cell here.
  for (const std::string& id : offer.npcUnlock)
    if (const WumpleData* wumple = database->TryGetWumpleData(id))
      AddCell(wumpleTemplate, container, m_thumbnailDatabase->GetSprite(id),
              Localization::GetText(wumple->nameLocalizationId));
}

void OfferFace::DrawCostumes(const SpecialSaleData& offer, const Container& container) const {
  // Ids unknown to the costume data are skipped. The thumbnail is looked up without the "_COSTUME"
  // part, the name with the full id.
  for (const std::string& id : offer.costumes)
    if (CostumesManager::GetCostumeData(id))
      AddCell(wumpleTemplate, container, CostumesManager::GetCostumeThumbnail(Without(id, "_COSTUME")),
              CostumesManager::GetCostumeName(id), true);
}

void OfferFace::DrawDecors(const SpecialSaleData& offer, const Container& container) const {
  for (const std::string& id : offer.npcUnlock) {
    if (!StoreItemData::IsDecoration(id)) continue;
    // A decoration whose thumbnail can't be had is left out rather than shown as an empty cell.
    // Each cell stands for a single piece, hence the quantity of 1.
    if (auto thumbnail = CollectionNpcGraphicLoader::GetDecorationThumbnailSprite(id))
      AddCell(wumpleTemplate, container, std::move(thumbnail), QuantityText(BoosterType::NPCUnlock, 1));
  }
}

void OfferFace::DrawResources(const SpecialSaleData& offer, const Container& container) const {
  if (!m_iconDatabase) return;
  for (const auto& [kind, amount] : offer.GetItemsFromSale())
    AddCell(itemTemplate, container, m_iconDatabase->GetIcon(kind), QuantityText(kind, amount));
}

void OfferFace::Clean(std::initializer_list<Container> containers) {
  for (const Container& container : containers) {
    if (!container) continue;
    // Walks over a copy, because destroying a cell at once can change the list of children during
    // the loop.
    for (engine::GameObject* cell : std::vector(container->Children())) engine::DestroyNow(cell);
    container->SetActive(false);
  }
}

}  // namespace game
