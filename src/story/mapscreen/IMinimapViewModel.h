#pragma once

#include "ui/views/IViewModel.h"

namespace game {

// What the buttons below the event map ask for.
class IMinimapViewModel : public virtual IViewModel {
 public:
  virtual void HandlePlayButtonClicked() = 0;
  virtual void GoToVillage() = 0;
};

// The bar above the event map shows no property of its view-model.
class IMinimapHudViewModel : public virtual IViewModel {};

// What the event map asks of its bar.
class IMinimapHudView {
 public:
  virtual ~IMinimapHudView() = default;

  virtual void OpenNoHeartsPopup() = 0;
  // Before berries are granted that the player has yet to pick: the counter goes without them until they fly
  // to it.
  virtual void HoldBackBerries(int amount) = 0;
  virtual void ReleaseBerries() = 0;
};

}  // namespace game
