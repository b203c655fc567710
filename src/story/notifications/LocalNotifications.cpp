/*
 * Turns the player's record and the calendars of the events into reminders for the platform's
 * notification center. Losing the focus runs the rules, and getting it back cancels what they
 * sent. A rule decides whether its reminder applies and how long it has to wait, then hands a text
 * id to Post, or to PostAt if it has a point in time. Both lead to ScheduleNotification, which
 * does the sending. The channel is registered on creation, while the question for permission waits
 * in a routine of its own.
 */
#include "story/notifications/LocalNotifications.h"

#include <algorithm>
#include <stdexcept>

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "content/constants/GameConstants.h"
#include "engine/base/Fields.h"
#include "engine/data/Random.h"
#include "engine/objects/World.h"
#include "events/challenges/ChallengeManager.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "events/streak/StreakEventsManager.h"
#include "foundation/logging/CorvaneLog.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/Localization.h"
#include "online/notifications/NotificationCenter.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/missions/MissionService.h"
#include "story/cinematics/CutsceneDirector.h"

namespace game {
namespace {

using engine::DateTime;
using engine::TimeSpan;

// The channel is registered under this id and each reminder names it, so the two have to agree.
constexpr const char* kChannel = "default_channel";
// Zinnet is rescued in it.
constexpr int kFirstLevelIndex = -1;
constexpr int kLevelsToNearMission = 4;
// Limits the search for streaks and seasons; the maps are taken from the full list.
constexpr int kDaysOfEventsAhead = 7;

online::NotificationCenter& Center() {
  return *online::NotificationCenter::Instance();
}

// The platform's question covers the screen, and the story's cards, a load and a level run on beneath it.
bool MayBeCovered() {
  const std::string scene = engine::World::Instance().ActiveSceneName();
  return !shooter::LoadingScreen::IsLoading() && scene != CutsceneDirector::kScene &&
         scene != shooter::BaseGameInitializer::kGameplayScene;
}

}  // namespace

ENGINE_COMPONENT(LocalNotifications);

void LocalNotifications::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("isInEditor", isInEditor);
}

void LocalNotifications::Init() {
  // A second component changes neither the instance nor the channel.
  if (Instance()) return;
  SetInstance(this);
  // The player may leave before the first frame.
  CreateNotificationChannel();
}

void LocalNotifications::CreateNotificationChannel() {
  Center().RegisterChannel(
      {.id = kChannel, .name = "Default Channel", .description = "For testing purposes", .importance = 4});
}

engine::Routine LocalNotifications::RequestNotificationPermissionCoroutine() {
  co_await engine::Seconds(5);
  // Checked after the pause, so a load or a level that begins during the five seconds still holds
  // the question back.
  co_await engine::Until(MayBeCovered);
  const online::NotificationPermission status = co_await Center().RequestPermission();
  UpdateNotificationsPermission(status == online::NotificationPermission::Allowed, engine::EnumName(status));
}

void LocalNotifications::UpdateNotificationsPermission(bool granted, const std::string& message) {
  // The answer is only logged; the scheduling doesn't depend on it.
  CorvaneLog::Log(this,
                  granted ? "Notification permission granted" : "Notification permission denied: " + message);
}

void LocalNotifications::OnFocus(bool hasFocus) {
  if (hasFocus) return CancelAllNotifications();
  ScheduleAllNotifications();
}

void LocalNotifications::ScheduleAllNotifications() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // Without a record the flag stays false, so the next loss of focus tries again.
  if (hasSetNotifs || !record) return;
  UnlockSpecificWumple(*record);
  UnlockGeneralWumple(*record);
  SetHeartsRefilledTimer(*record);
  SetBrunkosChallengeEnding();
  SetWumpleBerryCollectionNotice(*record);
  // The days count from the moment the focus is lost. As a return cancels these four, each absence
  // starts the count anew.
  DayXRetentionNotification(1, Ids::Retention1D);
  DayXRetentionNotification(7, Ids::Retention7D);
  DayXRetentionNotification(14, Ids::Retention14D);
  DayXRetentionNotification(30, Ids::Retention30D);
  EventsNotifications(*record);
  CollectCoinLocalization(*record);
  hasSetNotifs = true;
}

void LocalNotifications::CancelAllNotifications() {
  Center().CancelAll();
  hasSetNotifs = false;
}

// --- one reminder ---

void LocalNotifications::ScheduleNotification(TimeSpan delay, Ids notificationId, const std::string& message,
                                              std::string title) {
  // Tested before isInEditor, so a missing text is reported in the editor too, where nothing is
  // sent.
  if (message.find("NO_KEY") != std::string::npos) return Refuse(notificationId);
  if (isInEditor) return;
  if (title.empty()) title = Localization::GetText("Vuvaved");

  const int id = static_cast<int>(notificationId);
  CorvaneLog::Log(this, "Cancelling scheduled notification of type: " + engine::EnumName(notificationId));
  try {
    Center().Cancel(id);
    // PostAt measures the delay against the server's time, and here it is added to UtcNow. What is
    // kept is the length of the wait, even where the two clocks differ.
    Center().Send({.id = id,
                   .channelId = kChannel,
                   .title = title,
                   .text = message,
                   .color = {1, 1, 1, 1},
                   .fireTime = DateTime::UtcNow() + delay});
  } catch (const std::invalid_argument& error) {
    // Costs this one reminder only: the rules that come after it still run.
    LogIt::Error(this, std::string("ScheduleNotification exception :") + error.what());
  }
}

void LocalNotifications::Refuse(Ids id) {
  CorvaneLog::Error(this, "Aborting new notification since message could not be properly localized. Type: " +
                              engine::EnumName(id));
}

void LocalNotifications::Post(TimeSpan delay, Ids id, const std::string& textId) {
  // Refuses an id that has no text before looking it up. ScheduleNotification checks the text
  // itself once more.
  if (!Localization::HasTextId(textId)) return Refuse(id);
  ScheduleNotification(delay, id, Localization::GetText(textId));
}

void LocalNotifications::PostAt(DateTime time, Ids id, const std::string& textId) {
  Post(time - ServerTime::Now(), id, textId);
}

bool LocalNotifications::IsValidDateTime(std::optional<DateTime> start) {
  // A missing start counts as not to come, and so does one that is exactly now.
  return start && ServerTime::Now() < *start;
}

// --- the rules ---

void LocalNotifications::UnlockSpecificWumple(const VuvavedPlayerData& record) {
  const int index = record.highestLevelCompletedIndex;
  // Holds when the mission's level directly follows the highest completed one: for a mission at
  // index 20, that is a record of 19.
  const auto isNext = [&](int mission) { return index == mission - 1; };
  const TimeSpan soon = TimeSpan::FromMinutes(30);
  // The first level has index -1, so a lower record means that not even this one is completed.
  if (index < kFirstLevelIndex) return Post(soon, Ids::UnlockZinnetta, "NOTIF_UNLOCK_ZINNET");
  // Has to stand before the test for Morvath, which is also true one level short of Brunko's and
  // would take this case.
  if (isNext(MissionService::BrunkoUnlockLevelIndex))
    return Post(soon, Ids::UnlockBrunko, "NOTIF_UNLOCK_BRUNKO");
  // Morvath holds him.
  if (index < MissionService::BrunkoUnlockLevelIndex)
    return Post(soon, Ids::BeatMorvath, "NOTIF_BEAT_MORVATH");
  // From here on Brunko's level is completed. Who isn't directly before Quillo's or Tumbo's level
  // gets no reminder from this rule.
  if (isNext(MissionService::QuilloUnlockLevelIndex))
    return Post(soon, Ids::UnlockQuillo, "NOTIF_UNLOCK_QUILLO");
  if (isNext(MissionService::TumboUnlockLevelIndex))
    return Post(soon, Ids::UnlockTumbo, "NOTIF_UNLOCK_TUMBO");
}

void LocalNotifications::UnlockGeneralWumple(const VuvavedPlayerData& record) {
  // Only the constants tell where the levels end.
  if (!MissionService::Instance() || !GameConstants::ConstantsLoaded()) return;
  const std::optional<int> next = MissionService::GetNextMissionLevelIndex();
  if (!next) return;
  // These have reminders of their own.
  for (int told : {MissionService::ZinnetUnlockLevelIndex, MissionService::BrunkoUnlockLevelIndex,
                   MissionService::QuilloUnlockLevelIndex, MissionService::TumboUnlockLevelIndex})
    if (*next == told) return;
  // Counts the levels that lie before the mission's own. With index 10 completed and the mission
  // at 14 these are 11, 12 and 13, so 3. Missions from 11 to 15 give 0 to 4 and are announced; a
  // negative count means that the mission is behind the player.
  const int levelsToGo = *next - (record.highestLevelCompletedIndex + 1);
  if (levelsToGo >= 0 && levelsToGo <= kLevelsToNearMission)
    Post(TimeSpan::FromDays(1), Ids::UnlockWumple, "NOTIF_UNLOCK_WUMPLE");
}

void LocalNotifications::SetHeartsRefilledTimer(const VuvavedPlayerData& record) {
  if (!GameConstants::NotificationRules.allowHeartsRefilled) return;
  const HeartService& hearts = HeartService::Any();
  const int missing = hearts.MaxHearts() - record.hearts;
  if (record.extraHearts > 0 || missing <= 0)
    return CorvaneLog::Log(this,
                           "Not scheduling hearts refill timer. User hearts meet or exceed max hearts.");
  if (hearts.IsUnlimitedHeartsActive())
    return CorvaneLog::Log(this,
                           "Not scheduling hearts refill timer. Unlimited hearts event or booster active.");

  // The missing hearts are counted together from the start of the refill. With 3 missing, 30
  // minutes for each and a start 10 minutes ago, the wait is 90 - 10 = 80 minutes.
  const TimeSpan growth(missing * hearts.TotalHeartRegenTime().Ticks());
  const TimeSpan wait = record.heartReplenishStartTime + growth - ServerTime::Now();
  Post(wait, Ids::HeartRefill, "LPUSH_HeartsFilled");
}

void LocalNotifications::SetBrunkosChallengeEnding() {
  const std::optional<TimeSpan> left =
      ChallengeManager::challengeIsInProgress() ? ActiveChallengeData::timeRemaining() : std::nullopt;
  if (!left)
    return CorvaneLog::Log(this, "Not scheduling brunko challenge notifications. Challenge inactive.");
  // With five hours left the reminder comes in three. With two hours or less its moment has
  // passed, and nothing is posted.
  const TimeSpan delay = *left - TimeSpan::FromHours(2);
  if (delay > TimeSpan()) return Post(delay, Ids::BrunkoEnding, "LPUSH_BrunkoAlmostComplete");
  CorvaneLog::Log(this, "Not scheduling brunko challenge ending notification. Trigger time already past.");
}

void LocalNotifications::SetWumpleBerryCollectionNotice(const VuvavedPlayerData& record) {
  // At zero or below the berries are ripe already, and no reminder is set.
  const TimeSpan wait = record.TimeUntilRipe();
  if (wait > TimeSpan()) return Post(wait, Ids::WumpleBerryCollect, "LPUSH_WumpleBerryCollect");
  CorvaneLog::Log(this, "Not scheduling Wumpleberry Collection notification. Wumpleberry not yet collected.");
}

std::string LocalNotifications::GetRetentionLocalizedKey(Ids notifType) {
  if (notifType < Ids::Retention1D || notifType > Ids::Retention30D) return {};
  constexpr const char* kPeriods[] = {"1D_", "7D_", "14D_", "30D_"};
  // The distance from Retention1D picks the period: Retention14D gives 116 - 114 = 2, and so
  // "14D_". The four ids have to stay consecutive and in the order of this table.
  const char* period = kPeriods[static_cast<int>(notifType) - static_cast<int>(Ids::Retention1D)];
  // The upper bound is left out, so the number runs from 1 to 6, as in NOTIF_RETENTION_7D_4.
  return std::string("NOTIF_RETENTION_") + period + std::to_string(engine::Random::Shared().Int(1, 7));
}

void LocalNotifications::DayXRetentionNotification(int days, Ids notifType) {
  Post(TimeSpan::FromDays(days), notifType, GetRetentionLocalizedKey(notifType));
}

void LocalNotifications::EventsNotifications(const VuvavedPlayerData& record) {
  if (!GameConstants::ConstantsLoaded()) return;  // They name the cohorts.
  const auto announce = [&](std::optional<DateTime> start, int requiredLevel, Ids id, const char* textId) {
    // The required level is compared with the completed index plus two: an event for level 10 is
    // announced from index 8 on.
    if (IsValidDateTime(start) && record.highestLevelCompletedIndex + 2 >= requiredLevel)
      PostAt(*start, id, textId);
  };

  if (const auto streak = StreakEventsManager::GetComingStreakEventsData(kDaysOfEventsAhead);
      !streak.m_id.empty())
    announce(streak.parsedStartDate(), streak.m_requiredLevel, Ids::StreakEvent, "NOTIF_STREAKEVENT_START");
  if (const auto season = SeasonalEventManager::GetComingSeasonalEventInDays(kDaysOfEventsAhead);
      !season.ID.empty())
    announce(season.parsedStartTime, season.requiredLevel, Ids::LevelChallenge, "NOTIF_LEVELCHALLENGE_START");

  const MinimapEventManager* events = MinimapEventManager::Instance();
  if (!events) return;
  // The maps of one look share a reminder, which is for the next of them.
  const auto maps = events->GetAllMinimapEvents();
  const auto announceNext = [&](MinimapEventType look, Ids id, const char* textId) {
    // Ends as the earliest start among the maps of this look that are still to come and open to
    // the player. With starts in 3, 5 and 2 days, the third map replaces the first; on a tie the
    // earlier in the list stays. IsValidDateTime has to be tested before the starts are compared,
    // as it also makes sure that there is one.
    const MinimapEventData* next = nullptr;
    for (const auto& map : maps)
      if (map->type == look && IsValidDateTime(map->parsedStartTime()) && events->LevelRequirementMet(*map) &&
          (!next || *map->parsedStartTime() < *next->parsedStartTime()))
        next = map.get();
    if (next) PostAt(*next->parsedStartTime(), id, textId);
  };
  announceNext(MinimapEventType::Halloween, Ids::Castle, "NOTIF_CARTLE_START");
  announceNext(MinimapEventType::Long, Ids::BerryHill, "NOTIF_WUMPLEBERRYHILL_START");
}

void LocalNotifications::CollectCoinLocalization(const VuvavedPlayerData& record) {
  if (std::ranges::none_of(record.playerLocations, &PlayerRequestLocationData::isRequested)) return;
  // Reckoned from midnight of the player's own day: 24 hours reach the next midnight, and ten more
  // lead to ten in the morning.
  const DateTime tenTomorrow = ServerTime::Now().ToLocal().Midnight() + TimeSpan::FromHours(34);
  PostAt(tenTomorrow, Ids::CollectCoins, "NOTIF_COLLECT_COINS");
}

}  // namespace game
