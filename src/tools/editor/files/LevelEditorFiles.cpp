// What the level editor does with files: load, save, and save and play.

#include <filesystem>
#include <set>

#include "BubbleShooterFramework/data/LevelLoader.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "engine/data/Format.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "foundation/logging/LogIt.h"
#include "tools/editor/BoardTimeLord.h"
#include "tools/editor/LevelEditor.h"
#include "tools/levels/LevelText.h"
#include "tools/testplay/LevelEditorStatsManager.h"
#include "tools/testplay/TestPlay.h"

namespace game {
namespace {

namespace fs = std::filesystem;
using engine::Log;
using shooter::ColorRandomizer;

constexpr const char* kLastLoadedLevelKey = "lastLoadedLevelKey";

// "level_12" is 11.
int IndexOfName(std::string_view name) {
  // A name without an underscore gives 0. Only the part up to the next underscore counts, so
  // "level_12_b" is 11 too, while "level_0" gives -1, which TestLevel raises to 0.
  const std::size_t mark = name.find('_');
  if (mark == name.npos) return 0;
  name.remove_prefix(mark + 1);
  return std::max(engine::ParseInt(name.substr(0, name.find('_'))).value_or(0), 0) - 1;
}

// The build makes its levels of their texts, and wouldn't see that one has changed.
std::string FolderOfBuild() {
  return engine::Files::PathOf(engine::Files::Folder::Built, "Resources/LevelData/");
}

// Into the editor's own, which its tools and bubbles are bound to.
void CopyRandomizers(const ILevelData& source, const shooter::ColorRandomizers& byType) {
  std::set<shooter::RandomType> seen;
  for (const auto& from : source.colorRandomizers) {
    const shooter::RandomType type = from->randomType;
    if (!seen.insert(type).second) {
      LogIt::Error("LevelEditor", "Two randomizers of type " + engine::EnumName(type) + ". Using the first.");
      continue;
    }
    // A type that the editor has no randomizer for is skipped.
    const auto to = byType.find(type);
    if (to == byType.end()) continue;
    to->second->randomMethod = shooter::RandomMethod(from->randomMethod);
    for (const auto color : ColorRandomizer::kColors)
      to->second->RandomWeight(color) = std::as_const(*from).RandomWeight(color);
    // This follows the copying, so that the reset works with the new method and weights.
    to->second->ResetActiveRandomBubble();
  }
}

// The editor has no control for these, and a save must not lose them.
void CopyUnedited(const ILevelData& source, ILevelData& level) {
  level.version = source.version;
  level.starScore1 = source.starScore1;
  level.starScore2 = source.starScore2;
  level.starScore3 = source.starScore3;
  level.vuvavedData.location = source.vuvavedData.location;
}

}  // namespace

// --- the current file ---

const std::string& LevelEditor::LastLoadedLevelPath() {
  // The preference is read on first use, so the path outlives a restart of the editor.
  if (m_lastLoadedLevelPath.empty())
    m_lastLoadedLevelPath = engine::Preferences::GetText(kLastLoadedLevelKey);
  return m_lastLoadedLevelPath;
}

void LevelEditor::SetLastLoadedLevelPath(const std::string& path) {
  m_lastLoadedLevelPath = path;
  engine::Preferences::SetText(kLastLoadedLevelKey, path);
  engine::Preferences::SaveSoon();
}

void LevelEditor::SetFileNameWithoutExt(const std::string& name) {
  // The name and levelIndex change together here: setting one alone would let the test play start
  // with the index of another level.
  m_fileNameWithoutExt = name;
  levelIndex = IndexOfName(name);
}

void LevelEditor::MakeCurrent(const std::string& filePath) {
  SetFileNameWithoutExt(fs::path(filePath).stem());
  SetLastLoadedLevelPath(filePath);
  // This is the text of the level as the editor holds it now, not what the file contains. Bubbles
  // that the board dropped while loading are therefore missing from it. It must be taken after the
  // board is filled.
  knownText_ = LevelText();
}

std::string LevelEditor::LevelFolder() {
  // Taking the parent also drops the trailing slash of the build's folder, so the result ends
  // without one in either case.
  return fs::path(LastLoadedLevelPath().empty() ? FolderOfBuild() : LastLoadedLevelPath()).parent_path();
}

// Returns false so that a caller can report and leave in a single statement.
bool LevelEditor::Fail(const std::string& message) {
  FailureEvent(message);
  return false;
}

// --- loading ---

std::shared_ptr<ILevelData> LevelEditor::LoadLevelDataFromFile(const std::string& fileNameWithoutExt,
                                                               const std::string& resourcesLoadPath) {
  return LevelLoader::Instance().TryLoadFromResourcesPath(resourcesLoadPath + fileNameWithoutExt);
}

std::shared_ptr<ILevelData> LevelEditor::LoadLevelDataFromPath(const std::string& filePath) {
  return LevelLoader::Instance().TryLoadFromAbsolutePath(filePath);
}

bool LevelEditor::Load(const std::string& filePath) {
  LogIt::Log("Attempting to load " + filePath);
  const std::string name = fs::path(filePath).filename();
  const std::shared_ptr<ILevelData> level = LoadLevelDataFromPath(filePath);
  if (!level) {
    Log::Warning("LevelEditor got a null ");
    // The file is looked up again only to word the message: one that exists but gave no level is
    // called damaged.
    return Fail(name +
                (engine::Files::Exists(filePath) ? " is damaged or no level file." : " is not there."));
  }
  if (!Load(level.get())) {
    Log::Error("Failed to load levelData FlatLevelData");
    return false;
  }
  // The board must hold the new level by now, because MakeCurrent reads its text from there. The
  // event has to wait until after it, since listeners such as FileBar ask for the new file name.
  MakeCurrent(filePath);
  ShowLevelName();
  Log::Info("Successfully loaded level " + m_fileNameWithoutExt + " Announcing.");
  // The check for lost bubbles comes after this event, so that its message replaces FileBar's
  // "Loaded". If the file has 40 bubbles and the board 38, it reports 2, and the load still counts
  // as a success.
  LoadEvent(*level);
  // The board leaves out kinds that it doesn't know and cells that it doesn't have, and Play saves.
  if (const auto lost = std::ssize(level->bubbles) - std::ssize(Board().CreateMemento().Bubbles); lost > 0)
    FailureEvent(engine::Format(
        "{0}: the board has no place for {1} of its bubbles. Save and Play drop them.", name, int(lost)));
  return true;
}

bool LevelEditor::Load(ILevelData* source) {
  if (!source) {
    Log::Warning("Cannot read level data.");
    return false;
  }
  CopyUnedited(*source, levelData);
  levelData.bubbleCount = std::int16_t(source->bubbleCount);
  levelData.targetWinRate = int(source->targetWinRate);
  ResetStartingBubblesAndRandomizers();
  // Only the slots that both sides have are copied. With 3 slots here and 2 in the file, the third
  // keeps its value from the reset above.
  for (std::size_t i = 0; i < std::min(levelData.startingBubbles.size(), source->startingBubbles.size()); ++i)
    levelData.startingBubbles.Set(i, source->startingBubbles[i]);
  ValidateAllColorsAreInColorWeights(source);
  levelData.colorWeights = source->colorWeights;
  TakeColorWeights();
  // The memento below is handed the editor's own randomizers, so they must have the new level's
  // settings before the board is loaded.
  CopyRandomizers(*source, Randomizers());

  Log::Info("Clearing existing board.");
  Board().LoadMemento({source->bubbles, Randomizers()}, BubbleDatabase());
  // The rows are others now, even if there are as many.
  UpdateBoardSize(Board().ColCount(), Board().RowCount());
  // The history restarts from the board just loaded, so this has to come last.
  UndoTimeLord().Reset();
  return true;
}

// --- saving ---

bool LevelEditor::Save() {
  Trim();
  Bottom();
  if (m_fileNameWithoutExt.empty()) return Fail("This level has no file yet: use Save As.");
  // This is a copy, because saving ends in SetLastLoadedLevelPath, which writes the member that
  // the returned reference names.
  const std::string path = LastLoadedLevelPath();
  // It can be played as it is.
  if (path.starts_with(FolderOfBuild()) && !HasChanged()) return true;
  // An edited level from the build's folder gets here as well, and is refused there with a
  // message. An unedited one has already returned true without writing or raising SaveEvent, which
  // lets Test go on.
  return Save(path);
}

void LevelEditor::TakeBoard() {
  // Both ends count: occupied rows 2 to 9 make 8 rows.
  levelData.rowCount = Board().LastOccupiedRow() - Board().FirstOccupiedRow() + 1;
  levelData.bubbles = Board().CreateMemento().Bubbles;
  // The list is rebuilt on each call, and without clearing it the weights would pile up with every
  // save and every LevelText.
  levelData.colorWeights.clear();
  for (const auto& [color, pair] : colorWeightPair) levelData.colorWeights.push_back(pair);
}

std::string LevelEditor::LevelText() {
  // Asking for the text is not a mere read: it first overwrites the rows, bubbles and weights in
  // levelData with those of the editor.
  TakeBoard();
  return WriteLevelText(levelData);
}

bool LevelEditor::Save(const std::string& filePath) {
  if (filePath.starts_with(FolderOfBuild()))
    return Fail("Not saved: the levels in this folder are made by the build. Use Save As for another.");
  TakeBoard();
  // A failed write returns before MakeCurrent, so the current file, its name and knownText_ stay
  // as they were.
  if (!SaveLevelDataToFile(filePath)) return Fail("Not saved: " + filePath + " cannot be written.");
  MakeCurrent(filePath);
  RaiseSaveEvent();
  return true;
}

void LevelEditor::RaiseSaveEvent() {
  ShowLevelName();
  SaveEvent();
}

bool LevelEditor::SaveLevelDataToFile(const std::string& filePath) {
  return LevelLoader::Instance().Save(filePath, levelData);
}

// --- test play ---

void LevelEditor::Test() {
  // The test play is given a file path and not the level in memory, so a save that failed must not
  // lead to a game.
  if (Save()) TestSavedFile();
}

void LevelEditor::TestSavedFile() {
  LevelEditorStatsManager& stats = LevelEditorStatsManager::CreateInstance();
  stats.Play();
  stats.SetLevelId(m_fileNameWithoutExt);
  TestLevel();
}

void LevelEditor::TestLevel() {
  // A level index of -1, as from "level_0", becomes 0 here.
  ChooseTestPlay(LastLoadedLevelPath(), kEditorsTestGame, std::max(levelIndex, 0));
  shooter::BaseGameInitializer::PlayLevel(gameplaySceneName, true);
}

}  // namespace game
