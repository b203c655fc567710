#include "content/bundles/ContentDownloadManager.h"
#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"

namespace game {

// Lets a scene begin with a piece of the downloaded music; until that is there, what plays goes on.
class PlayMusicFromCdnOnStart : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("m_musicFilenameWithExtension", m_musicFilenameWithExtension);
  }

 protected:
  void OnStart() override {
    if (auto music = ContentDownloadManager::GetAudioClip(m_musicFilenameWithExtension))
      AudioManager::Instance().PlayBackgroundMusic(music);
  }

 private:
  std::string m_musicFilenameWithExtension;
};
ENGINE_COMPONENT(PlayMusicFromCdnOnStart);

}  // namespace game
