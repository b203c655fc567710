/*
 * Ties a level's BubbleShooter to its HUD: clicks on the pause button go nowhere until Init has
 * bound it, and OnDestroy undoes the binding.
 */
#pragma once

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class Button;
}

namespace game {
class AnimatorPopup;
}

namespace shooter {

class BubbleShooter;

// What a level shows over its board, at least the pause button.
class BaseGameplayHUD : public engine::Component {
 public:
  engine::Event<> PauseButtonClickEvent;

  virtual void Init(BubbleShooter* bubbleShooter);

  // Comes and goes like a popup.
  bool IsOn() const;
  void SetIsOn(bool isOn);
  bool IsInteractable() const { return interactable_; }
  void SetInteractable(bool interactable);

  void Fields(engine::Fields& f) override;

 protected:
  virtual void Setup() {}
  virtual void Bind();
  virtual void UnBind();
  // Apart from SetInteractable, so that a subclass can treat the button its own way while the flag
  // and the popup are still handled.
  virtual void SetPauseButtonInteractable(bool isInteractable);
  BubbleShooter* GetBubbleShooter() const { return bubbleShooter_.Get(); }

  void OnDestroy() override { UnBind(); }

  engine::Ref<engine::Button> pauseButton;

 private:
  void OnPauseButtonClicked();

  engine::Ref<game::AnimatorPopup> animatorPopup;

  engine::Ref<BubbleShooter> bubbleShooter_;
  bool interactable_ = true;
};

}  // namespace shooter
