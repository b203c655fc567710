#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Event.h"
#include "foundation/downloads/DownloadPriority.h"

namespace game {

class DownloadManager;

enum class Protection {
  Plain,
  Enciphered,
  // What can't be deciphered is logged, and read as it stands.
  EncipheredOrPlain,
};

struct ContentSource {
  // On the content server (cmake/Tables.cmake): "QuestDatabaseV2.json".
  std::string fileName;
  // The readable copy that comes with the game, below Data/Resources and with its ending; empty without one.
  std::string builtIn;
  Protection protection = Protection::Enciphered;
  DownloadPriority priority = DownloadPriority::Normal;
};

// A text that the content server can replace: fetches it, deciphers it and hands it to a reader. Whatever is
// wrong with a copy goes to the log and changes nothing. Most tables want a ContentTable; this is for those
// whose copies add up.
class ContentFile : public engine::Trackable {
 public:
  enum class Origin { BuiltIn, Downloaded };
  // Reads all before it changes anything, and throws for a text that it can't use.
  using Reader = std::function<void(std::string_view text, Origin origin)>;

  ContentFile(ContentSource source, Reader reader) : source_(std::move(source)), reader_(std::move(reader)) {}
  ContentFile(const ContentFile&) = delete;

  // Reads the best copy on the device at once, and keeps it fresh. Without a manager, only the built-in one.
  void Load(DownloadManager* downloads);

  // The steps of Load, for who needs another order. False when there is no such copy, or it can't be used.
  bool LoadBuiltIn();
  bool LoadDownloaded(const DownloadManager* downloads);
  // Asks for a newer copy once the manifest is in, and reads it when it has come.
  void KeepFresh(DownloadManager* downloads);

  // In the form in which it is served.
  bool LoadFromFile(const std::string& path);
  bool LoadFromString(std::string_view served) { return Read(served, Origin::Downloaded, {}); }
  std::string ToServedForm(std::string_view text) const;
  bool WriteServed(const std::string& path, std::string_view text) const;

  // Whether the copy in force is the one that the server has.
  bool IsUpToDate() const;

  // A copy has been read.
  engine::Event<> LoadedEvent;
  // The question for a newer copy is settled, also where there was none; false when it didn't come or can't
  // be used. Never raised without a manifest.
  engine::Event<bool> CheckedEvent;

 private:
  bool ReadDownload(const DownloadManager& downloads);
  std::optional<std::string> TextOf(const std::string& path) const;
  bool Read(std::string_view text, Origin origin, const std::string& timestamp);
  std::string Deciphered(std::string_view served) const;
  static bool Fail(const std::string& name, const std::string& problem);
  void AskForNewerCopy();
  void OnDownloadResult(const std::string& fileName, bool isSuccessful);

  ContentSource source_;
  Reader reader_;
  engine::Ref<DownloadManager> downloads_;
  // The server's time of the copy in force; empty when that is no download.
  std::string timestamp_;
};

}  // namespace game
