#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/routines/Task.h"
#include "ui/popups/ClosePopup.h"

namespace engine {
class AudioClip;
class ImageView;
class Text;
class Texture;
class Toggle;
}  // namespace engine

namespace game {

// A friend who can be chosen for a life.
class SendLivesItem : public engine::Component {
 public:
  // Whether the friend is chosen now, and the friend's id.
  engine::Event<bool, const std::string&> ToggleEvent;

  void UpdatePlayerInfo(std::string id, const std::string& name);
  void HandleToggleClicked(bool selected) { ToggleEvent(selected, m_facebookId); }
  void ActivateItem();
  void DisableItem();
  void HandleGetPictureCallback(const std::string& id, std::shared_ptr<engine::Texture> picture);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  engine::Ref<engine::Text> m_playerName;
  engine::Ref<engine::ImageView> m_playerProfilePic;
  engine::Ref<engine::Toggle> m_toggleItem;
  std::string m_facebookId;
};

// Sends a life to each chosen friend.
class SendLivesPopup : public ClosePopup {
 public:
  void CreateSendLifeItem(const std::string& id, const std::string& name);
  void HandleToggleEvent(bool selected, const std::string& id);
  void HandleSelectAllToggleEvent(bool selected);
  void HandleSendLivesButtonClick();
  void ToggleSendButtonState();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

  // In the order in which they were chosen.
  std::vector<std::string> m_sendHeartsToFriendsList;

 protected:
  void OnCreate() override;
  void OnIntroStart() override;
  void OnOutroEnd() override;

 private:
  bool AreAllChosen() const;
  void ShowList(bool hasFriends);
  // In place of rows, once the friends are read or can't be.
  void ShowWhyEmpty(bool isRead);
  engine::Task<> ListFriends();
  engine::Task<> SendLives(std::vector<std::string> friendIds);

  engine::Ref<engine::GameObject> m_sendLivesParent, m_sendLivesGrid, m_noFriendsParent, failureNote_;
  engine::Ref<engine::GameObject> m_sendLivesGraphic_enabled, m_sendLivesGraphic_disabled;
  std::shared_ptr<engine::Template> m_sendLivesItemPrefab;
  engine::Ref<engine::Toggle> m_selectAllToggle;
  engine::Ref<engine::Button> m_sendLivesButton;
  std::shared_ptr<engine::AudioClip> m_sendSfx;
  std::vector<engine::Ref<SendLivesItem>> createdItems;
  int openings_ = 0;
};

}  // namespace game
