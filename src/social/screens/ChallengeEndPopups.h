#pragma once

#include <string>

#include "ui/popups/ClosePopup.h"

namespace game {

enum class RankNotFound {
  NoEntry,       // The board has answered that the player isn't on it.
  LookUpFailed,  // Nothing is known.
};

// Looks up the player's final rank, shows it, and leaves it in the challenge's `playerRank`. Neither of the
// two has a template yet.
class BaseChallengeEndPopup : public ClosePopup {
 public:
  engine::Event<RankNotFound> RankNotFoundEvent;

  std::string m_playerId;
};

class ChallengeEndPopup : public BaseChallengeEndPopup {};
class AreaChallengeEndPopup : public BaseChallengeEndPopup {};

}  // namespace game
