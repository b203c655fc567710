/*
 * Fills a fixed set of slots with pictures and texts for the characters, costumes, decorations and
 * resources of one store item. SetData hides all slots first and then runs the draw methods for
 * the kinds that the root button reports. DrawResources collects its goods in a list before it
 * fills slots, while the other two write into theirs directly. rootButton has to be set before
 * SetData, as it supplies both the kinds and the icon tables.
 */
#include "store/contents/CoinStoreButtonBundleContent.h"

#include "content/characters/CollectionNpcGraphicLoader.h"
#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/records/GoodsText.h"
#include "content/records/StoreItemData.h"
#include "content/tables/BoosterDatabase.h"
#include "content/tables/IconDatabase.h"
#include "engine/base/Log.h"
#include "engine/canvas/RectTransform.h"
#include "engine/render/Sprite.h"
#include "playerdata/record/CostumesManager.h"
#include "store/buttons/CoinStoreButton.h"
#include "store/contents/CoinStoreButtonBundleItem.h"

namespace game {
namespace {

bool IsLives(BoosterType kind) {
  return kind == BoosterType::ExtraHearts || kind == BoosterType::UnlimitedHearts;
}

// Gives an empty name when there is no database or the id is unknown, so the character is still
// drawn, without a name.
std::string NameOf(const std::string& characterId) {
  const WumpleDatabase* database = WumpleDatabase::Instance();
  const WumpleData* data = database ? database->TryGetWumpleData(characterId) : nullptr;
  return data ? Localization::GetText(data->nameLocalizationId) : std::string();
}

}  // namespace

ENGINE_COMPONENT(CoinStoreButtonBundleContent);

void OneResourceSaleSprite::Fields(engine::Fields& f) {
  f("BoosterType", BoosterType);
  f("sprite", sprite);
}

void CoinStoreButtonBundleContent::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_anchorPosition", m_anchorPosition);
  f("m_wumpleRoot", m_wumpleRoot);
  f("m_decorRoot", m_decorRoot);
  f("m_resourcesRoot", m_resourcesRoot);
  f("m_wumpleItems", m_wumpleItems);
  f("m_decorItems", m_decorItems);
  f("m_resourceItems", m_resourceItems);
  f("m_berriesSprite", m_berriesSprite);
  f("m_boosterDatabase", m_boosterDatabase);
  f("m_oneOfferSprites", m_oneOfferSprites);
}

void CoinStoreButtonBundleContent::SetData(const StoreItemData& item) {
  using Button = CoinStoreButton;
  Clear();
  Object().SetActive(true);
  if (rootButton->HasContentOfType(Button::Wumple)) DrawCharacters(item);
  if (rootButton->HasContentOfType(Button::Decor)) DrawDecorations(item);
  if (rootButton->HasAnyContentOfType(Button::Boosters | Button::Coins | Button::Berries | Button::Hearts))
    DrawResources(item);
  engine::RectTransform::Of(Object()).SetAnchoredPosition(m_anchorPosition);
}

// Does nothing until the button has an item. The content type is evaluated anew first, because
// SetData picks its draw methods by it.
void CoinStoreButtonBundleContent::Refresh() {
  if (!rootButton || !rootButton->storeItemData()) return;
  rootButton->EvaluateBundleContentType();
  SetData(*rootButton->storeItemData());
}

// Hides what the last item drew, so that a shorter one doesn't keep pictures of the one before it.
void CoinStoreButtonBundleContent::Clear() {
  m_hasDecorSpriteMissing = false;
  for (const auto& area : {m_wumpleRoot, m_decorRoot, m_resourcesRoot})
    if (area) area->SetActive(false);
  for (const Slots* slots : {&m_wumpleItems, &m_decorItems, &m_resourceItems})
    for (const auto& slot : *slots) slot->Object().SetActive(false);
}

void CoinStoreButtonBundleContent::DrawCharacters(const StoreItemData& item) {
  // Characters and costumes share one row of slots through this iterator. With three slots, two
  // characters and two costumes, the second costume finds none and is dropped.
  auto slot = m_wumpleItems.begin();
  const auto draw = [&](std::shared_ptr<engine::Sprite> picture, const std::string& name, bool isCostume) {
    if (slot == m_wumpleItems.end()) return;
    (*slot)->Show(std::move(picture), name);
    (*slot++)->SetCostumeIcon(isCostume);
  };
  for (const std::string& id : item.DecorationIds()) engine::Log::Info(id + " is a Decor");
  for (const std::string& id : item.CharacterIds())
    draw(rootButton->thumbnailDatabase()->GetSprite(id), NameOf(id), false);
  for (const std::string& id : item.costumesIdList)
    draw(CostumesManager::GetCostumeThumbnail(id), CostumesManager::GetCostumeName(id), true);
  if (m_wumpleRoot) m_wumpleRoot->SetActive(true);
}

void CoinStoreButtonBundleContent::DrawDecorations(const StoreItemData& item) {
  if (m_decorRoot) m_decorRoot->SetActive(true);
  const std::vector<std::string> ids = item.DecorationIds();
  for (std::size_t i = 0; i < std::min(ids.size(), m_decorItems.size()); ++i) {
    auto picture = CollectionNpcGraphicLoader::GetDecorationThumbnailSprite(ids[i]);
    // The first missing picture ends the drawing and leaves the flag set for HasInvalidData. The
    // slots after it stay hidden, as Clear left them.
    m_hasDecorSpriteMissing = !picture;
    if (!picture) return;
    m_decorItems[i]->Show(std::move(picture), QuantityText(BoosterType::NPCUnlock, 1));
  }
}

// The order of the list decides what is left out when slots run short: boosters come first, then
// coins, berries and hearts. Three boosters, coins and extra hearts make five entries, so with
// four slots the hearts are not drawn.
void CoinStoreButtonBundleContent::DrawResources(const StoreItemData& item) {
  std::vector<Entry> entries;
  for (const auto& [kind, amount] : item.boosterQuantityData)
    if (!IsLives(kind)) entries.push_back(EntryFor(kind, amount));
  if (item.coinValue > 0)
    entries.push_back(
        {rootButton->iconDatabase()->GetCoinIcon(item.coinValue), Localization::ConvertInt(item.coinValue)});
  if (item.wumpleberryValue > 0)
    entries.push_back({m_berriesSprite, Localization::ConvertInt(item.wumpleberryValue)});
  for (BoosterType lives : {BoosterType::ExtraHearts, BoosterType::UnlimitedHearts})
    if (const int* amount = item.boosterQuantityData.Find(lives)) entries.push_back(EntryFor(lives, *amount));

  for (std::size_t i = 0; i < std::min(entries.size(), m_resourceItems.size()); ++i)
    m_resourceItems[i]->Show(entries[i].picture, entries[i].text);
}

// Makes the picture and text for one kind. In a single offer a large picture listed for the kind
// replaces the icon, and the name is put after the quantity.
CoinStoreButtonBundleContent::Entry CoinStoreButtonBundleContent::EntryFor(BoosterType kind,
                                                                           int amount) const {
  const IconDatabase& icons = *rootButton->iconDatabase();
  const bool isCoins = kind == BoosterType::CoinsSingle;
  Entry entry{isCoins ? icons.GetCoinIcon(amount) : icons.GetIcon(kind), QuantityText(kind, amount)};
  // Coins take their name from the texts and so need no m_boosterDatabase. Other kinds keep the
  // plain entry when it is not set.
  if (!IsSingleOffer() || (!isCoins && !m_boosterDatabase)) return entry;
  for (const OneResourceSaleSprite& large : m_oneOfferSprites)
    if (large.BoosterType == kind) entry.picture = large.sprite;
  entry.text += " " + (isCoins ? Localization::GetText("Coins") : m_boosterDatabase->GetLocalizedName(kind));
  return entry;
}

// Judged by the slots that the template has, not by the item: one for resources, none for
// characters or decorations, and at least one large picture.
bool CoinStoreButtonBundleContent::IsSingleOffer() const {
  return m_resourceItems.size() == 1 && m_wumpleItems.empty() && m_decorItems.empty() &&
         !m_oneOfferSprites.empty();
}

}  // namespace game
