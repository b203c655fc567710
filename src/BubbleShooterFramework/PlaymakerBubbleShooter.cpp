/*
 * Lets a state graph run the game. The graph is held disabled through creation and initialization,
 * so that it doesn't act before StartGame enables and restarts it; without a graph, StartGame does
 * nothing.
 */
#include "BubbleShooterFramework/PlaymakerBubbleShooter.h"

#include "engine/graphs/StateGraph.h"

namespace shooter {

ENGINE_COMPONENT(PlaymakerBubbleShooter);

void PlaymakerBubbleShooter::Fields(engine::Fields& f) {
  BubbleShooter::Fields(f);
  f("fsm", fsm);
}

void PlaymakerBubbleShooter::OnCreate() {
  BubbleShooter::OnCreate();
  if (fsm) fsm->SetEnabled(false);
}

void PlaymakerBubbleShooter::Initialize() {
  BubbleShooter::Initialize();
  if (fsm) fsm->SetEnabled(false);
}

void PlaymakerBubbleShooter::StartGame() {
  if (!fsm) return;
  fsm->SetEnabled(true);
  // This may be another game on the same shooter.
  fsm->Restart();
}

}  // namespace shooter
