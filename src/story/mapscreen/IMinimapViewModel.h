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
};

}  // namespace game
