#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "playerdata/record/VuvavedPlayerData.h"

// What a row of the cloud holds once its protection is off: one line of ASCII,
//
//   {"signature":"...","playerData":{"time":"...","playerid":"...","facebookId":"...","appleId":"...","playerdata":{...}}}
//
// with the two social ids only where the record has them.
namespace game::CloudBody {

std::string Write(const VuvavedPlayerData& record, engine::DateTime time);
// Also a record in the older layout. Nothing for a text that holds no record. The signature is not checked.
std::optional<VuvavedPlayerData> Read(std::string_view body);

}  // namespace game::CloudBody
