#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <unordered_map>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"
#include "foundation/downloads/DownloadPriority.h"
#include "foundation/downloads/TocElement.h"
#include "foundation/services/Singleton.h"

namespace engine {
struct WebAnswer;
class WebTransfer;
}  // namespace engine

namespace game {

// Keeps copies of what the content server offers. Whoever needs a file uses the copy that is there, asks for
// a newer one once the manifest is in, and reads it again when it has come:
//
//   if (manager.IsDownloaded(name)) Read(manager.GetDownloadedFilePath(name));
//   if (!manager.IsDownloadedAndUpToDate(name)) manager.Download(name, DownloadPriority::Normal);
class DownloadManager : public engine::Component, public Singleton<DownloadManager> {
 public:
  using Manifest = engine::OrderedMap<std::string, TocElement>;

  // Stays for the whole run, and fetches the manifest at once.
  static void CreateInstance();

  // Asks the two servers at these addresses, which end in a slash: one has the manifest, one the files.
  void Initialize(std::string manifestHost, std::string serverAddress);

  // Whether the manifest is in; the event comes once, so test this first.
  bool isInitialized() const { return !m_manifest.empty(); }
  engine::Event<> InitializedEvent;
  // A file that was asked for, and whether all is well with it: also true for one that was fresh already, or
  // that the server doesn't have.
  engine::Event<const std::string&, bool> DownloadResultEvent;

  // Asking again for a file that waits moves it to the end of the new priority's row. One that failed has to
  // be asked for again, and then goes on where it broke off.
  void Download(const std::string& fileName, DownloadPriority priority);
  // The server's time of the copy on the device.
  static void SaveTimestampToDisk(const std::string& fileName, std::int64_t timestamp);
  // For a copy that turns out to be damaged, which may have happened on its way.
  static void FetchAgainNextRun(const std::string& fileName);
  // At once, for one that the player waits for. Until then it isn't there.
  void FetchAgain(const std::string& fileName);

  bool IsInManifest(const std::string& fileName) const { return m_manifest.Has(fileName); }
  // Fresh or not.
  bool IsDownloaded(const std::string& fileName) const { return m_downloadedFiles.contains(fileName); }
  // As fresh as the server's. Both are false before the manifest is in, and for a file that isn't downloaded.
  bool IsUpToDate(const std::string& fileName) const;
  bool IsDownloadedAndUpToDate(const std::string& fileName) const {
    return IsDownloaded(fileName) && IsUpToDate(fileName);
  }
  // The disk took no more at the last transfer.
  bool IsDiskFull() const { return isDiskFull_; }
  // Empty for a file that isn't downloaded.
  std::string GetDownloadedFilePath(const std::string& fileName) const;
  // Where the file lies, or would lie.
  std::string GetDownloadPath(const std::string& fileName) const { return m_downloadDirectory + fileName; }
  // The server's time of the downloaded copy, in Unix seconds; "-1" when it isn't known.
  std::string GetTimeFileTimestamp(const std::string& fileName) const;
  // Empty until it is in.
  const Manifest& GetManifest() const { return m_manifest; }

  // Seconds without any data after which a transfer counts as failed.
  double silenceLimit = 30;

 private:
  void PopulateDownloadedFiles();
  engine::Routine FetchManifest();
  void ReadManifest(const std::string& text);
  void OnManifestLoaded();
  void DeleteOldDownloadedFiles();

  void Enqueue(const std::string& fileName, DownloadPriority priority);
  bool Dequeue();
  void StartDownloads();
  engine::Routine DownloadLoop();
  engine::WebTransfer Transfer() const;
  bool EndTransfer(const engine::WebAnswer& answer);

  std::string m_manifestHost;
  std::string m_serverAddress;
  std::string m_downloadDirectory;
  Manifest m_manifest;
  // With the server's time of each copy.
  std::map<std::string, std::int64_t> m_downloadedFiles;
  bool isDiskFull_ = false;

  // The highest priority first.
  std::map<DownloadPriority, std::deque<std::string>, std::greater<>> m_downloadQueue;
  std::unordered_map<std::string, DownloadPriority> m_waiting;
  bool m_isDownloading = false;
  std::optional<std::string> m_currentDownload;
};

}  // namespace game
