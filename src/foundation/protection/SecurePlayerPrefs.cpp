/*
 * Keeps each entry under the hash of its name, with its value enciphered. Integers travel as
 * decimal text through the string methods, so both kinds share one format and the same checks.
 */
#include "foundation/protection/SecurePlayerPrefs.h"

#include "engine/data/Format.h"
#include "engine/files/Preferences.h"
#include "foundation/protection/Encryption.h"
#include "foundation/protection/Hasher.h"

namespace game {

using engine::Preferences;

bool SecurePlayerPrefs::HasKey(const std::string& key) {
  return !key.empty() && Preferences::Has(Hasher::Hash(key));
}

void SecurePlayerPrefs::DeleteKey(const std::string& key) {
  if (!key.empty()) Preferences::Delete(Hasher::Hash(key));
}

int SecurePlayerPrefs::GetInt(const std::string& key, int defaultValue) {
  // A missing key arrives here as empty text; whatever ParseInt finds no number in gives the
  // default.
  return engine::ParseInt(GetString(key)).value_or(defaultValue);
}
void SecurePlayerPrefs::SetInt(const std::string& key, int newValue) {
  SetString(key, std::to_string(newValue));
}

std::string SecurePlayerPrefs::GetString(const std::string& key, const std::string& defaultValue) {
  if (!HasKey(key)) return defaultValue;
  std::string stored = Preferences::GetText(Hasher::Hash(key));
  // Empty text is stored as it is, so it must skip deciphering. It is returned as empty, not as
  // the default.
  return stored.empty() ? stored : Encryption::Decrypt(stored);
}
void SecurePlayerPrefs::SetString(const std::string& key, const std::string& newValue) {
  if (key.empty()) return;
  Preferences::SetText(Hasher::Hash(key), newValue.empty() ? newValue : Encryption::Encrypt(newValue));
}

void SecurePlayerPrefs::Save() {
  Preferences::Save();
}

}  // namespace game
