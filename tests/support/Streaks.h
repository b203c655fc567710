#pragma once

#include <array>

#include "engine/app/Driver.h"
#include "events/streak/StreakEventsManager.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

// Puts the player of a running game into the streak event of the first days, at a step that they have seen.
inline void JoinStreak(engine::Driver& play, int progress, std::array<BoosterType, 3> rewards,
                       StreakLoseType loseType = StreakLoseType::CompleteDrop) {
  StreakEventsDatabase& table = StreakEventsManager::Instance()->database;
  play.WaitUntil("the served streaks", [&] { return table.IsUpToDate(); });
  StreakEventData event{.m_id = "test",
                        .m_startDate = "02/28/2027 12:00:00",
                        .m_hourDuration = 72,
                        .m_streakLoseType = loseType};
  event.m_firstStreakReward.booster = rewards[0];
  event.m_secondStreakReward.booster = rewards[1];
  event.m_thirdStreakReward.booster = rewards[2];
  table.UpdateData({{"test", {event}}});

  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  record.currentStreakEventId = event.m_id;
  record.currentStreakProgress = record.userViewedStreakProgress = progress;
}

}  // namespace game
