#pragma once

#include <string>

namespace game {

class CollectNpcAnimController;
class IPlacematModel;

// Puts on a villager what the player whose village it is has chosen for it, if anything.
void DressVillager(const CollectNpcAnimController& villager, const std::string& npcId,
                   const IPlacematModel& village);

}  // namespace game
