#pragma once

namespace game {

class DebugConsole;

// What the debug console can do to the player's data, and to the level that is played.
class DebugConsoleOptions {
 public:
  static void RegisterWith(DebugConsole& console);

  // In spite of its name it only empties the cache folder: the record stays.
  static void DeleteLocalPlayerData();
  // The game goes on with the record that it has, and saves it nowhere. The next start is a new player's.
  static void DeleteLocalAndRemotePlayerData();
  // As soon as no popup lies over it.
  static void WinLevel();

 private:
  static void DeleteAllFilesInCacheDirectoryInternal();
};

}  // namespace game
