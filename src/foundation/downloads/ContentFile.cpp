/*
 * Loads one piece of content and hands its text to reader_, preferring the downloaded copy over
 * the built-in one. Every source passes through Read, which records the timestamp and dispatches
 * LoadedEvent. KeepFresh then has the download manager look for a newer copy, and CheckedEvent
 * reports how that ended.
 */
#include "foundation/downloads/ContentFile.h"

#include "engine/data/DataError.h"
#include "engine/files/Files.h"
#include "engine/resources/Asset.h"
#include "foundation/collections/ActionExtensions.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/logging/LogIt.h"
#include "foundation/protection/Encryption.h"

namespace game {

// The built-in text steps in when there is no download or it can't be read. KeepFresh comes last,
// because IsUpToDate compares the timestamp of what was loaded.
void ContentFile::Load(DownloadManager* downloads) {
  if (!LoadDownloaded(downloads)) LoadBuiltIn();
  KeepFresh(downloads);
}

// --- reading ---

bool ContentFile::LoadBuiltIn() {
  // Content without a built-in resource is allowed, so this isn't logged.
  if (source_.builtIn.empty()) return false;
  std::string text;
  if (!engine::ReadResource(source_.builtIn, text)) return Fail(source_.builtIn, "there is no such resource");
  return Read(text, Origin::BuiltIn, {});
}

bool ContentFile::LoadDownloaded(const DownloadManager* downloads) {
  return downloads && downloads->IsDownloaded(source_.fileName) && ReadDownload(*downloads);
}

bool ContentFile::LoadFromFile(const std::string& path) {
  const std::optional<std::string> served = TextOf(path);
  return served && LoadFromString(*served);
}

bool ContentFile::ReadDownload(const DownloadManager& downloads) {
  const std::string& name = source_.fileName;
  const std::optional<std::string> served = TextOf(downloads.GetDownloadedFilePath(name));
  if (served && Read(*served, Origin::Downloaded, downloads.GetTimeFileTimestamp(name))) return true;
  // Reached when the file is missing, can't be deciphered or is rejected by the reader.
  DownloadManager::FetchAgainNextRun(name);
  return false;
}

std::optional<std::string> ContentFile::TextOf(const std::string& path) const {
  std::optional<std::string> served = engine::Files::ReadText(path);
  if (!served) Fail(source_.fileName, "The file does not exist on the path.");
  return served;
}

// Timestamp and event follow only after the reader has accepted the text. If it throws, the
// timestamp still belongs to the content loaded before.
bool ContentFile::Read(std::string_view text, Origin origin, const std::string& timestamp) {
  const bool isBuiltIn = origin == Origin::BuiltIn;
  try {
    reader_(isBuiltIn ? std::string(text) : Deciphered(text), origin);
  } catch (const std::exception& error) {
    return Fail(isBuiltIn ? source_.builtIn : source_.fileName, error.what());
  }
  timestamp_ = timestamp;
  Dispatch(LoadedEvent);
  return true;
}

std::string ContentFile::Deciphered(std::string_view served) const {
  if (source_.protection == Protection::Plain) return std::string(served);
  try {
    return Encryption::Decrypt(served);
  } catch (const engine::DataError& error) {
    // Enciphered content must decipher. For the remaining kind of protection a failure is logged
    // and the text is taken as it came.
    if (source_.protection == Protection::Enciphered) throw;
    Fail(source_.fileName, error.what());
    return std::string(served);
  }
}

std::string ContentFile::ToServedForm(std::string_view text) const {
  return source_.protection == Protection::Plain ? std::string(text) : Encryption::Encrypt(text);
}

bool ContentFile::WriteServed(const std::string& path, std::string_view text) const {
  return engine::Files::Write(path, ToServedForm(text));
}

// Returns false so that callers can log and give up in one statement.
bool ContentFile::Fail(const std::string& name, const std::string& problem) {
  LogIt::Error("ContentFile", name + ": " + problem);
  return false;
}

// --- keeping it fresh ---

void ContentFile::KeepFresh(DownloadManager* downloads) {
  downloads_ = downloads;
  if (!downloads) return;
  // AddIfNew keeps a repeated Load from subscribing twice.
  downloads->DownloadResultEvent.AddIfNew(this, &ContentFile::OnDownloadResult);
  if (downloads->isInitialized()) return AskForNewerCopy();
  downloads->InitializedEvent.AddIfNew(this, &ContentFile::AskForNewerCopy);
}

void ContentFile::AskForNewerCopy() {
  // The copy on disk may be current while the built-in text is the one loaded; IsUpToDate tells
  // these apart for the listeners.
  if (downloads_->IsDownloadedAndUpToDate(source_.fileName)) return Dispatch(CheckedEvent, IsUpToDate());
  downloads_->Download(source_.fileName, source_.priority);
}

void ContentFile::OnDownloadResult(const std::string& fileName, bool isSuccessful) {
  // The event reports every file of the manager, not just this one.
  if (fileName != source_.fileName) return;
  // A file that the server doesn't have is a success, too.
  if (isSuccessful && downloads_->IsDownloaded(fileName) && !IsUpToDate())
    isSuccessful = ReadDownload(*downloads_);
  // A download that arrived but couldn't be read is reported as a failure.
  Dispatch(CheckedEvent, isSuccessful);
}

bool ContentFile::IsUpToDate() const {
  return downloads_ && downloads_->IsDownloadedAndUpToDate(source_.fileName) &&
         timestamp_ == downloads_->GetTimeFileTimestamp(source_.fileName);
}

}  // namespace game
