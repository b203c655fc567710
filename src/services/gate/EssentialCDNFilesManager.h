#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

class DownloadManager;

// Knows which downloaded files the player's progress needs, now or soon, asks for them before all others, and
// tells how many are there. A file that the server doesn't have counts as arrived.
class EssentialCDNFilesManager : public engine::Component, public Singleton<EssentialCDNFilesManager> {
 public:
  static constexpr int MIN_LEVEL_TO_FORCE_DOWNLOAD = 27;

  // From the template "EssentialCDNFilesManager"; stays for the whole run.
  static void CreateInstance(DownloadManager* downloadManager);

  // For the progress as it is now.
  static std::vector<std::string> GetRequiredFiles();
  // Takes note of new progress and asks for what is missing. Nothing before the manifest is in.
  static void RequestDownloadOutdatedFilesIfAny();
  // Asks again for those whose transfer has failed, and leaves the count as it is.
  static void RetryFailedFiles();
  // Counts anew, and asks for all that isn't fresh.
  static void Reset();

  // With copies of any age where no newer ones can be had.
  static bool AreAllFilesDownloaded();
  // What is missing doesn't fit on the disk.
  static bool IsRoomWanted();
  static float DownloadRatio() { return Ratio(0); }
  // With the file that is on its way.
  static float DownloadRatioModified() { return Ratio(1); }

 private:
  static float Ratio(int filesAhead);

  void Init();
  void RequestRequiredFiles();
  void HandleDownloadResult(const std::string& fileName, bool isSuccessful);
  bool HasArrived(const std::string& name) const;
  int CountArrived() const;

  engine::Ref<DownloadManager> downloadManager_;
  // Not fresh when they were last looked at.
  std::set<std::string> m_filesToBeDownloaded;
  // Reported as a success since Init.
  std::set<std::string> arrived_;
};

}  // namespace game
