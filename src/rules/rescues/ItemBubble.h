#pragma once

#include <string>

#include "BubbleShooterFramework/bubbles/BaseBubble.h"
#include "engine/animation/Curve.h"

namespace game {

class PombleBubbleArtPoolable;

// Holds a Pomble. Nothing pops it; when it falls, the Pomble hops for joy and flies to the HUD, where it
// counts. The player shoots on meanwhile.
class ItemBubble : public shooter::BaseBubble, public shooter::IHandleZOrderOnBoard {
 public:
  std::string item;

  bool IsPoppable() const override { return false; }
  void SetBubbleColorMask(shooter::BubbleColorMask mask) override;
  void HandleZOrderingOnBoard() override;
  void KeyAndPropertyNameMapping(shooter::BubbleProperties& p) override;
  void Fields(engine::Fields& f) override;

 protected:
  engine::Routine DropSequenceRoutine() override;

 private:
  PombleBubbleArtPoolable* Pomble() const;
  engine::Routine Hop();
  engine::Routine FlyTo(engine::Ref<engine::GameObject> icon);

  std::shared_ptr<engine::AudioClip> m_collectedSfx;
  engine::Curve m_xCurve, m_yCurve;
};

}  // namespace game
