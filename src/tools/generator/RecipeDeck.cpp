#include "tools/generator/RecipeDeck.h"

#include <algorithm>

#include "tools/generator/Chance.h"

namespace game::generator {
namespace {

constexpr int kLevelsOfRest = 5;

// Whether one of the five levels before the last hand's has it, or one of the five after it: those after the
// last files have been dealt already.
bool IsNear(const Recipe& recipe, const std::vector<Hand>& hands) {
  const int level = static_cast<int>(hands.size()) - 1;
  const auto has = [&](int other) {
    return std::ranges::count(hands[static_cast<std::size_t>(other)], &recipe) > 0;
  };
  for (int other = std::max(0, level - kLevelsOfRest); other <= level; ++other)
    if (has(other)) return true;
  if (level > kLastLevelFile) return false;
  for (int other = kLastLevelFile + 1; other <= level + kLevelsOfRest; ++other)
    if (has(other - kRepeatedAfter)) return true;
  return false;
}

// Each hand has two shapes and two structures. Pop and rescue levels alternate, so the lead changes only with
// every second level.
std::vector<Hand> Deal(int count) {
  engine::Random random(1);
  std::vector<Hand> hands;
  for (int level = 0; level < count; ++level) {
    Hand& hand = hands.emplace_back();
    for (int card = 0; card < std::ssize(hand); ++card) {
      std::vector<const Recipe*> rested;
      for (const Recipe& recipe : (card + level / 2) % 2 ? ShapeRecipes() : StructureRecipes())
        if (!IsNear(recipe, hands)) rested.push_back(&recipe);
      hand[static_cast<std::size_t>(card)] = OneOf(rested, random);
    }
  }
  return hands;
}

// The endless playlists follow the levels of the map, and the events' come last.
int TurnOf(const LevelPlan& plan) {
  if (plan.IsOfMap()) return plan.number;
  if (plan.isEvent) return kLastLevel - kEventLevels + plan.number;
  int turn = kLastLevelFile + plan.number;
  for (Difficulty easier : {Difficulty::Easy, Difficulty::Medium})
    if (easier < plan.difficulty) turn += EndlessCount(easier);
  return turn;
}

}  // namespace

const Hand& HandOf(const LevelPlan& plan) {
  static const std::vector<Hand> hands = Deal(kLastLevel + 1);
  return hands.at(static_cast<std::size_t>(TurnOf(plan)));
}

}  // namespace game::generator
