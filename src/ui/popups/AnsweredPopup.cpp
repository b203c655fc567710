/*
 * Holds one popup from Take to Close. Take comes first, since Hear and Open use what it stores.
 */
#include "ui/popups/AnsweredPopup.h"

#include <utility>

namespace game {

void AnsweredPopup::Take(IPopupService& popups, IPopup* popup) {
  popups_ = &popups;
  popup_ = popup;
  hearing_ = std::make_unique<Hearing>();
}

void AnsweredPopup::Open(Opening opening) {
  opening == Opening::InFront ? popups_->OpenAndGoToFrontOfQueue(popup_.Get())
                              : popups_->OpenAndCloseOthers(popup_.Get());
}

void AnsweredPopup::Close() {
  // The handlers go first, so the owner hears nothing that is raised during closing.
  hearing_.reset();
  // Emptied before the call, so a nested or second Close does nothing.
  if (IPopup* popup = std::exchange(popup_, {}).Get()) popups_->ClosePopup(popup);
}

}  // namespace game
