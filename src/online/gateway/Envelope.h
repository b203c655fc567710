#pragma once

#include <string>

#include "engine/base/Json.h"

// How personal data travels to the publisher: {"sdk", "app", "version", "data"}, where "data" is the payload
// under AES with the setting PERSONAL_DATA_KEY, as "<IV>:<cipher text>" in Base64.
namespace online::envelope {

inline constexpr const char* kSdkVersion = "4.6";

// Throws DataError when the setting is no key.
std::string Seal(const std::string& app, const std::string& version, const std::string& payload);
// Null for all that is no envelope with a JSON object in it.
engine::Json Open(const std::string& text);

}  // namespace online::envelope
