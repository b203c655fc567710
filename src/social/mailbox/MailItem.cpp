/*
 * Shows one mailbox row and reports its click as accepting a life or sending one, depending on the
 * message type. The ids and the type must be set before SetFriendName, which words the row by
 * type. OnUpdate keeps setting the button's state, so rows with a life go dead when lives are full
 * and come back when there is room.
 */
#include "social/mailbox/MailItem.h"

#include "engine/canvas/Button.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "social/friends/FriendPicture.h"
#include "social/mailbox/Mailbox.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(MailItem);

void MailItem::Fields(engine::Fields& f) {
  f("m_messageText", m_messageText);
  f("m_profileImage", m_profileImage);
  f("m_buttonText", m_buttonText);
  f("m_button", m_button);
  f("m_badgeObject", m_badgeObject);
}

void MailItem::OnEnable() {
  m_button->Clicked.Add(this, &MailItem::OnButtonClicked);
}

void MailItem::OnDisable() {
  // The button may already be destroyed when the row is disabled, for example when both go
  // together.
  if (m_button) m_button->Clicked.Remove(this, &MailItem::OnButtonClicked);
}

void MailItem::OnButtonClicked() {
  (mailMessageType == Inbox::MessageType::heart ? AcceptClickEvent : SendClickEvent)(*this);
}

void MailItem::SetFriendName(std::string name) {
  m_friendName = std::move(name);
  UpdateMessage();
}

void MailItem::SetIsRead(bool isRead) {
  SetShown(m_badgeObject, !isRead);
}

void MailItem::SetInteractable(bool interactable) {
  // Kept apart from the room for lives, so that OnUpdate can't re-enable a row that its owner has
  // switched off during a claim.
  isInteractable_ = interactable;
  OnUpdate();
}

void MailItem::OnUpdate() {
  const bool isGift = mailMessageType == Inbox::MessageType::heart;
  m_button->SetInteractable(isInteractable_ && (!isGift || Mailbox::HasRoomForALife()));
}

void MailItem::UpdateMessage() {
  const bool isGift = mailMessageType == Inbox::MessageType::heart;
  UpdateButtonText(Localization::GetText(isGift ? "Accept" : "Send"));
  m_messageText->SetText(m_friendName + (isGift ? Localization::GetText("GaveHeart_Text") + " " +
                                                      Localization::GetText("SendHeart_Text")
                                                : Localization::GetText("AskHeart_Text")));
}

void MailItem::UpdateButtonText(const std::string& text) {
  m_buttonText->SetText(text);
}

void MailItem::DisplayProfilePic(const std::string& fbUserId, std::shared_ptr<engine::Texture> fbProfilePic) {
  if (fbUserId.empty()) LogIt::Error(this, "null or empty fbUserId");
  if (!fbProfilePic) LogIt::Error(this, "null fbProfilePic");
  if (!m_profileImage) return LogIt::Error(this, "m_profileImage is unassigned");
  // Clears a picture set earlier, so that the row doesn't go on showing it. An empty id, by
  // contrast, is logged and the picture is still passed on.
  if (!fbProfilePic) return m_profileImage->SetOverrideSprite(nullptr);
  ShowFriendPicture(m_profileImage, friendUserId, fbUserId, std::move(fbProfilePic));
}

}  // namespace game
