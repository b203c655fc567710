#include "foundation/pool/BasePoolable.h"
#include "foundation/pool/PoolManager.h"

namespace game {

// Gives its object back to the pool a while after each time that it was taken out.
class PoolObjectAfterTime : public shooter::BasePoolable {
 public:
  void OnSpawn() override { StartRoutine(GoBack()); }

  void Fields(engine::Fields& f) override {
    BasePoolable::Fields(f);
    f("m_timeToDestroy", m_timeToDestroy);
  }

 private:
  engine::Routine GoBack() {
    co_await engine::Seconds(m_timeToDestroy);
    shooter::PoolManager::PoolObject(this);
  }

  float m_timeToDestroy = 3;
};
ENGINE_COMPONENT(PoolObjectAfterTime);

}  // namespace game
