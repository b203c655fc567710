#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace engine {

// What a web server's answer says. Copies share one memory, so that a file which many download at a time is
// there once.
class HttpServerBody {
 public:
  HttpServerBody() = default;
  HttpServerBody(std::string text) : HttpServerBody(std::make_shared<const std::string>(std::move(text))) {}
  HttpServerBody(const char* text) : HttpServerBody(std::string(text)) {}
  HttpServerBody(std::shared_ptr<const std::string> text) : text_(std::move(text)), part_(*text_) {}

  operator std::string_view() const { return part_; }
  const char* data() const { return part_.data(); }
  std::size_t size() const { return part_.size(); }
  bool empty() const { return part_.empty(); }
  bool operator==(std::string_view other) const { return part_ == other; }

  // Leaves a part of it.
  void Cut(std::size_t from, std::size_t size) { part_ = part_.substr(from, size); }

 private:
  std::shared_ptr<const std::string> text_;
  std::string_view part_;
};

}  // namespace engine
