/*
 * Runs the level editor's scene: it makes the board, ties the controls to the level's record, and
 * carries out the buttons' commands. OnCreate sets up the tools, the record, the board and the
 * subscriptions in that order, and OnStart then begins an empty level and loads the last file if
 * one is known. Starting bubbles and the bubble count are written to levelData, whose events bring
 * changes back to the controls, while the weight fields edit colorWeightPair instead. Row numbers
 * are renewed by a routine that waits for the next frame.
 */
#include "tools/editor/LevelEditor.h"

#include "BubbleShooterFramework/board/Board.h"
#include "BubbleShooterFramework/bubbles/BubbleCapabilities.h"
#include "BubbleShooterFramework/bubbles/BubbleDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/Toggle.h"
#include "engine/data/Format.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "foundation/logging/LogIt.h"
#include "foundation/objects/Listen.h"
#include "tools/editor/BoardTimeLord.h"
#include "tools/editor/paint/PlainTools.h"
#include "tools/editor/paint/RandomBubblePaintable.h"
#include "tools/editor/panels/BoardGridDrawer.h"
#include "tools/editor/panels/BubbleCounter.h"
#include "tools/editor/panels/InkSlots.h"
#include "tools/editor/panels/LevelEditorIconDatabase.h"
#include "tools/editor/panels/StartingBubbleButton.h"

namespace game {

using engine::EnumName;
using engine::GameObject;
using engine::Inactive;
using engine::Ref;
using shooter::BubbleColorMask;
using shooter::ColorRandomizer;

namespace {

constexpr int kRowsAtBottom = 10;
constexpr std::int16_t kDefaultBubbleCount = 30;
constexpr int kDefaultWinRate = 50;

// Sets the local position to zero, so the object sits at its parent's origin whatever offset the
// template holds.
GameObject& InstantiateAt(const std::shared_ptr<engine::Template>& prefab, GameObject* parent) {
  GameObject& object = engine::Instantiate(prefab, parent);
  object.transform.SetLocalPosition(engine::Vec3{});
  return object;
}

// Copies the tab's state instead of flipping the panel, so an extra call does no harm. If the
// scene lacks either of the two, nothing happens.
void ShowPanel(const Ref<engine::Toggle>& tab, const Ref<GameObject>& panel) {
  if (tab && panel) panel->SetActive(tab->IsOn());
}

}  // namespace

// Both are defaulted here and not in the header, which only declares BoardTimeLord: the unique_ptr
// needs the whole type to destroy it.
LevelEditor::LevelEditor() = default;
LevelEditor::~LevelEditor() = default;

void LevelEditor::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("gameplaySceneName", gameplaySceneName);
  f("m_bubbleDatabase", m_bubbleDatabase);
  f("iconDatabase", iconDatabase);
  f("boardPrefab", boardPrefab);
  f("boardPlacement", boardPlacement);
  f("boardGridDrawerPrefab", boardGridDrawerPrefab);
  f("m_backgroundCamera", m_backgroundCamera);
  f("inkSlots", inkSlots);
  f("saveButton", saveButton);
  f("saveAsButton", saveAsButton);
  f("loadButton", loadButton);
  f("newButton", newButton);
  f("playButton", playButton);
  f("clearButton", clearButton);
  f("topButton", topButton);
  f("bottomButton", bottomButton);
  f("randomizeButton", randomizeButton);
  f("redrawButton", redrawButton);
  f("trimButton", trimButton);
  f("versionLabel", versionLabel);
  f("levelName", levelName);
  // Each weight field goes by the name in its own entry, such as "blueWeightInputField".
  for (WeightField& weight : weightFields_) f(weight.name, weight.field);
  f("startingBubbleButtons", startingBubbleButtons);
  f("bubbleCounterUI", bubbleCounterUI);
  f("obstaclesPanelTab", obstaclesPanelTab);
  f("randomsPanelTab", randomsPanelTab);
  f("tuningPanelTab", tuningPanelTab);
  f("obstaclesPanel", obstaclesPanel);
  f("randomsPanel", randomsPanel);
  f("tuningPanel", tuningPanel);
}

// --- its life ---

void LevelEditor::OnCreate() {
  // Comes before CachePaintables, whose list is taken once and would miss a tool that is made
  // later.
  if (auto* plain = engine::FindFirst<PlainTools>(Inactive::Include)) plain->Fill(BubbleDatabase());
  CachePaintables();
  CacheRandomPaintables();
  // Has to precede MakeBoard, which gives the board the randomizers of this record.
  levelData = InitializeLevelData();
  MakeBoard();
  // Tools and randomizers are paired by position, up to the end of the shorter list: with six
  // randomizers and four tools, the last two randomizers get no tool.
  for (std::size_t i = 0; i < std::min(levelData.colorRandomizers.size(), m_randomPaintables->size()); ++i)
    (*m_randomPaintables)[i]->Init(levelData.colorRandomizers[i]);
  ShowLevelName();
  // Only after MakeBoard, since Subscribe listens to the board's size only if there is a board.
  Bind();
  TakeColorWeights();
}

void LevelEditor::MakeBoard() {
  auto& board = *InstantiateAt(boardPrefab, boardPlacement.Get()).Get<shooter::Board>();
  board.Init();
  // Snapshots take them from the board: without them, an undo would leave random bubbles colourless for good.
  board.currentColorRandomizers = Randomizers();
  board_ = &board;
  // The constructor takes the first snapshot at once, so the board must be initialised and have
  // its randomizers by now.
  undoTimeLord_ = std::make_unique<BoardTimeLord>(board, BubbleDatabase());
  if (!boardGridDrawerPrefab) return;
  boardGridDrawer_ = InstantiateAt(boardGridDrawerPrefab, boardPlacement.Get()).Get<BoardGridDrawer>();
  boardGridDrawer_->board = board_;
  boardGridDrawer_->Init();
}

void LevelEditor::OnStart() {
  // Comes before the load, so a first start without a file, or a load that fails, leaves an empty
  // level with the default settings.
  New();
  // Or the first stroke would do nothing.
  if (!ActivePaint1() && !Paintables().empty()) SetActivePaint1(Paintables().front().Get());
  if (const std::string path = LastLoadedLevelPath(); !path.empty()) Load(path);
  Bottom();
  ShowPanels();
}

void LevelEditor::OnUpdate() {
  // The rows count up from the lowest bubble, which comes and goes without a change of size.
  if (Board().LastOccupiedRow() != lastNumberedRow_) RenewRowNumbers();
}

const shooter::IBubbleDatabase& LevelEditor::BubbleDatabase() const {
  return *m_bubbleDatabase;
}

// Built anew from levelData at each call, so a map that was kept doesn't follow later changes to
// the list.
shooter::ColorRandomizers LevelEditor::Randomizers() const {
  shooter::ColorRandomizers byType;
  for (const auto& randomizer : levelData.colorRandomizers)
    byType.emplace(randomizer->randomType, randomizer);
  return byType;
}

BoardGridDrawer* LevelEditor::GetBoardGridDrawer() const {
  return boardGridDrawer_.Get();
}

// --- tools ---

IPaintable* LevelEditor::ActivePaint1() const {
  return m_activePaint1.Get();
}

IPaintable* LevelEditor::ActivePaint2() const {
  return m_activePaint2.Get();
}

void LevelEditor::SetActivePaint1(IPaintable* tool) {
  // Choosing the same tool again raises no event. Otherwise the field is set before the event, so
  // a listener that asks for the active tool gets the new one.
  if (tool == ActivePaint1()) return;
  m_activePaint1 = tool;
  ActivePaint1Changed(tool);
}

void LevelEditor::SetActivePaint2(IPaintable* tool) {
  if (tool == ActivePaint2()) return;
  m_activePaint2 = tool;
  ActivePaint2Changed(tool);
}

// Fills the cache on demand, for a caller that comes before OnCreate. An empty list counts as
// cached too, and isn't searched for again.
const std::vector<Ref<BasePaintable>>& LevelEditor::Paintables() {
  if (!m_paintables) CachePaintables();
  return *m_paintables;
}

const std::vector<Ref<RandomBubblePaintable>>& LevelEditor::RandomPaintables() {
  if (!m_randomPaintables) CacheRandomPaintables();
  return *m_randomPaintables;
}

void LevelEditor::CachePaintables() {
  const std::vector<BasePaintable*> tools = engine::FindAll<BasePaintable>(Inactive::Include);
  m_paintables.emplace(tools.begin(), tools.end());
}

void LevelEditor::CacheRandomPaintables() {
  const auto tools = engine::FindAll<RandomBubblePaintable>(Inactive::Include);
  if (tools.empty()) engine::Log::Error("Can't find RandomBubblePaintable");
  m_randomPaintables.emplace(tools.begin(), tools.end());
}

// --- the controls and the level, kept in step ---

void LevelEditor::Subscribe(bool on) {
  // Bind and Unbind run the same code with a different flag, so a subscription that is added here
  // is also ended here.
  SubscribeButtons(on);
  SubscribeWeights(on);
  for (const auto& tool : Paintables()) {
    if (!tool) continue;
    Listen(on, tool->LeftClickEvent, this, &LevelEditor::SetActivePaint1);
    Listen(on, tool->RightClickEvent, this, &LevelEditor::SetActivePaint2);
  }
  for (const auto& button : startingBubbleButtons)
    if (button) Listen(on, button->ColorChangedEvent, this, &LevelEditor::EditStartingBubble);
  Listen(on, levelData.startingBubbles.Changed, this, &LevelEditor::ShowStartingBubble);
  if (bubbleCounterUI) Listen(on, bubbleCounterUI->ValueChanged, this, &LevelEditor::EditBubbleCount);
  Listen(on, levelData.bubbleCount.ChangedEvent, this, &LevelEditor::ShowBubbleCount);
  for (const auto& tab : {obstaclesPanelTab, randomsPanelTab, tuningPanelTab})
    if (tab) Listen(on, tab->ValueChanged, this, &LevelEditor::ShowPanels);
  if (board_) Listen(on, board_->BoardSizeChanged, this, &LevelEditor::UpdateBoardSize);
}

void LevelEditor::SubscribeButtons(bool on) {
  // The trim button is listed twice, because a click has to cut the empty rows and also scroll to
  // the bottom of the board that is left.
  const std::pair<Ref<engine::Button>, void (LevelEditor::*)()> commands[] = {
      {saveButton, &LevelEditor::OnSaveClicked},
      {playButton, &LevelEditor::Test},
      {clearButton, &LevelEditor::ClearBoard},
      {topButton, &LevelEditor::Top},
      {bottomButton, &LevelEditor::Bottom},
      {randomizeButton, &LevelEditor::Randomize},
      {redrawButton, &LevelEditor::Redraw},
      {trimButton, &LevelEditor::Trim},
      {trimButton, &LevelEditor::Bottom}};
  for (const auto& [button, command] : commands)
    if (button) Listen(on, button->Clicked, this, command);
}

void LevelEditor::SubscribeWeights(bool on) {
  for (WeightField& weight : weightFields_) {
    if (!weight.field) continue;
    // The old handler goes in either case, so subscribing twice doesn't leave two on a field. The
    // new one holds a reference to its WeightField, which is an element of a member array and
    // stays in place for the editor's life.
    weight.field->EditEnded.Remove(weight.edited);
    if (on)
      weight.edited = weight.field->EditEnded.Add(
          this, [this, &weight](const std::string& text) { EditWeight(weight, text); });
  }
}

// The argument only makes the signature fit the toggles' event. Each panel is set from its own
// tab, whichever tab changed, so OnStart can call this as well.
void LevelEditor::ShowPanels(bool) {
  ShowPanel(obstaclesPanelTab, obstaclesPanel);
  ShowPanel(randomsPanelTab, randomsPanel);
  ShowPanel(tuningPanelTab, tuningPanel);
}

void LevelEditor::ShowLevelName() {
  if (levelName) levelName->SetText(m_fileNameWithoutExt);
  if (versionLabel) versionLabel->SetText(levelData.version);
}

// A level may have more starting bubbles than the scene has buttons; those beyond the last button
// are not shown.
void LevelEditor::ShowStartingBubble(int index) {
  if (index < std::ssize(startingBubbleButtons) && startingBubbleButtons[index])
    startingBubbleButtons[index]->SetActiveColorMask(levelData.startingBubbles[index]);
}

// Writes to the level only. The button follows through ShowStartingBubble, which listens to the
// list's Changed event.
void LevelEditor::EditStartingBubble(int index, BubbleColorMask color) {
  if (index >= 0 && index < std::ssize(levelData.startingBubbles))
    levelData.startingBubbles.Set(index, color);
}

void LevelEditor::ShowBubbleCount(std::int16_t count) {
  if (bubbleCounterUI) bubbleCounterUI->SetValue(count);
}

void LevelEditor::EditBubbleCount(int count) {
  // The level keeps 16 bits, so only counts up to 32767 arrive unchanged.
  levelData.bubbleCount = static_cast<std::int16_t>(count);
}

void LevelEditor::TakeColorWeights() {
  // Cleared first, or colours of the former level would linger. The map holds copies, so an edit
  // in a field doesn't reach levelData.colorWeights by itself.
  colorWeightPair.clear();
  for (const shooter::ColorWeightPair& pair : levelData.colorWeights) colorWeightPair[pair.color] = pair;
  for (const WeightField& weight : weightFields_) ShowWeight(weight);
}

void LevelEditor::ShowWeight(const WeightField& weight) {
  const shooter::ColorWeightPair* pair = colorWeightPair.Find(weight.color);
  if (weight.field && pair) weight.field->SetText(engine::Format("{0}", pair->weight));
}

// Text that isn't a number changes nothing, and the closing ShowWeight puts the valid weight back:
// "abc" typed over 2 becomes 2 again.
void LevelEditor::EditWeight(const WeightField& weight, const std::string& text) {
  const std::optional<float> number = engine::ParseFloat(text);
  shooter::ColorWeightPair* pair = colorWeightPair.Find(weight.color);
  if (pair && number) pair->weight = *number;
  ShowWeight(weight);
}

// --- the level's settings ---

void LevelEditor::SetDefaultLevelSettings() {
  // Makes sure that each colour has its pair before the loop sets the weights to 1.
  ValidateAllColorsAreInColorWeights(&levelData);
  for (shooter::ColorWeightPair& pair : levelData.colorWeights) pair.weight = 1;
  ResetStartingBubblesAndRandomizers();
  levelData.bubbleCount = kDefaultBubbleCount;
  levelData.targetWinRate = kDefaultWinRate;
}

void LevelEditor::ResetStartingBubblesAndRandomizers() {
  for (std::size_t i = 0; i < levelData.startingBubbles.size(); ++i)
    levelData.startingBubbles.Set(i, BubbleColorMask::colorless);
  // Changed in place and not replaced, because the board and the random tools were given these
  // same randomizers in OnCreate.
  for (const auto& randomizer : levelData.colorRandomizers) {
    randomizer->randomMethod = shooter::RandomMethod::each;
    for (BubbleColorMask color : ColorRandomizer::kColors)
      randomizer->RandomWeight(color) =
          color == BubbleColorMask::purple || color == BubbleColorMask::teal ? 0.f : 1.f;
  }
}

// Gathers the weights by colour, adds the missing ones, and rebuilds the list from the result.
// Blue 1, green 2 and blue 3 become blue 3, green 2 and 0 for the other four, with one complaint
// about the double and four about the gaps.
void LevelEditor::ValidateAllColorsAreInColorWeights(ILevelData* level) {
  using enum BubbleColorMask;
  auto complain = [](const std::string& message) { LogIt::Error("LevelEditor", message); };
  if (!level) return complain("null colorWeights");

  engine::OrderedMap<BubbleColorMask, float> weights;
  for (const shooter::ColorWeightPair& pair : level->colorWeights) {
    const auto [color, weight] = pair;
    if (const float* earlier = weights.Find(color))
      complain(engine::Format("Double colorweight for color {0}. Ignoring value {1} and using {2} instead.",
                              EnumName(color), *earlier, weight));
    weights[color] = weight;
  }
  for (BubbleColorMask color : {blue, green, purple, red, teal, yellow}) {
    if (weights.Has(color)) continue;
    complain("How did we miss " + EnumName(color) + "?");
    weights[color] = 0;
  }
  level->colorWeights.clear();
  for (const auto& [color, weight] : weights) {
    // Keys that aren't one single colour are dropped here, since the map takes over whatever the
    // level had.
    if (IsSingleColor(color))
      level->colorWeights.emplace_back(color, weight);
    else
      complain("Somehow colorsAndWeights had key " + EnumName(color) + ". Removing it.");
  }
  // Also tells when the colours named in this method and those of kColors no longer agree in
  // number.
  if (level->colorWeights.size() != ColorRandomizer::kColors.size())
    complain("We only support 6 colors. Something is wrong.");
}

// --- commands ---

void LevelEditor::New() {
  ClearBoard();
  SetDefaultLevelSettings();
  levelData.version.clear();
  levelData.starScore1 = levelData.starScore2 = levelData.starScore3 = 0;
  levelData.vuvavedData.location = InitializeLevelData().vuvavedData.location;
  SetFileNameWithoutExt("");
  ShowLevelName();
  // Taken last, so that it covers all the settings above: HasChanged compares the level with this
  // text.
  knownText_ = LevelText();
}

void LevelEditor::ClearBoard() {
  Board().ClearAndDestroyBubbles();
}

void LevelEditor::Top() {
  // Turns a target into a distance: with MaxY at 8 and the container at 3, it scrolls by 5.
  ScrollBy(Board().MaxY() - Board().BubbleContainer().transform.Position().y);
}

void LevelEditor::Bottom() {
  ScrollBy(Board().GetScrollAmount(kRowsAtBottom, false));
}

// Adds to the present position, so callers pass a distance and not a place. Only the container
// moves.
void LevelEditor::ScrollBy(float distance) {
  engine::Transform& container = Board().BubbleContainer().transform;
  container.SetPosition(container.Position() + engine::Vec3{0, distance, 0});
}

void LevelEditor::Trim() {
  shooter::IBoard& board = Board();
  if (board.RowCount() < 2) return;
  // By twos: odd and even rows differ in length.
  if (const int first = board.FirstOccupiedRow(); first >= 2) board.RemoveRows(0, first & ~1);
  // Asked for after the upper rows are gone, as their removal shifts the numbers. Of 20 rows with
  // bubbles in 5 to 16, the first cut takes 4, which leaves 16 rows with the last bubble in 12;
  // the end is then 13, and the last 3 rows go.
  const int end = board.LastOccupiedRow() + 1;
  board.RemoveRows(end, board.RowCount() - end);
}

void LevelEditor::Randomize() {
  // All the randomizers are reset before the first bubble rolls, because bubbles of the same
  // random type share one.
  for (const auto& randomizer : levelData.colorRandomizers) randomizer->ResetActiveRandomBubble();
  for (shooter::IBubble* bubble : Board().Cells())
    if (auto* random = dynamic_cast<shooter::IRandomizable*>(bubble)) random->Randomize();
}

void LevelEditor::Redraw() {
  // Null cells and bubbles that aren't random both fail the cast and are passed over.
  for (shooter::IBubble* bubble : Board().Cells())
    if (auto* random = dynamic_cast<shooter::IRandomizable*>(bubble)) random->Normalize();
}

void LevelEditor::UpdateBoardSize(int, int) {
  RenewRowNumbers();
}

// The exchange sets the flag and returns its former value, so of ten requests within a frame only
// the first starts the routine.
void LevelEditor::RenewRowNumbers() {
  // Loading grows the board row by row.
  if (!std::exchange(areRowNumbersDue_, true)) StartRoutine(SpawnRowNumbers());
}

engine::Routine LevelEditor::SpawnRowNumbers() {
  co_await engine::NextFrame();
  // Lowered before the work, so that a request made from here on starts a routine of its own.
  areRowNumbersDue_ = false;
  // Read after the wait, so it matches the board that is numbered now. OnUpdate compares with it,
  // and would ask for new numbers again and again if it weren't stored.
  lastNumberedRow_ = Board().LastOccupiedRow();
  Board().ClearRowNumbers();
  Board().SpawnRowNumbers();
}

}  // namespace game
