/*
 * Fills the events calendar: a row of add functions asks one event manager each, the results are
 * sorted by state and date, and each becomes a UI element under elementsParent. The work is split
 * over the intro. Its start clears the old rows and asks for a missing area challenge, and its end
 * collects and shows the new ones. While enabled, the popup also listens to its rows and closes
 * when one leads to a map or a level.
 */
#include "events/calendar/EventsCalendarPopup.h"

#include <algorithm>

#include "engine/objects/World.h"
#include "engine/render/Sprite.h"
#include "engine/resources/Template.h"
#include "events/calendar/EventsCalendarUiElement.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/chooseone/ChooseOneEventData.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/schedule/EventDates.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "events/streak/StreakEventsManager.h"
#include "foundation/objects/Listen.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/popups/NewPopupService.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(EventsCalendarPopup);

namespace {

using engine::TimeSpan;
using Rows = std::vector<EventCalendarData>;
using enum EventType;

constexpr int kDays = EventsCalendarPopup::MaxDays;

// The first of each look.
void AddMaps(Rows& rows) {
  if (!MinimapEventManager::Instance()) return;
  for (const auto& map : MinimapEventManager::Instance()->GetAllMinimapEvents()) {
    const std::optional<EventType> kind = KindOf(map->type);
    // Both times are dereferenced further down, so only maps that pass this check may get there.
    if (!kind || !IsValidDateTime(map->parsedStartTime(), map->parsedEndTime(), kDays)) continue;
    // Whichever comes first in the manager's list wins: of two fall maps within the eight days,
    // the second gets no row.
    if (std::ranges::count(rows, *kind, &EventCalendarData::type) > 0) continue;
    // A map asks for levels that are won, and a row for the one that comes next.
    rows.push_back({*kind, map->ID, map->header_id, *map->parsedStartTime(), *map->parsedEndTime(),
                    map->requiredLevel + 1});
  }
}

// The streak and the goal rest until the server has told its time.
void AddStreak(Rows& rows) {
  if (!ServerTime::isServerTimeFetched()) return;
  const auto streak = StreakEventsManager::GetNextStreakEventsData(kDays);
  if (streak.m_id.empty()) return;
  const engine::DateTime start = streak.parsedStartDate().value_or(engine::DateTime());
  // The level goes in unchanged, unlike a map's, which needs 1 added: a map that asks for 9 won
  // levels gets a row for level 10.
  rows.push_back({SteakEvent, streak.m_id, "SteakEvent", start,
                  start + TimeSpan::FromHours(streak.m_hourDuration), streak.m_requiredLevel});
}

void AddSeasonal(Rows& rows) {
  if (!ServerTime::isServerTimeFetched()) return;
  const auto goal = SeasonalEventManager::GetNextSeasonalEventInDays(kDays);
  if (goal.ID.empty()) return;
  rows.push_back({LevelChallenge, goal.ID, "LevelChallenge", goal.parsedStartTime, goal.parsedEndTime,
                  goal.requiredLevel});
}

AreaChallengeModeData LatestAreaChallenge() {
  AreaChallengeManager::GetCurrentChallengeState();  // Takes up what the board has told since.
  return AreaChallengeManager::GetChallengeModeDataBaseByDay(kDays);
}

// A player who came without a network has yet to hear when it ends.
void AskForAreaChallenge() {
  // Without a record there is no player to ask for. The request isn't awaited; OnIntroEnd uses
  // whatever is known by then.
  if (VuvavedSaveService::Record() && !LatestAreaChallenge().parsedEndTime)
    AreaChallengeManager::CheckWhichChallengeIsActive();
}

void AddAreaChallenge(Rows& rows) {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return;  // A preview has no player.
  const auto challenge = LatestAreaChallenge();
  // Only a player who has reached the minimum can have outgrown the challenge. With a minimum of
  // 20 and level 15 next, the row stays and is shown as locked.
  const int nextLevel = record->highestLevelCompletedIndex + 2;
  // It never comes to a player who is past its levels.
  const bool isOutgrown = nextLevel >= challenge.minLevelToApply &&
                          !AreaChallengeManager::IsChallengeUnlocked(nextLevel, challenge);
  if (challenge.ID.empty() || isOutgrown || challenge.parsedEndTime <= ServerTime::Now()) return;
  // No id is set, because completion of this kind is asked of AreaChallengeManager and not looked
  // up by id.
  rows.push_back({.type = AreaChallenge,
                  .name = "AreaChallenge",
                  .startDate = challenge.parsedStartTime,
                  .endDate = challenge.parsedEndTime,
                  .minLevelToUnlock = challenge.minLevelToApply,
                  .showTimer = false});
}

void AddChooseOne(Rows& rows) {
  const ChooseOneEventData* boxes = ChooseOneEventManager::GetCurrentEvent();
  if (!boxes || !ChooseOneEventManager::IsEnable()) return;
  // The row gets the player's local day as its span, from midnight to midnight.
  const engine::DateTime today = ServerTime::Now().ToLocal().Midnight();
  rows.push_back({.type = ChooseOne,
                  .name = "ChooseOne",
                  .startDate = today,
                  .endDate = today + TimeSpan::FromDays(1),
                  // Like a map, it asks for levels that are won.
                  .minLevelToUnlock = boxes->minLevel + 1,
                  .isTopEvent = true});
}

// Gives the group and, for locked rows only, the level within it. The order of the checks matters:
// a top event that is still locked goes to the end, and a completed one counts as completed
// whether it runs or not. The 0 elsewhere leaves the order inside a group to the start date.
std::pair<int, int> PlaceOf(const EventCalendarData& event) {
  enum Group { top, running, completed, coming, locked };
  if (!event.IsEventUnlocked()) return {locked, event.minLevelToUnlock};
  if (event.isTopEvent) return {top, 0};
  if (event.IsEventCompleted()) return {completed, 0};
  return {event.IsRunning() ? running : coming, 0};
}

}  // namespace

void EventsCalendarPopup::EventsTypeSprites::Fields(engine::Fields& f) {
  f("type", type);
  f("image", image);
}

void EventsCalendarPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("eventElement", eventElement);
  f("elementsParent", elementsParent);
  f("emptyNote", emptyNote);
  f("eventsSprites", eventsSprites);
}

void EventsCalendarPopup::Init() {
  Rows rows;
  // The order of this list shows only between rows of equal place and date, where the stable sort
  // keeps it.
  for (auto add : {AddMaps, AddStreak, AddSeasonal, AddAreaChallenge, AddChooseOne}) add(rows);
  // The inner loop doesn't stop at a match, so the last sprite listed for a type wins. A row whose
  // type isn't listed keeps no sprite.
  for (EventCalendarData& row : rows)
    for (const EventsTypeSprites& entry : eventsSprites)
      if (entry.type == row.type) row.backgroundSprite = entry.image;
  _activeEvents = OrderEventsByDate(std::move(rows));
}

Rows EventsCalendarPopup::OrderEventsByDate(Rows events) {
  // Pairs compare from left to right: group, then level, then start date. A running event that
  // started on Monday comes before one from Tuesday, and both before any completed one.
  std::ranges::stable_sort(
      events, {}, [](const EventCalendarData& event) { return std::pair(PlaceOf(event), event.startDate); });
  return events;
}

void EventsCalendarPopup::OnEnable() {
  ClosePopup::OnEnable();
  ListenToRows(true);
}

void EventsCalendarPopup::OnDisable() {
  // Undone in reverse order of OnEnable, before the base class shuts down.
  ListenToRows(false);
  ClosePopup::OnDisable();
}

void EventsCalendarPopup::ListenToRows(bool on) {
  // Only these two clicks close the popup from here; the other events of the row class aren't
  // listened to.
  Listen(on, EventsCalendarUiElement::OnMinimapClicked, this, &EventsCalendarPopup::CloseItself);
  Listen(on, EventsCalendarUiElement::OnLevelEventClicked, this, &EventsCalendarPopup::CloseItself);
}

void EventsCalendarPopup::OnIntroStart() {
  ClosePopup::OnIntroStart();
  // Removes what the last opening left, so that old rows don't show during the intro.
  ClearRows();
  AskForAreaChallenge();
}

void EventsCalendarPopup::OnIntroEnd() {
  ClosePopup::OnIntroEnd();
  // Cleared once more, so that rows can't stand twice if this runs again without a new start.
  ClearRows();
  Init();
  SetShown(emptyNote, _activeEvents.empty());
  int index = 0;
  for (const EventCalendarData& event : _activeEvents) {
    auto* row = engine::Instantiate(eventElement, elementsParent.Get()).Get<EventsCalendarUiElement>();
    // The data must be set before Init, which reads it for everything it shows.
    row->SetData(event);
    row->Init(index++);
  }
}

void EventsCalendarPopup::ClearRows() {
  // Inactive rows are included, or hidden ones would stay behind under the parent.
  for (auto* row : elementsParent->GetAllInChildren<EventsCalendarUiElement>(engine::Inactive::Include))
    engine::Destroy(&row->Object());
  _activeEvents.clear();
  SetShown(emptyNote, false);
}

void EventsCalendarPopup::OnCloseClicked() {
  ClosePopup::OnCloseClicked();
  CloseItself();
}

void EventsCalendarPopup::CloseItself() {
  NewPopupService::Instance()->ClosePopup(this);
}

}  // namespace game
