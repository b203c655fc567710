#include "tools/generator/RecipeDeck.h"

#include <algorithm>

#include "tools/generator/Chance.h"

namespace game::generator {
namespace {

constexpr int kLevelsOfRest = 5;

// Each hand has two shapes and two structures. Pop and rescue levels alternate, so the lead changes only with
// every second level.
std::vector<Hand> Deal(int count) {
  engine::Random random(1);
  std::vector<Hand> hands;
  for (int level = 0; level < count; ++level) {
    Hand& hand = hands.emplace_back();
    const auto recent = std::span(hands).last(static_cast<std::size_t>(std::min(level, kLevelsOfRest) + 1));
    for (int card = 0; card < std::ssize(hand); ++card) {
      std::vector<const Recipe*> rested;
      for (const Recipe& recipe : (card + level / 2) % 2 ? ShapeRecipes() : StructureRecipes())
        if (std::ranges::none_of(recent,
                                 [&](const Hand& other) { return std::ranges::count(other, &recipe); }))
          rested.push_back(&recipe);
      hand[static_cast<std::size_t>(card)] = OneOf(rested, random);
    }
  }
  return hands;
}

// The endless playlists follow the levels of the map.
int TurnOf(const LevelPlan& plan) {
  if (!plan.isEndless) return plan.number;
  int turn = kLastLevelFile + plan.number;
  for (Difficulty easier : {Difficulty::easy, Difficulty::middling})
    if (easier < plan.difficulty) turn += EndlessCount(easier);
  return turn;
}

}  // namespace

const Hand& HandOf(const LevelPlan& plan) {
  static const std::vector<Hand> hands = Deal(kLastLevel + 1);
  return hands.at(static_cast<std::size_t>(TurnOf(plan)));
}

}  // namespace game::generator
