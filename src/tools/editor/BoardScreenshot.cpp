/*
 * Renders a board into an image through a camera that exists only during the call. It borrows the
 * main camera's layers and background if there is one, looks at the board's middle cell, and takes
 * its size from the number of rows.
 */
#include "tools/editor/BoardScreenshot.h"

#include <algorithm>

#include "BubbleShooterFramework/board/IBoard.h"
#include "BubbleShooterFramework/bubbles/BubbleCapabilities.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "tools/editor/selection/SelectionBoxView.h"

namespace game {
namespace {

constexpr double kAspect = 0.56;
constexpr int kPixelsPerRow = 100;
// The picture's width follows its height, and would cut off the sides of a shorter board.
constexpr int kFewestRows = 26;

}  // namespace

engine::Image TakeBoardScreenshot(shooter::IBoard& board) {
  const int rows = std::max(board.RowCount(), kFewestRows);
  auto& camera = engine::NewObject<engine::Camera>("screenshot cam");
  if (const engine::Camera* main = engine::Camera::Main()) {
    // Clears the one bit of the selection box's layer, so the selection is left out of the
    // picture.
    camera.cullingMask = main->cullingMask & ~(engine::LayerMask{1} << SelectionBoxView::kLayer);
    camera.background = main->background;
  }
  const engine::Vec2 middle = board.GetWorldPosition(
      shooter::VectorHex::FromColumnRowCoordinates(board.ColCount() / 2, board.RowCount() / 2));
  camera.GetTransform().SetPosition({middle.x, middle.y, -100});
  camera.clears = true;
  camera.SetAspect(static_cast<float>(kAspect));
  // The division is one of integers: 26 and 27 rows both give 13.
  camera.orthographicSize = static_cast<float>(rows / 2);

  for (shooter::IBubble* bubble : board.Cells())
    if (auto* hiding = dynamic_cast<shooter::IHandleOnOffScreen*>(bubble)) hiding->HandleOnScreenEnter();
  // 26 rows ask for 2600 pixels of height, and so for 1456 of width, unless kLongestSide is lower.
  const int height = std::min(rows * kPixelsPerRow, engine::Image::kLongestSide);
  engine::Image picture = camera.Render(static_cast<int>(height * kAspect), height);
  engine::DestroyNow(&camera.Object());
  return picture;
}

}  // namespace game
