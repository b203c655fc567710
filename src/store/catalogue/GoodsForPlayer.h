#pragma once

namespace game {

struct StoreItemData;

// No offer gives what its buyer can't use yet, whoever makes it: every booster and costume is unlocked.
bool CanUseAll(const StoreItemData& goods);

// Nor does a bundle give characters that the player has. Chooses those that this player would get.
bool IsForThisPlayer(StoreItemData& bundle);

}  // namespace game
