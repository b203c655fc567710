/*
 * Chooses a music file for a level or a scene and asks ContentDownloadManager for the clip. For
 * levels the name is worked out first, with kUsual for whatever has no music of its own.
 */
#include "BubbleShooterFramework/loading/GameMusicAudioClips.h"

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/SuperType.h"
#include "content/bundles/ContentDownloadManager.h"
#include "foundation/logging/LogIt.h"
#include "ui/screen/QualitySettingsManager.h"

namespace game {

namespace {

constexpr const char* kUsual = "Zinnet.mp3";

}  // namespace

std::string GameMusicAudioClips::GetMusicClipFileName(const FlatLevelData* level) {
  if (!level) {
    LogIt::Error("GameMusicAudioClips", "Null lData");
    return kUsual;
  }
  // Bosses come first, so a boss level whose superType is bomb still gets Boss.mp3.
  if (FlatLevelData::GetIsBossLevel(level)) return "Boss.mp3";
  const std::string& superType = level->vuvavedData.superType;
  if (superType == SuperType::bomb) return "Brunko.mp3";
  if (superType == SuperType::bounce) return "Tumbo.mp3";
  if (superType == SuperType::vSplit) return "Quillo.mp3";
  // An empty superType is normal, and a known one without its own tune passes quietly. Only an
  // unknown one is logged, and all three play the usual.
  if (!superType.empty() && !SuperType::IsKnown(superType))
    LogIt::Error("GameMusicAudioClips", "superType " + superType + " not recognized");
  return kUsual;
}

GameMusicAudioClips::Clip GameMusicAudioClips::GetMusic(const FlatLevelData* level) {
  // A null level gives no clip here, so the error and the fallback in GetMusicClipFileName are not
  // reached.
  return level ? ContentDownloadManager::GetAudioClip(GetMusicClipFileName(level)) : nullptr;
}

GameMusicAudioClips::Clip GameMusicAudioClips::GetUsualMusic() {
  return ContentDownloadManager::GetAudioClip(kUsual);
}

GameMusicAudioClips::Clip GameMusicAudioClips::GetMusicForCollectionScene() {
  if (QualitySettingsManager::IsLowEndDevice()) return nullptr;
  return ContentDownloadManager::GetAudioClip("CollectionThemeMusic.mp3");
}

GameMusicAudioClips::Clip GameMusicAudioClips::GetMusicForMinimapScene() {
  return ContentDownloadManager::GetAudioClip("Tumbo.mp3");
}

}  // namespace game
