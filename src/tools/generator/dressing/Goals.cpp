#include <algorithm>
#include <stdexcept>

#include "engine/data/Random.h"
#include "tools/generator/Keystones.h"
#include "tools/generator/Stacking.h"
#include "tools/generator/dressing/Dressing.h"
#include "tools/generator/dressing/Figures.h"

namespace game::generator {
namespace {

using shooter::BubbleColorMask;
using shooter::BubbleType;
using Place = Sketch::Place;

constexpr int kSegmentRows = 10;
// The rest of a segment is room for shots and for what the boss raises.
constexpr int kFilledSegmentRows = 8;

// One cell that has to fall, and its mirror image.
constexpr Figure kPrize{Role::heart, Figure::Shape::single, 1, Figure::Ground::any, true};

int PlacePrize(Sketch& sketch, const char* words, RowRange rows, engine::Random& random) {
  const std::vector<Place> places = FindRoom(sketch, kPrize, rows, random);
  for (Place place : places) sketch[place].bubbles = words;
  return static_cast<int>(places.size());
}

// Cut off or lengthened to so many rows, without what then hangs on nothing.
Sketch WithRows(const Sketch& sketch, int rows) {
  Sketch kept(rows);
  std::vector<Place> frontier;
  for (int column = 0; column < Sketch::Columns(0); ++column) frontier.push_back(Sketch::At(column, 0));
  while (!frontier.empty()) {
    const Place place = frontier.back();
    frontier.pop_back();
    if (!kept.Has(place) || kept.IsFilled(place) || !sketch.IsFilled(place)) continue;
    kept[place] = sketch[place];
    for (Place beside : place.GetNeighbors()) frontier.push_back(beside);
  }
  return kept;
}

// One pair high up, which takes most of the segment to reach, and maybe more on the way there.
int PlaceFreezeBalls(Sketch& segment, bool hasMore, engine::Random& random) {
  constexpr const char* kWords = "% + FreezeBall layer=1";
  int count = PlacePrize(segment, kWords, {2, 3}, random);
  if (hasMore || count < 2) count += PlacePrize(segment, kWords, {4, kFilledSegmentRows - 1}, random);
  if (count == 0) throw std::invalid_argument("A panel has no room for a freeze ball");
  return count;
}

// Evenly over the boss's health, and fiercer as it goes down.
std::string AttackLines(std::span<const BubbleType> kinds, std::span<const BubbleColorMask> colors,
                        Pressure pressure) {
  const int fury = static_cast<int>(pressure);
  const int count = 2 + fury;
  const auto has = [&](BubbleType kind) { return std::ranges::find(kinds, kind) != kinds.end(); };
  std::string lines;
  for (int attack = 0; attack < count; ++attack) {
    lines += "attack: health " + std::to_string(100 * (count - attack) / (count + 1));
    if (attack > 0) lines += ", cover " + std::to_string(10 * (attack + fury));
    for (BubbleColorMask color : colors) lines += ", " + engine::EnumName(color) + " 2";
    if (has(BubbleType::StoneBubble)) lines += ", stone 1";
    if (has(BubbleType::GnashetBubble)) lines += ", gnashet 1";
    if (has(BubbleType::PrimeExplodeBubble)) lines += ", dragonfly 1";
    lines += ", attacks " + std::to_string(3 + attack) + '\n';
  }
  return lines;
}

}  // namespace

void PlacePombles(Sketch& sketch, Pressure pressure, engine::Random& random) {
  constexpr const char* kWords = "ItemBubble";
  constexpr RowRange kTop{2, 4};
  int count = PlacePrize(sketch, kWords, kTop, random);
  const int bands = std::clamp(sketch.Rows() / 8, 1, 3) + (pressure == Pressure::heavy);
  for (RowRange band : Bands({kTop.last + 1, sketch.Rows() - 1}, bands))
    count += PlacePrize(sketch, kWords, band, random);
  if (count == 0) throw std::invalid_argument("The sketch has no room for a Pomble");
}

void PlaceCaptive(Sketch& sketch, engine::Random& random) {
  constexpr Place kCenter = Sketch::At(5, 4);
  constexpr int kNestRows = 8;
  if (sketch.Rows() < kNestRows) sketch = WithRows(sketch, kNestRows);
  const int zone = FreeZone(sketch);
  // The rind is three arcs, one above the other, or has its floor in the colour of its roof.
  const int floorZone = zone + 2 * random.Int(0, 2);
  for (Place place : kCenter.GetInRange(2)) {
    const int below = place.Row() - kCenter.Row();
    if (place.Distance(kCenter) == 2) {
      sketch[place] = {Role::shell, below == -2 ? zone : below == 2 ? floorZone : zone + 1, ""};
    } else {
      sketch[place] = {Role::heart, zone + 3, place == kCenter ? "NpcBubble npcCenter" : "NpcBubble"};
    }
  }
  for (Place stem :
       {Sketch::At(4, 0), Sketch::At(5, 0), Sketch::At(6, 0), Sketch::At(4, 1), Sketch::At(5, 1)})
    if (!sketch.IsFilled(stem)) sketch[stem] = {Role::link, zone + 4, ""};
}

BossFight StageBossFight(std::span<const Sketch> panels, bool hasCaptive, std::span<const BubbleType> kinds,
                         std::span<const BubbleColorMask> colors, Pressure pressure, engine::Random& random) {
  if (panels.empty() || colors.empty()) throw std::invalid_argument("A boss needs panels and colours");
  const int segments = static_cast<int>(panels.size());
  Sketch whole(segments * kSegmentRows);
  int hits = 0;
  for (int index = 0; index < segments; ++index) {
    Sketch segment = WithRows(panels[index], std::min(panels[index].Rows(), kFilledSegmentRows));
    SplitKeystones(segment, static_cast<int>(colors.size()));
    if (hasCaptive && index == segments - 1) {
      PlaceCaptive(segment, random);
      ++hits;  // The last one: the captive's fall.
    } else {
      hits += PlaceFreezeBalls(segment, hasCaptive || index > 0, random);
    }
    PlaceKinds(segment, kinds, pressure, random);

    // The game plays the segments from the bottom up.
    const int firstRow = (segments - 1 - index) * kSegmentRows;
    const int firstZone = FreeZone(whole);
    for (Place place : segment.Places()) {
      if (!segment.IsFilled(place)) continue;
      Cell& cell = whole[Sketch::At(place.Col(), firstRow + place.Row())];
      cell = segment[place];
      cell.zone += firstZone;
    }
  }
  return {std::move(whole),
          "freezeBalls: " + std::to_string(hits) + '\n' + AttackLines(kinds, colors, pressure)};
}

}  // namespace game::generator
