#pragma once

#include "engine/machine/DateTime.h"

// What was dated by ServerTime::BestGuess(), once the time is known. ServerTime corrects nothing from before
// a clock that was ahead was put right between two runs, which this does.
namespace game::GuessedTime {

// How far the guess was behind.
engine::TimeSpan ErrorOf(engine::DateTime guess);
// The day of something dated by that day, both as local midnights.
engine::DateTime RightDay(engine::DateTime guessed);

}  // namespace game::GuessedTime
