/*
 * Registers the title flag's component, whose logic is in the header.
 */
#include "foundation/services/AuxiliarTitleLoad.h"

namespace game {

ENGINE_COMPONENT(AuxiliarTitleLoad);

}  // namespace game
