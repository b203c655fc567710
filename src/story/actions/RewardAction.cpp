#include "story/actions/RewardAction.h"

#include "content/placeables/WumpleDatabase.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSystemService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/AllInputLocked.h"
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
  const auto grantAndSave = [grant = std::move(grant)] {
    grant();
    VuvavedSaveService::Instance()->Save(true);
  };
  const BasePlaceableData* npc = wumpleDatabase().TryGetBasePlaceableData(npcId);
  const engine::Ref<PlaceNpcToPlacematSequence> sequence = hud().m_placeNpcToPlacematSequence;
  if (!npc || !sequence) {
    Store(npcId);
    co_return grantAndSave();
  }
  const AllInputLocked lock;
  Latch landed(sequence->SequenceDoneEvent);
  sequence->StartSequence(&placematViewModel(), &panesController(), &hud(), *npc,
                          wumpleDatabase().GetNpcType(npcId), model, grantAndSave);
  co_await engine::Until([&] { return landed || !sequence; });
}

}  // namespace game
