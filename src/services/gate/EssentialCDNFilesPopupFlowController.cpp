/*
 * Leads the player through two popups until the flow may end. StartFlow either ends at once or
 * opens the question; when that is closed, the loading bar follows if there is a connection. A
 * failure of the bar leads back to the question, while its closing ends the flow. EndFlow is the
 * one exit that runs the call-back.
 */
#include "services/gate/EssentialCDNFilesPopupFlowController.h"

#include "content/placeables/WumpleDatabase.h"
#include "engine/device/Device.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/gate/EssentialCDNFilesManager.h"
#include "services/gate/LoadingBarPopup.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

using Flow = EssentialCDNFilesPopupFlowController;

IPopupService& Popups() {
  return *NewPopupService::Instance();
}

// The game itself brings the art of the first three locations.
bool HasDownloadedArt(const std::string& npcId) {
  const WumpleDatabase* database = WumpleDatabase::Instance();
  if (!database || database->GetNpcType(npcId) != NpcType::DECORATION) return false;
  const std::string& location = database->TryGetDecorationData(npcId)->npcUnlockLocation;
  return location != "villageLocation" && location != "gymLocation" && location != "workshopLocation";
}

}  // namespace

bool Flow::AreDecorationAssetBundlesRequired() {
  const VuvavedPlayerData& record = VuvavedSaveService::Instance()->playerData;
  // The constant is 27, so from index 25 on the art is required, whatever the player has placed.
  // Below that, a single placed decoration with downloaded art is enough.
  if (record.highestLevelCompletedIndex >= EssentialCDNFilesManager::MIN_LEVEL_TO_FORCE_DOWNLOAD - 2)
    return true;
  for (const auto& placed : record.placematPositions.All())
    if (HasDownloadedArt(placed.npcId)) return true;
  return false;
}

bool Flow::MustWait() {
  EssentialCDNFilesManager::RequestDownloadOutdatedFilesIfAny();
  return AreDecorationAssetBundlesRequired() && !EssentialCDNFilesManager::AreAllFilesDownloaded();
}

void Flow::StartFlow(std::function<void()> finishCallback) {
  FinishEvent = std::move(finishCallback);
  isActive_ = true;
  EssentialCDNFilesManager::RequestDownloadOutdatedFilesIfAny();
  if (AreDecorationAssetBundlesRequired() || !EssentialCDNFilesManager::AreAllFilesDownloaded())
    return OpenQuestion();
  EndFlow();
}

void Flow::EndFlow() {
  isActive_ = false;
  // The member is emptied before the call, so that a call-back which starts the flow again doesn't
  // lose its new one, and a second EndFlow calls nothing.
  if (const auto finish = std::exchange(FinishEvent, nullptr)) finish();
}

// --- asking for a connection, or for room ---

void Flow::OpenQuestion() {
  question_ = Popups().GetPopup<ClosePopup>(
      EssentialCDNFilesManager::IsRoomWanted() ? "SavingFailedPopup" : "ConnectToInternetPopup");
  question_->CloseEvent.AddIfNew(this, &Flow::OnQuestionClosed);
  Popups().OpenAndCloseOthers(question_.Get());
}

void Flow::OnQuestionClosed() {
  // Comes off first, so that closing the question below can't lead back in here.
  question_->CloseEvent.Remove(this, &Flow::OnQuestionClosed);
  const bool isOnline = engine::Device::Instance().isOnline();
  // The bar takes the popup's place, and closes it so.
  if (isOnline) return OpenLoadingBar();
  Popups().ClosePopup(question_.Get());
  // The bar has the only way out.
  if (isDismissableBeforeFinishing) return EndFlow();
  engine::StartRoutine(OpenQuestionWhenCalm());
}

engine::Routine Flow::OpenQuestionWhenCalm() {
  // The popup that was just closed may still be moving out, and another may have come up
  // meanwhile.
  co_await engine::Until([] { return !Popups().IsTransitioning() && !Popups().ActivePopup(); });
  // EndFlow may have been called during the wait.
  if (isActive_) OpenQuestion();
}

// --- the bar ---

void Flow::OpenLoadingBar() {
  loadingBar_ = Popups().GetPopup<LoadingBarPopup>("LoadingBarPopup");
  loadingBar_->CloseEvent.AddIfNew(this, &Flow::OnLoadingBarClosed);
  loadingBar_->InternetFailure.AddIfNew(this, &Flow::OnInternetFailure);
  // Must be set before the popup opens, because the bar reads it in OnIntroStart to show or hide
  // its dismiss button.
  loadingBar_->isDismissableBeforeFinishing = isDismissableBeforeFinishing;
  Popups().OpenAndCloseOthers(loadingBar_.Get());
}

void Flow::CloseLoadingBar() {
  // Both handlers go before the popup is closed. Otherwise a close after a failure could reach
  // OnLoadingBarClosed and end the flow as if the files were there.
  loadingBar_->CloseEvent.Remove(this, &Flow::OnLoadingBarClosed);
  loadingBar_->InternetFailure.Remove(this, &Flow::OnInternetFailure);
  Popups().ClosePopup(loadingBar_.Get());
}

void Flow::OnLoadingBarClosed() {
  CloseLoadingBar();
  EndFlow();
}

void Flow::OnInternetFailure() {
  CloseLoadingBar();
  engine::StartRoutine(OpenQuestionWhenCalm());
}

}  // namespace game
