#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "BubbleShooterFramework/board/IBoard.h"
#include "BubbleShooterFramework/queue/ColorDealer.h"
#include "engine/objects/Component.h"

namespace engine {
class Animator;
class AudioClip;
}  // namespace engine

namespace shooter {

class BubbleDatabase;

// The bubbles that wait to be shot, the active one in front, and the shots left. Deals new ones in the
// colours still on the board.
//
// The queue stands in slots that its animations move: a bubble rides on a slot while it changes places, and
// the slots return home without it.
class BubbleQueue : public engine::Component {
 public:
  static constexpr int kDefaultQueueSize = 2;
  static constexpr int kExtendedQueueSize = 4;

  engine::Event<IBubble*> BubbleAddedEvent;
  // With the shots left, and whether they had been low before.
  engine::Event<int, bool> BubbleCountChangeEvent;
  engine::Event<> BubbleSwapEvent;

  int size = kDefaultQueueSize;  // Of the row of visible bubbles.
  bool swappingEnabled = false;
  bool isBubbleInfinite = false;  // The count never runs out.
  engine::Ref<engine::GameObject> bubbleFireworkSpawnPoint;

  void Init(IBoard* board);
  void Finish() { size = kDefaultQueueSize; }
  void SetStartingBubbles(std::vector<BubbleColorMask> colors) {
    colors_.startingBubbles = std::move(colors);
  }
  void SetBubbleWeights(std::span<const ColorWeightPair> colorWeightPairs) {
    colors_.SetBubbleWeights(colorWeightPairs);
  }
  int BubbleCount() const { return bubbleCount_; }
  void SetBubbleCount(int count);
  // The row has a gap, and no shot is left to fill it.
  bool IsRunningOut() const {
    return !isBubbleInfinite && std::ssize(bubbles_) < size && bubbleCount_ <= std::ssize(bubbles_);
  }
  // Shows four bubbles instead of two.
  void Extend();

  IBubble* ActiveBubble() const { return bubbles_.empty() ? nullptr : bubbles_.front().Get(); }
  std::vector<IBubble*> Bubbles() const;
  bool IsAnimating() const { return animation_.IsRunning(); }
  // By a press that began here and hasn't left. It swaps, or does nothing.
  bool IsPressedBy(int finger) const { return finger_ == finger; }
  engine::Vec2 GetPositionOfSpawnPoint(int queueCount) const;

  // Whether the row gets a new bubble: one that is dealt or, where it is full, one that isn't shown yet.
  bool GenerateNextBubble();
  // A bubble of one of these colours that doesn't belong to the queue yet; null when there are none.
  IBubble* GenerateNewBubble(BubbleColorMask colorPool);
  // Takes the active bubble out, and one from the shots left.
  IBubble* Dequeue();
  BubbleColorMask GetNextColor(BubbleColorMask colorPool);
  void InsertBubbleInQueue(IBubble* bubble);
  IBubble* InsertBubbleInQueue(BubbleType bubbleType);
  void ReplaceBubbleInQueue(IBubble* bubble, int index);
  void ReplaceActiveBubble(IBubble* bubble) { ReplaceBubbleInQueue(bubble, 0); }
  IBubble* ReplaceActiveBubble(BubbleType bubbleType);
  void RemoveBubble(IBubble* bubble);
  // After colours have left the board.
  void ReplaceInvalidBubblesOnQueue();
  void ClearQueue();

  // Puts every bubble into its slot at once.
  void Reposition();
  // False while another animation runs.
  bool PlayNextBubbleSequence();
  void PlayFireAnimation();
  // Exchanges the active bubble for the next one; false when that isn't possible now.
  bool Swap();

  void Fields(engine::Fields& f) override;

 protected:
  void OnUpdate() override;

 private:
  IBubble* GetBubble(BubbleType bubbleType);
  bool CanSwap() const;
  bool IsPopupInTheWay() const;
  bool IsTouched(engine::Vec2 point) const;
  engine::GameObject* SlotAt(int index) const;
  int ShownCount() const;
  void RideOn(int bubble, engine::GameObject* slot);
  engine::Routine PlaySequence(std::string parameter, int rotated);
  bool IsAnimationOver() const;
  void Trigger(const std::string& parameter);

  std::vector<BubbleType> m_swappableBubbleTypes{BubbleType::NormalColored};
  BubbleType normalBubbleType = BubbleType::NormalColored;
  std::shared_ptr<BubbleDatabase> bubbleDatabase;
  std::vector<engine::Ref<engine::GameObject>> m_queueBubbleSpawnPoints;  // The slots, the active one first.
  engine::Ref<engine::GameObject> newBubbleSpawnPoint;
  engine::Ref<engine::GameObject> bubbleQueueRootTransform;
  engine::Ref<engine::Animator> bubbleQueueAnimator;
  std::string swapParameter = "swap";
  std::string newBubbleParameter = "newBubble";
  std::string idleParameter = "idle";
  std::shared_ptr<engine::AudioClip> swapSfx;
  std::shared_ptr<engine::AudioClip> newColorSfx;  // For bubbles whose colour has left the board.

  engine::Ref<IBoard> board_;
  ColorDealer colors_;
  std::vector<engine::Ref<IBubble>> bubbles_;
  int bubbleCount_ = 0;
  bool hasBeenLow_ = false;
  std::optional<int> finger_;  // That presses it: a touch's id.
  engine::RoutineHandle animation_;
};

}  // namespace shooter
