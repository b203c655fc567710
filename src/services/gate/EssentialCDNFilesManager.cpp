/*
 * Works out from the saved progress which downloaded files the game needs, requests them, and
 * tells how many have come. RequestRequiredFiles keeps the names that weren't up to date in
 * m_filesToBeDownloaded, and download results only add to arrived_. HasArrived joins the two with
 * the cases where an old copy or none will do, and the counts, the ratio and the final yes or no
 * rest on it. CreateInstance has to run first: until then the queries about progress give false or
 * 0, and requests do nothing.
 */
#include "services/gate/EssentialCDNFilesManager.h"

#include <algorithm>

#include "engine/device/Device.h"
#include "engine/resources/Template.h"
#include "foundation/downloads/DownloadManager.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

constexpr DownloadPriority DEFAULT_DOWNLOAD_PRIORITY = DownloadPriority::Blocker;

// A place's backdrop is fetched some levels before the player gets there.
constexpr int kLevelsAhead = 10;
struct Place {
  int beyondLevel;
  const char* name;
};
// With kLevelsAhead at 10, "ice" is requested once highestLevelCompletedIndex is above 40.
// CanDoWithout lets the player go on without it up to index 47, as 47 + 2 is below 50. So it has
// indexes 41 to 47 to arrive before anyone waits for it.
constexpr Place kPlaces[] = {{50, "ice"},     {150, "beach"},  {300, "jungle"}, {450, "theater"},
                             {700, "desert"}, {1000, "space"}, {2250, "forest"}};

// GetRequiredFiles and CanDoWithout must both take the name from here, since a backdrop is
// recognised by its whole file name.
std::string BackdropOf(const Place& place) {
  return std::string("cdn-collection-parallax-") + place.name + "." + engine::Device::Instance().platform;
}

// Until the player gets to its place, and where there is no network: the game goes on without it.
bool CanDoWithout(const std::string& file) {
  // Builds each place's file name and compares it with the one asked about. A file that is no
  // backdrop is never dispensable, even offline.
  const auto* place = std::ranges::find(kPlaces, file, BackdropOf);
  if (place == std::end(kPlaces)) return false;
  const VuvavedSaveService* saveService = VuvavedSaveService::Instance();
  return !engine::Device::Instance().isOnline() ||
         (saveService && saveService->playerData.highestLevelCompletedIndex + 2 < place->beyondLevel);
}

}  // namespace

ENGINE_COMPONENT(EssentialCDNFilesManager);

void EssentialCDNFilesManager::CreateInstance(DownloadManager* downloadManager) {
  engine::GameObject& object =
      engine::Instantiate(engine::Load<engine::Template>("EssentialCDNFilesManager"));
  engine::KeepAcrossScenes(object);
  auto* manager = object.Get<EssentialCDNFilesManager>();
  SetInstance(manager);
  // Has to be set before Init, which subscribes to the download manager and asks it for files at
  // once.
  manager->downloadManager_ = downloadManager;
  manager->Init();
}

std::vector<std::string> EssentialCDNFilesManager::GetRequiredFiles() {
  const std::string platform = "." + engine::Device::Instance().platform;
  std::vector<std::string> files = {"NpcItemWumpleberryPrices.csv"};
  if (const VuvavedSaveService* saveService = VuvavedSaveService::Instance()) {
    for (const Place& place : kPlaces)
      if (saveService->playerData.highestLevelCompletedIndex > place.beyondLevel - kLevelsAhead)
        files.push_back(BackdropOf(place));
  }
  for (const char* bundle :
       {"cdn-collection-object-prefab-models", "cdn-decoration-thumbnails", "cdn-minimaps"})
    files.push_back(bundle + platform);
  return files;
}

// --- asking ---

void EssentialCDNFilesManager::Init() {
  m_filesToBeDownloaded.clear();
  arrived_.clear();
  // Init runs again with each Reset, so the handler may already be there.
  downloadManager_->DownloadResultEvent.AddIfNew(this, &EssentialCDNFilesManager::HandleDownloadResult);
  RequestRequiredFiles();
}

void EssentialCDNFilesManager::Reset() {
  if (Instance()) Instance()->Init();
}

void EssentialCDNFilesManager::RequestDownloadOutdatedFilesIfAny() {
  if (Instance() && Instance()->downloadManager_->isInitialized()) Instance()->RequestRequiredFiles();
}

void EssentialCDNFilesManager::RequestRequiredFiles() {
  for (const std::string& name : GetRequiredFiles()) {
    // A name stays in the set after its file has come, so that it counts as arrived. It leaves the
    // set, and with it both sides of the ratio, when a later look finds the file up to date.
    if (downloadManager_->IsDownloadedAndUpToDate(name)) {
      m_filesToBeDownloaded.erase(name);
    } else {
      m_filesToBeDownloaded.insert(name);
      downloadManager_->Download(name, DEFAULT_DOWNLOAD_PRIORITY);
    }
  }
}

// Asking for a file that waits, or is on its way, changes nothing.
void EssentialCDNFilesManager::RetryFailedFiles() {
  EssentialCDNFilesManager* self = Instance();
  if (!self) return;
  // Goes over a copy, so that the loop survives a change to the set during Download.
  for (const std::string& name : std::set(self->m_filesToBeDownloaded))
    if (!self->HasArrived(name)) self->downloadManager_->Download(name, DEFAULT_DOWNLOAD_PRIORITY);
}

// --- counting ---

void EssentialCDNFilesManager::HandleDownloadResult(const std::string& fileName, bool isSuccessful) {
  // Results for other files land here too, but do no harm, since CountArrived only looks up names
  // that are in m_filesToBeDownloaded. A failure leaves the name missing until it is asked for
  // again.
  if (isSuccessful) arrived_.insert(fileName);
}

// Where no newer copy can be had, any will do.
bool EssentialCDNFilesManager::HasArrived(const std::string& name) const {
  return arrived_.contains(name) || CanDoWithout(name) ||
         (downloadManager_->IsDownloaded(name) &&
          (!downloadManager_->isInitialized() || downloadManager_->IsDiskFull()));
}

int EssentialCDNFilesManager::CountArrived() const {
  return static_cast<int>(std::count_if(m_filesToBeDownloaded.begin(), m_filesToBeDownloaded.end(),
                                        [this](const std::string& name) { return HasArrived(name); }));
}

// With nothing to download this is true, as 0 equals 0.
bool EssentialCDNFilesManager::AreAllFilesDownloaded() {
  return Instance() && Instance()->CountArrived() == std::ssize(Instance()->m_filesToBeDownloaded);
}

bool EssentialCDNFilesManager::IsRoomWanted() {
  return Instance() && Instance()->downloadManager_->IsDiskFull() && !AreAllFilesDownloaded();
}

// With 4 files pending and 1 arrived, this gives 0.25 for no file ahead and 0.5 for one. When all
// 4 are there, one ahead would make 5/4, hence the cap at 1. An empty set counts as complete and
// avoids dividing by zero.
float EssentialCDNFilesManager::Ratio(int filesAhead) {
  if (!Instance()) return 0;
  const auto pending = static_cast<float>(Instance()->m_filesToBeDownloaded.size());
  return pending == 0 ? 1
                      : std::min(1.0f, static_cast<float>(Instance()->CountArrived() + filesAhead) / pending);
}

}  // namespace game
