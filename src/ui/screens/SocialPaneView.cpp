/*
 * Ties a pane to its screens through the state manager. FindController has to collect the screens
 * before SubscribeContainers registers and initializes them; from then on ShowView names the
 * wanted one. ShowPane only makes the pane visible and chooses no screen.
 */
#include "ui/screens/SocialPaneView.h"

#include "engine/canvas/CanvasGroup.h"
#include "engine/objects/Methods.h"
#include "foundation/services/ServiceLocator.h"
#include "ui/views/UIStateManager.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

void SocialPaneView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_actualPaneCanvasGroup", m_actualPaneCanvasGroup);
  f("loadingIcon", loadingIcon);
}

void SocialPaneView::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("ShowView", &SocialPaneView::ShowView);
}

void SocialPaneView::SubscribeContainers() {
  _uiStateManager = &ServiceLocator::Instance().GetService<UIStateManager>();
  for (const auto& view : _containers) {
    // Taken off first, so that a repeated call doesn't leave a screen subscribed twice.
    _uiStateManager->Unsubscribe(view.Get());
    _uiStateManager->Subscribe(view.Get());
    view->Initialize(*_uiStateManager);
  }
}

void SocialPaneView::OnDestroy() {
  // Without SubscribeContainers there is no manager, and nothing to take back.
  if (!_uiStateManager) return;
  for (const auto& view : _containers) _uiStateManager->Unsubscribe(view.Get());
}

void SocialPaneView::ShowPane() {
  Object().SetActive(true);
  m_actualPaneCanvasGroup->SetAlpha(1);
}

void SocialPaneView::HidePane() {
  m_actualPaneCanvasGroup->SetAlpha(0);
  Object().SetActive(false);
  SetShown(loadingIcon, false);
  // No screen equals null, and this is no popup, so each screen that hears of it runs its OnHide.
  ShowView(nullptr);
}

void SocialPaneView::ShowView(const engine::Ref<BasicContainer>& view) {
  if (_uiStateManager) _uiStateManager->SetCurrentState(view.Get(), false);
}

}  // namespace game
