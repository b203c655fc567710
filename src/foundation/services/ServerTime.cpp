/*
 * Keeps one reading of a server's clock with the real time at which it was stored, and derives the
 * present by adding what has passed since. The checker object's routine asks the hosts in turn
 * until a reading is held. Take stores it, for that routine and for outside callers alike, and
 * ignores later ones. It also drops a reading that comes before the checker exists.
 */
#include "foundation/services/ServerTime.h"

#include "engine/data/Random.h"
#include "engine/device/Device.h"
#include "engine/objects/World.h"
#include "engine/web/Web.h"
#include "foundation/collections/ActionExtensions.h"
#include "online/Hosts.h"

namespace game {
namespace {

constexpr double kInterval = 5;
constexpr double kOldestAnswer = 30;
constexpr const char* kHosts[] = {"SERVER_TIME_HOST_1", "SERVER_TIME_HOST_2"};

}  // namespace

void ServerTime::CreateInternetChecker() {
  auto& checker = engine::NewObject<ServerTime>("ServerTime");
  engine::KeepAcrossScenes(checker.Object());
  SetInstance(&checker);
}

void ServerTime::Take(engine::DateTime now, double askedAt) {
  if (!Instance() || isServerTimeFetched()) return;
  // It was on its way while the device slept.
  if (engine::Time::Real() - askedAt > kOldestAnswer) return;
  Instance()->serverTime = now.UnixSeconds();
  Instance()->lastUpdatedServerTime = engine::Time::Real();
  Dispatch(ServerTimeFetchedEvent);
}

std::int64_t ServerTime::GetCurrentServerTime() {
  if (!isServerTimeFetched()) return 0;
  // A reading of 1000 stored at real time 50 gives 1012 at 62.9, as the cast drops the fraction.
  return *Instance()->serverTime +
         static_cast<std::int64_t>(engine::Time::Real() - Instance()->lastUpdatedServerTime);
}

engine::DateTime ServerTime::Now() {
  if (!isServerTimeFetched()) return engine::DateTime::UtcNow();
  return engine::DateTime::FromUnixSeconds(*Instance()->serverTime) +
         engine::TimeSpan::FromSeconds(engine::Time::Real() - Instance()->lastUpdatedServerTime);
}

engine::Routine ServerTime::KeepAsking() {
  while (!serverTime) {
    // A pass over the hosts can outlast the interval, so a new one starts only when none is
    // running.
    if (engine::Device::Instance().isOnline() && !isFetchingServerTime()) fetch_ = StartRoutine(Ask());
    co_await engine::RealSeconds(kInterval);
  }
}

engine::Routine ServerTime::Ask() {
  // An answer that was kept somewhere on the way would tell an old time.
  const std::string query = "?nocache=" + std::to_string(engine::Random().Int(INT32_MIN, INT32_MAX));
  for (const char* host : kHosts) {
    // Noted anew for each host and before the request, so that the age that Take checks covers the
    // whole wait.
    const double askedAt = engine::Time::Real();
    engine::WebAnswer answer =
        co_await engine::Web::Send({.url = online::HostOf(host) + query, .silenceLimit = 10});
    const auto date = engine::DateTime::Parse(answer.headers.Get("Date"), engine::Zone::Local);
    // Without a readable date the next host is asked. A readable one ends the pass even if Take
    // rejects it as too old; KeepAsking then begins another.
    if (date) co_return Take(*date, askedAt);
  }
}

}  // namespace game
