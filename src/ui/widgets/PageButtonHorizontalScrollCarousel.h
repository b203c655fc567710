#pragma once

#include <vector>

#include "ui/widgets/PageButtonHorizontalScroll.h"

namespace game {

// Goes round and round: the present item stands large in the middle slot, its neighbours in those beside it.
class PageButtonHorizontalScrollCarousel : public PageButtonHorizontalScroll {
 public:
  void SetPage(int pageNumber, bool fastScroll) override;

  // A tutorial's steps; each tells that the tutorial is over.
  void FTUE_ForceNextPage();
  void FTUE_ForcePrevPage();
  engine::Event<> CarouselFTUEEnded;

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnLeftButtonPressed() override { SetPage(m_currentPage - 1, false); }
  void OnRightButtonPressed() override { SetPage(m_currentPage + 1, false); }
  int PageCount() const override { return static_cast<int>(m_Items.size()); }
  void ShowButtons() override;

 private:
  void AlignItems(bool fast);
  void MoveToSlot(engine::RectTransform& item, std::size_t slot, bool fast);

  engine::Ref<engine::RectTransform> m_HiddenContainer;          // Where items wait that are out of view.
  std::vector<engine::Ref<engine::RectTransform>> m_Containers;  // The slots, from left to right.
  std::vector<engine::Ref<engine::RectTransform>> m_Items;
  float m_DefaultScale = 0.6f;
  float m_FocusScale = 1;
};

}  // namespace game
