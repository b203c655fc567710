#pragma once

#include "tools/editor/LevelEditorViewModel.h"
#include "ui/views/BaseView.h"

namespace game {

// The root of the level editor's views. Z undoes, Shift+Z redoes.
class LevelEditorView : public BaseView<LevelEditorViewModel> {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnUpdate() override;
  void RefreshView() override;
  void RefreshProperty(const std::string&) override {}

 private:
  engine::Ref<BaseView<IRightToolsPanelViewModel>> m_rightToolsPanelView;
  engine::Ref<BaseView<ILevelEditorBoardViewModel>> m_boardView;
};

}  // namespace game
