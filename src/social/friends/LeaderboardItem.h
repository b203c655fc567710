#pragma once

#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"
#include "social/friends/LeaderboardUserInfoData.h"

namespace engine {
class Animator;
class Button;
class ImageView;
class Text;
class Texture;
}  // namespace engine

namespace game {

struct VuvavedPlayerData;

// One row of the friends' leaderboard. A tap on a friend asks for that friend's card.
class LeaderboardItem : public engine::Component {
 public:
  engine::Event<LeaderboardUserInfoData> OpenSecondLeaderBoardPopupEvent;

  // The level is the index of the highest one completed.
  void Init(std::string fbId, int level, int rank, std::shared_ptr<VuvavedPlayerData> playerData,
            bool isActivePlayer, int numberOfCrowns);
  // A friend's may come later than the row.
  void SetRecord(std::shared_ptr<VuvavedPlayerData> playerData, int numberOfCrowns);
  void UpdateRank(int rank);
  void HandlePictureCallback(const std::string& fbId, std::shared_ptr<engine::Texture> picture);
  void HandleUsernameCallback(const std::string& name);
  // "Ada L."
  void HandleFirstLastNameCallback(const std::string& firstName, const std::string& lastName);
  void HandleNameButtonClicked();

  void Fields(engine::Fields& f) override;

  std::string FacebookId;
  int PlayerLevel = 0;
  int PlayerRank = 0;
  std::shared_ptr<VuvavedPlayerData> PlayerData;
  bool IsActivePlayer = false;

 protected:
  void OnStart() override;

 private:
  engine::Ref<engine::Text> m_playerRank, m_playerName, m_playerLevel, m_numberOfCrowns;
  engine::Ref<engine::ImageView> m_playerImage;
  engine::Ref<engine::Button> m_nameButton;
  engine::Ref<engine::GameObject> m_firstPlace, m_secondPlace, m_thirdPlace;
  engine::Ref<engine::GameObject> m_crownTextButton, m_crownObject, m_shareButton;
  engine::Ref<engine::Animator> m_rankAnimator;

  std::string name_;  // Whole, where the row has no room for it.
};

}  // namespace game
