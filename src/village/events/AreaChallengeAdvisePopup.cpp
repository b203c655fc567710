/*
 * Tells the player of an area challenge and then either closes or leads on to the leaderboard.
 * OnEnable fills in the zone's picture and advice and looks up the village's HUD, which
 * OpenLeaderboard needs. The closeCallback is owed exactly one call: closing makes it here, while
 * opening the board hands it over to the HUD.
 */
#include "village/events/AreaChallengeAdvisePopup.h"

#include "engine/canvas/ImageView.h"
#include "engine/objects/Methods.h"
#include "engine/objects/World.h"
#include "foundation/texts/Localization.h"
#include "services/analytics/Analytics.h"
#include "ui/popups/HudPopups.h"
#include "ui/widgets/OptionalParts.h"
#include "village/events/AreaChallengeModeHUD.h"
#include "village/hud/CollectionHudManager.h"

namespace game {

ENGINE_COMPONENT(AreaChallengeAdvisePopup);

void AreaChallengeAdvisePopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_zoneImage", m_zoneImage);
  f("m_zoneText", m_zoneText);
  f("m_zoneImagesConfigs", m_zoneImagesConfigs);
  f("m_zoneNameBaseKey", m_zoneNameBaseKey);
}

void AreaChallengeAdvisePopup::Methods(engine::Methods& m) {
  ClosePopup::Methods(m);
  m("OpenLeaderboard", &AreaChallengeAdvisePopup::OpenLeaderboard);
}

void AreaChallengeAdvisePopup::OnEnable() {
  ClosePopup::OnEnable();
  m_collectionHudManager = engine::FindFirst<CollectionHudManager>();
  const std::string nameId = ShowZoneHeader(m_zoneImagesConfigs, m_zoneImage.Get());
  // Without a name for the zone the label keeps the text it had.
  if (!nameId.empty()) SetLabel(m_zoneText, AdviceFor(Localization::GetText(nameId)));
}

// Texts can be replaced from the server, also by one whose braces are wrong.
std::string AreaChallengeAdvisePopup::AdviceFor(const std::string& zoneName) const {
  // A text that can't be formatted gives the bare zone name, so that the popup still opens with
  // something to read.
  try {
    return engine::Format(Localization::GetText(m_zoneNameBaseKey), zoneName);
  } catch (const std::exception&) {
    return zoneName;
  }
}

void AreaChallengeAdvisePopup::OnCloseClicked() {
  ClosePopup::OnCloseClicked();
  Analytics::Basic_Event("AreaChallengeAdvisePopup_close");
  HidePopup(this);
  // Emptied before the call, so the callback can't run twice, and one that sets a new
  // closeCallback doesn't lose it.
  if (const auto callback = std::exchange(closeCallback, {})) callback();
}

void AreaChallengeAdvisePopup::OpenLeaderboard() {
  Analytics::Basic_Event("AreaChallengeAdvisePopup_open_leaderboard");
  // With no HUD to open the board, the popup stays open and keeps its callback.
  if (!m_collectionHudManager || !m_collectionHudManager->m_areaChallengeModeHud) return;
  // The board would close it; but if the challenge has ended meanwhile, the prize waits until no popup is
  // open.
  HidePopup(this);
  m_collectionHudManager->m_areaChallengeModeHud->OpenAreaChallengeLeaderboard(
      std::exchange(closeCallback, {}));
}

}  // namespace game
