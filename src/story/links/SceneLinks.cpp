#include "story/links/SceneLinks.h"

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/minimap/MinimapEventPopups.h"
#include "online/links/AppLinks.h"
#include "services/gate/EssentialCDNFilesPopupFlowController.h"
#include "story/links/CommandTools.h"
#include "ui/popups/PopupWaits.h"

namespace game {
namespace {

// From the first question mark to the next, or to the end.
std::string_view QueryOf(std::string_view url) {
  const std::size_t mark = url.find('?');
  if (mark == url.npos) return {};
  url.remove_prefix(mark + 1);
  return url.substr(0, url.find('?'));
}

}  // namespace

ENGINE_COMPONENT(DeepLinks);

void DeepLinks::OnCreate() {
  if (!BecomeInstance()) return;
  online::AppLinks::Activated.Add(this, &DeepLinks::onDeepLinkActivated);
  StartRoutine(HearOtherStarts());
  if (!online::AppLinks::launchLink->empty()) onDeepLinkActivated(*online::AppLinks::launchLink);
}

void DeepLinks::OnTitleReady() {
  if (Instance()) Instance()->isTitleReady_ = true;
}

void DeepLinks::onDeepLinkActivated(const std::string& url) {
  deeplinkURL = url;
  if (QueryOf(url) != "minimap") return;
  following_.Stop();
  following_ = StartRoutine(OpenEventMap());
}

engine::Routine DeepLinks::HearOtherStarts() {
  while (true) {
    co_await engine::RealSeconds(1);
    online::AppLinks::TakeHandedOver();
  }
}

engine::Routine DeepLinks::OpenEventMap() {
  co_await engine::Until([this] { return isTitleReady_; });
  // Whose villagers stand on the map.
  while (EssentialCDNFilesPopupFlowController::MustWait()) co_await engine::RealSeconds(1);
  // Who leaves a level loses it, and a life.
  co_await engine::Until([] { return !shooter::LoadingScreen::IsLoading() && !commands::Level(); });
  // The village, which may just be telling, does this on arrival; who comes from the title hasn't been there.
  if (MinimapEventManager::HasRunOutOfTime()) co_await engine::Until(ArePopupsAtRest);
  if (MinimapEventManager::HasRunOutOfTime()) co_await TellOfMissedMap();
  MinimapEventManager::Join();
  MinimapEventManager* events = MinimapEventManager::Instance();
  if (events && events->isActive()) shooter::LoadingScreen::LoadLevel("VuvavedMiniMap");
}

}  // namespace game
