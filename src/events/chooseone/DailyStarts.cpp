#include "events/chooseone/DailyStarts.h"

#include "engine/base/PerRun.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/record/OneGrant.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

using engine::DateTime;
using engine::TimeSpan;

namespace {

engine::PerRun<std::string> grantIdOfLatest;

// A day may come twice: a clock was ahead, or the player has flown west.
std::string IdOfFreeGame(const VuvavedPlayerData& record) {
  std::string id = "ChooseOne:" + std::to_string(record.lastTimeChooseOneEventPlayer) + ":1";
  while (IsMarked(record.grantMarks, id)) id += "+";
  return id;
}

}  // namespace

void DailyStarts::ApplyDailyReset() {
  if (TimeLeft() > TimeSpan()) return;
  record_.lastTimeChooseOneEventPlayer = -1;
  record_.retryTimesChooseOneEvent = 0;
}

void DailyStarts::CountStart() {
  ApplyDailyReset();
  record_.lastTimeChooseOneEventPlayer = ServerTime::BestGuess().ToLocal().Midnight().Ticks();
  ++record_.retryTimesChooseOneEvent;
  *grantIdOfLatest = Count() > 1 ? "" : IdOfFreeGame(record_);
}

int DailyStarts::Count() const {
  return record_.retryTimesChooseOneEvent;
}

const std::string& DailyStarts::GrantId() {
  return *grantIdOfLatest;
}

TimeSpan DailyStarts::TimeLeft() const {
  if (record_.lastTimeChooseOneEventPlayer <= 0) return {};
  const DateTime day(record_.lastTimeChooseOneEventPlayer, engine::Zone::Local);
  return day + TimeSpan(TimeSpan::kDay) - ServerTime::BestGuess();
}

}  // namespace game
