/*
 * Gives each zone of a sketch a colour index, greedily and without chance, so equal sketches are
 * coloured alike. Each zone starts as an area of its own, and zones that mirror each other are
 * joined into one. Survey runs before the joining, which needs cells and borders, and again after
 * it, because both have changed. Color then serves the area with the fewest free colours first,
 * until none is left without one.
 */
#include "tools/generator/Coloring.h"

#include <algorithm>
#include <tuple>

namespace game::generator {
namespace {

using Place = Sketch::Place;

// What gets one colour: a zone, with its mirror image.
struct Area {
  std::vector<Place> places;
  std::map<int, int> borders;  // How long, for each area that it touches.
  // Stays -1 until Color has chosen, and such areas don't count in BordersByColor.
  int color = -1;
};

class Colorist {
 public:
  Colorist(const Sketch& sketch, int colorCount)
      : sketch_(sketch), used_(static_cast<std::size_t>(colorCount)) {
    for (Place place : sketch.Places())
      if (sketch.IsFilled(place)) areaOfZone_[sketch[place].zone] = sketch[place].zone;
    Survey();
    JoinMirrorImages();
    Survey();
  }

  Coloring Color() {
    while (Area* area = MostHemmedIn()) {
      area->color = BestColorFor(*area);
      used_[static_cast<std::size_t>(area->color)] += area->places.size();
    }
    Coloring coloring;
    // Joined zones point to the same area and so get the same colour.
    for (auto [zone, area] : areaOfZone_) coloring[zone] = areas_.at(area).color;
    return coloring;
  }

 private:
  int AreaAt(Place place) const { return areaOfZone_.at(sketch_[place].zone); }

  void Survey() {
    areas_.clear();
    for (Place place : sketch_.Places()) {
      if (!sketch_.IsFilled(place)) continue;
      Area& area = areas_[AreaAt(place)];
      area.places.push_back(place);
      // Length is counted in contacts: a cell with two neighbours in another area adds 2.
      for (Place next : place.GetNeighbors())
        if (sketch_.IsFilled(next) && AreaAt(next) != AreaAt(place)) ++area.borders[AreaAt(next)];
    }
  }

  void JoinMirrorImages() {
    for (const auto& [zone, area] : areas_) {
      const Place opposite = Sketch::Mirrored(area.places.front());
      if (!sketch_.IsFilled(opposite)) continue;
      const int twin = sketch_[opposite].zone;
      const auto liesOppositeTwin = [&](Place place) {
        return sketch_.IsFilled(Sketch::Mirrored(place)) && sketch_[Sketch::Mirrored(place)].zone == twin;
      };
      // Equal size, with each cell opposite one of the twin, makes an exact image. Only the higher
      // number moves, so no zone points to one that has moved itself. Twins that touch stay apart,
      // or one colour would merge them.
      if (twin < zone && !area.borders.contains(twin) &&
          areas_.at(twin).places.size() == area.places.size() &&
          std::ranges::all_of(area.places, liesOppositeTwin))
        areaOfZone_[zone] = twin;
    }
  }

  // For each colour, how long a border the area has with it.
  std::vector<int> BordersByColor(const Area& area) const {
    std::vector<int> lengths(used_.size());
    for (auto [other, length] : area.borders)
      if (const int color = areas_.at(other).color; color >= 0)
        lengths[static_cast<std::size_t>(color)] += length;
    return lengths;
  }

  // Of those without a colour, the first that has the fewest left to choose from.
  Area* MostHemmedIn() {
    // With four colours and borders of 3, 0, 0 and 1 an area has two left. On a tie the lower area
    // number goes first.
    Area* most = nullptr;
    std::ptrdiff_t fewest = 0;
    for (auto& [zone, area] : areas_) {
      if (area.color >= 0) continue;
      const auto left = std::ranges::count(BordersByColor(area), 0);
      if (!most || left < fewest) std::tie(most, fewest) = std::pair(&area, left);
    }
    return most;
  }

  // The shortest border decides, then the fewest cells. With borders 2, 0, 0 and 5, 9, 4 cells
  // used, colour 2 wins. If every colour touches the area, it still gets one, so neighbours can
  // end up alike. There must be at least one colour.
  int BestColorFor(const Area& area) const {
    const std::vector<int> borders = BordersByColor(area);
    std::size_t best = 0;
    for (std::size_t color = 1; color < used_.size(); ++color)
      if (std::tie(borders[color], used_[color]) < std::tie(borders[best], used_[best])) best = color;
    return static_cast<int>(best);
  }

  const Sketch& sketch_;
  std::vector<std::size_t> used_;  // Cells of each colour.
  std::map<int, int> areaOfZone_;
  std::map<int, Area> areas_;
};

}  // namespace

Coloring ColorZones(const Sketch& sketch, int colorCount) {
  return Colorist(sketch, colorCount).Color();
}

}  // namespace game::generator
