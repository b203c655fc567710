/*
 * Describes a mailbox row whose owner fills in the public fields and listens to its two events.
 * Both events hand over the row itself, so one handler can serve many rows and read the ids from
 * it.
 */
#pragma once

#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"
#include "social/mailbox/Inbox.h"

namespace engine {
class Button;
class ImageView;
class Text;
class Texture;
}  // namespace engine

namespace game {

// One row of the mailbox: a life to take, or a friend who asks for one.
class MailItem : public engine::Component {
 public:
  engine::Event<MailItem&> AcceptClickEvent, SendClickEvent;

  void SetFriendName(std::string name);
  void SetIsRead(bool isRead);
  void SetInteractable(bool interactable);
  void UpdateMessage();
  void UpdateButtonText(const std::string& text);
  void DisplayProfilePic(const std::string& fbUserId, std::shared_ptr<engine::Texture> fbProfilePic);

  void Fields(engine::Fields& f) override;

  // The popup finds a row again by mailId after the list has been rebuilt.
  std::string mailId, friendUserId;
  // Changing it later alters the click and the button at once, but the texts wait for
  // UpdateMessage.
  Inbox::MessageType mailMessageType = Inbox::MessageType::heart;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

 private:
  void OnButtonClicked();

  engine::Ref<engine::Text> m_messageText, m_buttonText;
  engine::Ref<engine::ImageView> m_profileImage;
  engine::Ref<engine::Button> m_button;
  engine::Ref<engine::GameObject> m_badgeObject;
  std::string m_friendName;
  bool isInteractable_ = true;
};

}  // namespace game
