// The village's ways to mail, friends and settings.

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "content/gate/EssentialCDNFilesManager.h"
#include "content/records/QuestEventBus.h"
#include "engine/base/PerRun.h"
#include "foundation/logging/LogIt.h"
#include "foundation/objects/Listen.h"
#include "playerdata/cloud/VuvavedDynamoDB.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "services/messages/TransactionalManager.h"
#include "social/friends/VuvavedLeaderboardPopup.h"
#include "social/friends/VuvavedLeaderboardUserInfoPopup.h"
#include "social/mailbox/Inbox.h"
#include "social/mailbox/MailboxPopup.h"
#include "social/players/PfUserDataClass.h"
#include "social/profile/EditProfilePopup.h"
#include "ui/menus/SettingsMenu.h"
#include "ui/menus/VuvavedSettingsPopup.h"
#include "ui/popups/HudPopups.h"
#include "ui/popups/NetworkServiceErrorHandler.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/CollectionHudManager.h"

namespace game {

namespace {

// From this level on a village has things in it whose art is downloaded.
constexpr int kLevelOfDownloadedVillages = 99;

// Kept at file scope and not in a hud, so that the badge, the mailbox popup and whoever calls
// SharedInbox work on the same messages.
engine::PerRun<Inbox> s_inbox;

}  // namespace

// --- connecting ---

void CollectionHudManager::ConnectFromActivePopup() {
  // The popup is remembered because the login ends later, when another popup may be the active
  // one. There may be none at all, so each use checks it.
  connectingPopup_ = NewPopupService::Instance()->ActivePopup();
  // Blocked while the login runs, so that a second tap cannot start it again. OnConnectFinished
  // lifts the block on success and on failure alike.
  if (connectingPopup_) connectingPopup_->SetInteractable(false);
  // Connected before the flow starts, so that a login which ends at once is still heard.
  Listen(true, m_facebookLoginFlowController.FinishEvent, this, &Self::OnConnectFinished);
  m_facebookLoginFlowController.StartFlow();
}

void CollectionHudManager::OnConnectFinished(const FacebookLoginFlowController& flow) {
  if (connectingPopup_) connectingPopup_->SetInteractable(true);
  // After a failed login the popup stays open and usable, and the village is not reloaded.
  if (!flow.isFacebookLoginSuccessful) return;
  if (connectingPopup_) SetPopupOpen(false, connectingPopup_.Get());
  // The account may have brought another village.
  shooter::LoadingScreen::LoadLevel(engine::World::Instance().ActiveSceneName());
}

void CollectionHudManager::HandleLoginSuccess() {
  if (TransactionalManager* pushes = TransactionalManager::Instance())
    pushes->SendNotifications(TransactionalManager::NotificationType::NewFriendPlaying);
}

// --- mail ---

Inbox& CollectionHudManager::SharedInbox() {
  return *s_inbox;
}

// The badge is set twice: at once from the messages already held, and again when the fetch has
// answered.
void CollectionHudManager::InitializeInbox() {
  UpdateMailboxBadge();
  // The answer may come when this hud is gone, hence the weak reference. The number of lives is
  // written in either case, because it does not belong to the hud.
  s_inbox->FetchMessages([self = engine::Ref(this)] {
    *MailboxPopup::HeartsInMailbox = s_inbox->CountListedLives();
    if (self) self->UpdateMailboxBadge();
  });
}

// The number is the count of unread messages at this moment, so this has to be called again after
// any change to them. At zero the badge is hidden.
void CollectionHudManager::UpdateMailboxBadge() {
  const std::size_t unread = s_inbox->GetUnreadMessages().size();
  SetShown(m_mailboxBadgeObject, unread > 0);
  SetLabel(m_mailboxBadgeText, std::to_string(unread));
}

void CollectionHudManager::OpenMailboxPopup() {
  auto* popup = GetPopup<MailboxPopup>("MailboxPopup");
  if (!popup) return;
  // The popup is filled before ShowMailboxPopup connects its events and opens it.
  popup->Init(*s_inbox, VuvavedSaveService::Record()->earnedFacebookIncent);
  ShowMailboxPopup(true);
  Analytics::Basic_Event("collection_inboxOpened");
}

// Opening and closing share this list, so that each event connected with true is disconnected with
// false. A new event belongs here and not in OpenMailboxPopup. The popup is used without a check:
// callers must know that it exists.
void CollectionHudManager::ShowMailboxPopup(bool on) {
  auto* popup = GetPopup<MailboxPopup>("MailboxPopup");
  Listen(on, popup->CloseEvent, this, &Self::CloseMailboxPopup);
  Listen(on, popup->SendLivesClicked, this, &Self::OnMailboxPopupSendLivesClicked);
  Listen(on, popup->FacebookClickEvent, this, &Self::ConnectFromActivePopup);
  Listen(on, popup->MailItemAcceptClickEvent, this, &Self::OnMailboxItemAcceptClicked);
  SetPopupOpen(on, popup);
}

void CollectionHudManager::CloseMailboxPopup() {
  ShowMailboxPopup(false);
  // Closing marks the whole inbox as read, not only the rows that were tapped. The badge is
  // counted after this, or it would still show the old number.
  for (const Inbox::InboxMessage& message : s_inbox->GetMessages()) s_inbox->MarkMessageAsRead(message.id);
  UpdateMailboxBadge();
  Analytics::Basic_Event("collection_inboxClosed");
}

// The mailbox is closed first, so its events are disconnected and its messages marked before the
// next popup opens.
void CollectionHudManager::OnMailboxPopupSendLivesClicked() {
  CloseMailboxPopup();
  OpenSendLivesPopup();
}

void CollectionHudManager::OnMailboxItemAcceptClicked(MailItem& item) {
  // With full hearts the message is left unclaimed, so the life can be taken later.
  if (m_heartService->HeartsRemaining() >= m_heartService->MaxHearts()) return;
  // Blocked until the answer comes, or a second tap would claim the same message twice.
  item.SetInteractable(false);
  // The mailbox may be closed or the village left before the answer comes, so both the hud and the
  // row are held weakly and checked before use.
  s_inbox->ClaimLife(item.mailId, [self = engine::Ref(this), row = engine::Ref(&item)](Inbox::Claim claim) {
    if (!self || !row) return;
    row->SetInteractable(true);
    // Without an answer the row stays and can be tapped again. With one, OnLifeClaimed decides
    // whether the row goes.
    if (claim == Inbox::Claim::Unanswered) return NetworkServiceErrorHandler::CallGenericNoInternetEvent();
    self->OnLifeClaimed(*row, claim == Inbox::Claim::Granted);
  });
}

// A granted life is added and its row removed; a refused one only loses its row. Hearts are
// counted again here because time has passed since the tap: with a maximum of 5, a player who had
// 4 then may have 5 now.
void CollectionHudManager::OnLifeClaimed(MailItem& item, bool isGranted) {
  // The last one may have grown meanwhile; then this one waits on.
  if (isGranted && m_heartService->HeartsRemaining() >= m_heartService->MaxHearts()) return;
  if (isGranted) AddLifeFrom(item);
  // Set from the inbox when it was fetched, this count has to fall with every row that goes.
  --*MailboxPopup::HeartsInMailbox;
  GetPopup<MailboxPopup>("MailboxPopup")->RemoveMailItem(item);
}

void CollectionHudManager::AddLifeFrom(const MailItem& item) {
  m_heartService->AddHeart();
  // The stored time is the end of a day's span, not the moment of receipt: a life taken on Monday
  // at 10:00 UTC gives Tuesday at 10:00. There is one entry for each friend, so a newer life
  // overwrites the older time.
  VuvavedSaveService::Record()->recentHeartsRecieved[item.friendUserId] =
      engine::DateTime::UtcNow() + engine::TimeSpan::FromDays(1);
  // Before the record is saved, so that the disk never has the life and the message.
  s_inbox->DeleteMessage(item.mailId);
  VuvavedSaveService::Instance()->Save(false);
  Analytics::Lives_Event(LifeEffector::RECEIVED, -1);
}

// --- friends ---

void CollectionHudManager::OpenLeaderboardPopup() {
  auto* popup = GetPopup<VuvavedLeaderboardPopup>("LeaderboardPopup");
  if (!popup) return;
  popup->Init(VuvavedDynamoDB::Instance());
  ShowLeaderboardPopup(true);
}

// Connects or disconnects the whole set, as ShowMailboxPopup does, and likewise needs the popup to
// exist.
void CollectionHudManager::ShowLeaderboardPopup(bool on) {
  auto* popup = GetPopup<VuvavedLeaderboardPopup>("LeaderboardPopup");
  Listen(on, popup->FacebookButtonClicked, this, &Self::ConnectFromActivePopup);
  Listen(on, popup->CloseEvent, this, &Self::CloseLeaderboardPopup);
  Listen(on, popup->OpenSecondLeaderBoardPopupEvent, this, &Self::HandleOpenLeaderBoardInfoPopupEvent);
  SetPopupOpen(on, popup);
}

// The card is taken by value, so it stays valid while the leaderboard it came from is closed. It
// is then handed on to the second popup.
void CollectionHudManager::HandleOpenLeaderBoardInfoPopupEvent(LeaderboardUserInfoData card) {
  CloseLeaderboardPopup();
  OpenLeaderboardUserInfoPopup(std::move(card));
}

void CollectionHudManager::OpenLeaderboardUserInfoPopup(LeaderboardUserInfoData card) {
  auto* popup = GetPopup<VuvavedLeaderboardUserInfoPopup>("LeaderboardUserInfoPopup");
  if (!popup) return;
  popup->Init(card);
  ShowLeaderboardUserInfoPopup(true);
}

void CollectionHudManager::ShowLeaderboardUserInfoPopup(bool on) {
  auto* popup = GetPopup<VuvavedLeaderboardUserInfoPopup>("LeaderboardUserInfoPopup");
  Listen(on, popup->CloseEvent, this, &Self::OnLeaderboardUserInfoClosed);
  Listen(on, popup->OpenCollectionFriendsEvent, this, &Self::HandleOpenFriendsCollectionScreen);
  SetPopupOpen(on, popup);
}

void CollectionHudManager::OnLeaderboardUserInfoClosed() {
  ShowLeaderboardUserInfoPopup(false);
  // Closing the card leads back to the leaderboard, which is filled anew on the way.
  OpenLeaderboardPopup();
}

void CollectionHudManager::HandleOpenFriendsCollectionScreen(LeaderboardUserInfoData card) {
  ShowLeaderboardUserInfoPopup(false);
  // A friend at level 98 can be visited whatever has been downloaded. From 99 on, missing files
  // lead to the gate, and this path returns before the visit is counted for quests or a scene is
  // loaded.
  if (card.Level >= kLevelOfDownloadedVillages && !EssentialCDNFilesManager::AreAllFilesDownloaded()) {
    gate_.isDismissableBeforeFinishing = true;
    return gate_.StartFlow({});
  }
  QuestEventBus::Publish(QuestType::visitFriend, 1);
  // Stored before the load begins, since the card itself is only a local value of the scene that
  // is being left.
  LeaderboardUserInfoData::SaveDataToPref(card);
  Analytics::BeginTrackLoadTime(LoadTimeTrackType::COLLECTION_FRIEND);
  shooter::LoadingScreen::LoadLevel(collectionFriendsSceneName);
}

// --- settings ---

void CollectionHudManager::OpenSettingsPopup() {
  // The menu is an optional part of the scene; without it the request does nothing.
  if (m_settingsMenu) m_settingsMenu->OpenSettings();
}

void CollectionHudManager::OpenAboutPopup() {
  if (m_settingsMenu) m_settingsMenu->OpenAbout();
}

VuvavedSettingsPopup* CollectionHudManager::GetSettingsPopup() const {
  return GetPopup<VuvavedSettingsPopup>("SettingsPopup");
}

void CollectionHudManager::OpenSocialPopup() {
  auto* popup = GetPopup<EditProfilePopup>("EditProfilePopup");
  if (!popup) return;
  // Here the popup is opened first and set up afterwards, while the mailbox and the leaderboard
  // are filled before they open.
  NewPopupService::Instance()->OpenPopupOnly(popup);
  popup->Setup({.playerName = *PfUserDataClass::PlayerName,
                .fromTitleScreen = true,
                .OnYesAction = [] { LogIt::Log("Yes"); },
                .OnNoAction = [] { LogIt::Log("No"); }});
  Analytics::Basic_Event("collection_editProfileFTUESeen");
}

}  // namespace game
