#pragma once

#include <string>
#include <vector>

#include "events/challenges/ZoneLooks.h"
#include "social/challenges/RankedChallenge.h"
#include "ui/popups/ClosePopup.h"

namespace engine {
class Text;
}

namespace game {

enum class RankNotFound {
  NoEntry,       // The board has answered that the player isn't on it.
  LookUpFailed,  // Nothing is known.
};

// Looks up the player's final rank, shows it, and leaves it in the challenge's `playerRank`. Whoever hears it
// close pays for that rank, so it doesn't ask to be closed before the answer is there.
class BaseChallengeEndPopup : public ClosePopup {
 public:
  engine::Event<RankNotFound> RankNotFoundEvent;

  void InitPopup(const std::string& playerId) { m_playerId = playerId; }
  // No success means that the player has no entry.
  void HandleRankReceived(bool success, const LeaderboardData& standing);

  void Fields(engine::Fields& f) override;

 protected:
  explicit BaseChallengeEndPopup(const RankedChallenge& challenge) : challenge_(challenge) {}

  void OnCreate() override;
  void OnIntroStart() override;
  void OnCloseClicked() override;

 private:
  engine::Routine LookUpRank();
  void SetLookingUp(bool isLookingUp);
  void ShowRank();

  const RankedChallenge& challenge_;
  engine::Ref<engine::Text> m_playerRankText;
  engine::Ref<engine::GameObject> m_loadingScreen;
  engine::Ref<engine::Button> collectButton_;  // A second way to close it.
  std::string m_playerId;
  engine::RoutineHandle lookUp_;
  bool isLookingUp_ = false;
  bool wantsToClose_ = false;
};

class ChallengeEndPopup : public BaseChallengeEndPopup {
 public:
  ChallengeEndPopup() : BaseChallengeEndPopup(RankedChallenge::Brunko()) {}
};

// Headed by the name of the zone whose challenge has ended.
class AreaChallengeEndPopup : public BaseChallengeEndPopup {
 public:
  AreaChallengeEndPopup() : BaseChallengeEndPopup(RankedChallenge::Area()) {}

  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroStart() override;

 private:
  engine::Ref<engine::Text> zoneText_;
  std::vector<AreaChallengeZoneImagesConfig> zones_;
};

}  // namespace game
