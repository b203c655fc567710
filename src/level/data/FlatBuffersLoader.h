#pragma once

#include <memory>
#include <string>

#include "engine/machine/Bytes.h"

namespace game {

struct FlatLevelData;

// The form of level files: LevelData.fbs.
class FlatBuffersLoader {
 public:
  static constexpr const char* FileExtension = ".bytes";

  // Null, and an error that tells the name, for what is no level file or a damaged one.
  static std::shared_ptr<FlatLevelData> TryLoad(engine::ByteView bytes,
                                                const std::string& name = "The level");
  // False, an error and no bytes for a level with a number that the form can't hold.
  static bool TryToBytes(const FlatLevelData& level, engine::Bytes& bytes);
};

}  // namespace game
