/*
 * Keeps the preferences in one store in memory, which the first access fills from
 * preferences.json. Reading and setting work on that store alone, and a change merely marks it.
 * SaveSoon turns the whole store into one JSON object and hands it to a FileWriter, which brings
 * it to the disk in the background; Save waits for the result. While a batch is open, neither
 * hands anything over.
 */
#include "engine/files/Preferences.h"

#include <optional>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"
#include "engine/files/FileWriter.h"
#include "engine/files/Files.h"
#include "engine/files/PreferencesBatch.h"

namespace engine {
namespace {

constexpr const char* kFile = "preferences.json";

int openBatches = 0;

struct Store {
  // Must stay above file, which is made from it.
  std::string path = Files::PathOf(Files::Folder::Persistent, kFile);
  FileWriter file{path};
  OrderedMap<std::string, Json> values;
  bool changed = false;
  bool writable = true;

  Store() {
    Files::DeleteUnfinished(Files::Folder::Persistent);
    std::optional<std::string> text = Files::ReadText(path);
    // No file at all is a normal first start; one that exists but gives no text is set aside like
    // a damaged one.
    if (!text && !Files::Exists(path)) return;
    if (!text || !Read(*text)) SetAside();
  }

  bool Read(const std::string& text) {
    try {
      Json file = Json::Parse(text);
      for (auto& [key, value] : file.Members()) values[key] = std::move(value);
      return file.IsObject();
    } catch (const JsonError&) {
      // The error quotes the file, which is nothing for the log.
      return false;
    }
  }

  // The player starts afresh, and what can still be read from the old file is not lost.
  void SetAside() {
    const std::optional<std::string> other = Files::SetAside(path);
    // When the move failed, the old file may still be in its place, so SaveSoon must not write
    // over it.
    writable = other.has_value();
    Log::Error("The preferences cannot be read; " +
               (other ? "the file is kept as " + *other : "nothing is saved, to keep the file as it is"));
  }
};

std::optional<Store>& Current() {
  static std::optional<Store> store;
  return store;
}

Store& Opened() {
  if (!Current()) Current().emplace();
  return *Current();
}

const Json* Find(const std::string& key, Json::Kind kind) {
  const Json* value = Opened().values.Find(key);
  // The kind must match exactly: an Int is not converted for GetFloat, which then gives the
  // default.
  return value && value->GetKind() == kind ? value : nullptr;
}

void Set(const std::string& key, Json value) {
  Store& store = Opened();
  Json& place = store.values[key];
  // An equal value leaves the store unmarked, so setting the same thing again and again causes no
  // write.
  if (place.GetKind() == value.GetKind() && place == value) return;
  place = std::move(value);
  store.changed = true;
}

}  // namespace

PreferencesBatch::PreferencesBatch() {
  // A count, not a flag, so that batches can nest: when the inner one of two ends, one is left and
  // still holds saves back.
  ++openBatches;
}

PreferencesBatch::~PreferencesBatch() {
  --openBatches;
}

bool Preferences::Has(const std::string& key) {
  return Opened().values.Has(key);
}

int Preferences::GetInt(const std::string& key, int otherwise) {
  const Json* value = Find(key, Json::Kind::Int);
  return value ? static_cast<int>(value->AsInt()) : otherwise;
}

float Preferences::GetFloat(const std::string& key, float otherwise) {
  const Json* value = Find(key, Json::Kind::Double);
  return value ? static_cast<float>(value->AsDouble()) : otherwise;
}

std::string Preferences::GetText(const std::string& key, const std::string& otherwise) {
  const Json* value = Find(key, Json::Kind::Text);
  return value ? value->AsText() : otherwise;
}

void Preferences::SetInt(const std::string& key, int value) {
  Set(key, value);
}
void Preferences::SetFloat(const std::string& key, float value) {
  Set(key, value);
}
void Preferences::SetText(const std::string& key, const std::string& value) {
  Set(key, value);
}

void Preferences::Delete(const std::string& key) {
  if (Opened().values.Erase(key)) Opened().changed = true;
}

void Preferences::DeleteAll() {
  Opened().values.clear();
  Opened().changed = true;
}

std::vector<std::string> Preferences::Keys() {
  std::vector<std::string> keys;
  for (const auto& [key, value] : Opened().values) keys.push_back(key);
  return keys;
}

void Preferences::SaveSoon() {
  Store& store = Opened();
  if (openBatches > 0 || !store.writable || !(store.changed || store.file.HasFailed())) return;
  // Comes before the values are gathered, so that what its listeners set goes into this same
  // write.
  Saving();
  Json file = Json::MakeObject();
  for (const auto& [key, value] : store.values) file.Members().emplace_back(key, value);
  store.file.Write(file.Write(0));
  // Means handed over, not written. If the disk refuses it, HasFailed lets the next SaveSoon
  // through without a new change. Cleared before Saved, so that what its listeners set stays
  // marked for the next save.
  store.changed = false;
  Saved();
}

bool Preferences::Save() {
  Store& store = Opened();
  // One that is under way may fail yet, and is tried again then.
  store.file.Finish();
  SaveSoon();
  // A change is still marked when SaveSoon turned back, because of an open batch or a file that
  // must not be overwritten.
  return store.file.Finish() && !store.changed;
}

bool Preferences::HasFailed() {
  Store& store = Opened();
  return !store.writable || store.file.HasFailed();
}

void Preferences::Reload() {
  // The next access builds a new store. Content already handed to the FileWriter is still written
  // as the old store goes; changes that are only marked are lost.
  Current().reset();
}

}  // namespace engine
