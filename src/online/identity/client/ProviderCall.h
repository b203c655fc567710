#pragma once

#include "online/ServiceCall.h"

namespace online {

// Asks our stand-in for the providers about one of its accounts. A player waits for the answer, so not long.
inline engine::Task<ServiceAnswer> CallProvider(std::string call, const std::string& account) {
  return CallService({.service = "providers",
                      .call = std::move(call),
                      .body = engine::Json::MakeObject({{"account", account}}),
                      .timeLimit = 5});
}

}  // namespace online
