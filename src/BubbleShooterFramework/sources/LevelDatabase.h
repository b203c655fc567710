#pragma once

#include <memory>
#include <string>

namespace game {

class DownloadManager;
struct FlatLevelData;

// The levels of the main map: a downloaded copy for this player's test group and this version of the game,
// or else the built-in one.
class LevelDatabase {
 public:
  using Level = std::shared_ptr<FlatLevelData>;

  // At start-up. Fetches this version's levels once the manifest and the constants are in.
  static void Initialize(DownloadManager& downloadManager);

  // Numbers begin at 1; null for one without a level. The same object as long as no other is asked for.
  static Level GetLevelData(int levelNumber);
  static Level TryGetFromResources(int levelNumber);
};

}  // namespace game
