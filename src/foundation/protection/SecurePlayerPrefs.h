#pragma once

#include <string>

namespace game {

// Preferences whose names cannot be read and whose values are enciphered. Reading a value that was tampered
// with throws engine::DataError. An empty key holds nothing. Call Save after a group of changes.
class SecurePlayerPrefs {
 public:
  static bool HasKey(const std::string& key);
  static void DeleteKey(const std::string& key);

  static int GetInt(const std::string& key, int defaultValue = 0);
  static void SetInt(const std::string& key, int newValue);

  static std::string GetString(const std::string& key, const std::string& defaultValue = {});
  static void SetString(const std::string& key, const std::string& newValue);

  static void Save();
};

}  // namespace game
