/*
 * Connects the controls for the game's own settings with levelData, the level being edited. A load
 * checks the source, takes over its settings, shows them and leaves the rest to the base class;
 * from then on the events of the controls write their values back. Binding and unbinding share one
 * list of subscriptions. The counter attacks are kept at a fixed length while editing and
 * shortened for saving. Snapshots, undo and redo go to the time lord, which holds the history.
 */
#include "tools/editor/VuvavedLevelEditor.h"

#include <algorithm>

#include "BubbleShooterFramework/data/GameMode.h"
#include "engine/base/Log.h"
#include "engine/canvas/Dropdown.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/Toggle.h"
#include "engine/data/Format.h"
#include "foundation/objects/Listen.h"
#include "tools/editor/BoardTimeLord.h"
#include "tools/editor/LevelEditorView.h"
#include "tools/editor/panels/FieldNumbers.h"
#include "tools/editor/panels/SuperColorPicker.h"
#include "tools/editor/panels/SuperTurningLevelEditor.h"
#include "tools/editor/selection/SegmentSeparator.h"

namespace game {
namespace {

using engine::Log;
using shooter::BubbleColorMask;

// The proper spelling of a game mode that is written in any letter case.
std::optional<std::string> GameModeName(std::string_view text) {
  // Both sides are compared in upper case, so that popbubbles gives PopBubbles. A text that fits
  // no entry gives nullopt, and the callers refuse it.
  for (const auto& [name, value] : EnumTableOf(GameMode{}).Entries())
    if (engine::ToUpper(name) == engine::ToUpper(text)) return std::string(name);
  return std::nullopt;
}

}  // namespace

ENGINE_COMPONENT(VuvavedLevelEditor);

// Constructor and destructor are defined here because LevelEditorViewModel is complete in this
// file; the header only declares it, and unique_ptr needs the full type to delete it.
VuvavedLevelEditor::VuvavedLevelEditor() = default;
VuvavedLevelEditor::~VuvavedLevelEditor() = default;

void VuvavedLevelEditor::Fields(engine::Fields& f) {
  LevelEditor::Fields(f);
  f("m_view", m_view);
  f("m_targetWinRateUI", m_targetWinRateUI);
  f("gameModeDropdown", gameModeDropdown);
  f("m_superTuning", m_superTuning);
  f("m_superColorPicker", m_superColorPicker);
  f("m_npcBubblesTab", m_npcBubblesTab);
  f("m_npcBubblesPanel", m_npcBubblesPanel);
  f("m_bossOptionsTab", m_bossOptionsTab);
  f("m_bossOptionsPanel", m_bossOptionsPanel);
  f("m_bossFreezeBallsRequired", m_bossFreezeBallsRequired);
  f("m_segmentSeparator", m_segmentSeparator);
  f("m_collectablesTab", m_collectablesTab);
  f("m_collectablesPanel", m_collectablesPanel);
}

void VuvavedLevelEditor::OnCreate() {
  viewModel_ = std::make_unique<LevelEditorViewModel>(*this);
  // The view has its view-model before the base class sets itself up. m_view must be assigned,
  // unlike the controls, which may be missing.
  m_view->SetViewModel(viewModel_.get());
  LevelEditor::OnCreate();
  // Painting is let loose last, when the rest of the creation is done.
  canDrawBubbles = true;
}

void VuvavedLevelEditor::OnStart() {
  ShowGamePanels();
  ShowGameSettings();
  LevelEditor::OnStart();
}

ILevelData VuvavedLevelEditor::InitializeLevelData() {
  ILevelData level;
  // Names are taken from the enums, so that looking them up again, as ShowGameSettings does with
  // the colour, finds them.
  level.gameMode = engine::EnumName(GameMode::PopBubbles);
  level.vuvavedData.superColor = engine::EnumName(BubbleColorMask::red);
  return level;
}

// A missing control is only reported. The subscriptions and the Show methods skip it, so the rest
// of the editor works on.
void VuvavedLevelEditor::Bind() {
  if (!gameModeDropdown)
    Log::Warning("VuvavedLevelEditor should have gameModeDropdown assigned in the editor.");
  if (!m_superTuning) Log::Warning("VuvavedLevelEditor should have m_superTuning assigned in the inspector.");
  if (!m_superColorPicker)
    Log::Warning("VuvavedLevelEditor should have m_superColorPicker assigned in the inspector.");
  SubscribeGameSettings(true);
  if (m_segmentSeparator) {
    // Has to be set before Init, so that the separator already has its board there.
    m_segmentSeparator->board = &Board();
    m_segmentSeparator->Init();
  }
  LevelEditor::Bind();
}

void VuvavedLevelEditor::Unbind() {
  SubscribeGameSettings(false);
  LevelEditor::Unbind();
}

// One list serves both directions, so that a handler added here is also removed again by Unbind.
// The win rate is watched in levelData itself, which brings changes made elsewhere into the text
// field.
void VuvavedLevelEditor::SubscribeGameSettings(bool on) {
  using Self = VuvavedLevelEditor;
  if (gameModeDropdown) Listen(on, gameModeDropdown->ValueChanged, this, &Self::HandleNewGameMode);
  if (m_superTuning) {
    Listen(on, m_superTuning->QuantityRequiredChanged, this, &Self::EditSuperQuantity);
    Listen(on, m_superTuning->SuperTypeChanged, this, &Self::EditSuperType);
  }
  if (m_superColorPicker) Listen(on, m_superColorPicker->NewSuperColorPicked, this, &Self::EditSuperColor);
  if (m_npcBubblesTab) Listen(on, m_npcBubblesTab->ValueChanged, this, &Self::ShowGamePanels);
  if (m_bossOptionsTab) Listen(on, m_bossOptionsTab->ValueChanged, this, &Self::ShowGamePanels);
  if (m_collectablesTab) Listen(on, m_collectablesTab->ValueChanged, this, &Self::ShowGamePanels);
  if (m_bossFreezeBallsRequired)
    Listen(on, m_bossFreezeBallsRequired->EditEnded, this, &Self::EditFreezeBalls);
  if (m_targetWinRateUI) Listen(on, m_targetWinRateUI->EditEnded, this, &Self::EditWinRate);
  Listen(on, levelData.targetWinRate.ChangedEvent, this, &Self::ShowWinRate);
}

// Both refusals come before levelData is written, so that a refused level does not replace the
// settings being edited. A missing game mode is filled in on the source itself, so the caller's
// object changes as well.
bool VuvavedLevelEditor::Load(ILevelData* source) {
  if (!source) return LevelEditor::Load(source);
  if (source->gameMode.empty()) {
    Log::Warning("LevelData was missing a game mode! Setting to \"PopBubbles\" as default.");
    source->gameMode = engine::EnumName(GameMode::PopBubbles);
  }
  std::optional<std::string> gameMode = GameModeName(source->gameMode);
  if (!gameMode) return Fail("Not loaded: the game mode " + source->gameMode + " is unknown.");
  // The resize below would cut off the surplus: of 8 counter attacks, 2 would be lost without a
  // word. Exactly 6 are still accepted.
  if (std::size_t count = source->vuvavedData.bossCounterAttacks.size(); count > kCounterAttackCount)
    return Fail(engine::Format("Not loaded: the level has {0} counter attacks, and the editor holds {1}.",
                               count, kCounterAttackCount));

  // levelData gets the spelling of the enum, whatever letter case the source uses.
  levelData.gameMode = *gameMode;
  levelData.vuvavedData = source->vuvavedData;
  // A level with 2 counter attacks gets 4 empty ones here; the source keeps its own 2.
  levelData.vuvavedData.bossCounterAttacks.resize(kCounterAttackCount);
  ShowGameSettings();
  return LevelEditor::Load(source);
}

// The empty counter attacks that only fill up the panels are no part of the level.
bool VuvavedLevelEditor::SaveLevelDataToFile(const std::string& filePath) {
  // Only the empty ones at the end are dropped. If the first and the third are filled, three are
  // written, with the empty second between them, so that the third keeps its place.
  std::vector<CounterAttackSetting>& attacks = levelData.vuvavedData.bossCounterAttacks;
  const std::size_t count = attacks.size();
  while (!attacks.empty() && attacks.back() == CounterAttackSetting{}) attacks.pop_back();
  const bool saved = LevelEditor::SaveLevelDataToFile(filePath);
  // Restores the former length whether or not the file was written, because the panels go on
  // working with the full list.
  attacks.resize(count);
  return saved;
}

// Resizes on each call, since a level fresh from InitializeLevelData has not been filled up by
// Load. Don't keep references to single elements across a load or a save, which may destroy them.
std::vector<CounterAttackSetting>& VuvavedLevelEditor::CounterAttacks() {
  levelData.vuvavedData.bossCounterAttacks.resize(kCounterAttackCount);
  return levelData.vuvavedData.bossCounterAttacks;
}

void VuvavedLevelEditor::TakeSnapshot() {
  UndoTimeLord().TakeSnapshot();
}

void VuvavedLevelEditor::Undo() {
  HistoryMoving();
  UndoTimeLord().Undo();
}

void VuvavedLevelEditor::Redo() {
  HistoryMoving();
  UndoTimeLord().Redo();
}

void VuvavedLevelEditor::ShowGameSettings() {
  const VuvavedLevelData& data = levelData.vuvavedData;
  if (gameModeDropdown) gameModeDropdown->Show(levelData.gameMode);
  if (m_superTuning) {
    m_superTuning->SetSuperType(data.superType);
    m_superTuning->SetBubblesRequired(data.superBubblesRequired);
  }
  // A colour name that can't be parsed leaves the picker at the colour it already shows.
  if (BubbleColorMask color{}; m_superColorPicker && engine::ParseEnum(data.superColor, color))
    m_superColorPicker->SetColor(color);
  if (m_bossFreezeBallsRequired) m_bossFreezeBallsRequired->SetText(std::to_string(data.freezeBallsRequired));
  ShowWinRate(levelData.targetWinRate);
  ShowSegments();
}

// Ignores the value that comes with the event and reads all three tabs anew, so that it serves
// each of them and OnStart as well.
void VuvavedLevelEditor::ShowGamePanels(bool) {
  if (m_npcBubblesTab && m_npcBubblesPanel) m_npcBubblesPanel->SetActive(m_npcBubblesTab->IsOn());
  if (m_bossOptionsTab && m_bossOptionsPanel) m_bossOptionsPanel->SetActive(m_bossOptionsTab->IsOn());
  if (m_collectablesTab && m_collectablesPanel) m_collectablesPanel->SetActive(m_collectablesTab->IsOn());
}

// Nothing watches the game mode for this, so whoever changes levelData.gameMode has to call it
// afterwards, as HandleNewGameMode does.
void VuvavedLevelEditor::ShowSegments() {
  if (m_segmentSeparator) m_segmentSeparator->SetIsVisible(IsBossGameMode(levelData.gameMode));
}

void VuvavedLevelEditor::ShowWinRate(int rate) {
  if (m_targetWinRateUI) m_targetWinRateUI->SetText(std::to_string(rate));
}

void VuvavedLevelEditor::HandleNewGameMode(int) {
  if (!gameModeDropdown) return Log::Warning("How did HandleNewGameMode even get called?");
  // Goes by the chosen text and not by the index from the event, so the order of the entries does
  // not matter. An unknown text leaves the level as it is.
  std::optional<std::string> gameMode = GameModeName(gameModeDropdown->Chosen());
  if (!gameMode) return Log::Error("GameMode " + gameModeDropdown->Chosen() + " is not supported.");
  levelData.gameMode = *gameMode;
  ShowSegments();
  Log::Info("Changed game mode to " + levelData.gameMode);
}

void VuvavedLevelEditor::EditSuperType(const std::string& superType) {
  levelData.vuvavedData.superType = superType;
  Log::Info("Set superType to " + superType);
  // A level without a super names no colour, and gets the one that the picker shows.
  if (m_superColorPicker && levelData.vuvavedData.superColor.empty())
    EditSuperColor(m_superColorPicker->Color());
}

void VuvavedLevelEditor::EditSuperColor(BubbleColorMask color) {
  levelData.vuvavedData.superColor = engine::EnumName(color);
  Log::Info("Set superColor to " + levelData.vuvavedData.superColor);
}

void VuvavedLevelEditor::EditSuperQuantity(std::int16_t quantity) {
  levelData.vuvavedData.superBubblesRequired = quantity;
  Log::Info("Set superBubblesRequired to " + std::to_string(quantity));
}

void VuvavedLevelEditor::EditFreezeBalls(const std::string& text) {
  std::int16_t& required = levelData.vuvavedData.freezeBallsRequired;
  // A text that gives no number keeps the old value, and the field is then set back to it: with 5
  // stored, it shows 5 again. The field needs no check, because this handler is subscribed only if
  // it exists.
  required = ParseLevelNumber(text).value_or(required);
  m_bossFreezeBallsRequired->SetText(std::to_string(required));
}

void VuvavedLevelEditor::EditWinRate(const std::string& text) {
  // 150 becomes 100 and -5 becomes 0, while a text that is no number keeps the former rate.
  levelData.targetWinRate = std::clamp(engine::ParseInt(text).value_or(levelData.targetWinRate), 0, 100);
  // Shown here as well as through the change event: with 100 stored and 150 typed, the rate stays
  // the same, but the field still has to lose the 150.
  ShowWinRate(levelData.targetWinRate);
}

}  // namespace game
