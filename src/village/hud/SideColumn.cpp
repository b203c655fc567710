/*
 * Lays out a column of buttons and moves those that do not fit onto a sliding sheet. Arrange
 * decides who stands and who waits, and OnUpdate moves out_ between 0 and 1 and asks for a new
 * layout after each step, so the sheet's place follows from out_ alone. Changes among the buttons
 * are held back while the screen is touched, and OnUpdate asks for the layout again once the
 * finger is gone.
 */
#include "village/hud/SideColumn.h"

#include <algorithm>

#include "engine/animation/Easing.h"
#include "engine/canvas/Button.h"
#include "engine/device/Input.h"
#include "engine/objects/Methods.h"
#include "engine/objects/Time.h"
#include "foundation/collections/ListExtensions.h"

namespace game {

ENGINE_COMPONENT(SideColumn);

namespace {

using engine::RectTransform;

constexpr float kSecondsToOpen = 0.22f;
constexpr float kOutOfSight = 4000;
// Of the sheet, which stands between the two columns.
constexpr int kAcross = 3;
constexpr float kGap = 40, kEdge = 28;
constexpr engine::Vec2 kRoom{186, 214};

bool HasSomethingToTap(RectTransform& child) {
  return child.Object().GetInChildren<engine::Button>();
}

// By any finger, also one that has just left: what it lets go of has to be where it was pressed.
bool IsScreenTouched() {
  return !engine::Input::Touches().empty();
}

}  // namespace

void SideColumn::Fields(engine::Fields& f) {
  LayoutGroup::Fields(f);
  f("cell", cell_);
  f("isOnRight", isOnRight_);
  f("door", door_);
  f("doorStays", doorStays_);
  f("first", first_);
  f("sheet", sheet_);
  f("foot", foot_);
}

void SideColumn::Methods(engine::Methods& m) {
  LayoutGroup::Methods(m);
  m("OpenSheet", &SideColumn::OpenSheet);
}

// True also when the call closes the sheet or finds it closed in this very frame. Without the
// frame check, a tap on the door would close the sheet in OnUpdate and open it again here.
bool SideColumn::OpenSheet() {
  if (waiting_ == 0) return false;
  // The tap on the door of an open sheet may have closed it already.
  if (CloseSheet() || closedAt_ == engine::Time::Frame()) return true;
  isOpen_ = hasJustOpened_ = true;
  return true;
}

bool SideColumn::CloseSheet() {
  if (isOpen_) closedAt_ = engine::Time::Frame();
  return std::exchange(isOpen_, false);
}

// Whatever is tapped next closes the sheet, one of its buttons too.
void SideColumn::OnUpdate() {
  if (isLate_ && !IsScreenTouched()) engine::MarkLayoutChanged();
  // The flag spares the sheet the release that opened it, and is used up by one update whether or
  // not there was a release.
  const bool isTapped = !std::exchange(hasJustOpened_, false) && engine::Input::WasReleased();
  if (isTapped || waiting_ == 0) CloseSheet();
  const float target = isOpen_ ? 1 : 0;
  if (out_ == target) return;
  const float step = engine::Time::Delta() / kSecondsToOpen;
  // A frame of 0.022 s moves the sheet by a tenth. The clamp makes it land exactly on 0 or 1,
  // which the comparison above relies on.
  out_ = std::clamp(isOpen_ ? out_ + step : out_ - step, 0.0f, 1.0f);
  engine::MarkLayoutChanged();
}

bool SideColumn::IsDoor(const RectTransform& button) const {
  return door_ && &button.Object() == &door_->Object();
}

SideColumn::Buttons SideColumn::Present(RectTransform& rect) const {
  Buttons present;
  for (RectTransform* child : rect.Arranged())
    if (!IsDoor(*child) && HasSomethingToTap(*child)) present.push_back(child);
  // The partition is stable, so both groups keep the order of their objects. Being in front, the
  // gifts are the last to be sent to the sheet.
  std::ranges::stable_partition(present, [this](const RectTransform* button) {
    return std::ranges::any_of(first_, [&](const auto& object) { return object.Get() == &button->Object(); });
  });
  return present;
}

bool SideColumn::AwaitsFinger(RectTransform& rect, const Buttons& present) {
  const auto wasThere = [this](const RectTransform* button) {
    return std::ranges::any_of(arranged_, [&](const auto& earlier) { return earlier.Get() == button; });
  };
  // Compares members, not order. The very first layout never waits, as there is nothing yet under
  // a finger.
  const bool isSame = present.size() == arranged_.size() && std::ranges::all_of(present, wasThere);
  isLate_ = !isSame && !arranged_.empty() && IsScreenTouched();
  if (!isLate_) {
    arranged_.assign(present.begin(), present.end());
    return false;
  }
  // arranged_ stays as it was, so the comparison holds until the touch ends. Newcomers are kept
  // out of sight meanwhile, and nothing else is moved.
  for (RectTransform* child : rect.Arranged())
    if (!IsDoor(*child) && !wasThere(child)) child->Place({kOutOfSight, 0, cell_.x, cell_.y});
  return true;
}

void SideColumn::Arrange(RectTransform& rect) {
  const float step = cell_.y + spacing_.y;
  const float height = RectTransform::Of(*Object().Parent()).Height() - padding_.Upright();
  // The last button needs no gap below it, hence the added spacing: with cells of 100, gaps of 10
  // and a height of 430, 440 / 110 gives 4 places.
  const int room = std::max(static_cast<int>((height + spacing_.y) / step), 1);
  Buttons standing = Present(rect), waiting;
  if (AwaitsFinger(rect, standing)) return;
  // Once somebody has to wait, the door takes a place. With room for 4 and a door that comes and
  // goes, 4 buttons all stand, but of 5 only 3 do and 2 wait.
  const int places = doorStays_ ? room - 1 : room;
  if (const int count = static_cast<int>(standing.size()); count > places) {
    const auto rest = standing.begin() + (room - 1);
    waiting.assign(rest, standing.end());
    standing.erase(rest, standing.end());
  }
  waiting_ = static_cast<int>(waiting.size());
  if (door_ && (doorStays_ || waiting_ > 0))
    standing.insert(doorStays_ ? standing.begin() : standing.end(), &RectTransform::Of(door_->Object()));
  for (float top = padding_.top; RectTransform* button : standing) {
    button->Place({0, top, cell_.x, cell_.y});
    top += step;
  }
  // The door is put away here too when it is not standing, since Present leaves it out.
  const bool isSheetOut = out_ > 0;
  for (RectTransform* child : rect.Arranged())
    if (!Contains(standing, child) && !(isSheetOut && Contains(waiting, child)))
      child->Place({kOutOfSight, 0, cell_.x, cell_.y});
  ArrangeSheet(standing.size(), waiting);
}

void SideColumn::ArrangeSheet(std::size_t standing, const Buttons& waiting) {
  if (!sheet_) return;
  if (out_ == 0 || waiting.empty()) return sheet_->Place({kOutOfSight, 0, cell_.x, cell_.y});
  // Rows are rounded up: 4 buttons make 2 rows of up to 3. With a foot the sheet keeps its full
  // width even for one button.
  const int count = static_cast<int>(waiting.size()), across = foot_ > 0 ? kAcross : std::min(count, kAcross);
  const int rows = (count + across - 1) / across;
  const engine::Vec2 size = kRoom * engine::Vec2(static_cast<float>(across), static_cast<float>(rows)) +
                            engine::Vec2(2 * kEdge, 2 * kEdge + foot_);
  const float open = isOnRight_ ? -kGap - size.x : cell_.x + kGap;
  const float hidden = isOnRight_ ? 2 * cell_.x : -cell_.x - size.x;
  const float left = engine::Lerp(hidden, open, engine::Eased(engine::Ease::OutCubic, out_));
  // Beside the door, above or below.
  const float step = cell_.y + spacing_.y, last = padding_.top + static_cast<float>(standing - 1) * step;
  // A door that stays is at the top, and the first row is level with it. Otherwise the door is
  // last, and the sheet grows upwards from one gap below it.
  const float top = doorStays_ ? padding_.top - kEdge : last + step - size.y;
  const float margin = (RectTransform::Of(*Object().Parent()).Width() - cell_.x) / 2;
  sheet_->Place({margin + left, top, size.x, size.y});
  for (int i = 0; i < count; ++i) {
    // A short last row is centred: with 4 buttons the last is shifted by (3 - 1) / 2 = 1 cell,
    // into the middle.
    const int row = i / across, inRow = std::min(across, count - row * across);
    const engine::Vec2 at =
        kRoom * engine::Vec2(static_cast<float>(i % across) + static_cast<float>(across - inRow) / 2,
                             static_cast<float>(row));
    waiting[static_cast<std::size_t>(i)]->Place(
        {left + kEdge + at.x + (kRoom.x - cell_.x) / 2, top + kEdge + at.y, cell_.x, cell_.y});
  }
}

}  // namespace game
