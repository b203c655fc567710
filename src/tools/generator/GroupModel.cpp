/*
 * Turns a coloured sketch into groups of touching bubbles of one colour and reckons what popping
 * them brings down. The constructor builds the groups, their neighbours and the lanes once, and
 * the other methods only read them. What is left of a board is a list of sizes by group index, in
 * which a group has either its full size or 0. Without finds what stays up after a pop, and both
 * the figures for a single shot and the simulated games rest on it.
 */
#include "tools/generator/GroupModel.h"

#include <algorithm>
#include <functional>
#include <numeric>

#include "tools/generator/Chance.h"

namespace game::generator {
namespace {

using Place = Sketch::Place;

constexpr int kGames = 6;
constexpr int kLanes = 2 * Sketch::Columns(0) - 1;

int Sum(const std::vector<int>& sizes) {
  return std::accumulate(sizes.begin(), sizes.end(), 0);
}

void AddOnce(std::vector<int>& list, int value) {
  if (std::ranges::find(list, value) == list.end()) list.push_back(value);
}

}  // namespace

GroupModel::GroupModel(const Sketch& sketch, const Coloring& coloring) : lanes_(kLanes) {
  constexpr int kNone = -1;
  std::vector<int> groupOfCell(sketch.Rows() * Sketch::Columns(0), kNone);
  const auto groupAt = [&](Place p) -> int& { return groupOfCell[p.Row() * Sketch::Columns(0) + p.Col()]; };
  std::vector<Place> places = sketch.Places();
  std::erase_if(places, [&](Place place) { return !sketch.IsFilled(place); });
  // From the bottom row up, so that each lane lists its lowest group first, as InSight needs.
  std::ranges::reverse(places);

  for (Place start : places) {
    if (groupAt(start) != kNone) continue;
    groupAt(start) = static_cast<int>(groups_.size());
    Group& group = groups_.emplace_back();
    group.color = coloring.at(sketch[start].zone);
    group.places = {start};
    // By index, because places grows during the walk. A cell is marked before it is added, so none
    // gets in twice.
    for (std::size_t i = 0; i < group.places.size(); ++i) {
      for (Place next : Place(group.places[i]).GetNeighbors()) {
        if (!sketch.IsFilled(next) || groupAt(next) != kNone) continue;
        if (coloring.at(sketch[next].zone) != group.color) continue;
        groupAt(next) = groupAt(start);
        group.places.push_back(next);
      }
    }
  }
  for (Place place : places) {
    Group& group = groups_[groupAt(place)];
    group.isAtCeiling |= place.Row() == 0;
    // A group of several bubbles lists itself too. That does no harm, as Without holds a group
    // just once.
    for (Place next : place.GetNeighbors())
      if (sketch.IsFilled(next)) AddOnce(group.neighbors, groupAt(next));
    // Lanes are half a bubble apart: column 3 is lane 6 in an even row and lane 7 in an odd one. A
    // bubble also blocks the lane on either side, within 0 to 20.
    AddOnce(lanes_[2 * place.Col() + place.Row() % 2], groupAt(place));
    for (int beside : {-1, 1})
      if (const int lane = 2 * place.Col() + place.Row() % 2 + beside; lane >= 0 && lane < kLanes)
        AddOnce(lanes_[lane], groupAt(place));
  }
}

float GroupModel::LargestClearing() const {
  const Sizes full = FullSizes();
  return static_cast<float>(Largest(full).bubbles) / static_cast<float>(Sum(full));
}

float GroupModel::Shots() const {
  // The seed is fixed, so the same board gets the same figure each time.
  engine::Random random(1);
  int shots = 0;
  for (int game = 0; game < kGames; ++game) shots += Play(random).shots;
  return static_cast<float>(shots) / kGames;
}

std::vector<int> GroupModel::ColorsInSight() const {
  const Sizes sizes = FullSizes();
  std::vector<int> inSight = InSight(sizes);
  std::erase_if(inSight, [&](int group) { return sizes[group] < 2; });
  std::ranges::stable_sort(inSight, std::greater(), [&](int group) { return sizes[group]; });
  std::vector<int> colors;
  // After the sort a colour takes the rank of its largest group in sight.
  for (int group : inSight) AddOnce(colors, groups_[group].color);
  return colors;
}

std::vector<Place> GroupModel::FindKeystone() const {
  constexpr int kMuch = 9;
  Clearing largest = Largest(FullSizes());
  engine::Random random(1);
  // Games can uncover a larger clearing than the full board offers, once other supports are gone.
  for (int game = 0; game < kGames / 2; ++game)
    if (const Clearing other = Play(random).largest; other.bubbles > largest.bubbles) largest = other;
  return largest.bubbles > kMuch ? groups_[largest.group].places : std::vector<Place>();
}

GroupModel::Clearing GroupModel::Largest(const Sizes& sizes) const {
  Clearing largest;
  for (int group = 0; group < std::ssize(groups_); ++group) {
    if (sizes[group] < 2) continue;
    // Counts the group and all that falls with it. If groups of 3, 2 and 4 hang in a chain from
    // the ceiling, popping the middle one clears 9 - 3 = 6.
    const int bubbles = Sum(sizes) - Sum(Without(sizes, group));
    if (bubbles > largest.bubbles) largest = {group, bubbles};
  }
  return largest;
}

GroupModel::Sizes GroupModel::FullSizes() const {
  Sizes sizes;
  for (const Group& group : groups_) sizes.push_back(static_cast<int>(group.places.size()));
  return sizes;
}

GroupModel::Sizes GroupModel::Without(Sizes sizes, int popped) const {
  sizes[popped] = 0;
  Sizes held(sizes.size());
  std::vector<int> open;
  open.reserve(sizes.size());
  const auto hold = [&](int group) {
    // True for a group that is held already and for one of size 0, so nothing can hang on a popped
    // group.
    if (held[group] == sizes[group]) return;
    held[group] = sizes[group];
    open.push_back(group);
  };
  for (int group = 0; group < std::ssize(groups_); ++group)
    if (groups_[group].isAtCeiling) hold(group);
  for (std::size_t i = 0; i < open.size(); ++i)
    for (int next : groups_[open[i]].neighbors) hold(next);
  return held;
}

std::vector<int> GroupModel::InSight(const Sizes& sizes) const {
  std::vector<int> seen;
  for (const std::vector<int>& lane : lanes_)
    if (auto first = std::ranges::find_if(lane, [&](int group) { return sizes[group] > 0; });
        first != lane.end())
      AddOnce(seen, *first);
  return seen;
}

// With two bubbles in hand, of colours that are left. A lone bubble takes a shot more.
GroupModel::Game GroupModel::Play(engine::Random& random) const {
  Game game;
  for (Sizes sizes = FullSizes(); Sum(sizes) > 0; ++game.shots) {
    std::vector<int> colors;
    for (int group = 0; group < std::ssize(groups_); ++group)
      if (sizes[group] > 0) AddOnce(colors, groups_[group].color);
    const int hand[] = {OneOf(colors, random), OneOf(colors, random)};
    // If no group in sight has a colour in hand, this stays as it is: the shot counts and the
    // board doesn't change.
    Sizes best = sizes;
    Clearing clearing;
    for (int group : InSight(sizes)) {
      if (std::ranges::count(hand, groups_[group].color) == 0) continue;
      Sizes after = Without(sizes, group);
      if (Sum(after) >= Sum(best)) continue;
      best = std::move(after);
      clearing = {group, Sum(sizes) - Sum(best)};
    }
    // Without a clearing the group index is only the default 0, so the bubbles are checked first.
    const bool isLone = clearing.bubbles > 0 && sizes[clearing.group] == 1;
    game.shots += isLone;
    if (!isLone && clearing.bubbles > game.largest.bubbles) game.largest = clearing;
    sizes = std::move(best);
  }
  return game;
}

}  // namespace game::generator
