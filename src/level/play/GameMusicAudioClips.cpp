/*
 * Picks a tune by level or scene and hands the clip that ContentDownloadManager has for it to a
 * callback. The choice for a level rests on its boss flag first and its super type second. The
 * callback runs before the method returns and must cope with null.
 */
#include "level/play/GameMusicAudioClips.h"

#include "content/downloads/ContentDownloadManager.h"
#include "foundation/logging/LogIt.h"
#include "level/data/FlatLevelData.h"
#include "ui/screen/QualitySettingsManager.h"

namespace game {

std::string GameMusicAudioClips::GetMusicClipFileName(const ILevelData* level) {
  constexpr const char* kReporter = "GameMusicAudioClips";
  constexpr const char* kUsual = "Zinnet.mp3";
  if (!level) {
    LogIt::Error(kReporter, "Null lData");
    return kUsual;
  }
  // Comes before the super type, so a boss level with "Bomb" still gets Boss.mp3.
  if (ILevelData::GetIsBossLevel(level)) return "Boss.mp3";
  const std::string& super = level->vuvavedData.superType;
  if (super == "Bomb") return "Brunko.mp3";
  if (super == "Bounce") return "Tumbo.mp3";
  if (super == "V Split") return "Quillo.mp3";
  // Empty, "None" and "North" are expected and get the usual tune quietly; other names get it too,
  // but are logged.
  if (!super.empty() && super != "None" && super != "North")
    LogIt::Error(kReporter, "superType " + super + " not recognized");
  return kUsual;
}

void GameMusicAudioClips::GetMusic(const ILevelData* level, const MusicReady& musicReadyCallback) {
  // Without a level the callback gets null, not the usual tune, and no error is logged.
  musicReadyCallback(level ? ContentDownloadManager::GetAudioClip(GetMusicClipFileName(level)) : nullptr);
}

void GameMusicAudioClips::GetMusicForCollectionScene(const MusicReady& musicReadyCallback) {
  if (QualitySettingsManager::IsLowEndDevice()) return musicReadyCallback(nullptr);
  musicReadyCallback(ContentDownloadManager::GetAudioClip("CollectionThemeMusic.mp3"));
}

void GameMusicAudioClips::GetMusicForMinimapScene(const MusicReady& musicReadyCallback) {
  musicReadyCallback(ContentDownloadManager::GetAudioClip("Tumbo.mp3"));
}

}  // namespace game
