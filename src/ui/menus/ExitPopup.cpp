#include "ui/menus/ExitPopup.h"

namespace game {

ENGINE_COMPONENT(ExitPopup);

}  // namespace game
