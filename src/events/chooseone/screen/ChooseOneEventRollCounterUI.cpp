/*
 * Shows how many rolls are left, together with the number that follows it. The counter asks for
 * the run anew each time, and without a run or a stage it leaves its labels alone. The second
 * component passes the steps of a run on to it, and does nothing where no counter is set.
 */
#include "events/chooseone/screen/ChooseOneEventRollCounterUI.h"

#include "events/chooseone/ChooseOneEventController.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(ChooseOneEventRollCounterUI);
ENGINE_COMPONENT(ChooseOneEvenCounterController);

void ChooseOneEventRollCounterUI::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("changeTime", changeTime);
  f("roundText", roundText);
  f("nextRoundText", nextRoundText);
  f("elementObject", elementObject);
}

void ChooseOneEventRollCounterUI::Init() {
  const ChooseOneEventController* run = ChooseOneEventManager::EventController();
  EnableElements(run && !run->IsWenlaRoll());
  Idle();
}

void ChooseOneEventRollCounterUI::Idle() {
  const ChooseOneEventController* run = ChooseOneEventManager::EventController();
  const ChooseOneEventStageData* stage = run ? run->GetCurrentStage() : nullptr;
  if (!stage) return;
  // The present roll is not counted: with 5 rolls and index 1, 3 are left, and the next number is
  // 2.
  const int left = static_cast<int>(stage->rolls.size()) - run->currentRollIndex - 1;
  SetLabel(roundText, std::to_string(left));
  SetLabel(nextRoundText, std::to_string(left - 1));
}

void ChooseOneEventRollCounterUI::SetElement(bool wenlaRoll) {
  // Coming back after Wenla's roll, it must not show the last stage's number.
  if (elementObject && !elementObject->IsActive()) Idle();
  EnableElements(!wenlaRoll);
  StartRoutine(ChangeCoroutine(wenlaRoll));
}

engine::Routine ChooseOneEventRollCounterUI::ChangeCoroutine(bool wenlaRoll) {
  co_await engine::Seconds(changeTime);
  // The run is read after the wait, so the number belongs to the roll that is current by then.
  wenlaRoll ? EnableElements(false) : Idle();
}

void ChooseOneEventRollCounterUI::EnableElements(bool enable) {
  SetShown(elementObject, enable);
}

void ChooseOneEvenCounterController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("counterRolls", counterRolls);
}

void ChooseOneEvenCounterController::In() {
  SetShown(counterRolls, true);
  // Restore() comes through here too, so the numbers must be right without the delay of
  // SetElement().
  if (counterRolls) counterRolls->Init();
}

void ChooseOneEvenCounterController::NextStep(bool wenlaRoll) {
  if (counterRolls) counterRolls->SetElement(wenlaRoll);
}

void ChooseOneEvenCounterController::Exit() {
  // If Wenla's roll had hidden the inner element, it is switched on again before the counter as a
  // whole is hidden.
  if (counterRolls) counterRolls->ResetCounter();
  SetShown(counterRolls, false);
}

}  // namespace game
