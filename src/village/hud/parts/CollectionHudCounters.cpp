/*
 * Keeps the coin and berry counters in step with the player's inventory. A change arrives through
 * the inventory's events and ends in ShowBalance, which either starts a flight, whose updates then
 * drive the counter, or writes the total straight to the counter. Berries still due to fly in are
 * taken off the number shown at the start and off later totals, until ShowBerriesAtOnce puts up
 * the whole balance. AwaitCounters lets a routine wait until neither floater is in flight.
 */
#include "village/hud/parts/CollectionHudCounters.h"

#include <algorithm>

#include "engine/objects/World.h"
#include "foundation/objects/Listen.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/meters/CoinCountHud.h"
#include "ui/meters/CoinFloatHud.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/parts/CollectionHudStore.h"

namespace game {

ENGINE_COMPONENT(CollectionHudCounters);

namespace {

// Those of the last level, which the record has already, fly in when the village is open. The map of an event
// has them from the start.
int BerriesToCome() {
  if (engine::World::Instance().ActiveSceneName() != "Collection") return 0;
  const VuvavedPlayerData& record = *VuvavedSaveService::Record();
  // The reward for an ad replaces the plain one and is not added to it: with 20 plain and 40 for
  // the ad, 40 are held back.
  const int berries = record.adWumpleberryReward > 0 ? record.adWumpleberryReward : record.wumpleberryReward;
  // No more is held back than the balance has, so the counter cannot start below zero: a reward of
  // 50 with 30 shown holds back 30 and starts at 0. The inner max keeps the upper bound from
  // falling under the lower one, which std::clamp does not allow.
  return std::clamp(berries, 0, std::max(0, WumpleInventory::ShownBerries()));
}

}  // namespace

void CollectionHudCounters::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_coinCountHud", m_coinCountHud);
  f("m_berryCountHud", m_berryCountHud);
  f("m_coinFloat", m_coinFloat);
  f("m_berryFloat", m_berryFloat);
  f("m_floaterParent", m_floaterParent);
}

// The floaters report to the counters directly and not through this class, so each of those links
// needs both ends to be present.
void CollectionHudCounters::Subscribe(bool on) {
  Listen(on, WumpleInventory::CoinCountChanged, this, &CollectionHudCounters::HandleCoinUpdate);
  Listen(on, WumpleInventory::WumpleBerryCountChanged, this, &CollectionHudCounters::HandleBerryUpdate);
  if (m_coinCountHud)
    Listen(on, m_coinCountHud->ShopButtonClickAction, this, &CollectionHudCounters::HandleCoinShopRequested);
  if (m_berryCountHud)
    Listen(on, m_berryCountHud->ShopButtonClickAction, this,
           &CollectionHudCounters::HandleCoinConversionShop);
  if (m_coinFloat && m_coinCountHud)
    Listen(on, m_coinFloat->CoinFloatUpdate, m_coinCountHud.Get(), &CoinCountHud::HandleNewCoinCount);
  if (m_berryFloat && m_berryCountHud)
    Listen(on, m_berryFloat->CoinFloatUpdate, m_berryCountHud.Get(), &CoinCountHud::HandleNewCoinCount);
}

void CollectionHudCounters::OnStart() {
  // In the village BerriesToCome reads the record without checking it, so this return has to come
  // first.
  if (!VuvavedSaveService::Record()) return;
  if (m_coinCountHud) m_coinCountHud->Init(WumpleInventory::ShownCoins());
  if (m_berryCountHud) m_berryCountHud->Init(WumpleInventory::ShownBerries() - BerriesToCome());
}

void CollectionHudCounters::HandleCoinShopRequested() {
  Hub().store->HandleCoinShopRequested();
}

void CollectionHudCounters::HandleCoinConversionShop() {
  Hub().store->HandleCoinConversionShop();
}

void CollectionHudCounters::HandleCoinUpdate(int delta, int total, bool showFloaters,
                                             engine::Vec3 worldPosition) {
  ShowBalance(m_coinCountHud.Get(), m_coinFloat.Get(), delta, total, showFloaters, worldPosition);
}

void CollectionHudCounters::HandleBerryUpdate(int delta, int total, bool showFloaters,
                                              engine::Vec3 worldPosition) {
  // The held-back berries come off the total but not off the delta: a total of 120 with 30 to come
  // is shown as 90.
  ShowBalance(m_berryCountHud.Get(), m_berryFloat.Get(), delta, total - BerriesToCome(), showFloaters,
              worldPosition);
}

void CollectionHudCounters::ShowBerriesAtOnce() {
  if (m_berryCountHud) m_berryCountHud->HandleNewCoinCount(WumpleInventory::ShownBerries(), false);
}

bool CollectionHudCounters::IsAnythingFlying() const {
  return (m_coinFloat && m_coinFloat->IsFlying()) || (m_berryFloat && m_berryFloat->IsFlying());
}

void CollectionHudCounters::ShowBalance(CoinCountHud* counter, CoinFloatHud* floater, int delta, int total,
                                        bool showFloaters, engine::Vec3 worldPosition) {
  if (!counter) return;
  // Only a gain can fly. A loss, say a delta of -10, goes straight to the counter even if floaters
  // were asked for, and so does a gain without a floater or a parent to put it under.
  if (delta > 0 && showFloaters && floater && m_floaterParent)
    return floater->StartFloat(delta, total, *m_floaterParent, worldPosition, counter->GetIcon());
  if (floater) floater->Overtake();
  counter->HandleNewCoinCount(total);
}

void CollectionHudCounters::PlayCoinCollectAnim() {
  if (m_coinCountHud) m_coinCountHud->PlayCoinCollectAnim();
}

// When nothing is flying it returns at once, without the half second at the end. The hud is looked
// up again at each check, so one that has gone ends the wait.
engine::Routine AwaitCounters() {
  const auto haveAllLanded = [] {
    const CollectionHudManager* hud = CollectionHudManager::Instance();
    return !hud || !hud->counters->IsAnythingFlying();
  };
  if (haveAllLanded()) co_return;
  co_await engine::Until(haveAllLanded);
  co_await engine::Seconds(0.5);
}

}  // namespace game
