#include "content/downloads/PredownloadAssets.h"

#include "content/downloads/DownloadManager.h"
#include "foundation/assets/AssetBundleUtility.h"

namespace game {

void PredownloadAssets::Initialize(DownloadManager& downloadManager) {
  // What waits when the manifest comes, and is fresh, isn't transferred again.
  for (const char* bundle : {"musicbundle", "bgtextures-v2"})
    downloadManager.Download(std::string(bundle) + "." + AssetBundleUtility::GetActivePlatform() + ".sd",
                             DownloadPriority::Normal);
}

}  // namespace game
