/*
 * Queues the downloads of music and backdrops, at once or when the DownloadManager reports that it
 * is initialized. The manager is remembered first, since TryDownloadFromCDN takes no argument and
 * reads it from there.
 */
#include "content/bundles/PredownloadAssets.h"

#include "foundation/assets/AssetBundleUtility.h"
#include "foundation/downloads/DownloadManager.h"

namespace game {
namespace {
engine::PerRun<engine::Ref<DownloadManager>> s_downloadManager;
}

void PredownloadAssets::Initialize(DownloadManager& downloadManager) {
  *s_downloadManager = &downloadManager;
  if (downloadManager.isInitialized()) return TryDownloadFromCDN();
  downloadManager.InitializedEvent.Add(&TryDownloadFromCDN);
}

void PredownloadAssets::TryDownloadFromCDN() {
  DownloadManager* manager = s_downloadManager->Get();
  if (!manager) return;
  for (const std::string& name : GetFilesToDownload())
    if (!manager->IsDownloadedAndUpToDate(name)) manager->Download(name, DownloadPriority::Normal);
}

std::vector<std::string> PredownloadAssets::GetFilesToDownload() {
  // Asks for "sd" on every device; where "hd" is preferred, AssetBundleManager::CorrectPath still
  // finds these files through its fallback.
  const std::string variant = "." + AssetBundleUtility::GetActivePlatform() + ".sd";
  return {"musicbundle" + variant, "bgtextures-v2" + variant};
}

}  // namespace game
