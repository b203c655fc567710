/*
 * Turns some large plain heart zones into cells marked "1" and returns the settings line with the
 * colours these may take, or an empty string if no zone qualifies. The zones are coloured first,
 * because a hidden zone must not be given a colour that a neighbour wears.
 */
#include <algorithm>
#include <map>
#include <set>

#include "tools/generator/Coloring.h"
#include "tools/generator/dressing/Dressing.h"

namespace game::generator {
namespace {

using Colors = std::vector<shooter::BubbleColorMask>;

// Cells of one zone number, with the numbers of the other zones they touch.
struct Zone {
  std::vector<Sketch::Place> places;
  std::set<int> neighbors;
  bool hasHeart = false;
  bool isPlain = true;
};

std::map<int, Zone> ZonesOf(const Sketch& sketch) {
  std::map<int, Zone> zones;
  for (Sketch::Place place : sketch.Places()) {
    if (!sketch.IsFilled(place)) continue;
    const Cell& cell = sketch[place];
    Zone& zone = zones[cell.zone];
    zone.places.push_back(place);
    zone.hasHeart |= cell.role == Role::heart;
    // One cell with words of its own is enough to rule the zone out.
    zone.isPlain &= cell.bubbles.empty();
    for (Sketch::Place next : place.GetNeighbors())
      if (sketch.IsFilled(next) && sketch[next].zone != cell.zone) zone.neighbors.insert(sketch[next].zone);
  }
  return zones;
}

}  // namespace

std::string HideHearts(Sketch& sketch, const Colors& colors) {
  constexpr std::size_t kWorthHiding = 3, kFewestColors = 2;
  const Coloring coloring = ColorZones(sketch, static_cast<int>(colors.size()));
  const std::map<int, Zone> zones = ZonesOf(sketch);
  std::set<int> hidden, taken;
  for (const auto& [id, zone] : zones) {
    const auto isHidden = [&](int neighbor) { return hidden.contains(neighbor); };
    if (!zone.hasHeart || !zone.isPlain || zone.places.size() < kWorthHiding ||
        std::ranges::any_of(zone.neighbors, isHidden))
      continue;
    // All hidden zones share one list of colours, so the neighbours' colours add up from zone to
    // zone.
    std::set<int> withItsNeighbors = taken;
    for (int neighbor : zone.neighbors) withItsNeighbors.insert(coloring.at(neighbor));
    // With five colours, three taken ones leave two and the zone is hidden; with four they leave
    // one and it is skipped.
    if (withItsNeighbors.size() + kFewestColors > colors.size()) continue;
    taken = std::move(withItsNeighbors);
    hidden.insert(id);
  }
  if (hidden.empty()) return {};

  for (int id : hidden)
    for (Sketch::Place place : zones.at(id).places) sketch[place].bubbles = "1";
  std::string settings = "random r1: once";
  for (int color = 0; color < static_cast<int>(colors.size()); ++color)
    if (!taken.contains(color))
      settings += ", " + engine::EnumName(colors[static_cast<std::size_t>(color)]) + " 1";
  return settings + "\n";
}

}  // namespace game::generator
