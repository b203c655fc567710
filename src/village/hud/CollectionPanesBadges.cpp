// The badges on the village's tabs.

#include <algorithm>

#include "content/placeables/WumpleDatabase.h"
#include "foundation/collections/ListExtensions.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/quests/Quest.h"
#include "progression/quests/QuestManager.h"
#include "services/analytics/Analytics.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/CollectionPanesController.h"
#include "village/panes/DecorationCatalogue.h"
#include "village/quests/MissionPaneView.h"

namespace game {

namespace {

using Ids = std::vector<std::string>;

bool Has(const Ids& ids, const std::string& id) {
  return std::ranges::find(ids, id) != ids.end();
}

void UnlockBuyableDecorations(VuvavedPlayerData& record, const WumpleDatabase& database,
                              const Ids& locations) {
  // Ids are only ever added below, so a larger size means that something new was unlocked. The
  // inventory is then reported once and not for each id.
  const std::size_t before = record.unlockedNPCs.size();
  for (const std::string& id :
       database.GetBuyableDecorationIds(locations, record.highestLevelCompletedIndex + 2, false))
    if (!Has(record.unlockedNPCs, id)) record.unlockedNPCs.push_back(id);
  if (record.unlockedNPCs.size() > before) Analytics::UpdatePlayerInventory();
}

// Only what the pane shows as new, or the player could never clear the badge: the first house is unlocked,
// but neither for sale nor in storage.
int CountUnseenDecorations(const VuvavedPlayerData& record, const WumpleDatabase& database) {
  const DecorationCatalogue catalogue(database, record);
  // A row adds one if it is unseen, available, no mystery and unlocked. The last condition makes
  // the result depend on UnlockBuyableDecorations having run before.
  int count = 0;
  for (const CollectionLocationData& location : CollectionLocationDatabase::Instance().GetAllLocations())
    for (const DecorationItemData& row : *catalogue.GetDecorationsForLocation(location.Id))
      count += !row.isSeenByPlayer && row.isAvailable && !row.isMysteryItem &&
               Has(record.unlockedNPCs, row.decorationId);
  return count;
}

}  // namespace

// Recounts from the record and then redraws every tab, so it can be called after any change.
// Without a hud or a record it leaves counts and badges as they were.
void CollectionPanesController::InitBadges() {
  if (!m_collectionHudManager || !VuvavedSaveService::Record()) return;
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  const WumpleDatabase& database = *m_collectionHudManager->m_wumpleDatabase;
  const Ids locations = CollectionLocationDatabase::Instance().GetAllUnlockedLocationIds(record);
  // Has to come before the counting, or decorations that have just become buyable would be missing
  // from the badge.
  UnlockBuyableDecorations(record, database, locations);

  // Requests count only once something is unlocked: three requests with nothing unlocked give 0.
  VuvavedBadgeCount = record.unlockedNPCs.empty() ? 0 : static_cast<int>(record.wumpleDecorRequests.size());
  DecorationsBadgeCount = CountUnseenDecorations(record, database);
  // The locations are added up from zero below. For rankings and teams nothing is counted here, so
  // their badges stay hidden.
  LocationsBadgeCount = RankingBadgeCount = TeamBadgeCount = 0;
  // A tap on the place where the player is leads nowhere, so the first one would stay new.
  AddOnce(record.locationsSeenInventory, record.CurrentCollectionLocationId);
  // With A, B and C unlocked, B seen before and the player standing in A, only C is left and the
  // badge shows 1.
  for (const std::string& id : locations) LocationsBadgeCount += !Has(record.locationsSeenInventory, id);

  RefreshVuvavedBadge();
  RefreshDecorationsBadge();
  RefreshLocationsBadge();
  RefreshMissionsBadge();
  RefreshWardrobeBadge();
  RefreshSocialBadge();
  RefreshTeamBattleBadge();
}

// Zero hides the badge and also clears its text, so no old number is left in it.
void CollectionPanesController::Tab::ShowBadge(int count) const {
  SetShown(badge, count > 0);
  SetLabel(badgeValue, count > 0 ? std::to_string(count) : "");
}

void CollectionPanesController::RefreshVuvavedBadge() {
  m_vuvavedTab.ShowBadge(VuvavedBadgeCount);
}

void CollectionPanesController::RefreshDecorationsBadge() {
  // A locked tab shows no badge, but the count is kept and appears as soon as the tab is open.
  m_decorationsTab.ShowBadge(IsDecorationTabUnlocked() ? DecorationsBadgeCount : 0);
  SetShown(m_decorationsTab.locked, false);
}

void CollectionPanesController::RefreshLocationsBadge() {
  m_locationsTab.ShowBadge(LocationsBadgeCount);
}

// InitBadges redraws this badge without setting its count. The lock depends on the player's level
// alone, so it can show with or without a badge.
void CollectionPanesController::RefreshWardrobeBadge() {
  m_wardrobeTab.ShowBadge(WardrobeBadgeCount);
  SetShown(m_wardrobeTab.locked, !IsWardrobeTabUnlocked());
}

void CollectionPanesController::RefreshSocialBadge() {
  m_socialTab.ShowBadge(RankingBadgeCount);
  SetShown(m_socialTab.locked, !IsSocialTabUnlocked());
}

void CollectionPanesController::RefreshTeamBattleBadge() {
  m_teamBattleTab.ShowBadge(TeamBadgeCount);
  SetShown(m_teamBattleTab.locked, !IsTeamsTabUnlocked());
}

// This badge has no number. It is on while some active quest is unseen or completed, and off while
// the pane itself is on screen, so it has to be refreshed whenever the pane is shown or hidden.
void CollectionPanesController::RefreshMissionsBadge() {
  if (!m_missionPaneView) return;
  const bool hasNews = std::ranges::any_of(QuestManager::GetActiveQuests(), [](const auto& quest) {
    return !QuestManager::IsQuestSeen(*quest) || quest->IsCompleted();
  });
  SetShown(m_missionTab.badge, hasNews && !m_missionPaneView->IsActiveAndEnabled());
}

}  // namespace game
