#pragma once

#include <array>

#include "tools/editor/VuvavedLevelEditor.h"

namespace game {

class CounterAttackPlaceable;

// Keeps the panels of the counter attacks and the edited level in step. It stands on the editor's object.
class CounterAttackPresenter : public engine::Component {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  struct Panel {
    engine::Ref<CounterAttackPlaceable> placeable;
    engine::EventToken listening;
  };

  void ShowLoaded(const ILevelData&);

  std::array<Panel, VuvavedLevelEditor::kCounterAttackCount> panels_;
  engine::Ref<VuvavedLevelEditor> m_levelEditor;
};

}  // namespace game
