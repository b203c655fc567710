/*
 * Runs the sign-out hook of each module over a copy of the list, because a hook that calls `Get`
 * may add to it.
 */
#include "account/backend/PfModule.h"

namespace game {

void PfModule::LogoutProcces() {
  for (const auto modules = *Modules; const std::shared_ptr<PfModule>& module : modules)
    if (module) module->OnLogout();
}

}  // namespace game
