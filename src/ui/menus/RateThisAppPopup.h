#pragma once

#include "ui/popups/ClosePopup.h"

namespace game {

class RateThisAppManager;

// Asks for a rating in the store. Whoever closes it without an answer is asked again later. The
// RateThisAppManager on its object keeps the answer.
class RateThisAppPopup : public ClosePopup {
 public:
  void Methods(engine::Methods& m) override;

 protected:
  void OnCloseClicked() override;

 private:
  void Rate();
  void Refuse();
  RateThisAppManager& Manager() const;
};

}  // namespace game
