#pragma once

namespace game {

// Who only asks whether the row was written takes a bool.
struct PfSaveRowResult {
  bool IsSuccess = false;
  // The row isn't any more what the save was made from.
  bool IsOutdated = false;

  operator bool() const { return IsSuccess; }
};

}  // namespace game
