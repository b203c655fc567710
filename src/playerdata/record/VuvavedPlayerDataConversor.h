#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

// Reads a stored record in either layout: that of today, or the one with long keys that older versions wrote.
// A member that can't be read keeps its default, and the log tells. `engine::ToJson(record)` writes one.
class VuvavedPlayerDataConversor {
 public:
  // The first version that wrote the layout of today.
  static constexpr const char* VALID_DATA_VERSION = "2.14.005001";

  // Nothing for a text that is no JSON object. Throws engine::DataError as IsCurrentLayout does.
  static std::optional<VuvavedPlayerData> ConvertToVuvavedPlayerData(std::string_view playerDataJson);

  // Of what the cloud keeps: {"playerdata": {...}}, also as a quoted text. Nothing where there is no record
  // in it.
  static std::optional<VuvavedPlayerData> GetPlayerDataContainer(const engine::Json& container);
  // Throws engine::DataError where the record's "version" is no version number.
  static bool IsCurrentLayout(const engine::Json& record);
  static VuvavedPlayerData ReadCurrentLayout(const engine::Json& record);
  static VuvavedPlayerData ReadOlderLayout(const engine::Json& record);

  // Unwraps a JSON text that was stored quoted and escaped.
  static std::string FormatJsonFromAzure(std::string newJson);
};

}  // namespace game
