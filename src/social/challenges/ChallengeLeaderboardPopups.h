#pragma once

#include <memory>
#include <vector>

#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "social/challenges/TimedBoardPopup.h"

namespace engine {
class ImageView;
struct Sprite;
}  // namespace engine

namespace game {

class FacebookLoginFlowController;

// A challenge's board from which the player can also connect the social account.
class ChallengeLeaderboardPopup : public TimedBoardPopup {
 public:
  void HandleFacebookButtonClick();

  void Methods(engine::Methods& m) override;

 protected:
  virtual void OnConnected() {}

 private:
  void OnLoginFinished(const FacebookLoginFlowController& flow);

  std::shared_ptr<FacebookLoginFlowController> m_facebookLoginFlowController;
};

class BrunkosChallengeLeaderboardPopup : public ChallengeLeaderboardPopup {
 public:
  void InitPopup(const std::optional<ActiveChallengeData>& state, const std::string& playerId,
                 bool isVictoryFlow) {
    Prepare(state.has_value(), playerId, isVictoryFlow);
  }

  void Fields(engine::Fields& f) override;
};

// How a popup's head looks for one zone.
struct AreaChallengeZoneImagesConfig {
  AreaChallengeZone zone{};
  engine::Ref<engine::GameObject> headerTransform;
  std::shared_ptr<engine::Sprite> zoneSprite;
  std::string eventTextKey;

  void Fields(engine::Fields& f);
};

class AreaChallengeLeaderboardPopup : public ChallengeLeaderboardPopup {
 public:
  void InitPopup(const std::optional<ActiveAreaChallengeData>& state, const std::string& playerId,
                 bool isVictoryFlow);
  void HandlePlayButtonClick() override;

  void Fields(engine::Fields& f) override;

 private:
  void Bind(bool on) override;
  void OnConnected() override;
  void ShowZoneHeader();

  engine::Ref<engine::Button> m_facebookButton;
  engine::Ref<engine::GameObject> m_nonFBStuff;  // For players who haven't connected.
  engine::Ref<engine::ImageView> m_zoneImage;
  engine::Ref<engine::Text> m_zoneText;
  std::vector<AreaChallengeZoneImagesConfig> m_zoneImagesConfigs;
};

}  // namespace game
