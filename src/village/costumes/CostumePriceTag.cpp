#include "village/costumes/CostumePriceTag.h"

#include "content/characters/WardrobeDatabase.h"
#include "engine/canvas/ImageView.h"
#include "foundation/texts/Localization.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

void CostumePriceTag::Show(const CostumeData& costume) const {
  SetLabel(price, Localization::ConvertInt(costume.price));
  if (priceImage) priceImage->SetSprite(costume.priceType == PriceType::Coin ? coinSprite : berriesSprite);
}

void CostumePriceTag::Fields(engine::Fields& f) {
  f("priceImage", priceImage);
  f("price", price);
  f("coinSprite", coinSprite);
  f("berriesSprite", berriesSprite);
}

}  // namespace game
