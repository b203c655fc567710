#pragma once

#include <memory>
#include <string>

namespace engine {
class AudioClip;
}

namespace game {

// The music that players download.
class ContentDownloadManager {
 public:
  // By its file's name in the content tables, such as "Boss.mp3"; null while it isn't there.
  static std::shared_ptr<engine::AudioClip> GetAudioClip(const std::string& filename);
};

}  // namespace game
