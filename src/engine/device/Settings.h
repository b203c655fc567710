#pragma once

#include <string>

namespace engine {

// Hosts, keys, passwords and identifiers, by names such as "STORE_PACKAGE". The strongest comes first: what
// Set gave, the environment (VALLEY_STORE_PACKAGE), settings.local.json beside the data folder, settings.json
// in it. Values may be secret: they never go into the log. On any thread.
class Settings {
 public:
  // A name that is set nowhere is an error in the log and gives an empty text.
  static std::string Get(const std::string& name);
  // For this run only, for a test or for a service that runs inside the game.
  static void Set(const std::string& name, const std::string& value);
  // Forgets what was set and reads the files again.
  static void Reload();
};

}  // namespace engine
