#pragma once

#include "engine/base/Event.h"
#include "ui/views/IView.h"

namespace game {

// What a popup implements besides when it shows a view-model.
template <class T>
class IPopupView : public IView<T> {
 public:
  engine::Event<> Closed;
};

}  // namespace game
