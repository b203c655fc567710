#include "level/attempt/OutOfLives.h"

#include "level/attempt/LevelLoss.h"
#include "level/play/VuvavedActualGame.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/ads/Advertising.h"
#include "services/messages/IAM.h"
#include "ui/popups/IPopupService.h"

namespace game {

ENGINE_COMPONENT(OutOfLives);

void OutOfLives::OnCreate() {
  offer_.ConnectClicked.Add(this, &OutOfLives::StartFacebookLogin);
  offer_.CoinsMissing.Add(this, &OutOfLives::OpenStore);
  offer_.Declined.Add(this, [this] { The<LevelLoss>().OpenLosePopup(); });
  offer_.Helped.Add(this, [this] { StartRoutine(Replay()); });
}

// The coins that are left may call for a message, and no level begins below one.
engine::Routine OutOfLives::Replay() {
  co_await engine::Until([] { return IAM::InAppMessageStatus() == IAMState::IDLE; });
  The<LevelLoss>().ReplayLostLevel();
}

void OutOfLives::OpenStore() {
  Advertising::DestroyAdBanner();
  Attempt().OpenCoinStorePopup();
  IAM::Request("iam.shop.opened_noHearts", {{"coins", std::to_string(Record().GetCoins())}});
}

engine::Routine OutOfLives::Connect() {
  const engine::Ref<IPopup> popup = Attempt().Popups().ActivePopup();
  const Latch isOver(login_.FinishEvent);
  if (popup) popup->SetInteractable(false);
  login_.StartFlow();
  co_await engine::Until([&] { return static_cast<bool>(isOver); });
  if (popup) popup->SetInteractable(true);
  if (!login_.isFacebookLoginSuccessful) co_return;
  if (popup) Attempt().Popups().ClosePopup(popup.Get());
  // The account may have brought another record, with lives and boosters of its own.
  The<LevelLoss>().FinishLostAttempt(true);
  Attempt().StartAnew();
}

}  // namespace game
