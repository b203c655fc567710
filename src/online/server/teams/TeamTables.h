#pragma once

#include <string_view>

#include "engine/base/Json.h"

namespace online {
class TableFunctions;
}

// The game reaches part of a team as rows of tables. All but the messages are views of what Teams.h keeps.
namespace online::teams {

void AddTableRules(TableFunctions& tables);

// Puts the JSON in place of what the game has packed with the team codec; an empty text where that cannot be
// read, or grows beyond any record.
void UnpackRecord(engine::Json& parameter, const char* member);
// Refuses all but an object of moderate size.
engine::Json ReadRecord(std::string_view json);

}  // namespace online::teams
