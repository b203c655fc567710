#pragma once

#include "engine/canvas/Button.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/ScrollView.h"

namespace game {

// Two buttons that turn the pages of a strip: the children of a scroll view's content, each as wide as the
// view. Fingers don't move it.
class PageButtonHorizontalScroll : public engine::Component {
 public:
  // The page that is shown now, counted from 0.
  engine::Event<int> OnPageScrollChanged;

  // Counted from 1. A fast one jumps.
  virtual void SetPage(int pageNumber, bool fastScroll);
  int CurrentPage() const { return m_currentPage; }

  void Fields(engine::Fields& f) override;

 protected:
  virtual void OnLeftButtonPressed();
  virtual void OnRightButtonPressed();
  virtual int PageCount() const;
  virtual void ShowButtons();
  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override;

  int m_currentPage = 1;
  engine::Ref<engine::Button> m_leftButton;
  engine::Ref<engine::Button> m_rightButton;

 private:
  engine::Ref<engine::CanvasGroup> m_canvasGroup;
  engine::Ref<engine::ScrollView> m_scrollRect;
};

}  // namespace game
