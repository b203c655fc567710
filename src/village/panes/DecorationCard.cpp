/*
 * Fills the shop card of one decoration and settles its background, its price and its two buy
 * buttons. SetData keeps the row for the buy event and passes the decoration to the base class's
 * Show. ShowKind works from the card's state together with the save record, which tells whether
 * the decoration is built and whether the player owns one.
 */
#include "village/panes/DecorationCard.h"

#include "content/characters/CollectionNpcGraphicLoader.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "foundation/texts/Localization.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/texts/UITextLocalizer.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(DecorationCard);

void DecorationCard::Fields(engine::Fields& f) {
  NpcItemView::Fields(f);
  f("m_decorationBG", m_decorationBG);
  f("m_normalDecorationBackground", m_normalDecorationBackground);
  f("m_builtDecorationBackground", m_builtDecorationBackground);
  f("buyLabel", buyLabel_);
}

void DecorationCard::SetData(const DecorationItemData& row, const CardState& state) {
  m_decorationItemData = row;
  Show(row.decorationData, state);
}

std::shared_ptr<engine::Sprite> DecorationCard::Thumbnail() const {
  return CollectionNpcGraphicLoader::GetDecorationThumbnailSprite(NpcData().id);
}

// Only a mandatory decoration can count as built; for any other the answer is false without a look
// at the save.
bool DecorationCard::IsBuilt() const {
  return LocationManager::Instance()->IsMandatoryDecoration(NpcData().id) &&
         VuvavedSaveService::Record()->IsDecorationBuiltOnLocation(NpcData().id);
}

void DecorationCard::ShowKind() {
  const bool isOpen = !IsLocked(), isBuilt = isOpen && IsBuilt();
  m_decorationBG->SetSprite(isBuilt ? m_builtDecorationBackground : m_normalDecorationBackground);

  const bool isForSale = isOpen && State().isBuyable && !State().isStored;
  ShowPrice(isForSale && State().price > 0, Localization::ConvertInt(State().price));
  // Being stored doesn't matter here, so the button stays for a decoration with a copy in storage,
  // while the price above is hidden.
  SetShown(m_buyButton, isOpen && !isBuilt && State().price > 0);
  // Beside "Place" it is plain that there is one.
  const bool isOneMore = !State().isStored && VuvavedSaveService::Record()->OwnsWumple(NpcData().id);
  buyLabel_->SetId(isOneMore ? "Card_BuyMore" : "Card_Buy");
  // A built decoration is bought through this button instead. The one above needs !isBuilt, so the
  // two are never shown together.
  SetShown(m_buyOwnedButton, isBuilt && isForSale);
}

}  // namespace game
