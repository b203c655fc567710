#pragma once

#include <string>

#include "playerdata/backend/PfModule.h"

namespace game {

struct LeaveClanResult {
  bool IsSuccess = false;
  std::string ClanID;
  SimpleError Error;
};

// What the game does with teams; found in the ServiceLocator.
class IGroupService {
 public:
  virtual ~IGroupService() = default;

  virtual void LeaveClan(const std::string& clanID, OnResult<LeaveClanResult> callback) = 0;
};

}  // namespace game
