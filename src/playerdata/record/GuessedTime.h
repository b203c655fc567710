#pragma once

#include "engine/machine/DateTime.h"

// What was dated by ServerTime::BestGuess(), once the time is known. ServerTime corrects nothing from before
// a clock that was ahead was put right between two runs, which this does; and a sync can't always wait until
// ServerTime knows.
namespace game::GuessedTime {

// How far the guesses of this run are behind, by the back-end's clock while ServerTime doesn't know the time.
void Learn(engine::TimeSpan error);
// As far as anybody has told.
engine::DateTime Now();

// How far the guess was behind.
engine::TimeSpan ErrorOf(engine::DateTime guess);
// The day of something dated by that day, both as local midnights.
engine::DateTime RightDay(engine::DateTime guessed);

}  // namespace game::GuessedTime
