#pragma once

#include <optional>
#include <string>

#include "playerdata/record/VuvavedPlayerData.h"

// What a row of the cloud holds once its protection is off: one line of ASCII,
//
//   {"signature":"...","playerData":{"time":"...","playerid":"...","facebookId":"...","appleId":"...","playerdata":{...}}}
//
// with the two social ids only where the record has them.
namespace game::CloudBody {

engine::Json Make(const VuvavedPlayerData& record, engine::DateTime time);
inline std::string Write(const VuvavedPlayerData& record, engine::DateTime time) {
  return Make(record, time).WriteAscii();
}
// Also a record in the older layout. Nothing where there is no record. The signature is not checked.
std::optional<VuvavedPlayerData> Read(const engine::Json& body);

}  // namespace game::CloudBody
