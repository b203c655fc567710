#include "foundation/services/ServerTime.h"

#include "engine/machine/Device.h"
#include "engine/machine/Random.h"
#include "engine/machine/Web.h"
#include "engine/objects/World.h"
#include "foundation/collections/ActionExtensions.h"
#include "foundation/objects/CoroutineUtil.h"
#include "online/Hosts.h"

namespace game {
namespace {

constexpr double kRetryInterval = 5;
constexpr const char* kHosts[] = {"SERVER_TIME_HOST_1", "SERVER_TIME_HOST_2"};

std::optional<std::int64_t> ReadDate(const std::string& text) {
  auto date = engine::DateTime::ParseExact(text, "MM/dd/yyyy HH:mm:ss", engine::Zone::Local);
  if (!date) date = engine::DateTime::Parse(text, engine::Zone::Local);
  return date ? std::optional(date->UnixSeconds()) : std::nullopt;
}

}  // namespace

void ServerTime::CreateInternetChecker() {
  SetInstance(&engine::NewObject<ServerTime>("ServerTime"));
  engine::KeepAcrossScenes(Instance()->Object());
}

std::int64_t ServerTime::GetCurrentServerTime() {
  if (!isServerTimeFetched()) return 0;
  return *Instance()->serverTime +
         static_cast<std::int64_t>(engine::Time::Real() - Instance()->lastUpdatedServerTime);
}

engine::Routine ServerTime::AskUntilFetched() {
  while (!serverTime) {
    if (engine::Device::Instance().isOnline() && !isFetchingServerTime()) FetchServerTime();
    co_await CoroutineUtil::WaitForRealSeconds(kRetryInterval);
  }
}

engine::Routine ServerTime::Ask() {
  // An answer that was kept somewhere on the way would tell an old time.
  const std::string query = "?nocache=" + std::to_string(engine::Random().Int(INT32_MIN, INT32_MAX));
  for (const char* host : kHosts) {
    engine::WebAnswer answer =
        co_await engine::Web::Send({.url = online::HostOf(host) + query, .silenceLimit = 10});
    if (const auto date = ReadDate(answer.headers.Get("Date"))) co_return OnTimeFetched(*date);
  }
}

void ServerTime::OnTimeFetched(std::int64_t secondsSinceEpoch) {
  serverTime = secondsSinceEpoch;
  lastUpdatedServerTime = engine::Time::Real();
  Dispatch(ServerTimeFetchedEvent);
}

}  // namespace game
