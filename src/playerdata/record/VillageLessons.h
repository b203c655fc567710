#pragma once

namespace game {

// The lessons about what the player may also find without them, by their marks in the record.
namespace lessons {
inline constexpr const char* kDecorations = "remFTUE";
inline constexpr const char* kCharacters = "dMFTUE";
inline constexpr const char* kWardrobe = "warFTUE";
inline constexpr const char* kPlaces = "INITIAL_LOCATION_FTUE";
inline constexpr const char* kProfile = "SOCIAL_CONFIGURE_FTUE";
}  // namespace lessons

// Who has done it needs no lesson.
void CountAsKnown(const char* lesson);

}  // namespace game
