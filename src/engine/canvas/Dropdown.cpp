/*
 * Keeps an index into a list of texts and shows the chosen one in a caption. Opening makes a shade
 * whose click closes the list, then copies the template item for each option; a click on a copy
 * closes the list and sets its index. The shade also marks the list as open, so it lives and goes
 * with the copies.
 */
#include "engine/canvas/Dropdown.h"

#include <algorithm>

#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Text.h"
#include "engine/objects/World.h"

namespace engine {

ENGINE_COMPONENT(Dropdown);

void Dropdown::Fields(engine::Fields& f) {
  Selectable::Fields(f);
  f("options", options_);
  f("value", value_);
  f("caption", caption_);
  f("list", list_.part);
  f("item", item_);
}

void Dropdown::SetOptions(std::vector<std::string> options) {
  Close();
  options_ = std::move(options);
  // The index is kept where it still fits: 4 with three new options becomes 2 and raises the
  // event. If it stays, its text may still differ, hence ShowValue afterwards.
  SetValue(value_);
  ShowValue();
}

void Dropdown::SetValue(int index) {
  // Without options the upper bound is max(-1, 0), so the range stays valid and the index is 0.
  index = std::clamp(index, 0, std::max(static_cast<int>(options_.size()) - 1, 0));
  if (index == value_) return;
  value_ = index;
  ShowValue();
  ValueChanged(index);
}

std::string Dropdown::Chosen() const {
  // Fields can set the index without clamping it.
  bool known = value_ >= 0 && value_ < static_cast<int>(options_.size());
  return known ? options_[static_cast<std::size_t>(value_)] : "";
}

bool Dropdown::Show(std::string_view option) {
  auto found = std::ranges::find(options_, option);
  if (found == options_.end()) return false;
  value_ = static_cast<int>(found - options_.begin());
  ShowValue();
  return true;
}

void Dropdown::ShowValue() {
  if (caption_) caption_->SetText(Chosen());
}

void Dropdown::Open() {
  Canvas* canvas = GetRect().GetCanvas();
  if (IsOpen() || !list_.part || !item_ || !canvas) return;
  GameObject& shade = NewObject("Shade", &canvas->Root().Object());
  shade.Add<HitArea>();
  shade.Add<Button>().Clicked.Add(this, &Dropdown::Close);
  Canvas::Raise(shade);
  shade_ = &shade;

  list_.Open();
  item_->SetActive(false);
  for (int i = 0; i < static_cast<int>(options_.size()); ++i) {
    GameObject& item = Instantiate(*item_, item_->Parent());
    items_.emplace_back(&item);
    item.SetActive(true);
    if (Text* text = item.GetInChildren<Text>()) text->SetText(options_[static_cast<std::size_t>(i)]);
    if (Button* button = item.GetInChildren<Button>())
      button->Clicked.Add(this, std::function<void()>([this, i] {
                            Close();
                            SetValue(i);
                          }));
  }
  list_.KeepInView();
}

void Dropdown::Close() {
  for (const Ref<GameObject>& item : items_) DestroyNow(item.Get());
  items_.clear();
  DestroyNow(shade_.Get());
  list_.Close();
}

void Dropdown::OnDisable() {
  Selectable::OnDisable();
  // The shade stands below the outermost canvas, not below this object, so it would stay behind.
  if (IsOpen()) Close();
}

void Dropdown::OnPointerClick(const PointerEvent& event) {
  if (event.button == MouseButton::Left && Reacts()) IsOpen() ? Close() : Open();
}

}  // namespace engine
