/*
 * Asks the back-end for title data by keys and for its time, and passes what comes back to the
 * caller's callbacks.
 */
#include "playerdata/backend/FabTitleData.h"

#include "online/backend/client/Backend.h"

namespace game {

using namespace online;

void FabTitleData::GetTitleData(const std::vector<std::string>& keys, OnAnswer<DataAnswer> onGet,
                                OnFailed onFailed) {
  Backend::Instance().Call(calls::kGetTitleData, {keys}, std::move(onGet), std::move(onFailed));
}

void FabTitleData::GetServerTime(OnAnswer<PfGetTimeResult> result) {
  // Without a callback nobody would hear the answer, so nothing is asked.
  if (!result) return;
  // A failure is answered too, marked false and with this machine's own UTC time, so callers must
  // look at the mark before they use the date.
  Backend::Instance().Call(
      calls::kGetTime, {}, [result](const online::ServerTime& answer) { result({true, answer.time}); },
      [result](const BackendError&) { result({false, engine::DateTime::UtcNow()}); });
}

}  // namespace game
