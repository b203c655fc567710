/*
 * Lets the player choose friends from the ranking and sends a life to the chosen ones. On opening,
 * ListFriends makes a row for each ranked friend; a row's toggle reports through ToggleEvent, and
 * HandleToggleEvent keeps the list of chosen ids, the select-all toggle and the send button in
 * step. The openings_ counter ties a slow reading to the opening that began it, so that it can't
 * fill a popup closed or reopened since.
 */
#include "social/mailbox/SendLivesPopup.h"

#include <algorithm>

#include "engine/canvas/Button.h"
#include "engine/canvas/Toggle.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "services/messages/TransactionalManager.h"
#include "social/friends/FriendPicture.h"
#include "social/friends/FriendPortraits.h"
#include "social/friends/FriendRanking.h"
#include "social/mailbox/FabInbox.h"
#include "social/rows/ShownName.h"
#include "ui/audio/AudioManager.h"
#include "ui/popups/NetworkServiceErrorHandler.h"
#include "ui/screens/AnswerOf.h"
#include "ui/screens/Silence.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(SendLivesItem);
ENGINE_COMPONENT(SendLivesPopup);

void SendLivesItem::Fields(engine::Fields& f) {
  f("m_playerName", m_playerName);
  f("m_playerProfilePic", m_playerProfilePic);
  f("m_toggleItem", m_toggleItem);
}

void SendLivesItem::OnCreate() {
  m_toggleItem->ValueChanged.Add(this, &SendLivesItem::HandleToggleClicked);
}

void SendLivesItem::UpdatePlayerInfo(std::string id, const std::string& name) {
  // Set before anything else, because the toggle's event and the portrait both use this id.
  m_facebookId = std::move(id);
  FriendPortraits::Show(Object(), m_facebookId);
  m_playerName->SetText(name);
}

void SendLivesItem::ActivateItem() {
  // Goes through the toggle, so that its change reaches the popup by the same path as a tap.
  m_toggleItem->SetOn(true);
}

void SendLivesItem::DisableItem() {
  m_toggleItem->SetOn(false);
}

void SendLivesItem::HandleGetPictureCallback(const std::string& id,
                                             std::shared_ptr<engine::Texture> picture) {
  ShowFriendPicture(m_playerProfilePic, m_facebookId, id, std::move(picture));
}

void SendLivesPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_sendLivesParent", m_sendLivesParent);
  f("m_sendLivesItemPrefab", m_sendLivesItemPrefab);
  f("m_sendLivesGrid", m_sendLivesGrid);
  f("m_noFriendsParent", m_noFriendsParent);
  f("failureNote", failureNote_);
  f("m_selectAllToggle", m_selectAllToggle);
  f("m_sendLivesButton", m_sendLivesButton);
  f("m_sendLivesGraphic_enabled", m_sendLivesGraphic_enabled);
  f("m_sendLivesGraphic_disabled", m_sendLivesGraphic_disabled);
  f("m_sendSfx", m_sendSfx);
}

void SendLivesPopup::Methods(engine::Methods& m) {
  ClosePopup::Methods(m);
  m("HandleSendLivesButtonClick", &SendLivesPopup::HandleSendLivesButtonClick);
}

void SendLivesPopup::OnCreate() {
  ClosePopup::OnCreate();
  m_selectAllToggle->ValueChanged.Add(this, &SendLivesPopup::HandleSelectAllToggleEvent);
}

void SendLivesPopup::OnIntroStart() {
  ClosePopup::OnIntroStart();
  // Cleared before the toggle is switched off: with no ids and no rows left, the handler has
  // nothing to change.
  m_sendHeartsToFriendsList.clear();
  m_selectAllToggle->SetOn(false);
  ShowList(!createdItems.empty());
  ToggleSendButtonState();
  // ListFriends raises openings_ itself, so this is the number it will take: from 0, both get 1.
  // It is worked out beforehand because the order in which the two arguments below are evaluated
  // isn't fixed.
  const int opening = openings_ + 1;
  engine::StartRoutine(TellOfSilence(ListFriends(), [self = engine::Ref(this), opening] {
    if (self && self->openings_ == opening && self->createdItems.empty()) self->ShowWhyEmpty(false);
  }));
}

engine::Task<> SendLivesPopup::ListFriends() {
  // Closing raises the counter as well: a reading begun as 1 finds 2 after closing and 3 after
  // reopening, and gives up either way.
  const auto isOver = [self = engine::Ref(this), opening = ++openings_] {
    return !self || self->openings_ != opening;
  };
  // Begun before the ranking is awaited, and awaited before the rows are made, so that they are
  // built with the portraits already read.
  const engine::Task<> portraits = FriendPortraits::Read();
  const auto ranking = co_await FriendRanking::Read();
  co_await portraits;
  if (isOver()) co_return;
  for (const PlayerLeaderboardEntry& entry : ranking.value_or(std::vector<PlayerLeaderboardEntry>()))
    if (!entry.isPlayer) CreateSendLifeItem(entry.playerID, ShownName(entry.playerName));
  // A ranking with nobody but the player gives the no-friends part; one that couldn't be read has
  // no value and gives the failure note.
  if (createdItems.empty()) ShowWhyEmpty(ranking.has_value());
}

void SendLivesPopup::OnOutroEnd() {
  // Ends a reading that is still waiting, which would otherwise add rows to the closed popup.
  ++openings_;
  for (const engine::Ref<SendLivesItem>& item : std::exchange(createdItems, {}))
    if (item) engine::Destroy(&item->Object());
  ClosePopup::OnOutroEnd();
}

void SendLivesPopup::ShowList(bool hasFriends) {
  SetShown(m_noFriendsParent, false);
  SetShown(failureNote_, false);
  SetShown(m_sendLivesParent, hasFriends);
  m_selectAllToggle->SetInteractable(hasFriends);
}

void SendLivesPopup::ShowWhyEmpty(bool isRead) {
  SetShown(m_noFriendsParent, isRead);
  SetShown(failureNote_, !isRead);
}

void SendLivesPopup::CreateSendLifeItem(const std::string& id, const std::string& name) {
  // Also takes away a failure note that was shown while the answer was slow.
  ShowList(true);
  SendLivesItem& item =
      *engine::Instantiate(m_sendLivesItemPrefab, m_sendLivesGrid.Get()).Get<SendLivesItem>();
  item.ToggleEvent.Add(this, &SendLivesPopup::HandleToggleEvent);
  item.UpdatePlayerInfo(id, name);
  createdItems.push_back(&item);
}

void SendLivesPopup::HandleToggleEvent(bool selected, const std::string& id) {
  if (!selected) std::erase(m_sendHeartsToFriendsList, id);
  // An id enters once at most, which AreAllChosen relies on when it compares sizes.
  if (selected && std::ranges::count(m_sendHeartsToFriendsList, id) == 0)
    m_sendHeartsToFriendsList.push_back(id);
  // With 2 of 3 friends chosen this switches select-all off, and with the third on. The change
  // calls HandleSelectAllToggleEvent, which therefore has to tell it from a tap by the player.
  m_selectAllToggle->SetOn(AreAllChosen());
  ToggleSendButtonState();
}

bool SendLivesPopup::AreAllChosen() const {
  // Also true with no rows and no ids, as 0 equals 0.
  return m_sendHeartsToFriendsList.size() == createdItems.size();
}

void SendLivesPopup::HandleSelectAllToggleEvent(bool selected) {
  // It went off because a single friend did.
  if (!selected && !AreAllChosen()) return;
  for (const engine::Ref<SendLivesItem>& item : createdItems)
    selected ? item->ActivateItem() : item->DisableItem();
}

void SendLivesPopup::ToggleSendButtonState() {
  const bool canSend = !m_sendHeartsToFriendsList.empty();
  m_sendLivesButton->SetInteractable(canSend);
  SetShown(m_sendLivesGraphic_enabled, canSend);
  SetShown(m_sendLivesGraphic_disabled, !canSend);
}

// The back-end refuses one to who is no friend any more, which needs no word.
engine::Task<> SendLivesPopup::SendLives(std::vector<std::string> friendIds) {
  // The sendings are all collected before the first is awaited, so they needn't wait for one
  // another. Taking friendIds by value keeps the ids alive while this coroutine is suspended.
  std::vector<engine::Task<bool>> sendings;
  for (const std::string& id : friendIds)
    sendings.push_back(AnswerOf<bool>([&](auto done) {
      // Any answer counts as done, whatever it says; only the error callback gives false.
      FabExecuter::Get<FabInbox>().SendLife(
          id, [done](const auto&) { done(true); }, [done](const auto&) { done(false); });
    }));
  bool isAnswered = true;
  // The &= still awaits the remaining sendings after a failure. If 1 of 3 fails, or all 3 do, the
  // player gets one message.
  for (const engine::Task<bool>& sending : sendings) isAnswered &= co_await sending;
  if (!isAnswered) NetworkServiceErrorHandler::CallGenericNoInternetEvent();
}

void SendLivesPopup::HandleSendLivesButtonClick() {
  if (m_sendHeartsToFriendsList.empty()) return;
  AudioManager::Instance().PlaySoundEffect(m_sendSfx);
  SendLives(m_sendHeartsToFriendsList);
  TransactionalManager* pushes = TransactionalManager::Instance();
  // The lives are already on their way here; just the notifications are dropped.
  if (!pushes) return LogIt::Error(this, "null TransactionalManager");
  pushes->SendNotifications(TransactionalManager::NotificationType::HeartSent, m_sendHeartsToFriendsList);
}

}  // namespace game
