/*
 * Keeps a key in the WumpleBoard's TurnLocks while the object lives; the fresh GUID lets one
 * bubble hold several locks at once.
 */
#include "rules/shooter/TurnLock.h"

#include "engine/machine/Random.h"
#include "foundation/logging/LogIt.h"
#include "rules/shooter/WumpleBoard.h"

namespace game {

TurnLock::TurnLock(const shooter::IBubble& bubble)
    : board_(dynamic_cast<WumpleBoard*>(bubble.Board())),
      key_(Reporter(&bubble).ClassName() + "-" + engine::NewGuid()) {
  if (board_) board_->TurnLocks.insert(key_);
}

TurnLock::~TurnLock() {
  if (board_) board_->TurnLocks.erase(key_);
}

}  // namespace game
