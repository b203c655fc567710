#include "village/panes/TeamBattleItemView.h"

#include "engine/graphs/StateGraph.h"

namespace game {

ENGINE_COMPONENT(TeamBattleItemView);

void TeamBattleItemView::Announce(engine::StateGraph* collectionFsm) {
  if (collectionFsm) collectionFsm->SendEvent(EventName);
}

}  // namespace game
