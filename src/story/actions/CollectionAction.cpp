/*
 * Gives the village's graph actions their access to services and databases, and their ways to end.
 * The accessors turn a null pointer into an exception. RunAndFinish and CollectionDecision::Enter
 * catch and log it, so that the graph still gets its finish or its event. OnCreate must have
 * filled m_fsmReferences before an accessor goes through References().
 */
#include "story/actions/CollectionAction.h"

#include <stdexcept>

#include "engine/objects/GameObject.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CollectionHudManager.h"

namespace game {
namespace {

template <class T>
T& Required(T* thing, const std::string& name) {
  if (!thing) throw std::logic_error("There is no " + name);
  return *thing;
}

}  // namespace

void CollectionAction::OnCreate() {
  if (!m_fsmReferences) m_fsmReferences = Object().Get<CollectionFsmReferences>();
}

VuvavedSaveService& CollectionAction::saveService() {
  return Required(VuvavedSaveService::Instance(), "save service");
}
VuvavedPlayerData& CollectionAction::Record() {
  return saveService().playerData;
}
IPopupService& CollectionAction::popupService() {
  return Required<IPopupService>(NewPopupService::Instance(), "popup service");
}
CinematicDatabase& CollectionAction::cinematicDatabase() const {
  return Required(References().m_cinematicDatabase.get(), "m_cinematicDatabase");
}
WumpleDatabase& CollectionAction::wumpleDatabase() const {
  return Required(References().m_wumpleDatabase.get(), "m_wumpleDatabase");
}
BoosterDatabase& CollectionAction::boosterDatabase() const {
  return Required(References().m_boosterDatabase.get(), "m_boosterDatabase");
}
IconDatabase& CollectionAction::iconDatabase() const {
  return Required(References()._mIconDatabase.get(), "_mIconDatabase");
}

bool CollectionAction::IsPlayerFree() const {
  return hud().IsPlayerFree();
}

void CollectionAction::FinishAfter(engine::Routine flow) {
  // The flag is set before the routine starts, so a flow that ends at once can still clear it.
  // When it was set already, the new flow is dropped and the running one does the finishing.
  if (!std::exchange(isInFlow_, true)) StartRoutine(RunAndFinish(std::move(flow)));
}

engine::Routine CollectionAction::RunAndFinish(engine::Routine flow) {
  try {
    co_await flow;
  } catch (const std::exception& error) {
    LogIt::Error(this, Describe(error));
  }
  // Cleared before Finish(): should the graph enter this action again from there, FinishAfter must
  // find it free.
  isInFlow_ = false;
  Finish();
}

std::function<void()> CollectionAction::Finisher() {
  return [self = engine::Ref(this)] {
    if (self) self->Finish();
  };
}

void ShowPopupAction::Update() {
  if (ArePopupsAtRest()) Finish();
}

void CollectionDecision::Enter() {
  bool holds = false;
  try {
    holds = Holds();
  } catch (const std::exception& error) {
    LogIt::Error(this, Describe(error));
  }
  // Sent outside the try, so that an error in what the event sets off isn't taken for a failed
  // question.
  Send(holds ? yesEvent : noEvent);
}

void CollectionDecision::Fields(engine::Fields& f) {
  CollectionAction::Fields(f);
  f("yesEvent", yesEvent);
  f("noEvent", noEvent);
}

}  // namespace game
