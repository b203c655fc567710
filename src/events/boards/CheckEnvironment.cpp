/*
 * Switches its object on or off at start: on only if an environment is set and its current value
 * is "staging".
 */
#include "events/boards/CheckEnvironment.h"

#include "content/constants/ConfigData.h"
#include "engine/objects/World.h"

namespace game {

ENGINE_COMPONENT(CheckEnvironment);

void CheckEnvironment::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("environment", environment);
}

void CheckEnvironment::OnStart() {
  Object().SetActive(environment && environment->GetCurrentEnvironment() == "staging");
}

}  // namespace game
