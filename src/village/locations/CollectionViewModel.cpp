/*
 * Turns the village's orders into events for a view and lets routines wait for the answer. A
 * routine goes on when the view calls back or when no handler is left, so a closing view can't
 * hold up the graph.
 */
#include "village/locations/CollectionViewModel.h"

#include "foundation/logging/LogIt.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

ENGINE_COMPONENT(CollectionViewModel);

namespace {

// Raises a request, and waits for its call-back for as long as somebody is there to run it.
template <class Request, class... Args>
engine::Routine Ask(const Request& request, Args... args) {
  // Shared with the callback, which may still be run after the wait has ended for lack of
  // handlers.
  auto isDone = std::make_shared<bool>(false);
  request(args..., [isDone] { *isDone = true; });
  co_await engine::Until([&] { return *isDone || !request.HasHandlers(); });
}

}  // namespace

void CollectionViewModel::Fields(engine::Fields& f) {
  MonoViewModel::Fields(f);
  f("m_placematViewModel", m_placematViewModel);
}

void CollectionViewModel::ChangeBackground(const std::string& newBackgroundId) {
  NewBackgroundAction(newBackgroundId, true, {});
}

engine::Routine CollectionViewModel::ChangeBackgroundRoutine(std::string newBackgroundId) {
  co_await Ask(NewBackgroundAction, newBackgroundId, false);
  if (!m_placematViewModel) co_return LogIt::Error(this, "null PlacematViewModel");
  // The placemat needs a model before it can be given a location, so one without gets the local
  // player's.
  if (!m_placematViewModel->Model())
    m_placematViewModel->SetModel(std::make_shared<LocalPlayerPlacematModel>());
  m_placematViewModel->SetLocationId(newBackgroundId);
}

engine::Routine CollectionViewModel::FadeToBlackRoutine() {
  co_await Ask(FadeToBlackRequested);
}

engine::Routine CollectionViewModel::FadeFromBlackRoutine() {
  co_await Ask(FadeFromBlackRequested);
}

}  // namespace game
