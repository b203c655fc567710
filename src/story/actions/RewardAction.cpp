/*
 * Helpers that make a character or decoration the player's and bring it into the village. Store
 * and Settle only write to the record, while FlyToPlacemat plays the arrival and hands the
 * sequence a callback that saves the game.
 */
#include "story/actions/RewardAction.h"

#include "content/placeables/WumpleDatabase.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSystemService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/AllInputLocked.h"
#include "village/hud/CollectionHudManager.h"
#include "village/placemat/PlaceNpcToPlacematSequence.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

RewardSystemService& RewardAction::rewards() {
  return *engine::Ref(RewardSystemService::Instance());
}

void RewardAction::Store(const std::string& npcId) const {
  Record().AddNpcToInventory(npcId, wumpleDatabase(), false, kInventoryLocation, {});
}

// An unknown id adds nothing. When no tile fits the character's size, it goes to the storage at
// the default position instead of the current location.
void RewardAction::Settle(const std::string& npcId) const {
  const BasePlaceableData* npc = wumpleDatabase().TryGetBasePlaceableData(npcId);
  if (!npc) return;
  const std::optional<int2> tile = placematViewModel().Ground().FindLandingTile(npc->tileSize);
  Record().AddNpcToInventory(npcId, wumpleDatabase(), false,
                             tile ? Record().CurrentCollectionLocationId : kInventoryLocation,
                             tile.value_or(int2()));
}

engine::Routine RewardAction::FlyToPlacemat(std::string npcId, CollectNpcAnimController* model) {
  const BasePlaceableData* npc = wumpleDatabase().TryGetBasePlaceableData(npcId);
  const engine::Ref<PlaceNpcToPlacematSequence> sequence = hud().m_placeNpcToPlacematSequence;
  if (!npc || !sequence) co_return;
  // Lives in the routine's frame, so input stays locked until the routine ends.
  const AllInputLocked lock;
  // Listens before the sequence starts, or an end that comes at once would be missed.
  Latch landed(sequence->SequenceDoneEvent);
  sequence->StartSequence(&placematViewModel(), &panesController(), &hud(), *npc,
                          wumpleDatabase().GetNpcType(npcId), model,
                          [] { VuvavedSaveService::Instance()->Save(true); });
  // Also ends when the sequence itself is gone, since its event could then no longer release the
  // wait and the input lock.
  co_await engine::Until([&] { return landed || !sequence; });
}

}  // namespace game
