#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "engine/base/OrderedMap.h"
#include "engine/objects/Component.h"
#include "tools/editor/ILevelEditor.h"

namespace engine {
class Button;
class Camera;
class InputField;
class Text;
class Toggle;
}  // namespace engine

namespace shooter {
class BubbleDatabase;
}

namespace game {

class BasePaintable;
class BoardGridDrawer;
class BoardTimeLord;
class BubbleCounter;
class InkSlots;
class IPaintable;
class LevelEditorIconDatabase;
class RandomBubblePaintable;
class StartingBubbleButton;

// The heart of the level editor's scene: the level that is edited, the live board that it is painted on, the
// tools of both mouse buttons, and the controls that every bubble shooter's level has. A control that the
// scene lacks is left out.
class LevelEditor : public engine::Component, public ILevelEditor {
 public:
  LevelEditor();
  ~LevelEditor() override;

  std::string gameplaySceneName = "VuvavedGameplay";
  std::shared_ptr<LevelEditorIconDatabase> iconDatabase;

  engine::Event<const ILevelData&> LoadEvent;
  engine::Event<> SaveEvent;
  // Why a file was not loaded or saved, for the designer.
  engine::Event<const std::string&> FailureEvent;
  // With the new tool, which may be null.
  engine::Event<IPaintable*> ActivePaint1Changed;
  engine::Event<IPaintable*> ActivePaint2Changed;

  shooter::IBoard& Board() const override { return *board_; }
  const shooter::IBubbleDatabase& BubbleDatabase() const override;
  shooter::ColorRandomizers Randomizers() const override;
  BoardGridDrawer* GetBoardGridDrawer() const;
  BoardTimeLord& UndoTimeLord() const { return *undoTimeLord_; }
  // The same record for the editor's whole life: loading copies into it.
  ILevelData& GetLevelData() { return levelData; }

  // The tools of the left and of the right mouse button; null for none.
  IPaintable* ActivePaint1() const;
  IPaintable* ActivePaint2() const;
  void SetActivePaint1(IPaintable* tool);
  void SetActivePaint2(IPaintable* tool);
  // Every tool of the scene, also those on hidden panels.
  const std::vector<engine::Ref<BasePaintable>>& Paintables();
  const std::vector<engine::Ref<RandomBubblePaintable>>& RandomPaintables();

  void SetDefaultLevelSettings();
  // Leaves the level with one weight for each of the six colours, and logs what was wrong.
  static void ValidateAllColorsAreInColorWeights(ILevelData* level);

  void New();
  void ClearBoard();
  // Scroll the board.
  void Top();
  void Bottom();
  // Removes the empty rows above and below the bubbles.
  void Trim();
  // Shows one roll of the random bubbles; Redraw takes it back.
  virtual void Randomize();
  virtual void Redraw();
  virtual void UpdateBoardSize(int columns, int rows);

  // --- files and test play (files/LevelEditorFiles.cpp) ---

  const std::string& LastLoadedLevelPath();
  void SetLastLoadedLevelPath(const std::string& path);
  const std::string& FileNameWithoutExt() const { return m_fileNameWithoutExt; }
  void SetFileNameWithoutExt(const std::string& name);
  int LevelIndex() const { return levelIndex; }
  // That of the last file; before there is one, that of the game's own levels.
  std::string LevelFolder();

  virtual std::shared_ptr<ILevelData> LoadLevelDataFromFile(const std::string& fileNameWithoutExt,
                                                            const std::string& resourcesLoadPath);
  virtual std::shared_ptr<ILevelData> LoadLevelDataFromPath(const std::string& filePath);
  // Each tells whether it worked; a load that didn't has changed nothing.
  bool Load(const std::string& filePath);
  virtual bool Load(ILevelData* source);
  bool Save(const std::string& filePath);
  bool Save();
  // Since the level was loaded, begun or saved.
  bool HasChanged() { return LevelText() != knownText_; }
  // Shows the current file's name, and tells that it was saved.
  void RaiseSaveEvent();
  virtual void Test();
  // The current file as it is on the disk, with new statistics.
  void TestSavedFile();
  virtual void TestLevel();

  // In the next frame, as far as they are switched on.
  void RenewRowNumbers();

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override { Unbind(); }

  // The game's empty level.
  virtual ILevelData InitializeLevelData() = 0;
  virtual void Bind() { Subscribe(true); }
  virtual void Unbind() { Subscribe(false); }

  // The weights of levelData become those that the fields show and edit.
  void TakeColorWeights();
  // The labels of the file's name and of the level's version.
  void ShowLevelName();
  virtual bool SaveLevelDataToFile(const std::string& filePath);
  // Raises FailureEvent; always false.
  bool Fail(const std::string& message);

  ILevelData levelData;
  // What the weight fields edit and a save writes.
  engine::OrderedMap<shooter::BubbleColorMask, shooter::ColorWeightPair> colorWeightPair;
  engine::Ref<engine::Text> levelName;
  engine::Ref<engine::Toggle> tuningPanelTab;

 private:
  struct WeightField {
    shooter::BubbleColorMask color;
    const char* name;
    engine::Ref<engine::InputField> field = {};
    engine::EventToken edited = {};
  };

  void MakeBoard();
  void CachePaintables();
  void CacheRandomPaintables();
  void Subscribe(bool on);
  void SubscribeButtons(bool on);
  void SubscribeWeights(bool on);
  void ShowPanels(bool = false);
  void ShowStartingBubble(int index);
  void ShowBubbleCount(std::int16_t count);
  void ShowWeight(const WeightField& weight);
  void EditWeight(const WeightField& weight, const std::string& text);
  void EditStartingBubble(int index, shooter::BubbleColorMask color);
  void EditBubbleCount(int count);
  void OnSaveClicked() { Save(); }
  void ResetStartingBubblesAndRandomizers();
  void ScrollBy(float distance);
  engine::Routine SpawnRowNumbers();

  void MakeCurrent(const std::string& filePath);
  // What levelData doesn't follow at once.
  void TakeBoard();
  // Of the level as it stands.
  std::string LevelText();

  std::shared_ptr<shooter::BubbleDatabase> m_bubbleDatabase;
  std::shared_ptr<engine::Template> boardPrefab;
  std::shared_ptr<engine::Template> boardGridDrawerPrefab;
  engine::Ref<engine::GameObject> boardPlacement;
  engine::Ref<engine::Camera> m_backgroundCamera;
  engine::Ref<InkSlots> inkSlots;
  engine::Ref<engine::Button> saveButton, saveAsButton, loadButton, newButton, playButton;
  engine::Ref<engine::Button> clearButton, topButton, bottomButton, randomizeButton, redrawButton, trimButton;
  engine::Ref<engine::Text> versionLabel;
  WeightField weightFields_[6] = {{shooter::BubbleColorMask::blue, "blueWeightInputField"},
                                  {shooter::BubbleColorMask::green, "greenWeightInputField"},
                                  {shooter::BubbleColorMask::red, "redWeightInputField"},
                                  {shooter::BubbleColorMask::yellow, "yellowWeightInputField"},
                                  {shooter::BubbleColorMask::purple, "purpleWeightInputField"},
                                  {shooter::BubbleColorMask::teal, "tealWeightInputField"}};
  std::vector<engine::Ref<StartingBubbleButton>> startingBubbleButtons;
  engine::Ref<BubbleCounter> bubbleCounterUI;
  engine::Ref<engine::Toggle> obstaclesPanelTab, randomsPanelTab;
  engine::Ref<engine::GameObject> obstaclesPanel, randomsPanel, tuningPanel;

  engine::Ref<shooter::IBoard> board_;
  engine::Ref<BoardGridDrawer> boardGridDrawer_;
  std::unique_ptr<BoardTimeLord> undoTimeLord_;
  engine::Ref<IPaintable> m_activePaint1, m_activePaint2;
  std::optional<std::vector<engine::Ref<BasePaintable>>> m_paintables;
  std::optional<std::vector<engine::Ref<RandomBubblePaintable>>> m_randomPaintables;
  bool areRowNumbersDue_ = false;
  int lastNumberedRow_ = -1;

  std::string m_fileNameWithoutExt;
  std::string m_lastLoadedLevelPath;
  std::string knownText_;
  int levelIndex = 0;
};

// For an editor that reads the game's own levels in the usual way.
class GenericLevelEditor : public LevelEditor {
 public:
  const ILevelData& LevelData() const { return levelData; }
  std::shared_ptr<ILevelData> LoadLevelDataFromFile(const std::string& fileNameWithoutExt,
                                                    const std::string& resourcesLoadPath) final {
    return LevelEditor::LoadLevelDataFromFile(fileNameWithoutExt, resourcesLoadPath);
  }
};

}  // namespace game
