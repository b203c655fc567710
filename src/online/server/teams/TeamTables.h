#pragma once

#include <string_view>

#include "engine/base/Json.h"

namespace online {
class TableFunctions;
}

// The game reaches part of a team as rows of tables. All but the messages are views of what Teams.h keeps.
namespace online::teams {

void AddTableRules(TableFunctions& tables);

// What the game has encoded with the team codec. Refuses all but an object of moderate size.
engine::Json ReadRecord(std::string_view rawData);

}  // namespace online::teams
