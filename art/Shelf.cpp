/*
 * Places rectangles on a page by tracking its free space as rectangles that may overlap one
 * another. Take puts the new one at the corner of the room it fits best, cuts it out of each free
 * rectangle it overlaps and drops pieces that lie within others. If nothing fits, the free space
 * stays as it was.
 */
#include "Shelf.h"

#include <algorithm>
#include <tuple>

namespace art {
namespace {

// Sharing only an edge is no overlap, so neighbours can touch.
bool Overlap(const Rect& a, const Rect& b) {
  return a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h;
}

bool Contains(const Rect& outer, const Rect& inner) {
  return inner.x >= outer.x && inner.y >= outer.y && inner.x + inner.w <= outer.x + outer.w &&
         inner.y + inner.h <= outer.y + outer.h;
}

}  // namespace

std::optional<Rect> Shelf::Take(int w, int h) {
  auto tightness = [&](const Rect& room) {
    int across = room.w - w, down = room.h - h;
    return std::tuple(std::min(across, down), std::max(across, down), room.y, room.x);
  };
  const Rect* best = nullptr;
  for (const Rect& room : free_) {
    if (room.w >= w && room.h >= h && (!best || tightness(room) < tightness(*best))) best = &room;
  }
  if (!best) return std::nullopt;

  Rect taken{best->x, best->y, w, h};
  std::vector<Rect> left;
  for (const Rect& room : free_) {
    if (!Overlap(room, taken)) {
      left.push_back(room);
      continue;
    }
    int right = taken.x + w, bottom = taken.y + h;
    // Each strip keeps the full height or width of the room, so strips overlap: 10 by 10 taken
    // from {0, 0, 100, 50} leaves {10, 0, 90, 50} and {0, 10, 100, 40}.
    if (taken.x > room.x) left.push_back({room.x, room.y, taken.x - room.x, room.h});
    if (right < room.x + room.w) left.push_back({right, room.y, room.x + room.w - right, room.h});
    if (taken.y > room.y) left.push_back({room.x, room.y, room.w, taken.y - room.y});
    if (bottom < room.y + room.h) left.push_back({room.x, bottom, room.w, room.y + room.h - bottom});
  }
  free_.clear();
  for (std::size_t i = 0; i < left.size(); ++i) {
    // Of two equal ones the first stays.
    bool covered = false;
    for (std::size_t j = 0; j < left.size() && !covered; ++j) {
      covered = j != i && Contains(left[j], left[i]) && (j < i || !Contains(left[i], left[j]));
    }
    if (!covered) free_.push_back(left[i]);
  }
  return taken;
}

}  // namespace art
