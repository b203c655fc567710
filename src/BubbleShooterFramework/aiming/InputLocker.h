#pragma once

#include "engine/base/Enum.h"
#include "engine/base/PerRun.h"

namespace shooter {

// Which kinds of input are allowed right now, in the whole game and across scenes: tutorials and flows switch
// kinds off, and every screen asks before it acts.
class InputLocker {
 public:
  enum Inputs {
    NONE = 0,
    BOOST = 1,
    PAUSE = 2,
    SHOOT = 4,
    SUPER = 8,
    SWAP = 16,
    PLAY_LEVEL = 32,
    OTHER = 64,
    RAINBOWINGAME = 128,
    HORIZONTALZAPINGAME = 256,
    VERTICALZAPINGAME = 512,
    COLORCLEARINGAME = 1024,
    STARSHOWERPREGAME = 2048,
    SUPERFILLPREGAME = 4096,
    MOREBUBBLESPREGAME = 8192,
    DECORATIONPURCHASE = 16384
  };
  // Data combines kinds by adding their numbers.
  static constexpr int kAll = 0x7fff;

  static int AllowedInputs() { return *allowed_; }
  static void SetAllowedInputs(int inputs) { *allowed_ = inputs; }
  static bool AllInputAllowed() { return *allowed_ == kAll; }
  static void Reset() { *allowed_ = kAll; }
  // A combination is locked only when all its kinds are.
  static bool IsLocked(int inputs) { return (inputs & *allowed_) == 0; }

 private:
  static inline engine::PerRun<int> allowed_{[] { return kAll; }};
};

}  // namespace shooter
