#pragma once

#include "engine/device/Device.h"

namespace game {

class QualitySettingsManager {
 public:
  // Whether the device needs lighter content.
  static bool IsLowEndDevice() { return engine::Device::Instance().memory < 513; }
};

}  // namespace game
