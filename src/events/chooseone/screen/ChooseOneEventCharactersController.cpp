/*
 * Brings the two hosts on and off by animator triggers, and picks at random what they say. Two
 * flags remember the stage: wenlaEnable tells whose turn it is, and textIn whether a remark is up.
 * In() sets both back and fetches the controller and the animator, so it must come before the
 * other steps.
 */
#include "events/chooseone/screen/ChooseOneEventCharactersController.h"

#include "engine/animation/Animator.h"
#include "engine/data/Random.h"
#include "events/chooseone/ChooseOneEventController.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "foundation/texts/Localization.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(ChooseOneEventCharactersController);

std::string RandomRemark(const std::vector<std::string>& textIds) {
  if (textIds.empty()) return {};
  const std::string& id = textIds[engine::Random::Shared().Int(0, static_cast<int>(textIds.size()))];
  // An empty id is not looked up. It gives an empty remark, which the callers take as nothing to
  // say.
  return id.empty() ? id : Localization::GetText(id);
}

void ChooseOneEventCharactersController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("characterText", characterText);
  f("wenlaText", wenlaText);
}

void ChooseOneEventCharactersController::In() {
  eventController = ChooseOneEventManager::EventController();
  animator = Object().Get<engine::Animator>();
  animator->SetTrigger("FizzoIn");
  wenlaEnable = textIn = false;
  // The flag was set to false just above, so this counts as a change of host and swaps Fizzo, who
  // is on the way in, for Wenla.
  if (eventController->IsWenlaRoll()) NextStage(true);
  Idle();
}

void ChooseOneEventCharactersController::Idle() {
  const ChooseOneEventRollData* roll = eventController->GetCurrentStageRoll();
  if (!roll || !roll->wumpleDialoge || !characterText) return;
  const bool isWenlas = roll->freeBombRoll;
  const std::string remark = GetRandomCharacterText(isWenlas);
  if (remark.empty()) return;
  SetLabel(isWenlas ? wenlaText : characterText, remark);
  // While a remark is up, a new one only replaces the words; the trigger is for a text that was
  // away.
  if (!std::exchange(textIn, true)) animator->SetTrigger(isWenlas ? "TextWenlaIn" : "TextFizzoIn");
}

std::string ChooseOneEventCharactersController::GetRandomCharacterText(bool rollFreeBombRoll) const {
  const ChooseOneEventData& event = *eventController->GetCurrentEvent();
  return RandomRemark(rollFreeBombRoll ? event.wenlaGenericText : event.fizzoGenericText);
}

void ChooseOneEventCharactersController::Fail() {
  const std::string remark = RandomRemark(eventController->GetCurrentEvent()->fizzoBombText);
  if (!remark.empty()) SetLabel(characterText, remark);
}

void ChooseOneEventCharactersController::NextStage(bool wenlaState) {
  // This stands before the early return, so that the old remark goes away even when the next roll
  // keeps the same host.
  Hush();
  if (std::exchange(wenlaEnable, wenlaState) == wenlaState) return;
  animator->SetTrigger(wenlaState ? "FizzoOut" : "FizzoIn");
  animator->SetTrigger(wenlaState ? "WenlaIn" : "WenlaOut");
}

void ChooseOneEventCharactersController::Continue() {
  Hush();
  // The flag has not changed here, so NextStage() would fire nothing; the host has to be called
  // back directly.
  animator->SetTrigger(wenlaEnable ? "WenlaIn" : "FizzoIn");
}

void ChooseOneEventCharactersController::Hush() {
  if (std::exchange(textIn, false)) animator->SetTrigger("TextOut");
}

}  // namespace game
