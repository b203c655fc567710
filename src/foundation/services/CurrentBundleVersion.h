#pragma once

#include <string>

#include "engine/device/Device.h"
#include "foundation/texts/Strings.h"

namespace game {

// The game's version as analytics and diagnostics tell it.
struct CurrentBundleVersion {
  static std::string Version() { return std::string(Trim(engine::Device::Instance().version)); }
};

}  // namespace game
