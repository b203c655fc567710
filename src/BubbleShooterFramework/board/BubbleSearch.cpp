/*
 * Finds groups of bubbles that hang together and schedules their pops. The searches share one
 * breadth-first walk, FindConnected, and differ in which neighbours may join. The distances it
 * notes become the delays in PopMatch, so that a match pops outwards from its first bubble.
 */
#include "BubbleShooterFramework/board/BubbleSearch.h"

#include <algorithm>

#include "BubbleShooterFramework/board/BoardSnapshot.h"

namespace shooter {
namespace {

constexpr float kSecondsPerRing = 0.1f;

// The list is both result and queue: entries are visited in the order they were added, which makes
// each distance the shortest. The first bubble need only be poppable; it isn't put to the joins
// test.
template <class Joins>
std::vector<BubbleDistance> FindConnected(IBubble* first, Joins joins) {
  if (!first->IsPoppable()) return {};
  std::vector<BubbleDistance> found{{first, 0}};
  std::unordered_set<const IBubble*> seen{first};
  for (std::size_t next = 0; next < found.size(); ++next) {
    // A copy, since adding to the list below can move its entries.
    const auto [bubble, distance] = found[next];
    for (IBubble* neighbor : GetNeighbors(*bubble))
      if (neighbor->IsPoppable() && !neighbor->IsLeaving() && joins(*neighbor) &&
          seen.insert(neighbor).second)
        found.push_back({neighbor, distance + 1});
  }
  return found;
}

}  // namespace

std::vector<IBubble*> GetNeighbors(const IBubble& bubble) {
  std::vector<IBubble*> neighbors;
  const IBoard* board = bubble.Board();
  if (!board) return neighbors;
  for (VectorHex position : bubble.Position().GetNeighbors()) {
    if (!board->IsValidGridPosition(position)) continue;
    // Its buffer goes back for reuse when it ends, so the bubbles are copied out.
    const BoardSnapshot cell(*board, position);
    neighbors.insert(neighbors.end(), cell.begin(), cell.end());
  }
  return neighbors;
}

std::vector<BubbleDistance> GetConnectedBubblesWithSameColor(IBubble* firstBubble,
                                                             BubbleColorMask testColor) {
  if (!HasColor(firstBubble->GetBubbleColorMask())) return {};
  return FindConnected(firstBubble, [testColor](const IBubble& bubble) {
    return IsColor(bubble.GetBubbleColorMask(), testColor);
  });
}

std::vector<BubbleDistance> GetConnectedBubblesWithSameType(IBubble* firstBubble) {
  return FindConnected(firstBubble, [type = firstBubble->GetBubbleType()](const IBubble& bubble) {
    // Other layers are kept out here, while the search by colour admits them.
    return bubble.Layer() == 0 && bubble.GetBubbleType() == type;
  });
}

// Searches once for each colour and merges the groups. A bubble at distance 1 by one colour and 3
// by another is listed once, with 3. The merged list isn't sorted by distance.
std::vector<BubbleDistance> GetConnectedBubblesWithAnyColor(IBubble* firstBubble) {
  std::vector<BubbleDistance> merged;
  for (BubbleColorMask color : GetEnumerable(firstBubble->GetBubbleColorMask())) {
    for (const BubbleDistance& found : GetConnectedBubblesWithSameColor(firstBubble, color)) {
      auto known = std::ranges::find(merged, found.bubble, &BubbleDistance::bubble);
      if (known == merged.end()) {
        merged.push_back(found);
      } else {
        known->distance = std::max(known->distance, found.distance);
      }
    }
  }
  return merged;
}

// Counts cells, not bubbles: three bubbles in two cells, two of them on different layers of one,
// are no match.
ColorMatch FindMatch(IBubble& bubble) {
  ColorMatch match{GetConnectedBubblesWithSameColor(&bubble, bubble.GetBubbleColorMask()), {}};
  for (const BubbleDistance& member : match.bubbles) match.cells.insert(member.bubble->Position());
  if (match.cells.size() < kSmallestMatch) return {};
  return match;
}

void PopMatch(const std::vector<BubbleDistance>& bubbles, float delay) {
  for (const auto& [bubble, distance] : bubbles) {
    bubble->SetWasPoppedBy(PopCondition::Match);
    // A bubble two steps away with a delay of 0.5 pops after 0.7 seconds.
    bubble->SchedulePop(delay + static_cast<float>(distance) * kSecondsPerRing, false);
  }
}

void PopByBlast(IBubble& bubble, float delay) {
  // Blasts can overlap, so one may reach a bubble that has already popped or dropped.
  if (bubble.IsPopped() || bubble.IsDropped() || !bubble.IsPoppable()) return;
  bubble.SchedulePop(delay, bubble.IsChainable());
}

}  // namespace shooter
