#pragma once

#include <map>
#include <string>

namespace game {

// Single remote values by key, each with a default of the caller's.
class EngineRemoteSettings {
 public:
  explicit EngineRemoteSettings(std::map<std::string, std::string> stringDefaults = {},
                                std::map<std::string, int> integerDefaults = {})
      : _stringDefaults(std::move(stringDefaults)), _integerDefaults(std::move(integerDefaults)) {}

  // Whether the key has a remote value. Without one the value is its default, or else 0 or empty.
  bool TryGetInt(const std::string& key, int& remoteValue) const;
  bool TryGetString(const std::string& key, std::string& remoteValue) const;

 private:
  std::map<std::string, std::string> _stringDefaults;
  std::map<std::string, int> _integerDefaults;
};

}  // namespace game
