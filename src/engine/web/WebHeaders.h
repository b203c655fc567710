#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// The headers of a web request or its answer; their names match in any letter case.
class WebHeaders {
 public:
  using Entry = std::pair<std::string, std::string>;

  WebHeaders() = default;
  WebHeaders(std::initializer_list<Entry> entries) : entries_(entries) {}

  // Empty for a header that is not there.
  std::string Get(std::string_view name) const;
  bool Has(std::string_view name) const;
  void Add(std::string name, std::string value) { entries_.emplace_back(std::move(name), std::move(value)); }
  // Adds a line "Name: value"; one without a colon is left out.
  void AddLine(std::string_view line);
  void Clear() { entries_.clear(); }

  auto begin() const { return entries_.begin(); }
  auto end() const { return entries_.end(); }

 private:
  std::vector<Entry> entries_;
};

}  // namespace engine
