#pragma once

#include <string>
#include <vector>

namespace engine {
struct HttpAnswer;
struct HttpRequest;
}  // namespace engine

namespace online {

// What a content server does with a folder, or with several laid over one another: hands out their files and,
// as the "TOC.json" of each folder in them, a manifest of what lies there.
class ContentFolder {
 public:
  explicit ContentFolder(std::string path) : paths_{std::move(path)} {}
  // An earlier one hides what a later one has under the same name.
  explicit ContentFolder(std::vector<std::string> paths) : paths_(std::move(paths)) {}

  // On any thread. A manifest's links begin with the address under which clients reach the folder.
  engine::HttpAnswer Answer(const engine::HttpRequest& request, const std::string& address = {}) const;

 private:
  std::string ManifestOf(const std::string& folder, const std::string& address) const;
  // The full path of a file; empty when there is none.
  std::string Find(const std::string& name) const;

  std::vector<std::string> paths_;
};

}  // namespace online
