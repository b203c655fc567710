/*
 * Turns a gain into a label and a burst of coins, and holds back the counter's new value until a
 * coin lands. StartFloat notes the gain under an id that each of its coins carries; a landing coin
 * comes back through HandleFloatDone, and Complete looks up the id and raises CoinFloatUpdate. The
 * list of gains runs from oldest to newest, and Complete relies on that order. What has been
 * spawned is remembered until it goes back to the pool, so that OnDisable can clear it away.
 */
#include "ui/meters/CoinFloatHud.h"

#include <algorithm>

#include "engine/data/Random.h"
#include "engine/objects/World.h"
#include "foundation/pool/PoolManager.h"
#include "ui/audio/AudioManager.h"
#include "ui/meters/CurrencyCountTooltip.h"

namespace game {

ENGINE_COMPONENT(CoinFloatHud);

namespace {

// In the world; the angle is in degrees, clockwise from the top.
engine::Vec2 OnCircle(const engine::GameObject& source, float angle, float radius) {
  // Sine for x and cosine for y put 0 at the top and 90 at the right: with a radius of 50 these
  // give (0, 50) and (50, 0) in the source's own space.
  const float turn = angle * engine::kDegrees;
  return source.transform.ToWorld({std::sin(turn) * radius, std::cos(turn) * radius});
}

}  // namespace

void CoinFloatHud::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_coinDivisor", m_coinDivisor);
  f("m_floatTimeGap", m_floatTimeGap);
  f("m_floaterPrefab", m_floaterPrefab);
  f("m_currencyTooltipPrefab", m_currencyTooltipPrefab);
  f("m_xCurve", flight_.xCurve);
  f("m_yCurve", flight_.yCurve);
  f("m_coinCollectSFX", m_coinCollectSFX);
  f("m_coinSFXVolume", m_coinSFXVolume);
  f("m_radius", m_radius);
  f("m_burstDuration", flight_.burstDuration);
  f("m_floatDelay", flight_.floatDelay);
  f("m_floatDuration", flight_.floatDuration);
  f("m_currencyCountDisplacement", m_currencyCountDisplacement);
  f("m_maxFloaterCount", m_maxFloaterCount);
}

void CoinFloatHud::StartFloat(int coinDelta, int coinValue, engine::GameObject& source, engine::Vec3 worldPos,
                              engine::GameObject& destination) {
  // Nothing could fly from here, so the value goes to the counter at once.
  if (!IsActiveAndEnabled()) return CoinFloatUpdate(coinValue);
  static long long lastId = 0;
  const long long id = ++lastId;
  // Noted before any coin exists, since Complete passes over an id that isn't in the list.
  m_floatTransactionList.push_back({id, coinValue});
  SpawnCurrencyCountTooltip(coinDelta,
                            source.transform.ToWorld({0, -m_currencyCountDisplacement}) + worldPos);

  // Rounded up, so that even a gain of 1 gets a coin. With a divisor of 10 and a limit of 10, a
  // gain of 25 gives 3 coins and one of 250 gives 10; 0 or less gives none.
  const int count =
      static_cast<int>(std::min(std::ceil(static_cast<float>(coinDelta) / m_coinDivisor), m_maxFloaterCount));
  int flying = 0;
  for (engine::Vec2 burst : GetBurstPositions(source, worldPos, count, m_radius)) {
    auto* floater = Spawn<CoinFloater>(m_floaterPrefab, source.transform.Position() + worldPos);
    if (!floater) break;
    CoinFlight flight = flight_;
    // All coins leave together, and the longer flights spread their landings: with a duration of 1
    // and a gap of 0.1 they take 1, 1.1 and 1.2 seconds.
    flight.floatDuration += m_floatTimeGap * static_cast<float>(flying);
    // Added before the flight starts, because one whose times are all 0 runs to its end without
    // waiting for a frame.
    floater->DoneFloater.Add(this, &CoinFloatHud::HandleFloatDone);
    floater->InitFloater(id, burst, destination, flight);
    ++flying;
  }
  // Nothing will arrive: the counter must not wait for it.
  if (flying == 0) Complete(id);
}

std::vector<engine::Vec2> CoinFloatHud::GetBurstPositions(const engine::GameObject& source,
                                                          engine::Vec3 displacementPos, int itemCount,
                                                          float radius) {
  std::vector<engine::Vec2> positions;
  // Divided by the count, not by one less, so that the last coin doesn't lie on the first: 4 coins
  // stand at 0, 90, 180 and 270 degrees.
  for (int i = 0; i < itemCount; ++i)
    positions.push_back(
        OnCircle(source, 360 * static_cast<float>(i) / static_cast<float>(itemCount), radius) +
        engine::Vec2(displacementPos));
  return positions;
}

engine::Vec2 CoinFloatHud::GetBurstPosition(const engine::GameObject& source, float radius) {
  return OnCircle(source, static_cast<float>(engine::Random::Shared().Int(-180, 180)), radius);
}

template <class T>
T* CoinFloatHud::Spawn(const Prefab& prefab, engine::Vec3 place) {
  engine::GameObject* object = shooter::PoolManager::GetInstance(prefab);
  if (!object) return nullptr;
  // A pooled object may still have the place and size of its last use, so both are set anew under
  // this parent.
  object->SetParent(&Object(), false);
  object->transform.SetPosition(place);
  object->transform.SetLocalScale(1);
  spawned_.emplace_back(object);
  return object->Get<T>();
}

void CoinFloatHud::Despawn(engine::GameObject& object) {
  // Forgotten first: an object in the pool must not be destroyed by a later OnDisable.
  std::erase(spawned_, &object);
  shooter::PoolManager::PoolObject(&object);
}

bool CoinFloatHud::IsFlying() const {
  // Labels are in the same list, but only coins count as flying.
  return std::ranges::any_of(
      spawned_, [](const auto& object) { return object && object->template Get<CoinFloater>(); });
}

void CoinFloatHud::SpawnCurrencyCountTooltip(int coinDelta, engine::Vec3 place) {
  auto* label = Spawn<CurrencyCountTooltip>(m_currencyTooltipPrefab, place);
  if (!label) return;
  label->DoneTooltip.Add(this, &CoinFloatHud::HandleToolTipDone);
  label->InitTooltip(coinDelta);
}

void CoinFloatHud::HandleToolTipDone(CurrencyCountTooltip& currencyCountTooltip) {
  Despawn(currencyCountTooltip.Object());
}

void CoinFloatHud::HandleFloatDone(CoinFloater& coinFloater) {
  if (m_coinCollectSFX) AudioManager::Instance().PlaySoundEffect(m_coinCollectSFX, m_coinSFXVolume);
  // Read before the coin goes back to the pool, where it may be given a new flight.
  const long long id = coinFloater.FloatId();
  Despawn(coinFloater.Object());
  Complete(id);
}

void CoinFloatHud::Complete(long long floatId) {
  auto found = std::ranges::find(m_floatTransactionList, floatId, &CoinFloatTransaction::FloatId);
  // The usual case for every coin of a gain after its first, and for all of them after Overtake.
  if (found == m_floatTransactionList.end()) return;
  // Copied, as the erase below ends the life of the entry. The event comes last, so that a handler
  // that starts another gain finds the list in order.
  const int value = found->coinValue;
  // The values of older gains that still fly are out of date now.
  m_floatTransactionList.erase(m_floatTransactionList.begin(), found + 1);
  CoinFloatUpdate(value);
}

// What flies would stand still below an object that is off, and the counter never get its number.
void CoinFloatHud::OnDisable() {
  // The list is emptied before anything is destroyed. The gains then complete from the oldest on,
  // so the counter ends with the newest value.
  for (const auto& object : std::exchange(spawned_, {})) engine::Destroy(object.Get());
  while (!m_floatTransactionList.empty()) Complete(m_floatTransactionList.front().FloatId);
}

}  // namespace game
