#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/objects/GameObject.h"

namespace game {

// A screen that opens over the others: a component that plays an intro and an outro. Game code opens and
// closes it through the popup service.
class IPopup {
 public:
  virtual ~IPopup() = default;

  engine::Event<IPopup&> IntroStartEvent;
  engine::Event<IPopup&> IntroEndEvent;
  engine::Event<IPopup&> OutroStartEvent;
  engine::Event<IPopup&> OutroEndEvent;
  // Nothing of it can be seen any more.
  engine::Event<IPopup&> OnHide;

  // Whether it is meant to be shown. On begins the intro, off the outro.
  virtual bool IsOn() const = 0;
  virtual void SetIsOn(bool on) = 0;
  virtual bool IsInteractable() const = 0;
  virtual void SetInteractable(bool interactable) = 0;
  virtual bool IsTransitioningIn() const = 0;
  virtual bool IsTransitioningOut() const = 0;
  // Ends an intro or outro that doesn't end by itself, or never began, with all that belongs to its end.
  virtual void EndTransition() = 0;
  // Hidden and idle, ready to be used again.
  virtual void ResetPopup() = 0;

  virtual engine::GameObject& GetGameObject() const = 0;
  bool IsGameObjectActive() const { return GetGameObject().IsActiveSelf(); }
  void SetGameObjectActive(bool active) { GetGameObject().SetActive(active); }

  // "game::ExitPopup: ExitPopup(Clone)"
  virtual std::string ToString() const = 0;
};

}  // namespace game
