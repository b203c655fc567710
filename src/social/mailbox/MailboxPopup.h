#pragma once

#include <memory>
#include <vector>

#include "engine/base/PerRun.h"
#include "engine/routines/Task.h"
#include "social/mailbox/MailItem.h"
#include "ui/popups/ClosePopup.h"

namespace engine {
class AudioClip;
}

namespace game {

// Lists the inbox. Who opened it takes the lives, and removes their rows.
class MailboxPopup : public ClosePopup {
 public:
  // The lives that the mailbox offers.
  static inline engine::PerRun<int> HeartsInMailbox;

  engine::Event<> SendLivesClicked, FacebookClickEvent;
  engine::Event<MailItem&> MailItemAcceptClickEvent, MailItemSendClickEvent;

  void Init(Inbox& inbox, bool earnedFacebookIncent);
  void DisplayMessages();
  void DisplayNoMessages();
  // The inbox has been read again.
  void Refresh();
  // Null for a message that isn't listed any more.
  MailItem* FindMailItem(const std::string& mailId) const;
  void RemoveMailItem(MailItem& item);

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnIntroStart() override;
  void OnIntroEnd() override;
  void OnOutroEnd() override;

 private:
  void ListenToButtons(bool on);
  // Or, without messages, why there are none.
  void ShowList(bool hasMessages);
  void AddMailItem(const Inbox::InboxMessage& message);
  engine::Task<> ShowPortraits();
  void DestroyMailItems();
  engine::Task<> AwaitReading();
  void OnItemAcceptClicked(MailItem& item);
  void OnItemSendClicked(MailItem& item) { MailItemSendClickEvent(item); }
  void OnSendClicked() { SendLivesClicked(); }
  void OnFacebookClicked() { FacebookClickEvent(); }

  engine::Ref<engine::Button> m_sendButton, m_facebookButton;
  engine::Ref<engine::GameObject> m_noMessagesParent, m_messagesParent, m_mailGrid, failureNote_;
  engine::Ref<engine::GameObject> m_connectedToFacebookParent, m_notConnectedToFacebookParent;
  engine::Ref<engine::GameObject> m_hasConnectedToFacebookBeforeParent,
      m_hasNotConnectedToFacebookBeforeParent;
  std::shared_ptr<engine::Template> m_mailItemPrefab;
  std::shared_ptr<engine::AudioClip> m_heartSFX;
  Inbox* m_inbox = nullptr;  // It lasts for the run.
  bool m_earnedFacebookIncent = false;
  std::vector<engine::Ref<MailItem>> m_mailItems;
};

}  // namespace game
