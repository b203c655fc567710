/*
 * Connects the event map's bar to the village's popup for missing hearts and to the progress of
 * quests, which it passes on to the tooltip once the view has been enabled.
 */
#include "story/mapscreen/VuvavedMinimapHudView.h"

#include <stdexcept>

#include "progression/quests/QuestManager.h"
#include "progression/quests/QuestProgressToolTip.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/parts/CollectionHudLives.h"

namespace game {

ENGINE_COMPONENT(VuvavedMinimapHudView);

void VuvavedMinimapHudView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_collectionHudManager", m_collectionHudManager);
}

void VuvavedMinimapHudView::OpenNoHeartsPopup() {
  if (m_collectionHudManager) m_collectionHudManager->lives->OpenNoHeartsPopup();
}

void VuvavedMinimapHudView::RefreshView() {
  // This runs each time the view is enabled; a second subscription would report the same progress
  // twice.
  QuestManager::QuestProgressChangeEvent.AddIfNew(this, &VuvavedMinimapHudView::OnQuestProgressChanged);
}

void VuvavedMinimapHudView::RefreshProperty(const std::string& key) {
  throw std::logic_error("Not implemented: the event map's bar has no property " + key);
}

void VuvavedMinimapHudView::OnQuestProgressChanged(const Quest& quest, int oldProgress, int newProgress) {
  QuestProgressToolTip::Report(quest, oldProgress, newProgress);
}

}  // namespace game
