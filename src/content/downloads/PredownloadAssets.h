#pragma once

namespace game {

class DownloadManager;

// Fetches music and the backdrops of levels before a scene wants them.
class PredownloadAssets {
 public:
  static void Initialize(DownloadManager& downloadManager);
};

}  // namespace game
