#pragma once

#include <set>
#include <string>

#include "engine/base/Ref.h"

namespace shooter {

class IBoard;
class IBubble;

// Holds up the turn for a bubble that acts by itself. Kept in a routine of that bubble, it goes however the
// routine ends.
class TurnLock {
 public:
  // What has to wait: the turn's end alone, or already the bubbles that have lost their hold, as if this one
  // were popping.
  enum class Holds { End, Falls };

  explicit TurnLock(const IBubble& bubble, Holds holds = Holds::End);
  TurnLock(const TurnLock&) = delete;
  ~TurnLock();

 private:
  std::set<std::string>& Keys() const;

  engine::Ref<IBoard> board_;
  Holds holds_;
  std::string key_;
};

}  // namespace shooter
