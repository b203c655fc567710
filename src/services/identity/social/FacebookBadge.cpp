/*
 * Decides once, at the start, whether the badge stays visible, runs the login flow on a tap and
 * loads the village after a success. The button is locked from the tap until the flow's
 * FinishEvent. doRewardOnSceneLoad outlives the badge: a success raises it, and a listener on the
 * world lowers it when the village has loaded.
 */
#include "services/identity/social/FacebookBadge.h"

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/canvas/Button.h"
#include "engine/device/Device.h"
#include "engine/objects/Methods.h"
#include "foundation/texts/Strings.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "services/consent/PlayerConsent.h"
#include "services/identity/ConnectReward.h"

namespace game {
namespace {

constexpr const char* kVillage = "Collection";

}  // namespace

ENGINE_COMPONENT(FacebookBadge);

bool FacebookBadge::IsOffered() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // Connecting again is the way to a reward that a failed sync has held back.
  const bool isDone = record && !record->facebookId.empty() && !ConnectReward::IsDue();
  return !isDone && !PlayerConsent::IsMinor() && engine::Device::Instance().isOnline();
}

void FacebookBadge::Methods(engine::Methods& m) {
  m("OnLoginClicked", &FacebookBadge::OnLoginClicked);
}

void FacebookBadge::OnStart() {
  if (!IsOffered()) Object().SetActive(false);
}

void FacebookBadge::OnLoginClicked() {
  Analytics::Basic_Event(ToLower(engine::World::Instance().ActiveSceneName()) + "_fbConnect");
  // The handler is not removed after a flow, so a second try must not add it again and be answered
  // twice.
  m_facebookLoginFlowController.FinishEvent.AddIfNew(this, &FacebookBadge::OnFacebookLoginFlowEnd);
  // Locked before the flow starts, so that the unlocking at its end always comes later.
  SetInteractable(false);
  m_facebookLoginFlowController.StartFlow();
}

void FacebookBadge::OnFacebookLoginFlowEnd(const FacebookLoginFlowController& controller) {
  SetInteractable(true);
  if (controller.isFacebookLoginSuccessful) *VuvavedSaveService::cloudSyncSuccessful = false;
  HandleFacebookAndPlayerSyncComplete(controller.isFacebookLoginSuccessful);
}

void FacebookBadge::HandleFacebookAndPlayerSyncComplete(bool syncSuccess) {
  if (!syncSuccess) return;
  *doRewardOnSceneLoad = true;
  // The badge goes with its scene, so the run listens in its place.
  auto token = std::make_shared<engine::EventToken>();
  *token = engine::World::Instance().SceneLoaded.Add([token](const std::string& scene) {
    // If another scene loads first, the flag stays up and the listener goes on waiting.
    if (scene != kVillage) return;
    *doRewardOnSceneLoad = false;
    // The token is known only after Add has returned, so the listener shares a pointer to it
    // instead of copying it.
    engine::World::Instance().SceneLoaded.Remove(*token);
  });
  shooter::LoadingScreen::LoadLevel(kVillage);
  Object().SetActive(false);
}

void FacebookBadge::SetInteractable(bool interactable) {
  if (auto* button = Object().GetInChildren<engine::Button>()) button->SetInteractable(interactable);
}

}  // namespace game
