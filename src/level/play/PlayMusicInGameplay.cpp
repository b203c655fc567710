/*
 * Plays background music each time the initializer reports a loaded level. Play prefers the
 * level's own clip, then the boss default for a boss level, then the general default. The
 * component listens only while it is enabled.
 */
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/loading/GameMusicAudioClips.h"
#include "engine/sound/AudioClip.h"
#include "level/play/WumpleGameInitializer.h"
#include "ui/audio/AudioManager.h"

namespace game {

// Starts the level's own music, or what the game brings along while that has not been downloaded.
class PlayMusicInGameplay : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("m_gameInitializer", m_gameInitializer);
    f("m_defaultBossMusic", m_defaultBossMusic);
    f("m_defaultLevelMusic", m_defaultLevelMusic);
  }

 protected:
  // Needs m_gameInitializer to be set by now; AddIfNew keeps Play from being hooked up twice.
  void OnEnable() override { m_gameInitializer->LevelDataLoaded.AddIfNew(this, &PlayMusicInGameplay::Play); }
  void OnDisable() override {
    if (m_gameInitializer) m_gameInitializer->LevelDataLoaded.Remove(this, &PlayMusicInGameplay::Play);
  }

 private:
  void Play(int, const ILevelData* level) {
    auto music = GameMusicAudioClips::GetMusic(level);
    // The boss default is for boss levels alone; a missing level ends with the general default.
    if (!music && level && FlatLevelData::GetIsBossLevel(level)) music = m_defaultBossMusic;
    AudioManager::Instance().PlayBackgroundMusic(music ? music : m_defaultLevelMusic);
  }

  engine::Ref<WumpleGameInitializer> m_gameInitializer;
  std::shared_ptr<engine::AudioClip> m_defaultBossMusic;
  std::shared_ptr<engine::AudioClip> m_defaultLevelMusic;
};
ENGINE_COMPONENT(PlayMusicInGameplay);

}  // namespace game
