#pragma once

#include <memory>
#include <vector>

#include "BubbleShooterFramework/board/VectorHex.h"
#include "content/records/BoosterType.h"
#include "engine/objects/Component.h"

namespace engine {
class AudioClip;
class Template;
}  // namespace engine

namespace game {

struct StreakEventData;
class VuvavedBubbleShooter;

// The boosters that take a moment to show before they act. Stands on the shooter's object.
class BoosterSequences : public engine::Component {
 public:
  // Those that were chosen before the level.
  engine::Routine Prelevel();
  // What so many wins in a row have earned, the best first.
  engine::Routine Streak(StreakEventData event, int progress);
  engine::Routine MoreBubbles(int quantity);
  // The record's own count is 0 while the window has no focus, and the level comes in all the same.
  int StreakAtStart() const { return streakAtStart_; }

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  using Clip = std::shared_ptr<engine::AudioClip>;
  using Prefab = std::shared_ptr<engine::Template>;

  // What is seen and heard at the sling before a booster acts.
  struct Entrance {
    Prefab prefab;
    Clip sfx;
    float seconds = 1;
  };

  VuvavedBubbleShooter& Shooter() const;
  engine::Routine Play(const Entrance& entrance);
  engine::Routine StreakReward(BoosterType booster);
  // The booster that has just been put into the sling is a shot more, and can't be put back.
  void GiveActiveBubble();
  engine::Routine StarShower();
  std::vector<shooter::VectorHex> CellsForStars() const;
  void PutStarAt(shooter::VectorHex cell);

  int streakAtStart_ = 0;
  Entrance moreBubbles_{.seconds = 2};
  Entrance verticalZap_, horizontalZap_, superFillRate_;
  Prefab m_starShowerPrefab, m_starBubbleIntroVFXPrefab;
  Clip m_starShowerSfx, m_starBubbleIntroSfx;
  float m_starBubblePopDelay = 1;
  float m_starBubblePopInterval = 0.25f;
  float m_starBubbleScaleDuration = 0.3f;
};

}  // namespace game
