#pragma once

#include "engine/routines/Task.h"

namespace game {

// The coins for connecting an account, which a player gets once, whichever account it is.
class ConnectReward {
 public:
  static bool IsDue();

  // Pays, and shows it until its popup is closed. Without a popup it does neither.
  static engine::Task<> Open();
  static void Close();
};

}  // namespace game
