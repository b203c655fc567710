#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"

namespace engine {

// Small values by key that stay on the device, each an int, a float or a text. Reading a key that is missing
// or holds another type gives the default. Main thread only.
class Preferences {
 public:
  static bool Has(const std::string& key);
  static int GetInt(const std::string& key, int otherwise = 0);
  static float GetFloat(const std::string& key, float otherwise = 0);
  static std::string GetText(const std::string& key, const std::string& otherwise = {});

  static void SetInt(const std::string& key, int value);
  static void SetFloat(const std::string& key, float value);
  static void SetText(const std::string& key, const std::string& value);

  static void Delete(const std::string& key);
  static void DeleteAll();
  static std::vector<std::string> Keys();

  // Writes what has changed to the disk, without holding up the frame. The application does so too when it is
  // paused and when it ends.
  static void SaveSoon();
  // The same, and waits until it is there: before something that can't be done again, like confirming a
  // purchase.
  static bool Save();
  // Whether the disk refused the last changes. They are tried again with the next save.
  static bool HasFailed();
  // Forgets what was not saved and reads the file of the persistent folder again, like a new start.
  static void Reload();

  // Before and after changes are handed to the disk. Those that are made before go with them.
  static inline Event<> Saving;
  static inline Event<> Saved;
};

}  // namespace engine
