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

inline void SetPopupOpen(bool on, IPopup* popup, Opening opening = Opening::InFront) {
  IPopupService& popups = *NewPopupService::Instance();
  if (!on) return popups.ClosePopup(popup);
  opening == Opening::InFront ? popups.OpenAndGoToFrontOfQueue(popup) : popups.OpenAndCloseOthers(popup);
}

}  // namespace game
