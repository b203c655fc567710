/*
 * Passes the player's answer to the manager on its own object, then lets the popup close; the
 * close button counts as "later".
 */
#include "ui/menus/RateThisAppPopup.h"

#include "engine/objects/Methods.h"
#include "ui/menus/RateThisAppManager.h"

namespace game {

ENGINE_COMPONENT(RateThisAppPopup);

void RateThisAppPopup::Methods(engine::Methods& m) {
  ClosePopup::Methods(m);
  m("Rate", &RateThisAppPopup::Rate);
  m("Refuse", &RateThisAppPopup::Refuse);
}

RateThisAppManager& RateThisAppPopup::Manager() const {
  return Object().GetOrAdd<RateThisAppManager>();
}

void RateThisAppPopup::OnCloseClicked() {
  Manager().RemindMeLater();
  ClosePopup::OnCloseClicked();
}

// The store doesn't tell what becomes of it there.
void RateThisAppPopup::Rate() {
  Manager().Prompt();
  Manager().Rate();
  CloseEvent();
}

void RateThisAppPopup::Refuse() {
  Manager().NeverAskAgain();
  // Raised directly, since OnCloseClicked would call RemindMeLater and set the refusal back to 0.
  CloseEvent();
}

}  // namespace game
