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
  mailbox_.ConnectClicked.Add(this, &OutOfLives::StartFacebookLogin);
  offer_.ConnectClicked.Add(this, &OutOfLives::StartFacebookLogin);
  offer_.CoinsMissing.Add(this, &OutOfLives::OpenStore);
  offer_.Declined.Add(this, [this] { The<LevelLoss>().OpenLosePopup(); });
}

void OutOfLives::OpenNoHeartsPopup(std::function<void()> next) {
  offer_.Open(mailbox_, std::move(next));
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
