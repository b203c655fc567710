#include "tools/selfplay/MixedLevel.h"

#include <iterator>
#include <string_view>
#include <vector>

#include "BubbleShooterFramework/data/GameMode.h"
#include "engine/machine/Random.h"

namespace game {
namespace {

struct Kind {
  char symbol;
  const char* bubbles;
};

// Those that may stand in any cell.
constexpr Kind kLoose[] = {
    {'A', "GlassBubble"},
    {'B', "b + ButterflyBubble colorMask=red"},
    {'C', "r + CoverBubble"},
    {'D', "g + DragonflyBubble colorMask=blue"},
    {'E', "FoamBubble"},
    {'F', "b + SuperFillBubble fillAmount=3"},
    {'G', "r + GhostBubble GhostVis"},
    {'H', "FreeFloatingBubble colorMask=blue"},
    {'I', "IceBubble"},
    {'J', "r + DragonflyBubble"},
    {'M', "g + MagicMirrorBubble"},
    {'N', "StoneBubble"},
    {'O', "MagicCauldronBubble isCauldronActive CauldronRadius=1"},
    {'P', "PrimeExplodeBubble primed"},
    {'R', "RainbowRockBubble"},
    {'S', "b + BubbleSpawnerBubble direction=2"},
    {'T', "ThreeWayBlastBubble BlastIndex=0 RotationIndex=1"},
    {'U', "DuplicatorBubble"},
    {'W', "WoodBubble"},
    {'X', "BombBubble"},
    {'Y', "SpikeBubble"},
    {'Z', "PlusBubble"},
    {'a', "GnashetBubble"},
    {'c', "CloudBubble"},
    {'d', "DoubleColorBubble LeftColor=red RightColor=blue"},
    {'e', "PrimeExplodeBubble"},
    {'f', "g + FogBubble"},
    {'h', "b + GhostBubble"},
    {'i', "IngredientBubble colorMask=green"},
    {'j', "BirdBubble"},
    {'k', "CatMatBubble"},
    {'l', "FloatingFlower"},
    {'m', "MorphBubble"},
    {'n', "g + SuperDrainBubble fillAmount=-2"},
    {'q', "MagicCauldronBubble CauldronRadius=2"},
    {'s', "SwampSludgeBubble"},
    {'u', "GumBubble"},
    {'v', "RetractableSpikeBubble colorMask=green isOn"},
    {'w', "WildcardBubble"},
    {'x', "RainbowBubble"},
    {'z', "1 + BubbleSpawnerBubble direction=0"},
};

// Those that need their neighbours, or a mode.
constexpr Kind kPlaced[] = {
    {'L', "r + LillyPadBubble LillyPadOrientation=right"},
    {'K', "b + LillyPadBubbleDummy LillyPadOrientation=left"},
    {'Q', "ItemBubble"},
    {'V', "r + FreezeBall layer=1"},
    {'o', "NpcBubble"},
    {'@', "NpcBubble npcCenter"},
};

constexpr GameMode kModes[] = {GameMode::PopBubbles,   GameMode::RescueWumple, GameMode::BossOnly,
                               GameMode::PopBubbles,   GameMode::BossWithNpc,  GameMode::BossMorvath,
                               GameMode::RescueWumple, GameMode::BossProwlix,  GameMode::BossQuibb};
constexpr const char* kSupers[] = {"Bomb", "North", "Bounce", "V Split"};

// A symbol for each cell.
using Rows = std::vector<std::string>;

class Mixer {
 public:
  explicit Mixer(int seed) : random_(seed) {}

  int Below(std::size_t limit) { return static_cast<int>(random_.Double() * static_cast<double>(limit)); }

  // Under a ceiling of plain colours.
  Rows Mix(int rowCount, int percentSpecial) {
    Rows rows(rowCount);
    for (int row = 0; row < rowCount; ++row)
      for (int col = 0; col < 11 - row % 2; ++col)
        rows[row] += row > 0 && Below(100) < percentSpecial ? kLoose[Below(std::size(kLoose))].symbol
                                                            : "rgb"[Below(3)];
    rows[1].replace(Below(9), 2, "LK");
    return rows;
  }

  // Ten rows, as a boss's segment has them.
  Rows Segment(std::string_view goals) {
    Rows rows = Mix(7, 15 + Below(45));
    for (char& cell : rows.back())
      if (Below(3) == 0) cell = '.';
    if (goals == "@") {
      const int col = 2 + Below(6);
      rows[2].replace(col, 2, "oo");
      rows[3].replace(col - 1, 3, "o@o");
      rows[4].replace(col, 2, "oo");
    } else {
      for (int row = 3; char goal : goals) rows[row++][Below(10)] = goal;
    }
    rows.resize(10, ".");
    return rows;
  }

 private:
  engine::Random random_;
};

std::string TextOf(GameMode mode, const char* super, const std::string& settings, const Rows& rows) {
  std::string text = "mode: " + engine::EnumName(mode) + "\nsuper: " + super + ", red, 6\n" + settings +
                     "weights: red 1, green 1, blue 1\n\n";
  const auto explain = [&](const Kind& kind) {
    text += kind.symbol + (" = " + std::string(kind.bubbles) + '\n');
  };
  for (const Kind& kind : kLoose) explain(kind);
  for (const Kind& kind : kPlaced) explain(kind);
  text += "\nboard:\n";
  for (std::size_t row = 0; row < rows.size(); ++row) {
    if (row % 2) text += ' ';
    for (char cell : rows[row]) text += {cell, ' '};
    text.back() = '\n';
  }
  return text;
}

}  // namespace

std::string MixedLevelText(int seed) {
  Mixer mixer(seed);
  const GameMode mode = kModes[static_cast<unsigned>(seed) % std::size(kModes)];
  const char* super = kSupers[static_cast<unsigned>(seed) % std::size(kSupers)];
  // Often too few, so that levels are lost as well.
  const std::string shots = "shots: " + std::to_string(2 + mixer.Below(24)) + "\n";
  if (mode == GameMode::PopBubbles) return TextOf(mode, super, shots, mixer.Segment(""));
  if (mode == GameMode::RescueWumple)
    return TextOf(mode, super, shots, mixer.Segment(mixer.Below(3) ? "QQQ" : "@"));

  constexpr int kSegments = 3;
  const bool hasCaptive = mode == GameMode::BossWithNpc;
  Rows rows;
  for (int segment = 0; segment < kSegments; ++segment)
    for (std::string& row : mixer.Segment(hasCaptive && segment == kSegments - 1 ? "@" : "VV"))
      rows.push_back(std::move(row));
  return TextOf(mode, super,
                shots + "freezeBalls: " + std::to_string(2 * (kSegments - hasCaptive)) +
                    "\nattack: health 90, blue 1, green 1, attacks 3"
                    "\nattack: health 50, cover 50, red 2, stone 1, attacks 4\n",
                rows);
}

std::string TallMixedLevelText(int rows) {
  return TextOf(GameMode::PopBubbles, kSupers[0], "shots: 99\n", Mixer(1).Mix(rows, 33));
}

}  // namespace game
