#pragma once

#include <unordered_set>
#include <vector>

#include "BubbleShooterFramework/bubbles/IBubble.h"

namespace shooter {

// A bubble that a search has found, and how many steps it is from where the search began.
struct BubbleDistance {
  IBubble* bubble;
  int distance;
};

// All layers of the six cells around a bubble, as they are now.
std::vector<IBubble*> GetNeighbors(const IBubble& bubble);

// The bubbles that hold together with the first one by sharing the colours, the nearest first. They are on
// the first one's board, can be popped and aren't leaving. Empty for a first one without colour or under a
// lock.
std::vector<BubbleDistance> GetConnectedBubblesWithSameColor(IBubble* firstBubble, BubbleColorMask testColor);
// The same for bubbles of one type on the ordinary layer.
std::vector<BubbleDistance> GetConnectedBubblesWithSameType(IBubble* firstBubble);
// All groups that hang on a bubble by any of its colours. Who belongs to several has its largest distance.
std::vector<BubbleDistance> GetConnectedBubblesWithAnyColor(IBubble* firstBubble);

// From so many cells on, what holds together by its colour pops.
inline constexpr std::size_t kSmallestMatch = 3;

// What a bubble would pop by its colour, itself included, and the cells of these. Both empty where the cells
// are too few.
struct ColorMatch {
  std::vector<BubbleDistance> bubbles;
  std::unordered_set<VectorHex> cells;
};
ColorMatch FindMatch(IBubble& bubble);

// Pops them as a match: a ring every tenth of a second.
void PopMatch(const std::vector<BubbleDistance>& bubbles, float delay = 0);
// Pops what isn't locked, and with it sets off what chains.
void PopByBlast(IBubble& bubble, float delay);

}  // namespace shooter
