#include "level/hud/SuperMeterHud.h"

#include "engine/objects/GameObject.h"

namespace game {

ENGINE_COMPONENT(SuperMeterHud);

void SuperMeterHud::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_meterOrb", m_meterOrb);
}

}  // namespace game
