/*
 * Draws the parts of a panel cell by cell into one sketch. The parts end in Put, which turns
 * half-bubble positions into places, mirrors or flips them, and refuses cells that are off the
 * panel or already filled. The counter zones_ runs on from part to part, so that no two parts
 * share a zone until Finish, called last, joins the small leftovers to their neighbours.
 */
#include "tools/generator/recipes/Frame.h"

#include <algorithm>
#include <cstdlib>
#include <map>
#include <string>

#include "engine/data/Random.h"
#include "tools/generator/recipes/Strokes.h"

namespace game::generator {
namespace {

constexpr int kEdge = 10;
constexpr int kBonds = 4;
constexpr std::size_t kSmallestZone = 3;
// Limits only what Finish may join, not what a part may draw.
constexpr std::size_t kLargestZone = 10;

// Each step keeps x + row even if it was even, so a walk never leaves the grid of cells. Any
// letter without a case of its own counts as R.
Frame::Spot Step(Frame::Spot from, char step) {
  if (step == '<' || step == '>') return {from.x + (step == '<' ? -2 : 2), from.row};
  return {from.x + (step == 'l' || step == 'L' ? -1 : 1), from.row + (step == 'l' || step == 'r' ? 1 : -1)};
}

}  // namespace

int Frame::Spot::StepsTo(Spot other) const {
  const int rows = std::abs(row - other.row);
  // A diagonal step covers a row and one half bubble, a step along the row two half bubbles. From
  // (0, 0) to (6, 2) that is (6 + 2) / 2 = 4 steps.
  return std::max(rows, (std::abs(x - other.x) + rows) / 2);
}

Frame::Frame(engine::Random& chance, int rows, Sides sides)
    : sketch_(rows),
      mirrored_(sides == Sides::mirrored),
      flipped_(Toss(chance)),
      bond_(chance.Int(0, kBonds)) {}

void Frame::Wall(Role role, const std::function<bool(Spot)>& inside) {
  std::map<int, int> zoneOfBrick;
  for (int row = 0; row <= Last(); ++row)
    for (int x = mirrored_ ? 0 : -kEdge; x <= kEdge; ++x) {
      const Spot spot{x, row};
      if (!inside(spot)) continue;
      // A new brick starts at 0, which means that it has no zone yet; real zones start at 1.
      int& zone = zoneOfBrick[BrickAt(spot)];
      if (zone == 0) zone = ++zones_;
      Put(spot, role, zone);
    }
}

void Frame::Ceiling(int rows) {
  if (rows > 1) return Wall(Role::plain, [rows](Spot spot) { return spot.row < rows; });
  // The single row is cut in three, for example at -2 to 2 and 3 to 10. On a mirrored panel the
  // second post has already filled the left side, and the third finds nothing free.
  const int middle = bond_ % 2 ? 2 : 4;
  Post(-middle, middle, 0, 0, Role::plain);
  Post(middle + 1, kEdge, 0, 0, Role::plain);
  Post(-kEdge, -middle - 1, 0, 0, Role::plain);
}

void Frame::Beam(int row, int fromX, int toX, Role role) {
  // Moves to the next x that has a cell in this row. Row 1 from 0 to 6 starts at 1 and takes two
  // steps, to 3 and 5.
  const int first = fromX + ((fromX + row) & 1);
  const auto steps = static_cast<std::size_t>(std::max(0, toX - first) / 2);
  Walk({first, row}, std::string(steps, '>'), role, mirrored_ && first > 1 ? 4 : 3);
}

void Frame::Post(int fromX, int toX, int fromRow, int toRow, Role role) {
  // A cord, two half bubbles wide, changes zone after three rows, which makes four or five cells.
  const int rowsOfZone = toX - fromX >= 3 ? 2 : 3;
  for (int row = fromRow; row <= toRow; ++row) {
    if ((row - fromRow) % rowsOfZone == 0) ++zones_;
    for (int x = fromX; x <= toX; ++x) Put({x, row}, role, zones_);
  }
}

void Frame::Cord(int x, int fromRow, int toRow) {
  Post(x - 1, x + 1, fromRow, toRow, Role::link);
}

Frame::Spot Frame::Walk(Spot from, std::string_view steps, Role role, int zoneLength) {
  // Only cells that were really laid count towards the zone length; filled ones are walked over.
  int laid = Put(from, role, ++zones_) ? 1 : 0;
  for (const char step : steps) {
    if (laid == zoneLength) {
      ++zones_;
      laid = 0;
    }
    from = Step(from, step);
    if (Put(from, role, zones_)) ++laid;
  }
  return from;
}

void Frame::Ring(Spot centre, int radius, Role role) {
  // Clockwise from the upper left corner and back to it. A radius of 1 makes one zone of six
  // cells, a radius of 2 three zones of four.
  std::string steps;
  for (const char side : std::string_view(">rl<LR")) steps.append(static_cast<std::size_t>(radius), side);
  Walk({centre.x - radius, centre.row - radius}, steps, role, radius == 1 ? 6 : 4);
}

void Frame::Jewel(Spot centre, int radius) {
  ++zones_;
  for (int row = 0; row <= Last(); ++row)
    for (int x = -kEdge; x <= kEdge; ++x)
      if (centre.StepsTo({x, row}) <= radius) Put({x, row}, Role::heart, zones_);
}

void Frame::Pendant(int x, int fromRow, int toRow, int size) {
  // The top must fall on a cell. With x 0, toRow 7 and size 3 it would be in row 5, so the size
  // becomes 4 and the top row 4.
  if ((x + toRow - size + 1) & 1) size += size == 5 ? -1 : 1;
  const Spot top{x, toRow - size + 1};
  if (size == 4) {
    Jewel({x, top.row + 2}, 0);
    Ring({x, top.row + 2}, 1, Role::shell);
    Cord(x, fromRow, top.row);
    return;
  }
  Walk(top, size == 2 ? "l>" : size == 3 ? "l>r<<" : "l>r<<r>l", Role::heart, 9);
  Cord(x, fromRow, top.row - 1);
}

Sketch Frame::Finish() {
  for (const Place place : sketch_.Places()) {
    if (!sketch_.IsFilled(place)) continue;
    const std::vector<Place> crumb = PatchAt(sketch_, place);
    if (crumb.size() >= kSmallestZone) continue;
    // The smallest neighbour, and one of the same part of the structure if there is one. Hearts keep to
    // themselves.
    std::map<std::pair<bool, std::size_t>, int> neighbours;
    for (const Place cell : crumb)
      for (const Place next : cell.GetNeighbors())
        if (sketch_.IsFilled(next) && sketch_[next].zone != sketch_[place].zone &&
            (sketch_[next].role == Role::heart) == (sketch_[place].role == Role::heart))
          neighbours.insert({{sketch_[next].role != sketch_[place].role, PatchAt(sketch_, next).size()},
                             sketch_[next].zone});
    const int own = sketch_[place].zone;
    // The patch is measured after joining, since the crumb may link several patches of that zone.
    // If it grew too large, the crumb takes its own zone back and tries the next.
    for (const auto& [rank, zone] : neighbours) {
      Rezone(crumb, zone);
      if (PatchAt(sketch_, place).size() <= kLargestZone) break;
      Rezone(crumb, own);
    }
  }
  return sketch_;
}

bool Frame::Put(Spot spot, Role role, int zone) {
  if (std::abs(spot.x) > kEdge || ((spot.x + spot.row) & 1)) return false;
  const Place place = Sketch::At(((flipped_ ? -spot.x : spot.x) + kEdge) / 2, spot.row);
  if (!sketch_.Has(place) || sketch_.IsFilled(place)) return false;
  sketch_[place] = {role, zone, {}};
  // The mirror cell needs no check, because both sides are filled together.
  if (mirrored_) sketch_[Sketch::Mirrored(place)] = sketch_[place];
  return true;
}

int Frame::BrickAt(Spot spot) const {
  const int out = std::abs(spot.x);
  const int course = spot.row / 2;
  // Distinct for every brick, as `across` stays far below 100.
  const auto brick = [](int along, int across) { return along * 100 + across; };
  switch (bond_) {
    case 0:
      return brick(course, course & 1 ? (out + 2) / 6 : (out + 2) / 5);
    case 1:
      return brick(course, course & 1 ? (out + 2) / 5 : (out + 1) / 4);
    case 2:
      return brick(spot.row / 3, (out + spot.row % 3 + 1) / 4);
    default:
      return brick(spot.row / 3, (out - spot.row % 3 + 3) / 5);
  }
}

void Frame::Rezone(const std::vector<Place>& patch, int zone) {
  for (const Place place : patch) {
    sketch_[place].zone = zone;
    if (mirrored_) sketch_[Sketch::Mirrored(place)].zone = zone;
  }
}

}  // namespace game::generator
