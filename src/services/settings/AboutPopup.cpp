/*
 * Fills the about popup each time it is enabled, and turns button clicks into events for whoever
 * opened it. The popup acts on nothing itself except the grid switch, which it flips in a flag
 * that lasts for the run. Every part it fills on enabling is optional, so a template may leave
 * some out.
 */
#include "services/settings/AboutPopup.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "engine/data/Format.h"
#include "engine/device/Device.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/texts/TextWithFieldLocalizer.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(AboutPopup);

namespace {

std::string DescribeGracePeriod(engine::TimeSpan left) {
  if (left <= engine::TimeSpan()) return "Ads Should Be Shown";
  // Days stand as they are and the rest take two digits: 1 day, 2 hours, 3 minutes and 4 seconds
  // give 1d02h03m04s. Zero and negative spans have returned above.
  return engine::Format("{0}d{1:00}h{2:00}m{3:00}s", left.Days(), left.Hours(), left.Minutes(),
                        left.Seconds());
}

}  // namespace

void AboutPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_supportButton", m_supportButton);
  f("version", version);
  f("m_collectionGridText", m_collectionGridText);
  f("cheats", cheats);
  f("m_adsGracePeriod", m_adsGracePeriod);
}

// Button data refers to these methods by their text names, so renaming one here breaks the
// templates that use it.
void AboutPopup::Methods(engine::Methods& m) {
  ClosePopup::Methods(m);
  m("OnSupportButtonClicked", &AboutPopup::OnSupportButtonClicked);
  m("DispatchNewDailyGiftRequested", &AboutPopup::DispatchNewDailyGiftRequested);
  m("DispatchABTestingClicked", &AboutPopup::DispatchABTestingClicked);
  m("DispatchGymLevelsClicked", &AboutPopup::DispatchGymLevelsClicked);
  m("DispatchFriendsDebugClicked", &AboutPopup::DispatchFriendsDebugClicked);
  m("OnCollectionGridClicked", &AboutPopup::OnCollectionGridClicked);
  m("OnGotoTitleClicked", &AboutPopup::OnGotoTitleClicked);
  m("OnResetCollectionClicked", &AboutPopup::OnResetCollectionClicked);
}

void AboutPopup::OnEnable() {
  ClosePopup::OnEnable();
  const engine::Device& device = engine::Device::Instance();
  // Handlers are looked for only now, so whoever opens the popup has to subscribe before it is
  // enabled, or the button stays dead.
  if (m_supportButton) m_supportButton->SetInteractable(SupportClickEvent.HasHandlers());
  if (version) {
    version->fields = {device.version};
    version->PushRefresh();
  }
  if (cheats) cheats->SetActive(device.cheats);
  // The time left is worked out once per enabling and doesn't count down while the popup is open.
  // Without a player record the label keeps its text.
  if (const VuvavedPlayerData* record = VuvavedSaveService::Record(); record && m_adsGracePeriod)
    m_adsGracePeriod->SetText(
        DescribeGracePeriod(record->interstitialGracePeriodEndDate - ServerTime::Now()));
}

void AboutPopup::OnCollectionGridClicked() {
  *IsGridWanted = !*IsGridWanted;
  // The flag has been flipped by now, so the label tells the new state.
  SetLabel(m_collectionGridText, *IsGridWanted ? "True" : "False");
}

void AboutPopup::OnSupportButtonClicked() {
  if (!SupportClickEvent.HasHandlers()) LogIt::Error(this, "Support Clicked but no one is listening.");
  SupportClickEvent();
}

}  // namespace game
