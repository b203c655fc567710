/*
 * Keeps a key in one of the board's two lock sets for as long as the object lives.
 */
#include "BubbleShooterFramework/board/TurnLock.h"

#include "BubbleShooterFramework/board/IBoard.h"
#include "engine/data/Random.h"
#include "foundation/logging/LogIt.h"

namespace shooter {

// The fresh GUID lets several locks of one class, even of one bubble, stand in the set together.
TurnLock::TurnLock(const IBubble& bubble, Holds holds)
    : board_(bubble.Board()),
      holds_(holds),
      key_(game::Reporter(&bubble).ClassName() + "-" + engine::NewGuid()) {
  if (board_) Keys().insert(key_);
}

TurnLock::~TurnLock() {
  if (board_) Keys().erase(key_);
}

std::set<std::string>& TurnLock::Keys() const {
  return holds_ == Holds::End ? board_->TurnLocks : board_->FallLocks;
}

}  // namespace shooter
