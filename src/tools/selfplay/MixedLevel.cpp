/*
 * Makes level texts by drawing bubbles at random from a seed. The seed picks the mode and the
 * super, and a Mixer fills rows of cells from LooseBubbles and the plain colours. TextOf joins
 * these rows with the header lines and passes the result through ReadLevelText and WriteLevelText.
 * The draws of a level come from one generator in a fixed order, so a draw more or less changes
 * what is drawn after it.
 */
#include "tools/selfplay/MixedLevel.h"

#include <algorithm>
#include <deque>
#include <iterator>
#include <tuple>
#include <vector>

#include "BubbleShooterFramework/bubbles/IBubble.h"
#include "BubbleShooterFramework/data/GameMode.h"
#include "engine/data/Random.h"
#include "engine/objects/GameObject.h"
#include "engine/resources/Template.h"
#include "tools/levels/LevelText.h"

namespace game {
namespace {

using std::string_view;

// What may stand in any cell. A kind that isn't here stands alone, or on a red bubble if its layer is
// another.
constexpr string_view kLoose[] = {
    "GlassBubble",
    "b + ButterflyBubble colorMask=red",
    "r + CoverBubble",
    "g + DragonflyBubble colorMask=blue",
    "FoamBubble",
    "b + SuperFillBubble fillAmount=3",
    "r + GhostBubble GhostVis",
    "FreeFloatingBubble colorMask=blue",
    "IceBubble",
    "r + DragonflyBubble",
    "g + MagicMirrorBubble",
    "StoneBubble",
    "MagicCauldronBubble isCauldronActive CauldronRadius=1",
    "PrimeExplodeBubble primed",
    "RainbowRockBubble",
    "b + BubbleSpawnerBubble direction=2",
    "ThreeWayBlastBubble BlastIndex=0 RotationIndex=1",
    "DuplicatorBubble",
    "WoodBubble",
    "BombBubble",
    "SpikeBubble",
    "PlusBubble",
    "GnashetBubble",
    "CloudBubble",
    "DoubleColorBubble LeftColor=red RightColor=blue",
    "PrimeExplodeBubble",
    "g + FogBubble",
    "b + GhostBubble",
    "IngredientBubble colorMask=green",
    "BirdBubble",
    "CatMatBubble",
    "FloatingFlower",
    "MorphBubble",
    "g + SuperDrainBubble fillAmount=-2",
    "MagicCauldronBubble CauldronRadius=2",
    "SwampSludgeBubble",
    "GumBubble",
    "RetractableSpikeBubble colorMask=green isOn",
    "WildcardBubble",
    "RainbowBubble",
    "1 + BubbleSpawnerBubble direction=0",
};
constexpr string_view kPlain[] = {"r", "g", "b"};
// But for shots, goals and what takes two cells.
constexpr string_view kElsewhere[] = {
    "Unsupported",    "NormalColored",       "ItemBubble",        "NpcBubble",         "FreezeBall",
    "LillyPadBubble", "LillyPadBubbleDummy", "SuperBubble",       "BounceSuper",       "NorthSuper",
    "VSplit",         "HorizontalZapBubble", "VerticalZapBubble", "ColorClearBooster", "FireballBubble"};

// Nine entries here and four in kSupers have no common divisor, so 36 seeds in a row meet each
// pair once: seed 10 takes entry 1 here and entry 2 there. A tenth entry would leave out half of
// the pairs.
constexpr GameMode kModes[] = {GameMode::PopBubbles,   GameMode::RescueWumple, GameMode::BossOnly,
                               GameMode::PopBubbles,   GameMode::BossWithNpc,  GameMode::BossMorvath,
                               GameMode::RescueWumple, GameMode::BossProwlix,  GameMode::BossQuibb};
constexpr const char* kSupers[] = {"Bomb", "North", "Bounce", "V Split"};

// What stands in each cell, as a level's text has it; empty for nothing.
using Rows = std::vector<std::vector<string_view>>;

class Mixer {
 public:
  explicit Mixer(int seed) : random_(seed) {}

  // Rounds down, so the result is 0 to limit - 1 as long as Double stays below 1.
  int Below(std::size_t limit) { return static_cast<int>(random_.Double() * static_cast<double>(limit)); }

  // Under a ceiling of plain colours.
  Rows Mix(int rowCount, int percentSpecial) {
    // Even rows have 11 cells and odd ones 10. The top row makes one draw for each cell and the
    // others two, as the percentage is only asked below the top.
    Rows rows(rowCount);
    for (int row = 0; row < rowCount; ++row)
      for (int col = 0; col < 11 - row % 2; ++col)
        rows[row].push_back(row > 0 && Below(100) < percentSpecial
                                ? LooseBubbles()[Below(LooseBubbles().size())]
                                : kPlain[Below(std::size(kPlain))]);
    // Both halves lie side by side in row 1, over whatever was drawn there. That row has ten
    // cells, so a first half at 0 to 8 leaves room for the second. There must be at least two
    // rows.
    const int pad = Below(9);
    rows[1][pad] = "r + LillyPadBubble LillyPadOrientation=right";
    rows[1][pad + 1] = "b + LillyPadBubbleDummy LillyPadOrientation=left";
    return rows;
  }

  // Ten rows, as a boss's segment has them.
  Rows Segment(int goals = 0, string_view goal = {}) {
    // Between 15 and 59 % of the cells below the top are special. About a third of the last row is
    // then emptied.
    Rows rows = Mix(7, 15 + Below(45));
    for (string_view& cell : rows.back())
      if (Below(3) == 0) cell = {};
    // Each goal has a row of its own from row 3 on, so none covers another, and columns 0 to 9
    // exist in short rows too. Four would fit, as only rows 0 to 6 have cells.
    for (int i = 0; i < goals; ++i) rows[3 + i][Below(10)] = goal;
    // The three added rows are empty. Ten is even, so where segments are stacked, row 0 of the
    // second becomes row 10 and is still a long one.
    rows.resize(10);
    return rows;
  }
  Rows SegmentWithCaptive() {
    Rows rows = Segment();
    // Seven cells, the centre in row 3 and the six around it. With col = 2 they are 2 and 3 in
    // rows 2 and 4, and 1 to 3 in row 3. The largest col, 7, reaches cell 8, which even a short
    // row has.
    const int col = 2 + Below(6);
    for (const auto [row, from, count] : {std::tuple{2, col, 2}, {3, col - 1, 3}, {4, col, 2}})
      std::fill_n(rows[row].begin() + from, count, "NpcBubble");
    rows[3][col] = "NpcBubble npcCenter";
    return rows;
  }

 private:
  engine::Random random_;
};

// The settings must end with a line break, as the weights follow at once. Empty cells get no line,
// but empty rows still count in the number of rows.
std::string TextOf(GameMode mode, const char* super, const std::string& settings, const Rows& rows) {
  std::string text = "mode: " + engine::EnumName(mode) + "\nsuper: " + super + ", red, 6\n" + settings +
                     "weights: red 1, green 1, blue 1\nrows: " + std::to_string(rows.size()) + "\n";
  for (std::size_t row = 0; row < rows.size(); ++row)
    for (std::size_t col = 0; col < rows[row].size(); ++col)
      if (const string_view bubbles = rows[row][col]; !bubbles.empty())
        text += "at " + std::to_string(col) + " " + std::to_string(row) + ": " + std::string(bubbles) + "\n";

  // Draws the board, with a sign for each kind on it. If something is wrong, whoever reads the text is told.
  std::vector<std::string> problems;
  const auto level = ReadLevelText(text, problems);
  return level ? WriteLevelText(*level) : text;
}

// Only a bubble on a layer above 0 gets another to stand on. If the prefab or its IBubble isn't
// found, the name stands alone.
std::string LooseText(const std::string& kind) {
  const auto prefab = engine::Load<engine::Template>("Bubbles/" + kind);
  const auto* bubble = prefab ? prefab->Root().Get<shooter::IBubble>() : nullptr;
  return (bubble && bubble->Layer() > 0 ? "r + " : "") + kind;
}

}  // namespace

const std::vector<string_view>& LooseBubbles() {
  // The list holds views of these strings, so they must stay where they are: a deque doesn't move
  // its elements when it grows at the end, as a vector would.
  static std::deque<std::string> others;
  static const std::vector<string_view> loose = [] {
    std::vector<string_view> all(std::begin(kLoose), std::end(kLoose));
    // A kind that neither table names is added by itself. It counts as named if its name is part
    // of an entry, as GhostBubble is of "b + GhostBubble".
    for (const auto& [name, number] : EnumTableOf(shooter::BubbleType{}).Entries()) {
      auto isNamed = [&](string_view text) { return text.find(name) != text.npos; };
      if (std::ranges::none_of(kLoose, isNamed) && std::ranges::none_of(kElsewhere, isNamed))
        all.push_back(others.emplace_back(LooseText(std::string(name))));
    }
    return all;
  }();
  return loose;
}

std::string MixedLevelText(int seed) {
  Mixer mixer(seed);
  // Unsigned, so that a negative seed still gives an index within the table.
  const GameMode mode = kModes[static_cast<unsigned>(seed) % std::size(kModes)];
  const char* super = kSupers[static_cast<unsigned>(seed) % std::size(kSupers)];
  // Often too few, so that levels are lost as well.
  const std::string shots = "shots: " + std::to_string(2 + mixer.Below(24)) + "\n";
  if (mode == GameMode::PopBubbles) return TextOf(mode, super, shots, mixer.Segment());
  // Two in three of these have three ItemBubbles, the others a captive.
  if (mode == GameMode::RescueWumple)
    return TextOf(mode, super, shots,
                  mixer.Below(3) ? mixer.Segment(3, "ItemBubble") : mixer.SegmentWithCaptive());

  constexpr int kSegments = 3;
  const bool hasCaptive = mode == GameMode::BossWithNpc;
  Rows rows;
  for (int segment = 0; segment < kSegments; ++segment)
    std::ranges::copy(hasCaptive && segment == kSegments - 1 ? mixer.SegmentWithCaptive()
                                                             : mixer.Segment(2, "r + FreezeBall layer=1"),
                      std::back_inserter(rows));
  // The count must match what the loop has placed: 2 * 3 = 6 without a captive, or 2 * 2 + 1 = 5
  // with one, which stands in for the last segment's two.
  return TextOf(mode, super,
                shots + "freezeBalls: " + std::to_string(2 * (kSegments - hasCaptive) + hasCaptive) +
                    "\nattack: health 90, blue 1, green 1, attacks 3"
                    "\nattack: health 50, cover 50, red 2, stone 1, attacks 4\n",
                rows);
}

// The seed is fixed, so the same height gives the same draws each time. Mix needs at least two
// rows.
std::string TallMixedLevelText(int rows) {
  return TextOf(GameMode::PopBubbles, kSupers[0], "shots: 99\n", Mixer(1).Mix(rows, 33));
}

}  // namespace game
