#pragma once

#include <vector>

#include "engine/canvas/Layout.h"

namespace engine {
class Button;
}

namespace game {

// The buttons along an edge of the village, all of one size. As many as there is room for stand there, in the
// order of their objects; the others wait behind one of them, the door, which slides out a sheet with them.
class SideColumn : public engine::LayoutGroup {
 public:
  // Closes it when it is open. False when nobody waits.
  bool OpenSheet();
  // Whether it was open.
  bool CloseSheet();
  bool IsSheetOpen() const { return isOpen_; }

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;
  float PreferredWidth() override { return cell_.x; }
  float PreferredHeight(float) override { return 0; }
  void Arrange(engine::RectTransform& rect) override;

 protected:
  void OnUpdate() override;

 private:
  using Buttons = std::vector<engine::RectTransform*>;

  bool IsDoor(const engine::RectTransform& button) const;
  // Those that show something, the gifts first and the door at its end of the column.
  Buttons Present(engine::RectTransform& rect) const;
  // Whether who has come or gone waits for the end of a tap, or the finger's button would move away.
  bool AwaitsFinger(engine::RectTransform& rect, const Buttons& present);
  void ArrangeSheet(std::size_t standing, const Buttons& waiting);

  engine::Vec2 cell_;
  bool isOnRight_ = false;
  engine::Ref<engine::Button> door_;
  bool doorStays_ = false;  // Also while nobody waits; it has a use of its own then.
  std::vector<engine::Ref<engine::GameObject>> first_;
  engine::Ref<engine::RectTransform> sheet_;
  float foot_ = 0;  // Room on the sheet below them.

  std::vector<engine::Ref<engine::RectTransform>> arranged_;  // Those that were present.
  bool isLate_ = false;                                       // Others are by now.
  int waiting_ = 0;
  bool isOpen_ = false, hasJustOpened_ = false;
  long long closedAt_ = -1;  // The frame.
  float out_ = 0;  // How far the sheet has come, from 0 to 1.
};

}  // namespace game
