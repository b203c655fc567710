#pragma once

#include <functional>
#include <memory>
#include <string>

namespace engine {
class AudioClip;
}

namespace game {

struct FlatLevelData;
using ILevelData = FlatLevelData;

// Which of the downloaded tunes is played where.
class GameMusicAudioClips {
 public:
  // With null for a tune that isn't there.
  using MusicReady = std::function<void(std::shared_ptr<engine::AudioClip>)>;

  static std::string GetMusicClipFileName(const ILevelData* level);
  static void GetMusic(const ILevelData* level, const MusicReady& musicReadyCallback);
  static void GetMusicForCollectionScene(const MusicReady& musicReadyCallback);
  static void GetMusicForMinimapScene(const MusicReady& musicReadyCallback);
};

}  // namespace game
