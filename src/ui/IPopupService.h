#pragma once

namespace game {

// A screen that opens over the others.
class IPopup {
 public:
  virtual ~IPopup() = default;
};

class IPopupService {
 public:
  virtual ~IPopupService() = default;
  // The one on top; null when none is open.
  virtual IPopup* ActivePopup() const = 0;
};

}  // namespace game
