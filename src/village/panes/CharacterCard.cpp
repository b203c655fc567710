/*
 * Fills the card of one character and decides what a tap on it does. SetData keeps the row for the
 * buy event and hands the character to the base class's Show; ShowKind derives background, price,
 * button and badges from the card's state and the player's unlocked characters. A tap on the
 * location button runs through its cases in order: locked, stored, not placed, placed elsewhere,
 * or placed in the current location. Both read the save anew, so they follow what the player has
 * now and not what the row said when it was made.
 */
#include "village/panes/CharacterCard.h"

#include <algorithm>
#include <array>

#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/graphs/StateGraph.h"
#include "engine/objects/World.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/widgets/OptionalParts.h"
#include "village/locations/LocationChange.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

ENGINE_COMPONENT(CharacterCard);

namespace {

// These don't get the exclusive icon, even when their data marks them as exclusive.
constexpr std::array kMainCharacters{"TuvoWumple", "Zinnet", "BrunkoWumple", "QuilloWumple", "TumboWumple"};

}  // namespace

void CharacterCard::Fields(engine::Fields& f) {
  NpcItemView::Fields(f);
  f("m_wumpleBG", m_wumpleBG);
  f("m_normalWumpleBackground", m_normalWumpleBackground);
  f("m_buyableWumpleBackground", m_buyableWumpleBackground);
  f("m_exclusiveWumpleBackground", m_exclusiveWumpleBackground);
  f("m_exclusiveIcon", m_exclusiveIcon);
  f("m_locationButton", m_locationButton);
  f("m_locationHint", m_locationHint);
}

void CharacterCard::SetData(const VuvavedItemData& row, engine::StateGraph* collectionFsm,
                            const CardState& state) {
  // Kept whole because TellPane sends it along with the buy event. The state graph is used only
  // when a tap changes the location.
  m_wumpleItemData = row;
  m_collectionFsm = collectionFsm;
  Show(row.wumpleData, state);
}

void CharacterCard::OnCreate() {
  NpcItemView::OnCreate();
  m_locationButton->Clicked.Add(this, &CharacterCard::OnLocationClicked);
}

std::shared_ptr<engine::Sprite> CharacterCard::Thumbnail() const {
  return WumpleThumbnailIconDatabase::Instance().GetSprite(NpcData().id);
}

void CharacterCard::ShowKind() {
  const bool isOwned = Contains(VuvavedSaveService::Record()->unlockedNPCs, NpcData().id);
  // Owning outranks the offer: a buyable character that is already unlocked shows no price, no buy
  // button and no buyable background.
  const bool isForSale = State().isBuyable && !isOwned;
  ShowBackground(isForSale);
  // A stored character that isn't owned keeps the buyable background but has neither button nor
  // price, since a tap places it instead of buying it.
  SetShown(m_buyButton, isForSale && !State().isStored);
  ShowPrice(isForSale && !State().isStored, Localization::ConvertInt(State().price));
  const bool isHere = isOwned && !IsLocked();
  SetShown(m_exclusiveIcon, isHere && NpcData().isExclusive && !Contains(kMainCharacters, NpcData().id));
  SetShown(m_locationHint, isHere && !State().isStored);
}

void CharacterCard::ShowBackground(bool isForSale) {
  const bool isNormal = NpcData().isRainbowChestable;
  // Being for sale is tested before the kind, so an exclusive character on offer gets the buyable
  // background.
  m_wumpleBG->SetSprite(isForSale  ? m_buyableWumpleBackground
                        : isNormal ? m_normalWumpleBackground
                                   : m_exclusiveWumpleBackground);
}

void CharacterCard::OnLocationClicked() {
  if (IsLocked()) return;
  if (State().isStored) return PlaceClicked(TooltipPosition(), std::string(NpcData().id));
  VuvavedSaveService& saveService = *VuvavedSaveService::Instance();
  const std::vector<NpcPlacematData>& placements = saveService.playerData.placematPositions.All();
  const auto placement = std::ranges::find(placements, NpcData().id, &NpcPlacematData::npcId);
  // Without a placement there is nowhere to go, so the tap counts as a wish to buy.
  if (placement == placements.end()) return OfferPurchase();
  if (placement->location.empty()) return;
  // The frame is static, hence one value for all character cards and not one for each. It is
  // consulted only once the tap is known to lead to a location.
  if (!LocationChange::AcceptTap(*lastClickedFrame)) return;

  // A copy, so that the name still holds for the event below even if the placements change during
  // the move.
  const std::string location = placement->location;
  if (location != saveService.playerData.CurrentCollectionLocationId) {
    LocationChange::GoToPicked(location, m_collectionFsm.Get());
    saveService.Save(false);
  } else if (const auto* mat = engine::FindFirst<PlacematViewModel>()) {
    if (const auto* villager = mat->GetUniqueNpc(NpcData().id))
      mat->Window().BringIntoView(villager->PlacematLocalPosition());
  }
  // Raised for the current location too, and also when no placemat or villager was found to bring
  // into view.
  ChangeLocationEvent(location);
}

}  // namespace game
