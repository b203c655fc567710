#pragma once

#include <string>
#include <vector>

namespace game {

struct CostumeData;

// The level from which on the player has the wardrobe.
int WardrobeLevel();

// Of one villager, those for sale that the player has not seen yet, and those that he has won since he last
// looked; without a villager, of all.
std::vector<std::string> GetNewCostumes(const std::string& npcId = "");
void MarkCostumesSeen(const std::vector<std::string>& ids);

// What the wardrobe sells once a level is won; null for nothing.
const CostumeData* GetCostumeOpenedBy(int levelIndex);

}  // namespace game
