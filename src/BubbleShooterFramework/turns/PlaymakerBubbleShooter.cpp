/*
 * Keeps the state graph switched off from creation and from each Initialize until StartGame
 * enables and restarts it, so that no turn runs before the game starts; without a graph StartGame
 * does nothing.
 */
#include "BubbleShooterFramework/turns/PlaymakerBubbleShooter.h"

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
  // The course of the game before ends here.
  if (fsm) fsm->SetEnabled(false);
}

void PlaymakerBubbleShooter::StartGame() {
  if (!fsm) return;
  fsm->SetEnabled(true);
  fsm->Restart();
}

}  // namespace shooter
