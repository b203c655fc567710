/*
 * Shows a friend's village from the record that the cloud returns. OnStart fills in the friend's
 * card from the preferences at once and asks for the record; HandleLoadPlayerCallback then shows
 * the failure notice, or completes the record's placements, hands it to the placemat and starts
 * Reveal. The landscape may have to be downloaded first: awaitedParallax_ is set for as long as
 * one is awaited, and Reveal keeps the loading indicator up until it is empty.
 */
#include "village/locations/CollectionFriendController.h"

#include <utility>

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "account/cloud/VuvavedDynamoDB.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"
#include "engine/device/Input.h"
#include "engine/render/LatePictures.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "services/analytics/Analytics.h"
#include "social/friends/FriendPicture.h"
#include "social/friends/FriendPortraits.h"
#include "village/locations/LocationBackground.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

ENGINE_COMPONENT(CollectionFriendController);

namespace {
constexpr const char* kReporter = "CollectionFriendController";
}

void CollectionFriendController::Fields(engine::Fields& f) {
  BaseCollectionController::Fields(f);
  f("m_backButton", m_backButton);
  f("wumpleDatabase", wumpleDatabase);
  f("m_userName", m_userName);
  f("m_userRank", m_userRank);
  f("m_userFBSprite", m_userFBSprite);
  f("m_userLevel", m_userLevel);
  f("m_placematViewModel", m_placematViewModel);
  f("m_backgroundRawImage", m_backgroundRawImage);
  f("m_loadingIndicator", m_loadingIndicator);
  f("m_failureNotice", m_failureNotice);
  f("m_parallaxParent", m_parallaxParent);
}

void CollectionFriendController::OnStart() {
  m_backButton->Clicked.Add(this, &CollectionFriendController::HandleBackButton);
  m_playerData = LeaderboardUserInfoData::LoadDataFromPref();
  m_userName->SetText(m_playerData.FbUserName);
  m_userRank->SetText(std::to_string(m_playerData.Rank));
  m_userLevel->SetText(std::to_string(m_playerData.Level));
  FriendPortraits::Show(Object(), m_playerData.FacebookId);
  StartRoutine(CacheSkeletonDataRoutine());

  VuvavedDynamoDB* cloud = VuvavedDynamoDB::Instance();
  // No cloud service counts as a failed load: the empty result has no player data, so the failure
  // notice appears.
  if (!cloud) return HandleLoadPlayerCallback({});
  auto onLoaded = [self = engine::Ref(this)](const LoadFromAzureResult& result) {
    // The answer may come after this scene is gone; the reference is then empty and the result is
    // dropped.
    if (self) self->HandleLoadPlayerCallback(result);
  };
  cloud->LoadPlayerById(onLoaded, m_playerData.FacebookId, true, false);
}

void CollectionFriendController::OnUpdate() {
  if (engine::Input::WasReleased(engine::Key::Escape)) HandleBackButton();
}

void CollectionFriendController::HandleLoadPlayerCallback(const LoadFromAzureResult& result) {
  // A result that claims success but brings no data is a failure too.
  const bool hasFailed = !result.isSuccessful || !result.playerData;
  // On success the indicator stays on, since the landscape and pictures may still be missing;
  // Reveal takes it away.
  m_loadingIndicator->SetActive(!hasFailed);
  m_failureNotice->SetActive(hasFailed);
  if (hasFailed) return LogIt::Error(this, "HandleLoadPlayerCallback did not succeed or has a null data");

  VuvavedPlayerData& data = *result.playerData;
  // An unknown location loads no landscape and leaves nothing to await, so Reveal isn't held up by
  // it.
  if (auto location =
          CollectionLocationDatabase::Instance().GetLocationData(data.CurrentCollectionLocationId))
    ChangeParallax(*location);
  if (data.placematPositions.All().empty()) {
    LogIt::Warn("Missing npc data. Probably an old player. Going to generate npc positions.");
    // Before the loop below, so that generated placements get their missing fields filled in like
    // stored ones.
    data.placematPositions.Edit() = GeneratePlacematPositions(&data);
  }
  for (NpcPlacematData& placement : data.placematPositions.Edit()) {
    if (placement.location.empty()) placement.location = kDefaultLocation;
    // A placement without an id of its own takes that of its character: npcId "a" gives
    // uniqueNpcId "a".
    if (placement.uniqueNpcId.empty()) placement.uniqueNpcId = placement.npcId;
  }
  m_placematViewModel->SetModel(std::make_shared<CachedPlacematModel>(result.playerData, false));
  StartRoutine(Reveal());
}

engine::Routine CollectionFriendController::Reveal() {
  // ChangeParallax ran before this routine was started, so a download that is needed is already
  // noted here.
  co_await engine::Until([this] { return !awaitedParallax_; });
  co_await engine::WaitForLatePictures();
  m_loadingIndicator->SetActive(false);
  // To the first place among its siblings, behind the village, where it still fills the view if
  // there is no landscape.
  m_backgroundRawImage->Object().SetSiblingIndex(0);
}

std::vector<NpcPlacematData> CollectionFriendController::GeneratePlacematPositions(
    const VuvavedPlayerData* data) {
  std::vector<NpcPlacematData> placements;
  // Null gives an empty list, and positions that exist are returned as they are; both are logged
  // as errors. Only a record without positions gets new ones.
  if (!data) return LogIt::Error(kReporter, "GetPlacematNpcPositions received null data."), placements;
  if (!data->placematPositions.All().empty()) {
    LogIt::Error(kReporter, "Did not generate positions because positions already existed.");
    return data->placematPositions.All();
  }
  for (const std::string& id : GetUnlockedNpcIds(data)) placements.emplace_back(id);
  return placements;
}

std::vector<std::string> CollectionFriendController::GetUnlockedNpcIds(const VuvavedPlayerData* data) {
  std::vector<std::string> ids;
  if (!data) return LogIt::Error(kReporter, "Cannot get default placemat npc positions of a null data"), ids;
  // The unlocked list may name a character twice: "a", "b", "a" gives two ids, and so two
  // placements.
  for (const std::string& id : data->unlockedNPCs) AddOnce(ids, id);
  return ids;
}

void CollectionFriendController::ChangeParallax(const CollectionLocationData& locationData) {
  CurrentParallaxPrefab = nullptr;
  LoadParallax(locationData.ParallaxConfigData);
}

void CollectionFriendController::LoadParallax(const LocationParallaxConfigData& parallaxConfigData) {
  // Forgets an earlier wait. Its download may still finish, but HandleDownloadResult then finds no
  // match and leaves the newer landscape alone.
  awaitedParallax_.reset();
  CurrentParallaxPrefab = LocationBackground::Load(parallaxConfigData);
  // Showing is put off only if the art didn't load and a download has begun. Otherwise Show is
  // called right away, even with an empty template.
  if (!CurrentParallaxPrefab && FetchParallax(parallaxConfigData)) return;
  LocationBackground::Show(CurrentParallaxPrefab, m_parallaxParent.Get());
}

// The art of a place comes when its player gets near it, and a friend may be far ahead.
bool CollectionFriendController::FetchParallax(const LocationParallaxConfigData& parallaxConfigData) {
  DownloadManager* downloads = DownloadManager::Instance();
  const std::string file = LocationBackground::DownloadNameOf(parallaxConfigData);
  // A file that is already up to date, but still gave no art, isn't fetched again: another
  // download would bring the same.
  if (!downloads || !downloads->IsInManifest(file) || downloads->IsDownloadedAndUpToDate(file)) return false;
  // Noted before the download is asked for, because a result that came during that call would
  // otherwise be ignored.
  awaitedParallax_ = parallaxConfigData;
  // Several fetches in one visit leave a single handler, so one result isn't handled twice.
  downloads->DownloadResultEvent.AddIfNew(this, &CollectionFriendController::HandleDownloadResult);
  downloads->Download(file, DownloadPriority::Blocker);
  return true;
}

void CollectionFriendController::HandleDownloadResult(const std::string& fileName, bool) {
  // Other downloads report through the same event, so only the awaited file's name counts.
  if (!awaitedParallax_ || fileName != LocationBackground::DownloadNameOf(*awaitedParallax_)) return;
  // Takes the configuration and ends the wait in one step. The success flag isn't looked at: after
  // a failed download the load is still tried, and Reveal goes on instead of waiting forever.
  CurrentParallaxPrefab = LocationBackground::Load(*std::exchange(awaitedParallax_, std::nullopt));
  LocationBackground::Show(CurrentParallaxPrefab, m_parallaxParent.Get());
}

void CollectionFriendController::HandlePictureCallback(const std::string& id,
                                                       std::shared_ptr<engine::Texture> image) {
  ShowFriendPicture(m_userFBSprite, m_playerData.FacebookId, id, std::move(image));
}

void CollectionFriendController::HandleBackButton() {
  // A second press, or Escape after the button, would otherwise ask for the scene again while it
  // is loading.
  if (shooter::LoadingScreen::IsLoading()) return;
  LeaderboardUserInfoData::SavePrefForSceneChange();
  shooter::LoadingScreen::LoadLevel("Collection");
  Analytics::BeginTrackLoadTime(LoadTimeTrackType::FRIEND_COLLECTION);
}

}  // namespace game
