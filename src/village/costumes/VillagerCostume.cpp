#include "village/costumes/VillagerCostume.h"

#include <algorithm>

#include "content/characters/CollectNpcAnimController.h"
#include "engine/animation/SkeletonRenderer.h"
#include "playerdata/record/CostumesManager.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "village/placemat/PlacematModel.h"

namespace game {

void DressVillager(const CollectNpcAnimController& villager, const std::string& npcId,
                   const IPlacematModel& village) {
  const VuvavedPlayerData* owner = village.PlayerData();
  if (!owner) return;
  const auto chosen = std::ranges::find(owner->npcSelectedCostumes, npcId, &NpcCostumes::wumpleId);
  if (chosen == owner->npcSelectedCostumes.end()) return;
  const std::string skin = CostumesManager::GetCostumeSpineSkin(chosen->selectedCostumeId);
  auto* figure = villager.Object().GetInChildren<engine::SkeletonRenderer>();
  if (figure && !skin.empty()) figure->SetSkin(skin);
}

}  // namespace game
