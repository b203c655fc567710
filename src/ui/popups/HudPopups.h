#pragma once

#include <string>

#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"

namespace game {

// Null, with an error in the log, for a popup that the game doesn't have.
template <class T>
T* GetPopup(const std::string& key) {
  return NewPopupService::Instance()->GetPopup<T>(key);
}

inline void HidePopup(IPopup* popup) {
  NewPopupService::Instance()->ClosePopup(popup);
}

}  // namespace game
