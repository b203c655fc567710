#pragma once

#include <string>

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

// Logs the identity service's user in to the back-end, as often as it takes, and tells the save service whose
// row in the cloud is the player's.
class BackendLogin : public engine::Component, public Singleton<BackendLogin> {
 public:
  // Goes on until it succeeds; nothing while the back-end is asked.
  void Begin();
  // The back-end has been asked and has not answered yet, or is asked once more at once.
  bool IsUnderWay() const { return isUnderWay_; }
  // For a new identity user: gives up the session and the row of the one before, and logs in until that
  // succeeds. Answers whether it did so at once.
  engine::Task<bool> ChangeUser();

  // Whether the row goes by the back-end's id of the player, or by the identity service's. The configuration
  // says so, before or after the login.
  void SetRowByBackendId(bool isByBackendId);

 protected:
  void OnCreate() override;

 private:
  void Start();
  engine::Routine LogIn();
  void ChooseRow();

  engine::RoutineHandle login_;
  bool isUnderWay_ = false;
  bool isRowByBackendId_ = false;
  std::string backendPlayerId_;
};

}  // namespace game
