#pragma once

#include <functional>
#include <string>

namespace game {

struct FbLoginResult {
  bool IsSuccess = false;
  std::string ErrorMessage;
  std::string UserId;
};
using FbLinkingResult = FbLoginResult;

// Called once, on the main thread; may be empty.
using OnFbResult = std::function<void(const FbLoginResult&)>;

}  // namespace game
