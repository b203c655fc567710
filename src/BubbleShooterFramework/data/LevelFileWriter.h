#pragma once

#include "engine/data/Bytes.h"

namespace game {

struct FlatLevelData;

// A level in the form of LevelData.fbs. Throws std::range_error for a number that the form can't hold. It
// stands apart from FlatBuffersLoader because the build writes level files too, without the game.
engine::Bytes LevelFileOf(const FlatLevelData& level);

}  // namespace game
