/*
 * Declares the popup for one friend's card, which keeps the card it was given and hands it on when
 * the home button is clicked. It does not change the scene itself: that is left to whoever listens
 * to its event.
 */
#pragma once

#include <memory>

#include "social/friends/LeaderboardUserInfoData.h"
#include "ui/popups/ClosePopup.h"

namespace engine {
class ImageView;
class Text;
class Texture;
}  // namespace engine

namespace game {

// A friend's card, and the way to that friend's village.
class VuvavedLeaderboardUserInfoPopup : public ClosePopup {
 public:
  engine::Event<LeaderboardUserInfoData> OpenCollectionFriendsEvent;

  void Init(const LeaderboardUserInfoData& data);
  void HandlePictureCallback(const std::string& id, std::shared_ptr<engine::Texture> image);

  void Fields(engine::Fields& f) override;

  // Replaced as a whole by Init and sent with the event as it stands. Before Init it is an empty
  // card, with rank and level 0.
  LeaderboardUserInfoData PlayerData;

 protected:
  void OnIntroStart() override;
  void OnOutroStart() override;

 private:
  void OnHomeButtonClicked() { OpenCollectionFriendsEvent(PlayerData); }

  engine::Ref<engine::Text> m_userName, m_userRank, m_userLevel;
  engine::Ref<engine::ImageView> m_userFBSprite;
  engine::Ref<engine::Button> m_homeButton;
};

}  // namespace game
