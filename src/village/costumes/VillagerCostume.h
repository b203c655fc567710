#pragma once

#include <string>

namespace engine {
class SkeletonRenderer;
}

namespace game {

class CollectNpcAnimController;
class IPlacematModel;
struct CostumeData;

// Puts on a villager what the player whose village it is has chosen for it, if anything.
void DressVillager(const CollectNpcAnimController& villager, const std::string& npcId,
                   const IPlacematModel& village);

// Shows the villager whose costume it is, in it.
void ShowCostume(engine::SkeletonRenderer& figure, const CostumeData& costume);

}  // namespace game
