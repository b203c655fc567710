/*
 * Passes the steps of a run on to the row of boxes, and spreads the outcome of a roll over them.
 * The run's controller must hold that outcome before SelectBox() is called; only the place of the
 * fake bomb is drawn here. In() has to come first, since it fetches the controller.
 */
#include "events/chooseone/screen/ChooseOneEventBoxesController.h"

#include "engine/data/Random.h"
#include "events/chooseone/ChooseOneEventController.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "events/chooseone/screen/ChooseOneEventUIBox.h"

namespace game {

ENGINE_COMPONENT(ChooseOneEventBoxesController);

void ChooseOneEventBoxesController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("boxes", boxes);
}

void ChooseOneEventBoxesController::In() {
  eventController = ChooseOneEventManager::EventController();
  for (const auto& box : boxes) box->InitBox();
  // This takes effect because InitBox() has just ended any reset that was still going on in a box.
  Continue();
}

void ChooseOneEventBoxesController::SelectBox(int index) {
  const ChooseOneEventController& run = *eventController;
  const std::vector<RewardElementData>& decoys = run.fakeRollRewards;
  std::vector<ChooseOneEventUIBox*> others;
  for (int i = 0; i < std::ssize(boxes); ++i) {
    ChooseOneEventUIBox& box = *boxes[i];
    // Once a box is chosen the whole row is locked, until Idle() or Continue() frees it.
    box.SetInteractable(false);
    if (i == index) {
      run.bombRoll ? box.SetBomb(index) : box.SetElement(run.rollReward, true);
    } else if (!decoys.empty()) {
      // When there are fewer decoys than boxes, the first one fills the gap: with 2 decoys, box 2
      // shows decoy 0.
      box.SetElement(decoys[i < std::ssize(decoys) ? i : 0], false);
      others.push_back(&box);
    }
  }
  if (run.bombRoll || run.IsWenlaRoll() || others.empty()) return;
  others[engine::Random::Shared().Int(0, static_cast<int>(others.size()))]->SetFakeBomb();
}

void ChooseOneEventBoxesController::Idle() {
  for (const auto& box : boxes) box->ResetBox(eventController->IsWenlaRoll());
}

void ChooseOneEventBoxesController::Continue() {
  for (const auto& box : boxes) box->SetInteractable(true);
}

void ChooseOneEventBoxesController::Exit() {
  for (const auto& box : boxes) box->CleanBox();
}

void ChooseOneEventBoxesController::Restore(int bombIndex) {
  for (const auto& box : boxes) box->RestoreBox(bombIndex);
}

}  // namespace game
