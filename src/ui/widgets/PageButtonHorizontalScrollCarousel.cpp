#include "ui/widgets/PageButtonHorizontalScrollCarousel.h"

#include "engine/animation/Tween.h"
#include "engine/objects/Methods.h"

namespace game {

ENGINE_COMPONENT(PageButtonHorizontalScrollCarousel);

namespace {
constexpr float kSeconds = 0.1f;
}

void PageButtonHorizontalScrollCarousel::Fields(engine::Fields& f) {
  PageButtonHorizontalScroll::Fields(f);
  f("m_HiddenContainer", m_HiddenContainer);
  f("m_Containers", m_Containers);
  f("m_Items", m_Items);
  f("m_DefaultScale", m_DefaultScale);
  f("m_FocusScale", m_FocusScale);
}

void PageButtonHorizontalScrollCarousel::Methods(engine::Methods& m) {
  PageButtonHorizontalScroll::Methods(m);
  m("FTUE_ForceNextPage", &PageButtonHorizontalScrollCarousel::FTUE_ForceNextPage);
  m("FTUE_ForcePrevPage", &PageButtonHorizontalScrollCarousel::FTUE_ForcePrevPage);
}

void PageButtonHorizontalScrollCarousel::ShowButtons() {
  if (m_leftButton) m_leftButton->SetInteractable(true);
  if (m_rightButton) m_rightButton->SetInteractable(true);
}

void PageButtonHorizontalScrollCarousel::FTUE_ForceNextPage() {
  OnRightButtonPressed();
  CarouselFTUEEnded();
}

void PageButtonHorizontalScrollCarousel::FTUE_ForcePrevPage() {
  OnLeftButtonPressed();
  CarouselFTUEEnded();
}

void PageButtonHorizontalScrollCarousel::SetPage(int pageNumber, bool fastScroll) {
  m_currentPage = pageNumber < 1 ? PageCount() : pageNumber > PageCount() ? 1 : pageNumber;
  if (PageCount() > 0) AlignItems(fastScroll);
  OnPageScrollChanged(m_currentPage - 1);
}

void PageButtonHorizontalScrollCarousel::AlignItems(bool fast) {
  const int slots = static_cast<int>(m_Containers.size()), middle = slots / 2, count = PageCount();
  std::vector<bool> isVisible(m_Items.size());
  // From the middle outwards: where there are fewer items than slots, each takes the nearest one. An even
  // number of slots has one more on the left, so that side begins.
  for (int i = 0; i < slots; ++i) {
    const int offset = (i + 1) / 2 * (i % 2 == slots % 2 ? 1 : -1);
    const int index = ((m_currentPage - 1 + offset) % count + count) % count;
    const auto& item = m_Items[static_cast<std::size_t>(index)];
    if (!item || isVisible[static_cast<std::size_t>(index)]) continue;
    isVisible[static_cast<std::size_t>(index)] = true;
    item->Object().SetActive(true);
    MoveToSlot(*item, static_cast<std::size_t>(middle + offset), fast);
  }
  for (std::size_t i = 0; i < m_Items.size(); ++i) {
    if (isVisible[i] || !m_Items[i]) continue;
    engine::StopTweens(*m_Items[i]);
    m_Items[i]->Object().SetActive(false);
    if (m_HiddenContainer) m_Items[i]->SetAnchoredPosition(m_HiddenContainer->AnchoredPosition());
  }
}

void PageButtonHorizontalScrollCarousel::MoveToSlot(engine::RectTransform& item, std::size_t slot,
                                                    bool fast) {
  const engine::Vec2 place = m_Containers[slot]->AnchoredPosition();
  const float scale = slot == m_Containers.size() / 2 ? m_FocusScale : m_DefaultScale;
  engine::StopTweens(item);
  auto step = [&item, place, scale](std::pair<engine::Vec2, engine::Vec2> from, float share) {
    item.SetAnchoredPosition(Lerp(from.first, place, share));
    item.GetTransform().SetLocalScale(Lerp(from.second, {scale, scale}, share));
  };
  if (fast) return step({}, 1);
  engine::MakeTween(
      item, kSeconds,
      [&item] { return std::pair(item.AnchoredPosition(), item.GetTransform().LocalScale()); }, step);
}

}  // namespace game
