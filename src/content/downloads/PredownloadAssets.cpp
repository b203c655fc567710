#include "content/downloads/PredownloadAssets.h"

#include "content/downloads/DownloadManager.h"
#include "engine/machine/Device.h"

namespace game {

void PredownloadAssets::Initialize(DownloadManager& downloadManager) {
  // What waits when the manifest comes, and is fresh, isn't transferred again.
  for (const char* bundle : {"musicbundle", "bgtextures-v2"})
    downloadManager.Download(std::string(bundle) + "." + engine::Device::Get().platform + ".sd",
                             DownloadPriority::Normal);
}

}  // namespace game
