#pragma once

#include <optional>
#include <string>

#include "engine/base/Enum.h"
#include "engine/data/DateTime.h"
#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

struct VuvavedPlayerData;

// Reminds a player who is away: of full lives, ripe berries, events that begin. All reminders are worked out
// anew when the game loses the focus, and taken back when it gets it again.
class LocalNotifications : public engine::Component, public Singleton<LocalNotifications> {
 public:
  // The platform knows them by these numbers.
  enum class Ids {
    HeartRefill = 100,
    Retention4hr = 101,
    TuvoHalfway = 102,
    TuvoAlmost = 103,
    TuvoImminent = 104,
    BrunkoEnding = 111,
    WumpleBerryCollect = 112,
    WumpleDecorRequestNotify = 113,
    Retention1D = 114,
    Retention7D = 115,
    Retention14D = 116,
    Retention30D = 117,
    UnlockWumple = 118,
    UnlockZinnetta = 119,
    UnlockBrunko = 120,
    UnlockQuillo = 121,
    UnlockTumbo = 122,
    BeatMorvath = 123,
    StreakEvent = 124,
    LevelChallenge = 125,
    Castle = 126,
    BerryHill = 127,
    CollectCoins = 128,
  };

  void Init();

  // Once for each absence, and not without a record.
  void ScheduleAllNotifications();
  void CancelAllNotifications();
  // In place of the last of its kind. The title is the game's name unless one is given.
  void ScheduleNotification(engine::TimeSpan delay, Ids notificationId, const std::string& message,
                            std::string title = {});

  // One of six for each period; empty for what is no retention reminder.
  static std::string GetRetentionLocalizedKey(Ids notifType);
  // It is still to come.
  static bool IsValidDateTime(std::optional<engine::DateTime> start);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override { Init(); }
  void OnStart() override { StartRoutine(RequestNotificationPermissionCoroutine()); }
  void OnFocus(bool hasFocus) override;

 private:
  void CreateNotificationChannel();
  engine::Routine RequestNotificationPermissionCoroutine();
  void UpdateNotificationsPermission(bool granted, const std::string& message);

  void Post(engine::TimeSpan delay, Ids id, const std::string& textId);
  void PostAt(engine::DateTime time, Ids id, const std::string& textId);
  void Refuse(Ids id);

  void UnlockSpecificWumple(const VuvavedPlayerData& record);
  void UnlockGeneralWumple(const VuvavedPlayerData& record);
  void SetHeartsRefilledTimer(const VuvavedPlayerData& record);
  void SetBrunkosChallengeEnding();
  void SetWumpleBerryCollectionNotice(const VuvavedPlayerData& record);
  void DayXRetentionNotification(int days, Ids notifType);
  void EventsNotifications(const VuvavedPlayerData& record);
  void CollectCoinLocalization(const VuvavedPlayerData& record);

  bool hasSetNotifs = false;
  // Sends nothing.
  bool isInEditor = false;
};
ENGINE_ENUM(LocalNotifications::Ids, HeartRefill, Retention4hr, TuvoHalfway, TuvoAlmost, TuvoImminent,
            BrunkoEnding, WumpleBerryCollect, WumpleDecorRequestNotify, Retention1D, Retention7D,
            Retention14D, Retention30D, UnlockWumple, UnlockZinnetta, UnlockBrunko, UnlockQuillo, UnlockTumbo,
            BeatMorvath, StreakEvent, LevelChallenge, Castle, BerryHill, CollectCoins)

}  // namespace game
