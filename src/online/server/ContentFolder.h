#pragma once

#include <array>
#include <chrono>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

namespace engine {
struct HttpAnswer;
struct HttpRequest;
}  // namespace engine

namespace online {

// What a content server does with a folder, or with several laid over one another: hands out their files and,
// as the "TOC.json" of each folder in them, a manifest of what lies there. It remembers what it has read, so
// that all who download a file share one copy, until the time or the size of the file changes.
class ContentFolder {
 public:
  explicit ContentFolder(std::string path) : paths_{std::move(path)} {}
  // An earlier one hides what a later one has under the same name.
  explicit ContentFolder(std::vector<std::string> paths) : paths_(std::move(paths)) {}

  // On any thread. A manifest's links begin with the address under which clients reach the folder.
  engine::HttpAnswer Answer(const engine::HttpRequest& request, const std::string& address = {}) const;

 private:
  struct File {
    std::string content;
    std::string tag;
  };
  // An earlier one may still be on its way to somebody.
  struct Version {
    auto operator<=>(const Version&) const = default;

    std::string path;
    std::filesystem::file_time_type time;
    std::uintmax_t size;
  };
  struct Manifest {
    // Of the folders that it lists.
    std::vector<std::filesystem::file_time_type> times;
    std::chrono::steady_clock::time_point made;
    std::string text;
  };

  std::string ManifestOf(const std::string& folder, const std::string& address) const;
  std::string WriteManifest(const std::string& folder, const std::string& address) const;
  // The full path of a file; empty when there is none.
  std::string Find(const std::string& name) const;
  // Null when it can't be read.
  std::shared_ptr<const File> Read(const Version& version) const;
  // Null when it is neither remembered nor on its way to somebody.
  std::shared_ptr<const File> Recall(const Version& version) const;
  // Both while lock_ is held. Answers the file as it is to be sent.
  std::shared_ptr<const File> Share(const Version& version, std::shared_ptr<const File> file) const;
  // By forgetting what nobody downloads.
  bool MakeRoomFor(std::size_t bytes) const;

  std::vector<std::string> paths_;
  // Each for some of the files: who asks for one that is being read waits, and gets the same copy.
  mutable std::array<std::mutex, 8> reading_;
  mutable std::mutex lock_;
  mutable std::map<Version, std::shared_ptr<const File>> files_;
  mutable std::size_t bytes_ = 0;
  // For which there was no room. Those who download one share it, but it counts for each of them.
  mutable std::map<Version, std::weak_ptr<const File>> passing_;
  mutable std::map<std::string, Manifest> manifests_;
};

}  // namespace online
