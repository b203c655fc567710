#pragma once

#include <memory>
#include <string>

namespace engine {
class AudioClip;
}

namespace game {

struct FlatLevelData;

// Which piece of the downloaded music goes with what. Null while it has not come.
struct GameMusicAudioClips {
  using Clip = std::shared_ptr<engine::AudioClip>;

  static std::string GetMusicClipFileName(const FlatLevelData* level);
  static Clip GetMusic(const FlatLevelData* level);
  // Of the first level too.
  static Clip GetUsualMusic();
  // None on a low-end device.
  static Clip GetMusicForCollectionScene();
  static Clip GetMusicForMinimapScene();
};

}  // namespace game
