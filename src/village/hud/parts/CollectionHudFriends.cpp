/*
 * Leads the player from the ranking to a friend's card and on to that friend's village, and also
 * runs the login and the profile editor. The ranking and the card are listened to only while they
 * are open: handlers go on before opening and come off before hiding. A visit changes the scene,
 * so the card is stored in the preferences for the next scene to pick up. A successful login loads
 * the current scene again.
 */
#include "village/hud/parts/CollectionHudFriends.h"

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "account/cloud/VuvavedDynamoDB.h"
#include "account/players/PfUserDataClass.h"
#include "content/records/QuestEventBus.h"
#include "engine/objects/Methods.h"
#include "foundation/logging/LogIt.h"
#include "foundation/objects/Listen.h"
#include "services/analytics/Analytics.h"
#include "services/gate/EssentialCDNFilesManager.h"
#include "services/messages/TransactionalManager.h"
#include "social/friends/VuvavedLeaderboardPopup.h"
#include "social/friends/VuvavedLeaderboardUserInfoPopup.h"
#include "social/profile/EditProfilePopup.h"
#include "ui/popups/HudPopups.h"

namespace game {

ENGINE_COMPONENT(CollectionHudFriends);

namespace {

// From this level on a village has things in it whose art is downloaded.
constexpr int kLevelOfDownloadedVillages = 99;

}  // namespace

void CollectionHudFriends::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("collectionFriendsSceneName", collectionFriendsSceneName);
}

void CollectionHudFriends::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("OpenLeaderboardPopup", &Self::OpenLeaderboardPopup);
}

void CollectionHudFriends::OnStart() {
  // A card is stored for the scene of the friend's village. One that is still there when this part
  // starts is dropped, so it cannot be taken for a new visit.
  if (LeaderboardUserInfoData::PrefSetForSceneChange()) LeaderboardUserInfoData::ClearPrefForSceneChange();
}

// --- connecting ---

void CollectionHudFriends::ConnectFromActivePopup() {
  // Remembered for the whole login, since another popup may be the active one by the time it ends.
  // It may also be null, which is why each later use checks it.
  connectingPopup_ = NewPopupService::Instance()->ActivePopup();
  if (connectingPopup_) connectingPopup_->SetInteractable(false);
  // Attached before the flow starts, so that a flow that ends at once is heard too.
  Listen(true, m_facebookLoginFlowController.FinishEvent, this, &Self::OnConnectFinished);
  m_facebookLoginFlowController.StartFlow();
}

void CollectionHudFriends::OnConnectFinished(const FacebookLoginFlowController& flow) {
  // Done before the result is looked at, so that a failed login also gives the popup back to the
  // player.
  if (connectingPopup_) connectingPopup_->SetInteractable(true);
  if (!flow.isFacebookLoginSuccessful) return;
  if (connectingPopup_) HidePopup(connectingPopup_.Get());
  if (TransactionalManager* pushes = TransactionalManager::Instance())
    pushes->SendNotifications(TransactionalManager::NotificationType::NewFriendPlaying);
  // The account may have brought another village.
  shooter::LoadingScreen::LoadLevel(engine::World::Instance().ActiveSceneName());
}

// --- friends ---

void CollectionHudFriends::OpenLeaderboardPopup() {
  auto* popup = GetPopup<VuvavedLeaderboardPopup>("LeaderboardPopup");
  if (!popup) return;
  popup->Init(VuvavedDynamoDB::Instance());
  // Undone in CloseLeaderboardPopup. Hiding the popup by another way would leave these handlers
  // attached.
  ListenTo(*popup, true);
  OpenPopup(popup);
}

void CollectionHudFriends::ListenTo(VuvavedLeaderboardPopup& popup, bool on) {
  Listen(on, popup.FacebookButtonClicked, this, &Self::ConnectFromActivePopup);
  Listen(on, popup.CloseEvent, this, &Self::CloseLeaderboardPopup);
  Listen(on, popup.OpenSecondLeaderBoardPopupEvent, this, &Self::HandleOpenLeaderBoardInfoPopupEvent);
}

void CollectionHudFriends::CloseLeaderboardPopup() {
  auto* popup = GetPopup<VuvavedLeaderboardPopup>("LeaderboardPopup");
  ListenTo(*popup, false);
  HidePopup(popup);
}

void CollectionHudFriends::HandleOpenLeaderBoardInfoPopupEvent(LeaderboardUserInfoData card) {
  // The ranking goes before the card comes, so the two are not up together. The card was passed by
  // value and so outlives the popup it came from.
  CloseLeaderboardPopup();
  OpenLeaderboardUserInfoPopup(std::move(card));
}

void CollectionHudFriends::OpenLeaderboardUserInfoPopup(LeaderboardUserInfoData card) {
  auto* popup = GetPopup<VuvavedLeaderboardUserInfoPopup>("LeaderboardUserInfoPopup");
  if (!popup) return;
  popup->Init(card);
  ListenTo(*popup, true);
  OpenPopup(popup);
}

void CollectionHudFriends::ListenTo(VuvavedLeaderboardUserInfoPopup& popup, bool on) {
  Listen(on, popup.CloseEvent, this, &Self::OnLeaderboardUserInfoClosed);
  Listen(on, popup.OpenCollectionFriendsEvent, this, &Self::HandleOpenFriendsCollectionScreen);
}

void CollectionHudFriends::CloseLeaderboardUserInfoPopup() {
  auto* popup = GetPopup<VuvavedLeaderboardUserInfoPopup>("LeaderboardUserInfoPopup");
  ListenTo(*popup, false);
  HidePopup(popup);
}

// Closing the card leads back to the ranking. A visit calls CloseLeaderboardUserInfoPopup itself,
// so the ranking does not come up on the way to the friend's village.
void CollectionHudFriends::OnLeaderboardUserInfoClosed() {
  CloseLeaderboardUserInfoPopup();
  OpenLeaderboardPopup();
}

void CollectionHudFriends::HandleOpenFriendsCollectionScreen(LeaderboardUserInfoData card) {
  CloseLeaderboardUserInfoPopup();
  // A friend at level 98 can be visited at any time, one at level 99 only when all files are
  // there. Otherwise the download flow starts and this returns, with no visit counted and no card
  // stored.
  if (card.Level >= kLevelOfDownloadedVillages && !EssentialCDNFilesManager::AreAllFilesDownloaded()) {
    gate_.isDismissableBeforeFinishing = true;
    return gate_.StartFlow({});
  }
  QuestEventBus::Publish(QuestType::visitFriend, 1);
  // Has to come before the load, because the card reaches the other scene only through the
  // preferences.
  LeaderboardUserInfoData::SaveDataToPref(card);
  Analytics::BeginTrackLoadTime(LoadTimeTrackType::COLLECTION_FRIEND);
  shooter::LoadingScreen::LoadLevel(collectionFriendsSceneName);
}

// --- the profile ---

void CollectionHudFriends::OpenSocialPopup() {
  auto* popup = GetPopup<EditProfilePopup>("EditProfilePopup");
  if (!popup) return;
  // The editor is opened first and filled afterwards, the other way round from the ranking and the
  // card.
  NewPopupService::Instance()->OpenPopupOnly(popup);
  popup->Setup({.playerName = *PfUserDataClass::PlayerName,
                .fromTitleScreen = true,
                .OnYesAction = [] { LogIt::Log("Yes"); },
                .OnNoAction = [] { LogIt::Log("No"); }});
  Analytics::Basic_Event("collection_editProfileFTUESeen");
}

}  // namespace game
