/*
 * Fills a new level with defaults, orders boss counterattacks, and tells whether a level has a
 * boss and which character its super bubble belongs to. FlatBuffersLoader empties the default
 * lists before it adds a file's entries.
 */
#include "BubbleShooterFramework/data/FlatLevelData.h"

#include <tuple>

#include "BubbleShooterFramework/data/GameMode.h"
#include "BubbleShooterFramework/data/SuperType.h"
#include "foundation/logging/LogIt.h"

namespace game {

using shooter::BubbleColorMask;
using shooter::ColorRandomizer;
using shooter::RandomMethod;
using shooter::RandomType;

std::strong_ordering operator<=>(const CounterAttackSetting& a, const CounterAttackSetting& b) {
  auto key = [](const CounterAttackSetting& s) {
    // Health decides first. At equal health an enabled attack comes before a disabled one, since
    // !enabled is false for it: 50 enabled, 50 disabled, 60 enabled.
    return std::tuple(s.healthPercent, !s.enabled, s.numberOfAttacks, s.coverPercent, s.redWeight,
                      s.blueWeight, s.yellowWeight, s.greenWeight, s.tealWeight, s.purpleWeight,
                      s.stoneWeight, s.gnashetWeight, s.dragonFlyWeight);
  };
  return key(a) <=> key(b);
}

FlatLevelData::FlatLevelData() : startingBubbles(50) {
  // In the order that ReadLevel uses: blue, red, green and yellow weigh 1, purple and teal 0.
  constexpr ColorRandomizer::Weights kWeights = {1, 1, 1, 1, 0, 0};
  for (int type = 1; type <= static_cast<int>(RandomType::r15); ++type)
    colorRandomizers.push_back(
        std::make_shared<ColorRandomizer>(static_cast<RandomType>(type), RandomMethod::each, kWeights));
  for (BubbleColorMask color : shooter::kBubbleColorMasks)
    if (HasColor(color)) colorWeights.emplace_back(color, 1.0f);
}

bool FlatLevelData::GetIsBossLevel(const FlatLevelData* level) {
  return level && IsBossGameMode(level->gameMode);
}

std::string FlatLevelData::GetSuperWumpleId(const FlatLevelData* level) {
  return level ? GetSuperWumpleIdBySuperType(level->vuvavedData.superType) : "";
}

// Names must match exactly. Any other text logs an error and gives an empty id, whereas
// GetSuperWumpleId gives one silently for a null level.
std::string FlatLevelData::GetSuperWumpleIdBySuperType(std::string_view superType) {
  if (superType == SuperType::north) return "Zinnet";
  if (superType == SuperType::bounce) return "TumboWumple";
  if (superType == SuperType::bomb) return "BrunkoWumple";
  if (superType == SuperType::vSplit) return "QuilloWumple";
  LogIt::Error("VuvavedLevelData", "Unable to find superWumpleId for superType " + std::string(superType));
  return "";
}

}  // namespace game
