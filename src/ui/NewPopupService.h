#pragma once

#include "engine/base/Ref.h"
#include "ui/IPopupService.h"

namespace game {

// Opens and closes popups, one after the other.
class NewPopupService {
 public:
  static inline engine::Ref<IPopupService> Instance;
};

}  // namespace game
