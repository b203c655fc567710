#pragma once

#include <string>
#include <vector>

namespace game {

class DownloadManager;

// Fetches music and the backdrops of levels before a scene wants them.
class PredownloadAssets {
 public:
  // Now, or as soon as the manifest is in.
  static void Initialize(DownloadManager& downloadManager);
  // Asks for those that are not fresh.
  static void TryDownloadFromCDN();
  static std::vector<std::string> GetFilesToDownload();
};

}  // namespace game
