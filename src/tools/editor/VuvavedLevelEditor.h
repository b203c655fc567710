#pragma once

#include "tools/editor/LevelEditor.h"

namespace engine {
class Dropdown;
}

namespace game {

class LevelEditorView;
class LevelEditorViewModel;
class SegmentSeparator;
class SuperColorPicker;
class SuperTurningLevelEditor;

// The level editor of this game: it adds the game mode, the super bubble, the boss's settings and the target
// win rate to what every bubble shooter's level has.
class VuvavedLevelEditor : public GenericLevelEditor, public IUndo {
 public:
  static constexpr std::size_t kCounterAttackCount = 6;

  VuvavedLevelEditor();
  ~VuvavedLevelEditor() override;

  // While false, the mouse paints nothing.
  bool canDrawBubbles = false;
  // Before the history moves: what is still being painted has to become a step of it.
  engine::Event<> HistoryMoving;

  LevelEditorViewModel& ViewModel() const { return *viewModel_; }
  // Those of the edited level, filled up to kCounterAttackCount with empty ones.
  std::vector<CounterAttackSetting>& CounterAttacks();

  using LevelEditor::Load;
  // Refuses a level that the controls can't hold: an unknown game mode, or too many counter attacks.
  bool Load(ILevelData* source) override;

  void TakeSnapshot() override;
  void Undo() override;
  void Redo() override;

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnStart() override;
  ILevelData InitializeLevelData() override;
  void Bind() override;
  void Unbind() override;
  bool SaveLevelDataToFile(const std::string& filePath) override;

 private:
  void SubscribeGameSettings(bool on);
  void ShowGameSettings();
  void ShowGamePanels(bool = false);
  void ShowSegments();
  void ShowWinRate(int rate);

  void HandleNewGameMode(int);
  void EditSuperType(const std::string& superType);
  void EditSuperColor(shooter::BubbleColorMask color);
  void EditSuperQuantity(std::int16_t quantity);
  void EditFreezeBalls(const std::string& text);
  void EditWinRate(const std::string& text);

  std::unique_ptr<LevelEditorViewModel> viewModel_;
  engine::Ref<LevelEditorView> m_view;
  engine::Ref<engine::InputField> m_targetWinRateUI;
  engine::Ref<engine::Dropdown> gameModeDropdown;
  engine::Ref<SuperTurningLevelEditor> m_superTuning;
  engine::Ref<SuperColorPicker> m_superColorPicker;
  engine::Ref<engine::Toggle> m_npcBubblesTab;
  engine::Ref<engine::GameObject> m_npcBubblesPanel;
  engine::Ref<engine::Toggle> m_bossOptionsTab;
  engine::Ref<engine::GameObject> m_bossOptionsPanel;
  engine::Ref<engine::InputField> m_bossFreezeBallsRequired;
  engine::Ref<SegmentSeparator> m_segmentSeparator;
  engine::Ref<engine::Toggle> m_collectablesTab;
  engine::Ref<engine::GameObject> m_collectablesPanel;
};

}  // namespace game
