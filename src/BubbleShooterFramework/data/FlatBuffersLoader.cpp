/*
 * Turns the bytes of a level file into a FlatLevelData and back. Downloads and absolute paths end
 * in TryLoad, as do built-in resources by way of BaseLevelLoader. TryLoad checks the whole buffer
 * before ReadLevel copies the values out, so the level keeps no pointer into the bytes. For
 * saving, TryToBytes leaves the form to LevelFileOf and turns its range error into a log entry and
 * false.
 */
#include "BubbleShooterFramework/data/FlatBuffersLoader.h"

#include <stdexcept>

#include "BubbleShooterFramework/data/BubbleFields.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/LevelFileWriter.h"
#include "LevelData_generated.h"
#include "engine/files/Files.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/logging/LogIt.h"

namespace game {
namespace {

namespace file = Tandry::BubbleShooter::FlatBuffers;
using shooter::BubbleColorMask;
using shooter::BubbleType;
using shooter::ColorRandomizer;
using shooter::RandomMethod;
using shooter::RandomType;
using Kind = BubbleField::Kind;

constexpr const char* kReporter = "FlatBuffersLoader";

// A string that the file leaves out is a null pointer here, and reads as empty.
std::string ToText(const flatbuffers::String* text) {
  return text ? text->str() : std::string();
}

template <class T, class Visit>
void ForEach(const flatbuffers::Vector<T>* vector, Visit&& visit) {
  // A vector that the file leaves out is null too, and counts as one without elements.
  if (!vector) return;
  for (const auto& element : *vector) visit(element);
}

// Reads by vtable place and not through the generated accessors, so one loop over BubbleFields
// serves every kind of bubble. Numbers and flags are added whether or not the kind uses them; one
// that the file leaves out reads as 0 or false.
BubbleTypeBubbleDataPair ReadBubble(const file::BubbleData& bubble) {
  BubbleTypeBubbleDataPair read{static_cast<BubbleType>(bubble.BubbleType()), {}};
  // Generated tables inherit privately from flatbuffers::Table and add no data, so the cast only
  // gives access to the generic getters.
  const auto& table = reinterpret_cast<const flatbuffers::Table&>(bubble);
  read.bubbleData.reserve(BubbleFields().size());
  for (const BubbleField& field : BubbleFields()) {
    switch (field.kind) {
      case Kind::Number:
        read.bubbleData.Add(field.key, table.GetField<std::int16_t>(field.place, 0));
        break;
      case Kind::Flag:
        read.bubbleData.Add(field.key, table.GetField<std::uint8_t>(field.place, 0) != 0);
        break;
      case Kind::NumberAsFlag:
        // Read in 16 bits like a number: a single byte, as for Flag, would turn 256 into false.
        read.bubbleData.Add(field.key, table.GetField<std::int16_t>(field.place, 0) != 0);
        break;
      case Kind::Text: {
        std::string text = ToText(table.GetPointer<const flatbuffers::String*>(field.place));
        if (!text.empty()) read.bubbleData.Add(field.key, std::move(text));
        break;
      }
    }
  }
  return read;
}

// Values are matched by position, so their order must stay that of CounterAttackSetting. Red comes
// before blue here, while the randomizer weights in ReadLevel begin with blue.
CounterAttackSetting ReadCounterAttack(const file::BossCounterAttack& a) {
  return {a.Enabled(),       a.HealthPercent(),   a.CoverPercent(),   a.RedWeight(),    a.BlueWeight(),
          a.YellowWeight(),  a.GreenWeight(),     a.TealWeight(),     a.PurpleWeight(), a.StoneWeight(),
          a.GnashetWeight(), a.DragonflyWeight(), a.NumberOfAttacks()};
}

VuvavedLevelData ReadVuvavedData(const file::WumpleLevelData& data) {
  VuvavedLevelData read{ToText(data.SuperType()),   ToText(data.SuperColor()), data.SuperBubblesRequired(),
                        data.FreezeBallsRequired(), ToText(data.Location()),   {}};
  ForEach(data.BossCounterAttacks(),
          [&](const auto* attack) { read.bossCounterAttacks.push_back(ReadCounterAttack(*attack)); });
  return read;
}

std::shared_ptr<FlatLevelData> ReadLevel(const file::LevelData& data) {
  auto level = std::make_shared<FlatLevelData>();
  level->version = ToText(data.Version());
  level->rowCount = data.RowCount();
  level->bubbleCount = data.BubbleCount();
  level->gameMode = ToText(data.GameMode());
  level->starScore1 = data.StarScore1();
  level->starScore2 = data.StarScore2();
  level->starScore3 = data.StarScore3();
  level->targetWinRate = data.TargetWinRate();
  if (data.Bubbles()) level->bubbles.reserve(data.Bubbles()->size());
  ForEach(data.Bubbles(), [&](const auto* bubble) { level->bubbles.push_back(ReadBubble(*bubble)); });

  // The constructor has filled this list and the two below with defaults. Without clearing, the
  // file's entries would be added behind them.
  level->colorRandomizers.clear();
  ForEach(data.ColorRandomizers(), [&](const file::ColorRandomizer* r) {
    level->colorRandomizers.push_back(std::make_shared<ColorRandomizer>(
        static_cast<RandomType>(r->RandomType()), static_cast<RandomMethod>(r->RandomMethod()),
        ColorRandomizer::Weights{r->BlueRandomWeight(), r->RedRandomWeight(), r->GreenRandomWeight(),
                                 r->YellowRandomWeight(), r->PurpleRandomWeight(), r->TealRandomWeight()}));
  });
  level->startingBubbles.clear();
  ForEach(data.StartingBubbles(),
          [&](std::int16_t color) { level->startingBubbles.push_back(static_cast<BubbleColorMask>(color)); });
  level->colorWeights.clear();
  ForEach(data.ColorWeights(), [&](const file::ColorWeight* weight) {
    level->colorWeights.emplace_back(static_cast<BubbleColorMask>(weight->Color()), weight->Weight());
  });
  // Without this table in the file, vuvavedData keeps its defaults.
  if (data.WumpleData()) level->vuvavedData = ReadVuvavedData(*data.WumpleData());
  return level;
}

}  // namespace

ILevelLoader::Level FlatBuffersLoader::TryLoadFromDownloadManager(const std::string& filename) const {
  DownloadManager* manager = DownloadManager::Instance();
  // The ending is put right first, because the manager is asked for the full file name.
  const std::string name = CorrectFileExtension(filename);
  const std::string path = manager ? manager->GetDownloadedFilePath(name) : "";
  if (path.empty()) return nullptr;
  Level level = TryLoadFromAbsolutePath(path);
  // A damaged file can read as an empty level, which would be won at once.
  if (level && !level->bubbles.empty() && level->bubbleCount > 0) return level;
  LogIt::Warn(kReporter, name + " is no level to play.");
  // The manager can't be null here: without one the path is empty and the method has returned
  // above.
  manager->FetchAgain(name);
  return nullptr;
}

ILevelLoader::Level FlatBuffersLoader::TryLoadFromAbsolutePath(const std::string& absolutePath) const {
  auto bytes = engine::Files::ReadBytes(absolutePath);
  return bytes ? TryLoad(*bytes, absolutePath) : nullptr;
}

// Nothing is written unless the whole level could be turned into bytes, so a number that doesn't
// fit leaves an existing file untouched.
bool FlatBuffersLoader::Save(const std::string& filePath, const FlatLevelData& level) const {
  engine::Bytes bytes;
  return TryToBytes(level, bytes) && engine::Files::Write(filePath, bytes);
}

ILevelLoader::Level FlatBuffersLoader::TryLoad(engine::ByteView bytes, const std::string& name) const {
  if (bytes.size() == 0) {
    LogIt::Error(kReporter, name + ": buf has Length 0");
    return nullptr;
  }
  flatbuffers::Verifier verifier(bytes.data(), bytes.size());
  // ReadLevel follows offsets without checking them, so this must come first. It checks the
  // structure and not the sense: a level without bubbles can pass, which is why the download path
  // looks at the counts as well. The null means that no file identifier is expected.
  if (!verifier.VerifyBuffer<file::LevelData>(nullptr)) {
    LogIt::Error(kReporter, name + " is damaged or no level file");
    return nullptr;
  }
  return ReadLevel(*flatbuffers::GetRoot<file::LevelData>(bytes.data()));
}

bool FlatBuffersLoader::TryToBytes(const FlatLevelData& level, engine::Bytes& bytes) const {
  // Cleared first, so the caller is not left with old bytes when LevelFileOf throws.
  bytes.clear();
  try {
    bytes = LevelFileOf(level);
  } catch (const std::range_error& error) {
    LogIt::Error(kReporter, error.what());
    return false;
  }
  return true;
}

}  // namespace game
