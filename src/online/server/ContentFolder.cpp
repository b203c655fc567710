#include "online/server/ContentFolder.h"

#include <algorithm>

#include "engine/base/Json.h"
#include "engine/machine/Crypto.h"
#include "engine/machine/DateTime.h"
#include "engine/machine/Files.h"
#include "engine/machine/Format.h"
#include "engine/machine/HttpServer.h"

namespace online {
namespace {

using std::filesystem::file_time_type;

constexpr std::string_view kManifest = "/TOC.json";

// In bytes: all that the game came with, several times.
constexpr std::size_t kMostRemembered = 48 << 20;
// Who asks makes up part of a manifest's name.
constexpr std::size_t kMostManifests = 100;
// A file in the folder may be changed without a new time of the folder.
constexpr std::chrono::seconds kManifestHolds(1);

// The earliest for what isn't there.
file_time_type TimeOf(const std::string& path) {
  std::error_code error;
  const file_time_type time = std::filesystem::last_write_time(path, error);
  return error ? file_time_type::min() : time;
}

// What has just been written may change again within the same moment. A later time is another clock's.
bool IsSettled(file_time_type time) {
  const file_time_type now = file_time_type::clock::now();
  return time < now - std::chrono::seconds(2) || time > now + std::chrono::seconds(2);
}

// The same, but as if nobody else held it.
template <class T>
std::shared_ptr<T> HeldAlone(std::shared_ptr<T> shared) {
  const auto holder = std::make_shared<std::shared_ptr<T>>(std::move(shared));
  return {holder, holder->get()};
}

std::int64_t UnixTimeOf(file_time_type time) {
  if (time == file_time_type::min()) return 0;
  const auto sinceEpoch = std::chrono::file_clock::to_sys(time).time_since_epoch();
  return std::chrono::duration_cast<std::chrono::seconds>(sinceEpoch).count();
}

}  // namespace

std::string ContentFolder::ManifestOf(const std::string& folder, const std::string& address) const {
  const std::string key = address + folder;
  const auto now = std::chrono::steady_clock::now();
  std::vector<file_time_type> times;
  for (const std::string& path : paths_) times.push_back(TimeOf(path + folder));
  {
    std::lock_guard guard(lock_);
    const auto known = manifests_.find(key);
    if (known != manifests_.end() && known->second.times == times &&
        now < known->second.made + kManifestHolds)
      return known->second.text;
  }
  std::string text = WriteManifest(folder, address);
  if (std::ranges::all_of(times, IsSettled)) {
    std::lock_guard guard(lock_);
    if (manifests_.size() >= kMostManifests) manifests_.clear();
    manifests_[key] = {std::move(times), now, text};
  }
  return text;
}

std::string ContentFolder::WriteManifest(const std::string& folder, const std::string& address) const {
  std::map<std::string, std::string> files;
  std::error_code none;
  for (const std::string& path : paths_) {
    // Listing what is no folder would put a stranger's text into the log.
    if (!std::filesystem::is_directory(path + folder, none)) continue;
    for (const std::string& name : engine::Files::List(path + folder))
      files.emplace(name, path + folder + "/" + name);
  }
  engine::Json list = engine::Json::MakeArray();
  for (const auto& [name, file] : files) {
    const long long time = UnixTimeOf(TimeOf(file));
    const std::string url = address + folder + "/" + engine::EscapeUrl(name) + "?v=" + std::to_string(time);
    list.Add(
        engine::Json::MakeObject({{"fileName", name}, {"lastModifiedOn", time}, {"VersionedCDNURL", url}}));
  }
  return engine::Json::MakeObject({{"TOC", list}}).Write();
}

std::string ContentFolder::Find(const std::string& name) const {
  std::error_code none;
  for (const std::string& path : paths_)
    if (std::filesystem::is_regular_file(path + name, none)) return path + name;
  return {};
}

std::shared_ptr<const ContentFolder::File> ContentFolder::Recall(const Version& version) const {
  std::lock_guard guard(lock_);
  if (const auto known = files_.find(version); known != files_.end()) return known->second;
  const auto passing = passing_.find(version);
  std::shared_ptr<const File> file = passing == passing_.end() ? nullptr : passing->second.lock();
  return file ? Share(version, std::move(file)) : nullptr;
}

std::shared_ptr<const ContentFolder::File> ContentFolder::Read(const Version& version) const {
  if (auto known = Recall(version)) return known;
  std::lock_guard reading(reading_[std::hash<std::string>()(version.path) % reading_.size()]);
  if (auto known = Recall(version)) return known;
  const auto bytes = engine::Files::ReadBytes(version.path);
  if (!bytes) return nullptr;
  auto file =
      std::make_shared<const File>(engine::ToText(*bytes), "\"" + engine::ToHex(engine::Md5(*bytes)) + "\"");
  if (!IsSettled(version.time) || file->content.size() != version.size) return file;
  std::lock_guard guard(lock_);
  return Share(version, std::move(file));
}

std::shared_ptr<const ContentFolder::File> ContentFolder::Share(const Version& version,
                                                                std::shared_ptr<const File> file) const {
  if (MakeRoomFor(version.size)) {
    files_.emplace(version, file);
    bytes_ += version.size;
    return file;
  }
  std::erase_if(passing_, [](const auto& earlier) { return earlier.second.expired(); });
  passing_[version] = file;
  return HeldAlone(std::move(file));
}

bool ContentFolder::MakeRoomFor(std::size_t bytes) const {
  if (bytes > kMostRemembered) return false;
  if (bytes_ + bytes <= kMostRemembered) return true;
  std::erase_if(files_, [&](const auto& file) {
    const bool isIdle = file.second.use_count() == 1;
    if (isIdle) bytes_ -= file.first.size;
    return isIdle;
  });
  return bytes_ + bytes <= kMostRemembered;
}

engine::HttpAnswer ContentFolder::Answer(const engine::HttpRequest& request,
                                         const std::string& address) const {
  std::string name = request.path;
  if (name.ends_with(kManifest))
    return {.body = ManifestOf(name.substr(0, name.size() - kManifest.size()), address)};
  std::string file = Find(name);
  // The game writes a blank as a plus, as in a form.
  std::ranges::replace(name, '+', ' ');
  if (file.empty()) file = Find(name);
  if (file.empty()) return {.status = 404};
  std::error_code error;
  // Nobody fills the memory with other ways to write one path.
  const Version version{std::filesystem::path(file).lexically_normal().string(), TimeOf(file),
                        std::filesystem::file_size(file, error)};
  const std::shared_ptr<const File> found = Read(version);
  if (!found) return {.status = 500};
  engine::HttpAnswer answer{.body = std::shared_ptr<const std::string>(found, &found->content)};
  answer.headers.Add("ETag", found->tag);
  answer.headers.Add(
      "Last-Modified",
      engine::DateTime::FromUnixSeconds(UnixTimeOf(version.time)).Format(engine::kHttpDatePattern));
  return answer;
}

}  // namespace online
