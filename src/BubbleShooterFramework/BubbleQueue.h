#pragma once

#include <memory>
#include <span>
#include <vector>

#include "BubbleShooterFramework/IBoard.h"
#include "engine/objects/Component.h"

namespace shooter {

class ColorWeightPair;

// The bubbles that wait to be shot, the active one in front, and the shots left. Deals new ones by the
// level's list, then by weight among the colours still on the board.
class BubbleQueue : public engine::Component {
 public:
  engine::Event<IBubble*> BubbleAddedEvent;
  // With the shots left, and whether they had been low before.
  engine::Event<int, bool> BubbleCountChangeEvent;
  engine::Event<> BubbleSwapEvent;

  int size = 2;
  bool swappingEnabled = false;

  void Init(IBoard* board);
  void Finish();
  void SetStartingBubbles(std::vector<BubbleColorMask> colors);
  void SetBubbleWeights(std::span<const ColorWeightPair> colorWeightPairs);
  int BubbleCount() const;
  void SetBubbleCount(int count);
  void Extend();

  IBubble* ActiveBubble() const;
  std::vector<IBubble*> Bubbles() const;
  bool IsAnimating() const;
  engine::Vec2 GetPositionOfSpawnPoint(int queueCount) const;

  bool GenerateNextBubble();
  IBubble* Dequeue();
  BubbleColorMask GetNextColor(BubbleColorMask colorPool);
  void InsertBubbleInQueue(IBubble* bubble);
  IBubble* InsertBubbleInQueue(int bubbleType);
  void ReplaceBubbleInQueue(IBubble* bubble, int index);
  void ReplaceActiveBubble(IBubble* bubble);
  IBubble* ReplaceActiveBubble(int bubbleType);
  void RemoveBubble(IBubble* bubble);
  void ReplaceInvalidBubblesOnQueue();
  void ClearQueue();

  void Reposition();
  bool PlayNextBubbleSequence();
  bool Swap();
};

}  // namespace shooter
