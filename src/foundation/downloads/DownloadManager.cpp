/*
 * Keeps the device's copies of content files in step with the server's manifest. Initialize lists
 * what is on the disk and starts a routine that asks for the manifest until it has one; the copies
 * that the server dropped are then deleted and the stale ones queued. Requests wait in one queue
 * per priority, and a single routine takes them one at a time, so m_currentDownload names the file
 * in hand. A copy is fresh when its recorded server time is not below the manifest's; that time is
 * held in m_downloadedFiles and, for later runs, in the preferences.
 */
#include "foundation/downloads/DownloadManager.h"

#include "engine/data/DateTime.h"
#include "engine/data/Format.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/objects/World.h"
#include "engine/web/DownloadFile.h"
#include "engine/web/Web.h"
#include "foundation/collections/ActionExtensions.h"
#include "foundation/downloads/FirebaseHelper.h"
#include "online/Hosts.h"

namespace game {
namespace {

constexpr const char* kManifest = "Production/TOC.json";
constexpr double kRetryInterval = 5;
// Below the 0 of a manifest entry without a time, so a copy marked with it is stale even there.
constexpr std::int64_t kNoTime = -1;

std::string TimestampKey(const std::string& fileName) {
  return "fileTimestamp_" + fileName;
}

// Earlier versions kept the times of all files in one preference.
void MigrateOldTimestamps() {
  constexpr const char* kOldKey = "CdnFileServerTimestamps";
  engine::Json old;
  try {
    old = engine::Json::Parse(engine::Preferences::GetText(kOldKey, "{}"));
  } catch (const engine::JsonError&) {
    return;
  }
  for (const engine::Json& entry : old["Timestamps"].Elements()) {
    // The old times are ticks from DateTime's own zero, so the ticks of the Unix epoch come off
    // before the division. Half a second goes to the even neighbour: 2.5 becomes 2, 3.5 becomes 4.
    std::int64_t ticks = entry["TimestampTicks"].AsInt() - engine::DateTime::FromUnixSeconds(0).Ticks();
    DownloadManager::SaveTimestampToDisk(
        entry["Filename"].AsText(),
        engine::RoundToEven(static_cast<double>(ticks) / engine::TimeSpan::kSecond));
  }
  // Last, so that a run that ends during the move leaves the old list for the next one to repeat.
  if (old["Timestamps"].Size() > 0) engine::Preferences::Delete(kOldKey);
}

}  // namespace

void DownloadManager::CreateInstance() {
  auto& manager = engine::NewObject<DownloadManager>("DownloadManager");
  engine::KeepAcrossScenes(manager.Object());
  SetInstance(&manager);
  manager.Initialize(online::HostOf("CONTENT_MANIFEST_HOST"), online::HostOf("CONTENT_STORAGE_HOST"));
}

void DownloadManager::Initialize(std::string manifestHost, std::string serverAddress) {
  m_manifestHost = std::move(manifestHost);
  m_serverAddress = std::move(serverAddress);
  m_downloadDirectory = engine::Files::PathOf(engine::Files::Folder::Persistent, "Downloads/");
  // Has to come before PopulateDownloadedFiles, which reads the preferences that this writes. The
  // other way round, copies from an earlier version would count as stale and be fetched again.
  MigrateOldTimestamps();
  PopulateDownloadedFiles();
  StartRoutine(FetchManifest());
}

void DownloadManager::PopulateDownloadedFiles() {
  // The name of a partial file differs from that of its whole, so only finished copies are
  // entered. One without a stored time gets -1, and one whose time can't be parsed gets 0.
  for (const std::string& name : engine::Files::ListAll(m_downloadDirectory))
    if (name == engine::DownloadFile::WholeOf(name))
      m_downloadedFiles[name] =
          engine::ParseInt64(engine::Preferences::GetText(TimestampKey(name), std::to_string(kNoTime)))
              .value_or(0);
}

// --- the manifest ---

engine::Routine DownloadManager::FetchManifest() {
  while (true) {
    engine::WebAnswer answer =
        co_await engine::Web::Send({.url = m_manifestHost + kManifest, .silenceLimit = silenceLimit});
    if (answer.IsSuccess()) {
      ReadManifest(answer.body);
    } else {
      LogIt::Error(this, "Failed to fetch manifest! contentUri:" + std::string(kManifest) +
                             " error: " + online::FailureOf(answer));
    }
    // Tests for entries, not for a successful answer: a manifest that yields no files is asked for
    // again after the pause, too.
    if (isInitialized()) break;
    co_await engine::RealSeconds(kRetryInterval);
  }
}

void DownloadManager::ReadManifest(const std::string& text) {
  try {
    // The loop's reference to the TOC member keeps the whole temporary response alive. When a name
    // occurs twice, the later entry wins.
    for (TocElement& element : FirebaseHelper::GetTocResponse(m_serverAddress, text).TOC)
      m_manifest[element.fileName] = std::move(element);
  } catch (const std::exception&) {
    // What is wrong with it shows in the text.
  }
  if (m_manifest.empty()) return LogIt::Error(this, "Response is garbage! response:" + text);
  OnManifestLoaded();
}

void DownloadManager::OnManifestLoaded() {
  // Comes before the queueing, so that no file is queued that is about to go. The event comes
  // before it as well, which lets listeners ask first, with a priority of their own.
  DeleteOldDownloadedFiles();
  Dispatch(InitializedEvent);
  // One that is waited for already keeps its priority.
  for (const auto& [name, time] : m_downloadedFiles)
    if (!IsUpToDate(name) && !m_waiting.contains(name)) Enqueue(name, DownloadPriority::Normal);
  StartDownloads();
}

// Those that the server no longer has, and their parts. What a broken transfer left of another waits for the
// rest.
void DownloadManager::DeleteOldDownloadedFiles() {
  for (const std::string& name : engine::Files::ListAll(m_downloadDirectory))
    if (!IsInManifest(engine::DownloadFile::WholeOf(name)) && engine::Files::Delete(GetDownloadPath(name)))
      m_downloadedFiles.erase(name);
}

// --- downloads ---

void DownloadManager::Download(const std::string& fileName, DownloadPriority priority) {
  // Before the manifest is in, the request only waits here; OnManifestLoaded starts the routine
  // later.
  Enqueue(fileName, priority);
  StartDownloads();
}

void DownloadManager::SaveTimestampToDisk(const std::string& fileName, std::int64_t timestamp) {
  engine::Preferences::SetText(TimestampKey(fileName), std::to_string(timestamp));
}

void DownloadManager::FetchAgainNextRun(const std::string& fileName) {
  SaveTimestampToDisk(fileName, kNoTime);
}

void DownloadManager::FetchAgain(const std::string& fileName) {
  FetchAgainNextRun(fileName);
  // Without this, the old time could still pass as fresh, and DownloadLoop would report success
  // without a transfer.
  m_downloadedFiles.erase(fileName);
  Download(fileName, DownloadPriority::High);
}

void DownloadManager::Enqueue(const std::string& fileName, DownloadPriority priority) {
  if (fileName == m_currentDownload) return;
  // m_waiting mirrors the queues, so a name stands in at most one of them. A file queued as Normal
  // and asked for as High leaves the first row and joins the end of the second; asked for as
  // Normal again, it keeps its place.
  auto [waiting, isNew] = m_waiting.try_emplace(fileName, priority);
  if (!isNew) {
    if (waiting->second == priority) return;
    std::erase(m_downloadQueue[waiting->second], fileName);
    waiting->second = priority;
  }
  m_downloadQueue[priority].push_back(fileName);
}

void DownloadManager::StartDownloads() {
  if (isInitialized() && !m_isDownloading) StartRoutine(DownloadLoop());
}

// Takes the oldest file of the highest priority; false when none waits.
bool DownloadManager::Dequeue() {
  for (auto& [priority, queue] : m_downloadQueue) {
    if (queue.empty()) continue;
    m_currentDownload = std::move(queue.front());
    queue.pop_front();
    m_waiting.erase(*m_currentDownload);
    return true;
  }
  return false;
}

engine::Routine DownloadManager::DownloadLoop() {
  m_isDownloading = true;
  // The choice is made anew for each file, so an urgent request overtakes those that wait but
  // doesn't interrupt a running transfer.
  while (Dequeue()) {
    bool isSuccessful = true;
    if (IsInManifest(*m_currentDownload) && !IsUpToDate(*m_currentDownload)) {
      engine::WebAnswer answer = co_await Transfer();
      isSuccessful = EndTransfer(answer);
    }
    Dispatch(DownloadResultEvent, *m_currentDownload, isSuccessful);
    m_currentDownload.reset();
    // The failed file is not queued again. The flag stays set during the pause, so new requests
    // only join the queue and no second routine starts.
    if (!isSuccessful) co_await engine::RealSeconds(kRetryInterval);
  }
  m_isDownloading = false;
}

engine::WebTransfer DownloadManager::Transfer() const {
  // DownloadLoop has checked that the manifest has the file, so Find gives an entry here.
  return engine::Web::Send({.url = m_manifest.Find(*m_currentDownload)->VersionedCDNURL,
                            .file = GetDownloadPath(*m_currentDownload),
                            .resume = true,
                            .silenceLimit = silenceLimit});
}

bool DownloadManager::EndTransfer(const engine::WebAnswer& answer) {
  isDiskFull_ = answer.isUnwritten;
  if (isDiskFull_) LogIt::Error(this, "ERROR: Disk is full or inaccessible!");
  if (!answer.IsSuccess()) {
    LogIt::Warn(this, "Cannot download " + *m_currentDownload + ": " + online::FailureOf(answer));
    return false;
  }
  // The time is recorded only after a success; a broken transfer leaves the earlier one, and the
  // file stays stale.
  std::int64_t time = m_manifest.Find(*m_currentDownload)->lastModifiedOn;
  m_downloadedFiles[*m_currentDownload] = time;
  SaveTimestampToDisk(*m_currentDownload, time);
  return true;
}

// --- what is there ---

bool DownloadManager::IsUpToDate(const std::string& fileName) const {
  auto copy = m_downloadedFiles.find(fileName);
  const TocElement* offered = m_manifest.Find(fileName);
  // With 120 in the manifest, a copy of 100 is stale, and one of 120 or 130 is fresh.
  return offered && copy != m_downloadedFiles.end() && copy->second >= offered->lastModifiedOn;
}

std::string DownloadManager::GetDownloadedFilePath(const std::string& fileName) const {
  return IsDownloaded(fileName) ? GetDownloadPath(fileName) : "";
}

std::string DownloadManager::GetTimeFileTimestamp(const std::string& fileName) const {
  auto copy = m_downloadedFiles.find(fileName);
  return std::to_string(copy == m_downloadedFiles.end() ? kNoTime : copy->second);
}

}  // namespace game
