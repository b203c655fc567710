#include "story/actions/RewardAction.h"

#include "content/placeables/WumpleDatabase.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "progression/rewards/RewardSystemService.h"
#include "story/actions/AllInputLocked.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CollectionHudManager.h"
#include "village/placemat/PlaceNpcToPlacematSequence.h"

namespace game {

RewardSystemService& RewardAction::rewards() {
  return *engine::Ref(RewardSystemService::Instance());
}

void RewardAction::Store(const std::string& npcId) const {
  Record().AddNpcToInventory(npcId, wumpleDatabase(), false, kInventoryLocation, {});
}

engine::Routine RewardAction::FlyToPlacemat(std::string npcId, CollectNpcAnimController* model,
                                            std::function<void()> grant) {
  const BasePlaceableData* npc = wumpleDatabase().TryGetBasePlaceableData(npcId);
  const engine::Ref<PlaceNpcToPlacematSequence> sequence = hud().m_placeNpcToPlacematSequence;
  if (!npc || !sequence) {
    Store(npcId);
    grant();
    co_return;
  }
  const AllInputLocked lock;
  Latch landed(sequence->SequenceDoneEvent);
  sequence->StartSequence(&placematViewModel(), &panesController(), &hud(), *npc,
                          wumpleDatabase().GetNpcType(npcId), model, std::move(grant));
  co_await engine::Until([&] { return landed || !sequence; });
}

}  // namespace game
