#include <memory>
#include <optional>

#include "BubbleShooterFramework/turns/BubbleShooterAction.h"
#include "content/constants/GameConstants.h"
#include "level/tutorials/FtueManager.h"
#include "services/ads/Advertising.h"
#include "services/messages/IAM.h"
#include "ui/popups/LinkPopup.h"

namespace game {

// Lets a message offer a booster for a video, and waits until what it has opened is closed.
class WumpleCheckAdBoosterRewardAction : public shooter::WaitingAction {
 public:
  void Enter() override {
    wasShown_ = std::make_shared<std::optional<bool>>();
    if (IsOffered()) {
      IAM::Request("ad.ingame.startlevel", {}, [answer = wasShown_](bool wasShown) { *answer = wasShown; });
    } else {
      *wasShown_ = false;
    }
    WaitingAction::Enter();
  }

 private:
  static bool IsOffered() {
    return !FtueManager::IsCurrentLevelFtue() &&
           Advertising::IsPlacementReady(AdLocation::PRERANDOMBOOSTER) &&
           GameConstants::TryGetInt(GameConstantsKeys::AdBoosterPopupInGame).value_or(0) >= 1;
  }
  bool IsOver() override { return wasShown_->has_value() && !(**wasShown_ && *deeplinkPopupOpen); }

  std::shared_ptr<std::optional<bool>> wasShown_;  // The answer may come after the level has gone.
};

ENGINE_GRAPH_ACTION(WumpleCheckAdBoosterRewardAction);

}  // namespace game
