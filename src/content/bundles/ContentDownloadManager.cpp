/*
 * Loads a piece of music out of the downloaded music bundle.
 */
#include "content/bundles/ContentDownloadManager.h"

#include "content/bundles/AssetBundleManager.h"
#include "engine/sound/AudioClip.h"

namespace game {

std::shared_ptr<engine::AudioClip> ContentDownloadManager::GetAudioClip(const std::string& filename) {
  auto bundle = AssetBundleManager::LoadDownloaded("musicbundle");
  // Clips go by name without extension: "Boss.mp3" becomes "Boss", and a name without a dot stays
  // whole.
  return bundle ? bundle->LoadAsset<engine::AudioClip>(filename.substr(0, filename.rfind('.'))) : nullptr;
}

}  // namespace game
