#pragma once

#include <functional>
#include <optional>
#include <string>

namespace game {

// What the platform tells about the device. An answer may come in a later frame, and is nothing where the
// platform doesn't know.
class NativeUtils {
 public:
  using Callback = std::function<void(std::optional<std::string>)>;

  static void GetLocaleCountry(Callback callback);   // "DE"
  static void GetLocaleLanguage(Callback callback);  // "de"
  static void GetAdvertisingID(Callback callback);
  static void GetDeviceID(Callback callback);
  static void GetIDFV(Callback callback) { callback(std::nullopt); }
};

}  // namespace game
