#pragma once

#include <string>

#include "engine/device/Device.h"

namespace game {

class LocaleGetter {
 public:
  // "de-DE"; "en" on a device that tells none.
  static std::string GetLocale() { return getNativeLanguage().empty() ? "en" : getNativeLanguage(); }
  static const std::string& getNativeLanguage() { return engine::Device::Instance().locale; }
};

}  // namespace game
