#pragma once

#include <string>

#include "ui/popups/ClosePopup.h"

namespace engine {
class Text;
}

namespace game {

class ChallengeBoard;

// A challenge's board below its countdown. Play waits for the rows and ends with the challenge; then a prize
// that is due can be collected. After a won level (the victory flow) it also offers the way home.
class TimedBoardPopup : public ClosePopup {
 public:
  engine::Event<> PlayButtonClickedEvent, HomeButtonClickedEvent, CollectButtonClickedEvent;

  void HandleChallengeExpired();
  void HandlePlayerScoresRetrievedFromServer(bool success);
  virtual void HandlePlayButtonClick() { PlayButtonClickedEvent(); }
  void HandleHomeButtonClick() { HomeButtonClickedEvent(); }
  void HandleCollectButtonClick() { CollectButtonClickedEvent(); }

  void Fields(engine::Fields& f) override;

  int DailyGiveActive = 0;  // Above 0, a badge tells of the gift that waits in the village.

 protected:
  // Before it opens.
  void Prepare(bool hasChallenge, const std::string& playerId, bool isVictoryFlow);
  virtual void Bind(bool on);

  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;
  void OnIntroStart() override;
  void OnIntroEnd() override;
  void OnOutroStart() override;

  engine::Ref<ChallengeBoard> board_;

 private:
  void OfferOnlyCollect();

  engine::Ref<engine::Button> m_homeButton, m_playButton, m_collectButton;
  engine::Ref<engine::Text> m_challengeTimer, m_challengeObjectiveText;
  engine::Ref<engine::GameObject> m_alertBadgeObject;

  bool hasChallenge_ = false;
  bool m_challengeExpired = false;
  bool m_isVictoryFlow = false;
  bool hasFailed_ = false;
  std::string currentPlayerId;
};

}  // namespace game
