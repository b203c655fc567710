/*
 * Fetches title data and the server's time; the time request falls back on the device's clock, so
 * its caller gets a usable date either way.
 */
#include "account/backend/FabTitleData.h"

#include "online/backend/client/Backend.h"

namespace game {

using namespace online;

void FabTitleData::GetTitleData(const std::vector<std::string>& keys, OnAnswer<DataAnswer> onGet,
                                OnFailed onFailed) {
  Backend::Instance().Call(calls::kGetTitleData, {keys}, std::move(onGet), std::move(onFailed));
}

void FabTitleData::GetServerTime(OnAnswer<PfGetTimeResult> result) {
  if (!result) return;
  // The default argument lets this serve both as the error call-back and, called without one, for
  // an answer that has no time.
  const auto fail = [result](const BackendError& = {}) { result({false, engine::DateTime::UtcNow()}); };
  const auto tell = [=](const online::ServerTime& answer) {
    answer.time ? result({true, answer.time}) : fail();
  };
  Backend::Instance().Call(calls::kGetTime, {}, tell, fail);
}

}  // namespace game
