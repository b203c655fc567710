#pragma once

#include <string>

#include "engine/device/Device.h"
#include "engine/device/Settings.h"

namespace game {

// Where the platform's store shows the game.
inline std::string StorePage() {
  return engine::Settings::Get(engine::Device::Instance().platform == "iOS" ? "STORE_PAGE_IOS"
                                                                            : "STORE_PAGE_ANDROID");
}

}  // namespace game
