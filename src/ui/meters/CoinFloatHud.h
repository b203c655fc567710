#pragma once

#include <memory>
#include <vector>

#include "engine/resources/Template.h"
#include "engine/sound/AudioClip.h"
#include "ui/meters/CoinFloater.h"

namespace game {

class CurrencyCountTooltip;

// Lets what was won fly to its counter: a label says how much, coins spring out and go one after the other,
// and with the first of them the counter gets its new value.
class CoinFloatHud : public engine::Component {
 public:
  // What the counter shows from now on.
  engine::Event<int> CoinFloatUpdate;

  // The offset is in the world, added to the source's place.
  void StartFloat(int coinDelta, int coinValue, engine::GameObject& source, engine::Vec3 worldPos,
                  engine::GameObject& destination);
  // On the circle to which coins spring out around a source: one for each of them, clockwise from the top, or
  // one anywhere on it.
  static std::vector<engine::Vec2> GetBurstPositions(const engine::GameObject& source,
                                                     engine::Vec3 displacementPos, int itemCount,
                                                     float radius);
  static engine::Vec2 GetBurstPosition(const engine::GameObject& source, float radius);
  // The amount has changed at once: what still flies must not bring an older one.
  void Overtake() { m_floatTransactionList.clear(); }
  // Until the last coin has landed.
  bool IsFlying() const;

  void Fields(engine::Fields& f) override;

 protected:
  void OnDisable() override;

 private:
  using Prefab = std::shared_ptr<engine::Template>;
  struct CoinFloatTransaction {
    long long FloatId;
    int coinValue;
  };

  template <class T>
  T* Spawn(const Prefab& prefab, engine::Vec3 place);
  void Despawn(engine::GameObject& object);
  void SpawnCurrencyCountTooltip(int coinDelta, engine::Vec3 place);
  void HandleFloatDone(CoinFloater& coinFloater);
  void HandleToolTipDone(CurrencyCountTooltip& currencyCountTooltip);
  void Complete(long long floatId);

  float m_coinDivisor = 10;  // How many each coin that flies stands for.
  float m_maxFloaterCount = 10;
  Prefab m_floaterPrefab;
  Prefab m_currencyTooltipPrefab;
  float m_currencyCountDisplacement = 0;  // How far below the source the label begins.
  float m_radius = 0;                     // Of the circle that the coins spring out to.
  CoinFlight flight_;
  float m_floatTimeGap = 0;  // How much longer than the one before each coin flies.
  std::shared_ptr<engine::AudioClip> m_coinCollectSFX;
  float m_coinSFXVolume = 1;

  std::vector<CoinFloatTransaction> m_floatTransactionList;
  std::vector<engine::Ref<engine::GameObject>> spawned_;
};

}  // namespace game
