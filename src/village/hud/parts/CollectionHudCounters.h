#pragma once

#include "engine/base/Math.h"
#include "village/hud/parts/CollectionHudPart.h"

namespace game {

class CoinCountHud;
class CoinFloatHud;

// Shows the player's coins and berries; new ones fly to their counter.
class CollectionHudCounters : public CollectionHudPart {
 public:
  void PlayCoinCollectAnim();
  // Without running to the number, for berries that are only held back until they fly in.
  void ShowBerriesAtOnce();
  bool IsAnythingFlying() const;

  void Fields(engine::Fields& f) override;

 protected:
  void Subscribe(bool on) override;
  void OnStart() override;

 private:
  void HandleBerryUpdate(int delta, int total, bool showFloaters, engine::Vec3 worldPosition);
  void HandleCoinUpdate(int delta, int total, bool showFloaters, engine::Vec3 worldPosition);
  void ShowBalance(CoinCountHud* counter, CoinFloatHud* floater, int delta, int total, bool showFloaters,
                   engine::Vec3 worldPosition);
  void HandleCoinShopRequested();
  void HandleCoinConversionShop();

  engine::Ref<CoinCountHud> m_coinCountHud, m_berryCountHud;
  engine::Ref<CoinFloatHud> m_coinFloat, m_berryFloat;
  engine::Ref<engine::GameObject> m_floaterParent;  // At the origin of the world.
};

// Until all that flies in has landed, and the counters have run to their numbers.
engine::Routine AwaitCounters();

}  // namespace game
