/*
 * Shows the reward for a visit to the page and reports to analytics when the popup appears, is
 * confirmed or is closed. Each of these overrides also calls its ConfirmCancelPopup counterpart.
 */
#include "services/identity/social/FacebookLikePopup.h"

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "engine/canvas/Text.h"
#include "engine/device/Device.h"
#include "engine/device/Settings.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"

namespace game {
namespace {

void Report(const char* action, const char* type) {
  // The level sent is the one after the last completed, so 11 completed gives 12; without a record
  // it is 0.
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  Analytics::Custom_Event("uiInteraction", {{"UIAction", action},
                                            {"UIName", "FacebookLikePopup"},
                                            {"UIType", type},
                                            {"userLevel", record ? record->lastLevelCompleted + 1 : 0}});
}

}  // namespace

ENGINE_COMPONENT(FacebookLikePopup);

// Read anew at each call, so the texts and the payment each take the amount that holds at that
// moment.
int FacebookLikePopup::Reward() {
  return GameConstants::GetInt(GameConstantsKeys::FacebookLikeRewardAmount);
}

void FacebookLikePopup::Fields(engine::Fields& f) {
  ConfirmCancelPopup::Fields(f);
  f("m_fbLikeRewardAmountText", m_fbLikeRewardAmountText);
}

void FacebookLikePopup::OnEnable() {
  if (m_fbLikeRewardAmountText) m_fbLikeRewardAmountText->SetText(std::to_string(Reward()));
  Report("FBLikePopupAppear", "Popup");
  ConfirmCancelPopup::OnEnable();
}

void FacebookLikePopup::OnConfirmClicked() {
  Report("FBLikePopupLinkButtonPressed", "Button");
  // The page is opened before the base handler runs, since FacebookLikeButton closes this popup
  // when ConfirmEvent reaches it.
  engine::Device::Instance().openUrl(engine::Settings::Get("SOCIAL_PAGE"));
  ConfirmCancelPopup::OnConfirmClicked();
}

void FacebookLikePopup::OnCloseClicked() {
  ConfirmCancelPopup::OnCloseClicked();
  Report("FBLikePopupCloseButtonPressed", "Button");
}

}  // namespace game
