/*
 * Finds cells where a figure of special bubbles can stand. FindRoom grows the figure from each
 * free cell in the given rows, adds the mirror image if that fits, and rates the outcome with some
 * chance in it. It then takes the best one, or for a solid figure the best that leaves the way
 * open for shots. Nothing here changes the sketch, so the caller has to dress the cells before it
 * looks for the next figure, or they still count as free.
 */
#include "tools/generator/dressing/Figures.h"

#include <algorithm>
#include <functional>
#include <unordered_set>
#include <utility>

#include "engine/data/Random.h"

namespace game::generator {
namespace {

using Place = Sketch::Place;
using Places = std::vector<Place>;

bool Contains(const Places& places, Place place) {
  return std::ranges::find(places, place) != places.end();
}

bool IsFree(const Sketch& sketch, const Figure& figure, Place place) {
  const int firstRow = figure.isSolid ? 2 : 1;
  return sketch.IsFilled(place) && place.Row() >= firstRow && sketch[place].bubbles.empty();
}

Places Grow(const Sketch& sketch, const Figure& figure, Place seed) {
  using enum Figure::Shape;
  const auto belongs = [&](Place place) {
    // The figure can grow only over cells that are filled, undressed and far enough from the
    // ceiling.
    if (!IsFree(sketch, figure, place)) return false;
    if (figure.shape == pair) return place == seed + Place::Right;
    if (figure.shape == patch) return sketch[place].zone == sketch[seed].zone;
    // For a run or a clump. Only a clump may leave the seed's row.
    return sketch[place].role == sketch[seed].role && (figure.shape == clump || place.Row() == seed.Row());
  };
  Places places{seed};
  // Goes outwards from the seed, nearest cells first, so that a clump stays compact until it has
  // its size.
  for (std::size_t next = 0; next < places.size(); ++next)
    for (Place beside : Place(places[next]).GetNeighbors())
      if (std::ssize(places) < figure.size && belongs(beside) && !Contains(places, beside))
        places.push_back(beside);
  return places;
}

// False, and nothing is added, unless all of the image has room.
bool AddMirrorImage(const Sketch& sketch, const Figure& figure, Places& places) {
  Places image;
  for (Place place : places) {
    const Place mirrored = Sketch::Mirrored(place);
    if (!IsFree(sketch, figure, mirrored)) return false;
    if (!Contains(places, mirrored)) image.push_back(mirrored);
  }
  // A pair on columns 5 and 6 of an even row mirrors to 5 and 4, which would add a single bubble.
  // On columns 4 and 5 of an odd row it is its own image, and that is fine.
  if (figure.shape == Figure::Shape::pair && image.size() == 1) return false;
  places.insert(places.end(), image.begin(), image.end());
  return true;
}

float Liking(const Sketch& sketch, const Figure& figure, Place place) {
  float liking = sketch[place].role == figure.role ? 2 : 0;
  for (Place near : place.GetInRange(2)) {
    if (!sketch.IsFilled(near)) continue;
    const bool isBeside = near.IsNeighbor(place);
    // Dressed cells nearby count against a place, so that figures spread out.
    if (!sketch[near].bubbles.empty()) liking -= isBeside ? 1.f : 0.3f;
    if (isBeside && figure.ground == Figure::Ground::thick) liking += 0.3f;
    if (isBeside && figure.ground == Figure::Ground::open && near.Row() > place.Row()) liking -= 0.8f;
  }
  return liking;
}

// What has no colour of its own may stand until it falls, for all that is known here; so does a freeze ball.
bool MayStay(const Cell& cell) {
  return !cell.bubbles.empty() && (cell.bubbles.find('%') == std::string::npos ||
                                   cell.bubbles.find("FreezeBall") != std::string::npos);
}

// Shots come from below. They must get to every bubble that they can match, and not through a needle's eye.
bool LeavesTheWayOpen(const Sketch& sketch, const Places& added) {
  const auto stays = [&](Place place) { return MayStay(sketch[place]) || Contains(added, place); };
  const Places all = sketch.Places();
  constexpr int kMostInThreeRows = 11;
  for (Place place : added) {
    const auto narrows = [&](Place other) {
      return std::abs(other.Row() - place.Row()) <= 1 && stays(other);
    };
    // Counts the new cells and those that stay already, in the row of each new one and the rows
    // next to it.
    if (std::ranges::count_if(all, narrows) > kMostInThreeRows) return false;
  }

  Places frontier;
  // Starts in a row just below the sketch and spreads through cells that are empty or can be
  // cleared. Each one that can be matched must be reached.
  for (int column = 0; column < Sketch::Columns(sketch.Rows()); ++column)
    frontier.push_back(Sketch::At(column, sketch.Rows()));
  std::unordered_set<Place> reached;
  while (!frontier.empty()) {
    const Place place = frontier.back();
    frontier.pop_back();
    for (Place beside : place.GetNeighbors())
      if (sketch.Has(beside) && !stays(beside) && reached.insert(beside).second) frontier.push_back(beside);
  }
  return std::ranges::all_of(
      all, [&](Place place) { return !sketch.IsFilled(place) || stays(place) || reached.contains(place); });
}

}  // namespace

Places FindRoom(const Sketch& sketch, const Figure& figure, RowRange rows, engine::Random& random) {
  struct Room {
    float worth = 0;
    Places places;
  };
  std::vector<Room> rooms;
  for (Place seed : sketch.Places()) {
    if (seed.Row() < rows.first || seed.Row() > rows.last || !IsFree(sketch, figure, seed)) continue;
    // The random part lets places of nearly equal worth take turns. It is drawn before the figure
    // grows.
    Room room{random.Float(0, 1.5f), Grow(sketch, figure, seed)};
    const auto size = static_cast<float>(room.places.size());
    if (figure.shape == Figure::Shape::pair && size < 2) continue;
    // The mean over the cells, so that size counts only in the next step: two cells found of three
    // add 4 * 2 / 3, about 2.7.
    for (Place place : room.places) room.worth += Liking(sketch, figure, place) / size;
    room.worth += 4 * size / static_cast<float>(figure.size);
    if (AddMirrorImage(sketch, figure, room.places)) room.worth += 3;
    // Beside its own image it would do the work of one.
    if (figure.size == 1 && seed.IsNeighbor(Sketch::Mirrored(seed))) room.worth -= 2;
    rooms.push_back(std::move(room));
  }
  std::ranges::stable_sort(rooms, std::greater(), &Room::worth);
  // The way is checked with the mirror image included, and only until one passes, since it walks
  // the whole sketch.
  for (Room& room : rooms) {
    if (figure.isSolid && !LeavesTheWayOpen(sketch, room.places)) continue;
    std::ranges::sort(room.places, {}, [](Place place) { return std::pair(place.Row(), place.Col()); });
    return std::move(room.places);
  }
  return {};
}

std::vector<RowRange> Bands(RowRange rows, int count) {
  const int height = rows.last - rows.first + 1;
  std::vector<RowRange> bands;
  // Rounding down at both ends leaves no gap or overlap: rows 0 to 9 in three bands are 0 to 2, 3
  // to 5 and 6 to 9. With more bands than rows some are empty, their last row before their first.
  for (int band = 0; band < count; ++band)
    bands.push_back({rows.first + height * band / count, rows.first + height * (band + 1) / count - 1});
  return bands;
}

}  // namespace game::generator
