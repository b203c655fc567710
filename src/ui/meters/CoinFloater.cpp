/*
 * Moves a pooled coin in one routine: out to its burst place, a rest there, then on to the target.
 * InitFloater starts it, and DoneFloater tells the owner when it is over.
 */
#include "ui/meters/CoinFloater.h"

#include "engine/animation/Easing.h"
#include "engine/objects/Time.h"

namespace game {

ENGINE_COMPONENT(CoinFloater);

void CoinFloater::InitFloater(long long floatId, engine::Vec2 burst, engine::GameObject& target,
                              const CoinFlight& flight) {
  floatId_ = floatId;
  StartRoutine(Fly(burst, &target, flight));
}

engine::Routine CoinFloater::Fly(engine::Vec2 burst, engine::Ref<engine::GameObject> target,
                                 CoinFlight flight) {
  const engine::Vec2 source = GetTransform().Position();
  const double start = engine::Time::Now();
  auto passed = [start] { return static_cast<float>(engine::Time::Now() - start); };
  // A duration of 0 skips the loop, and with it the division.
  for (; passed() < flight.burstDuration; co_await engine::NextFrame())
    MoveTo(Lerp(source, burst, Eased(engine::Ease::OutCubic, passed() / flight.burstDuration)));
  MoveTo(burst);

  // By the clock since the start, so that a slow frame makes nobody late.
  const float begin = flight.burstDuration + flight.floatDelay, end = begin + flight.floatDuration;
  while (passed() < begin) co_await engine::NextFrame();
  // Read once, after the rest, so a target that moves later isn't followed. If it is gone by now,
  // the burst place stands in for it.
  const engine::Vec2 destination = target ? engine::Vec2(target->transform.Position()) : burst;
  for (; passed() < end; co_await engine::NextFrame()) {
    const float t = Eased(engine::Ease::InCubic, (passed() - begin) / flight.floatDuration);
    // Each axis weighs both ends by its own curve. A straight curve at t = 0.25 gives a quarter of
    // the target and three quarters of the burst place; different curves for x and y bend the
    // path.
    MoveTo({destination.x * flight.xCurve.Evaluate(t) + burst.x * flight.xCurve.Evaluate(1 - t),
            destination.y * flight.yCurve.Evaluate(t) + burst.y * flight.yCurve.Evaluate(1 - t)});
  }
  // Must stay last: the handler may return the coin to the pool from within this call, and
  // OnDespawn stops this routine.
  DoneFloater(*this);
}

void CoinFloater::MoveTo(engine::Vec2 place) {
  GetTransform().SetPosition({place, GetTransform().Position().z});
}

void CoinFloater::OnDespawn() {
  DoneFloater.Clear();
  StopAllRoutines();
}

}  // namespace game
