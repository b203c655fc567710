/*
 * Puts a chain of level formats behind one loader. The load calls, TryToBytes and Save run through
 * FirstAnswer, which asks the formats in list order and stops at the first that gives something.
 * The path and extension getters go to OfFirst, which looks at the front entry alone, so the order
 * given at construction decides who wins.
 */
#include "BubbleShooterFramework/data/LevelLoader.h"

#include "BubbleShooterFramework/data/FlatBuffersLoader.h"
#include "foundation/logging/LogIt.h"

namespace game {

const LevelLoader& LevelLoader::Instance() {
  static const LevelLoader instance(Implementations{std::make_shared<FlatBuffersLoader>()});
  return instance;
}

template <class Ask>
auto LevelLoader::FirstAnswer(const char* failure, Ask ask) const {
  for (const auto& loader : implementations_) {
    try {
      // An answer counts if it tests true. An empty level or a false moves on to the next format
      // without a log entry from here.
      if (auto answer = ask(*loader)) return answer;
    } catch (const std::exception& error) {
      LogIt::Error(this, std::string(failure) + ": " + Describe(error));
    }
  }
  // With no answer, or no formats at all, the caller gets a value-initialised result: an empty
  // Level, or false.
  return std::invoke_result_t<Ask, const ILevelLoader&>{};
}

ILevelLoader::Level LevelLoader::TryLoadFromDownloadManager(const std::string& filename) const {
  return FirstAnswer("Exception on TryLoadFromDownloadManager",
                     [&](const ILevelLoader& loader) { return loader.TryLoadFromDownloadManager(filename); });
}

ILevelLoader::Level LevelLoader::TryLoadFromResources(const std::string& filename) const {
  return FirstAnswer("Exception on TryLoadFromResources",
                     [&](const ILevelLoader& loader) { return loader.TryLoadFromResources(filename); });
}

ILevelLoader::Level LevelLoader::TryLoadFromAbsolutePath(const std::string& absolutePath) const {
  return FirstAnswer("Exception on TryLoadFromAbsolutePath", [&](const ILevelLoader& loader) {
    return loader.TryLoadFromAbsolutePath(absolutePath);
  });
}

ILevelLoader::Level LevelLoader::TryLoad(engine::ByteView bytes, const std::string& name) const {
  return FirstAnswer("Exception on TryLoad(byte[])", [&](const ILevelLoader& loader) {
    LogIt::Brask(this, "TryLoad using loader " + Reporter(&loader).ClassName());
    return loader.TryLoad(bytes, name);
  });
}

bool LevelLoader::TryToBytes(const FlatLevelData& level, engine::Bytes& bytes) const {
  constexpr std::size_t kSmallestFile = 5;
  int index = -1;
  const bool isWritten = FirstAnswer("Exception on TryToBytes", [&](const ILevelLoader& loader) {
    ++index;
    // A format that failed or threw may have left part of its output behind, so the next one
    // starts with an empty buffer.
    bytes.clear();
    if (!loader.TryToBytes(level, bytes)) return false;
    // Success with too few bytes still counts as failure: 4 bytes are logged with the format's
    // index, and the next format is asked.
    if (bytes.size() >= kSmallestFile) return true;
    LogIt::Error(this, "Received a null bytes from Implementations[" + std::to_string(index) + "] " +
                           Reporter(&loader).ClassName());
    return false;
  });
  if (!isWritten) bytes.clear();
  return isWritten;
}

// Other formats are only read.
bool LevelLoader::Save(const std::string& filePath, const FlatLevelData& level) const {
  if (implementations_.empty()) LogIt::Error(this, "No Implementations.");
  return FirstAnswer("Exception in Save FlatBuffersLoader", [&](const ILevelLoader& loader) {
    return dynamic_cast<const FlatBuffersLoader*>(&loader) && loader.Save(filePath, level);
  });
}

std::string LevelLoader::OfFirst(std::string (ILevelLoader::*property)() const) const {
  // Unlike FirstAnswer, this catches nothing: what the format throws reaches the caller.
  if (!implementations_.empty()) return (*implementations_.front().*property)();
  LogIt::Error(this, "Please RegisterImplementation your project specific implementation.");
  return {};
}

}  // namespace game
