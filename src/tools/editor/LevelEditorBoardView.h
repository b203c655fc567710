#pragma once

#include "tools/editor/ILevelEditorBoardViewModel.h"
#include "ui/views/BaseView.h"

namespace game {

// While the selection tool is on, the mouse drags its rectangle, and C, X and V copy, cut and paste.
class LevelEditorBoardView : public BaseView<ILevelEditorBoardViewModel> {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnUpdate() override;
  void RefreshView() override;
  void RefreshProperty(const std::string&) override {}

 private:
  void FollowMouse();
  void ReadKeys();

  engine::Ref<BaseView<ILevelEditorBoardViewModel>> selectionBoxView_;
  bool isDragging_ = false;
};

}  // namespace game
