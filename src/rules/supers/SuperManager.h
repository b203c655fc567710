#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "BubbleShooterFramework/bubbles/BubbleColorMask.h"
#include "BubbleShooterFramework/bubbles/BubbleType.h"
#include "engine/objects/Component.h"
#include "rules/supers/SuperFillContainer.h"

namespace engine {
class AudioClip;
}

namespace shooter {
class BubbleLauncher;
class BubbleQueue;
class IBubble;
}  // namespace shooter

namespace game {

struct FlatLevelData;
class WumpleBoard;

// The level's super: pops of its colour fill the meter, and a full meter gives a super bubble as a free shot.
class SuperManager : public engine::Component {
 public:
  // How a bubble left the board.
  enum class PopOrDrop { Unknown, Pop, Drop };

  engine::Event<> SuperActivatedEvent;
  engine::Event<> SuperCompletelyFilled;
  // With the fill value.
  engine::Event<float> SuperValueUpdated;

  bool supersAreEnabled = false;
  shooter::BubbleColorMask superColor = shooter::BubbleColorMask::colorless;
  std::string superType;
  float fillMultiplier = 1;
  // The HUD's, where particles fly to; null while it shows no meter.
  engine::Ref<engine::GameObject> meterOrb;

  // The scene's; null if it has none.
  static SuperManager* Current() { return current_.Get(); }
  // Unsupported, and an error in the log, for a name that is no super's.
  static shooter::BubbleType GetSuperBubbleType(std::string_view superType);

  void Init(shooter::BubbleQueue* bubbleQueue, shooter::BubbleLauncher* bubbleLauncher);
  // Empties the meter.
  void LoadSuperStuff(const FlatLevelData& levelData, WumpleBoard* board, int levelIndex);

  // From 0 to 1; -1 while the meter is off.
  float FillValue() const { return superContainer_.FillValue(); }
  bool IsFull() const { return FillValue() >= 1; }
  void SetSuperBlock(bool isBlocked) { isFillBlocked_ = isBlocked; }
  // False before the first shot and after a super, whose pops don't fill the next one.
  bool IsLastShotOrdinary() const;
  bool CanFillSuperMeter(const shooter::IBubble& bubble, PopOrDrop popOrDrop) const;
  // When the bubble's particles have reached the meter.
  void IncrementSuperIfNeeded(const shooter::IBubble& droppedOrPoppedBubble, PopOrDrop popOrDrop);
  void Fill();

  // Whether a super bubble was put in front of the queue.
  bool ActivateSuper();
  void PlaySuperAnim(shooter::IBubble* poppedSuperBubble);
  void PlaySuperMeterFilledSfx();

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  // As it was thrown: by the time that the last of its match pops, its object may be another shot.
  struct Shot {
    bool isSuper;
    shooter::BubbleColorMask color;
  };

  void OnBubbleThrown(shooter::IBubble* bubble);
  void AnnounceFull();

  static inline engine::Ref<SuperManager> current_;
  std::shared_ptr<engine::AudioClip> m_superSfx;

  SuperFillContainer superContainer_;
  engine::Ref<WumpleBoard> wumpleBoard_;
  engine::Ref<shooter::BubbleQueue> bubbleQueue_;
  std::optional<Shot> lastShot_;
  bool isFillBlocked_ = false;
};

}  // namespace game
