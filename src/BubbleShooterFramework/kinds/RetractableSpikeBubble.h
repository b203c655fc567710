#pragma once

#include "BubbleShooterFramework/bubbles/ColoredBubble.h"

namespace shooter {

// A coloured bubble whose spikes come out every other turn. With its spikes out it can't be popped, and pops
// plain shots that land beside it.
class RetractableSpikeBubble : public ColoredBubble,
                               public IHandleTurnEnd,
                               public IHandleBubbleTouchAfterActivation {
 public:
  bool IsLayer() const override { return true; }
  bool IsOn() const { return m_isOn; }
  void SetIsOn(bool isOn);

  void OnTurnEnd() override;
  void OnBubbleTouchAfterActivation(IBubble* bubble) override;

  void SetArt(const Prefab& artPrefab, engine::GameObject* placement) override;
  void KeyAndPropertyNameMapping(BubbleProperties& p) override;
  void OnSpawn() override;
  void Fields(engine::Fields& f) override;

 protected:
  // Its animator forgets them while it is switched off.
  void OnEnable() override { ShowSpikes(); }

 private:
  void ShowSpikes() const;

  std::shared_ptr<engine::AudioClip> spikesOutSfx, spikesInSfx;
  bool m_isOn = false;
};

}  // namespace shooter
