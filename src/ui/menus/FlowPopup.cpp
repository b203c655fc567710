#include "ui/menus/FlowPopup.h"

namespace game {

ENGINE_COMPONENT(FlowPopup);

}  // namespace game
