/*
 * Declares two board popups over a shared base that holds the social login flow. Both take the
 * challenge's state as an optional in InitPopup; the Brunko version hands only its presence on to
 * Prepare, with the player's id and the victory flag. The area version adds widgets of its own,
 * and overrides the play button, the binding of clicks and the hook for a finished connection.
 */
#pragma once

#include <memory>
#include <vector>

#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "events/challenges/ZoneLooks.h"
#include "social/challenges/TimedBoardPopup.h"

namespace game {

class FacebookLoginFlowController;

// A challenge's board from which the player can also connect the social account.
class ChallengeLeaderboardPopup : public TimedBoardPopup {
 public:
  void HandleFacebookButtonClick();

  void Methods(engine::Methods& m) override;

 protected:
  // Does nothing by default, so a popup without widgets that depend on the login needn't override
  // it.
  virtual void OnConnected() {}

 private:
  void OnLoginFinished(const FacebookLoginFlowController& flow);

  // Shared ownership: the flow lives at least as long as this popup holds it.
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

class AreaChallengeLeaderboardPopup : public ChallengeLeaderboardPopup {
 public:
  void InitPopup(const std::optional<ActiveAreaChallengeData>& state, const std::string& playerId,
                 bool isVictoryFlow);
  void HandlePlayButtonClick() override;

  void Fields(engine::Fields& f) override;

 private:
  void Bind(bool on) override;
  void OnConnected() override;

  engine::Ref<engine::Button> m_facebookButton;
  engine::Ref<engine::GameObject> m_nonFBStuff;  // For players who haven't connected.
  engine::Ref<engine::ImageView> m_zoneImage;
  engine::Ref<engine::Text> m_zoneText;
  std::vector<AreaChallengeZoneImagesConfig> m_zoneImagesConfigs;
};

}  // namespace game
