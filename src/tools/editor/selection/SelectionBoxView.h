#pragma once

#include <memory>

#include "tools/editor/ILevelEditorBoardViewModel.h"
#include "ui/views/BaseView.h"

namespace engine {
class LineRenderer;
class Template;
}  // namespace engine

namespace shooter {
class IBoard;
}

namespace game {

// Draws the rectangle that is dragged over the editor's board and, beside the mouse, what a paste would put
// there, with marks on the cells that it would only erase.
class SelectionBoxView : public BaseView<ILevelEditorBoardViewModel> {
 public:
  // Of all that it draws, so that a screenshot can leave it out.
  static constexpr int kLayer = 30;

  // Null while there is no preview.
  shooter::IBoard* GhostBoard() const;

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void RefreshView() override;
  void RefreshProperty(const std::string& key) override;

 private:
  void UpdateRectangle();
  void UpdateGhostBoard();
  void CreateGhostBoard();
  void UpdateEraserIndicators();
  void DestroyGhostBoard();

  float zPosition = -5;
  engine::Vec2 ghostOffset{-0.15f, 0.25f};
  std::shared_ptr<engine::Template> mGhostBoardPrefab;
  std::shared_ptr<engine::Template> m_willEraseIndicatorPrefab;

  engine::Ref<shooter::IBoard> mGhostBoard;
  engine::Ref<engine::GameObject> eraserIndicators_;
  engine::Ref<engine::LineRenderer> mLineRenderer;
};

}  // namespace game
