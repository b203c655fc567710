#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/data/DateTime.h"

// What all tables of events ask about their rows.
namespace game {

// What a new row has for a date. It never reads as one.
inline constexpr const char* kUnsetEventDate = "mm/dd/yyyy hh:mm:ss";

// "12/24/2027 18:00:00", or any other usual form, on the device's own clock: an event begins at the same hour
// everywhere. The answer is in UTC.
std::optional<engine::DateTime> ParseEventDate(std::string_view text);

// Whether an event hasn't ended and starts within so many days, by ServerTime::Now().
bool IsValidDateTime(std::optional<engine::DateTime> start, std::optional<engine::DateTime> end, int maxDays);

// By the server's clock, and nothing until that is known. Negative once it has passed.
std::optional<engine::TimeSpan> TimeUntil(engine::DateTime end);

// Whether this version of the game may show a row; any may if the text is empty. One that is no version is
// logged in the reporter's name, and met by none.
bool MeetsMinVersion(const std::string& minVersion, std::string_view reporter);

}  // namespace game
