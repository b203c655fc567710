/*
 * Passes a logout on to the registered modules.
 */
#include "playerdata/backend/PfModule.h"

namespace game {

void PfModule::LogoutProcces() {
  // Walks a copy of the list, so that the registry may change during OnLogout without upsetting
  // the loop.
  for (const auto& module : std::vector(TypeRegistry<PfModule>::All())) module->OnLogout();
}

}  // namespace game
