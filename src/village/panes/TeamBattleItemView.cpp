/*
 * Registers the team battle's location card with the engine; its behaviour is inherited or inline.
 */
#include "village/panes/TeamBattleItemView.h"

namespace game {

ENGINE_COMPONENT(TeamBattleItemView);

}  // namespace game
