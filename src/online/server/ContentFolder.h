#pragma once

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
// as the "TOC.json" of each folder in them, a manifest of what lies there. All who download a file at a time
// share one copy.
class ContentFolder {
 public:
  explicit ContentFolder(std::string path) : paths_{std::move(path)} {}
  // An earlier one hides what a later one has under the same name.
  explicit ContentFolder(std::vector<std::string> paths) : paths_(std::move(paths)) {}

  // On any thread. A manifest's links begin with the address under which clients reach the folder.
  engine::HttpAnswer Answer(const engine::HttpRequest& request, const std::string& address = {}) const;

 private:
  struct Manifest {
    std::string text;
    std::filesystem::file_time_type changed;  // The folder.
    std::chrono::steady_clock::time_point made;
  };

  std::string ManifestOf(const std::string& folder, const std::string& address) const;
  std::string WriteManifest(const std::string& folder, const std::string& address) const;
  // The full path of a file; empty when there is none.
  std::string Find(const std::string& name) const;
  // Null when it can't be read.
  std::shared_ptr<const std::string> Read(const std::string& path,
                                          std::filesystem::file_time_type time) const;

  std::vector<std::string> paths_;
  mutable std::mutex lock_;
  // What is on its way to somebody, and from when it is.
  mutable std::map<std::pair<std::string, std::filesystem::file_time_type>, std::weak_ptr<const std::string>>
      sending_;
  mutable std::map<std::string, Manifest> manifests_;
};

}  // namespace online
