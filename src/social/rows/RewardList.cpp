/*
 * Finds the picture for a place by building an item id from the rank: rank 2 looks up
 * "GroupReward_2", and without such an item the result is null.
 */
#include "social/rows/RewardList.h"

namespace game {

ENGINE_DATA_ASSET(RewardList);

void TeamBattleRewardData::Fields(engine::Fields& f) {
  BaseData::Fields(f);
  f("spriteNameKey", spriteNameKey);
  f("sprite", sprite);
}

std::shared_ptr<engine::Sprite> RewardList::PictureOfRank(int rank) {
  const TeamBattleRewardData* reward = LoadItemById("GroupReward_" + std::to_string(rank));
  return reward ? reward->sprite : nullptr;
}

}  // namespace game
