#pragma once

namespace shooter {

// The layers of a level's objects, by which casts tell them apart. Templates have their numbers.
inline constexpr int kFoamLayer = 0;
inline constexpr int kBoardLayer = 8;     // Bubbles on the board.
inline constexpr int kQueueLayer = 9;     // Bubbles in the queue, and what is tapped to swap them.
inline constexpr int kFallingLayer = 10;  // Bubbles that have left the board.
inline constexpr int kWallLayer = 11;     // Shots bounce off it.
inline constexpr int kStopperLayer = 12;  // Ends the flight of every shot.
// Bubbles of the board that a shot goes into, instead of landing beside them.
inline constexpr int kSinkHoleLayer = 20;

}  // namespace shooter
