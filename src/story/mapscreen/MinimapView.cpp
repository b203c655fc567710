/*
 * Turns the two buttons and the Escape key into calls on the view-model, and does nothing while
 * there is none. Subscribe both adds and removes the listeners, so enabling and disabling stay in
 * balance.
 */
#include "story/mapscreen/MinimapView.h"

#include "content/tables/IconDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/device/Input.h"
#include "foundation/logging/LogIt.h"
#include "foundation/objects/Listen.h"
#include "ui/popups/PopupWaits.h"
#include "ui/screens/UIView.h"

namespace game {

ENGINE_COMPONENT(MinimapView);

void MinimapView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_playButton", m_playButton);
  f("m_backButton", m_backButton);
  f("m_iconDatabase", m_iconDatabase);
}

void MinimapView::Subscribe(bool on) {
  if (m_backButton) Listen(on, m_backButton->Clicked, this, &MinimapView::OnBackClicked);
  // A missing Play button is reported, but only on enabling; a missing back button is accepted
  // silently.
  if (m_playButton)
    Listen(on, m_playButton->Clicked, this, &MinimapView::OnPlayClicked);
  else if (on)
    LogIt::Error(this, "null m_playButton");
}

void MinimapView::RefreshProperty(const std::string& key) {
  LogIt::Error(this, "Ignoring key " + key);
}

void MinimapView::OnPlayClicked() {
  if (ViewModel()) ViewModel()->HandlePlayButtonClicked();
}

void MinimapView::OnBackClicked() {
  if (ViewModel()) ViewModel()->GoToVillage();
}

void MinimapView::OnUpdate() {
  if (ViewModel() && engine::Input::WasReleased(engine::Key::Escape)) StartRoutine(ProcessBackKey());
}

engine::Routine MinimapView::ProcessBackKey() {
  // Asked before the wait, while a window that this key closes still counts as in sight.
  if (UIView::IsAnyWindowInSight()) co_return;
  // A popup that has heard the same key is closing by then.
  co_await engine::EndOfFrame();
  if (ArePopupsAtRest()) OnBackClicked();
}

}  // namespace game
