/*
 * Rolls the amounts of rewards and answers questions about their contents. A roll is stored in
 * each BoosterTouple, so later reads agree until Roll is called again.
 */
#include "content/records/RewardData.h"

#include <algorithm>
#include <climits>

#include "engine/data/Random.h"
#include "foundation/collections/ListExtensions.h"

namespace game {
namespace {

constexpr std::pair<BoosterType, int> s_boosterRequiredLevels[] = {
    {BoosterType::StarShower, 6},     {BoosterType::RainbowBubble, 9}, {BoosterType::SuperFill, 13},
    {BoosterType::HorizontalZap, 14}, {BoosterType::VerticalZap, 19},  {BoosterType::MoreBubbles, 21},
    {BoosterType::ColorClear, 23}};

}  // namespace

void BoosterTouple::Roll() const {
  // The range passed on ends one past maxQuantity. The cap at INT_MAX - 1 keeps that addition from
  // overflowing.
  m_rolledQuantity = isQuantityRandom
                         ? engine::Random::Shared().Int(minQuantity, std::min(maxQuantity, INT_MAX - 1) + 1)
                         : quantity;
}

int BoosterTouple::GetRolledQuantity() const {
  // The first read rolls if nobody has, and later reads return the same amount.
  if (!m_rolledQuantity) Roll();
  return *m_rolledQuantity;
}

int BoosterTouple::Compare(const BoosterTouple* a, const BoosterTouple* b) {
  // Orders by enum value, as -1, 0 or 1; a null on either side gives 0.
  return a && b ? (a->booster > b->booster) - (a->booster < b->booster) : 0;
}

void RewardData::Roll() const {
  for (const BoosterTouple& entry : boosters) entry.Roll();
}

RewardData RewardData::RolledCopy() const {
  RewardData copy{.pool = pool, .weight = weight, .boosters = boosters};
  // Rolls the copy's own entries, so the amounts of the original row stay as they were.
  copy.Roll();
  return copy;
}

std::vector<std::string> RewardData::NpcIds() const {
  std::vector<std::string> ids;
  for (const BoosterTouple& entry : boosters)
    if (entry.booster == BoosterType::NPCUnlock && !entry.NPCID.empty()) AddOnce(ids, entry.NPCID);
  return ids;
}

int RewardData::GetRequiredLevel() const {
  int required = 0;
  for (const BoosterTouple& entry : boosters)
    for (const auto& [booster, level] : s_boosterRequiredLevels)
      if (entry.booster == booster) required = std::max(required, level);
  return required;
}

}  // namespace game
