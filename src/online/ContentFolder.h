#pragma once

#include <string>

namespace engine {
struct HttpAnswer;
struct HttpRequest;
}  // namespace engine

namespace online {

// What a content server does with a folder: hands out its files and, as the "TOC.json" of each folder in it,
// a manifest of what lies there.
class ContentFolder {
 public:
  explicit ContentFolder(std::string path) : path_(std::move(path)) {}

  // On any thread.
  engine::HttpAnswer Answer(const engine::HttpRequest& request) const;

 private:
  std::string path_;
};

}  // namespace online
