#include "ui/widgets/PageButtonHorizontalScroll.h"

#include <algorithm>

#include "engine/animation/Tween.h"

namespace game {

ENGINE_COMPONENT(PageButtonHorizontalScroll);

void PageButtonHorizontalScroll::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_canvasGroup", m_canvasGroup);
  f("m_scrollRect", m_scrollRect);
  f("m_leftButton", m_leftButton);
  f("m_rightButton", m_rightButton);
}

void PageButtonHorizontalScroll::OnStart() {
  if (m_canvasGroup) m_canvasGroup->SetInteractable(false);
  if (m_scrollRect) m_scrollRect->SetEnabled(false);
}

void PageButtonHorizontalScroll::OnEnable() {
  if (m_leftButton) m_leftButton->Clicked.Add(this, &PageButtonHorizontalScroll::OnLeftButtonPressed);
  if (m_rightButton) m_rightButton->Clicked.Add(this, &PageButtonHorizontalScroll::OnRightButtonPressed);
  ShowButtons();
}

void PageButtonHorizontalScroll::OnDisable() {
  if (m_leftButton) {
    m_leftButton->Clicked.Remove(this, &PageButtonHorizontalScroll::OnLeftButtonPressed);
    m_leftButton->SetInteractable(false);
  }
  if (m_rightButton) {
    m_rightButton->Clicked.Remove(this, &PageButtonHorizontalScroll::OnRightButtonPressed);
    m_rightButton->SetInteractable(false);
  }
}

void PageButtonHorizontalScroll::OnLeftButtonPressed() {
  if (m_currentPage > 1) SetPage(m_currentPage - 1, false);
}

void PageButtonHorizontalScroll::OnRightButtonPressed() {
  if (m_currentPage < PageCount()) SetPage(m_currentPage + 1, false);
}

int PageButtonHorizontalScroll::PageCount() const {
  return m_scrollRect ? static_cast<int>(m_scrollRect->Content().Object().Children().size()) : 0;
}

void PageButtonHorizontalScroll::ShowButtons() {
  if (m_leftButton) m_leftButton->SetInteractable(m_currentPage > 1);
  if (m_rightButton) m_rightButton->SetInteractable(m_currentPage < PageCount());
}

void PageButtonHorizontalScroll::SetPage(int pageNumber, bool fastScroll) {
  m_currentPage = std::clamp(pageNumber, 1, std::max(PageCount(), 1));
  if (IsActiveAndEnabled()) ShowButtons();
  if (m_scrollRect) {
    const float range = m_scrollRect->Range().x;
    const float way = m_scrollRect->Viewport().Width() * static_cast<float>(m_currentPage - 1);
    // A single page has nowhere to go.
    const float target = range > 0 ? way / range : 0;
    engine::StopTweens(*m_scrollRect);
    if (fastScroll) {
      m_scrollRect->SetNormalizedPosition({target, m_scrollRect->NormalizedPosition().y});
    } else {
      engine::ScrollTo(*m_scrollRect, {target, engine::kKeep}, 0.25f);
    }
  }
  OnPageScrollChanged(m_currentPage - 1);
}

}  // namespace game
