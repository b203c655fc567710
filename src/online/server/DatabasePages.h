#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/machine/FileView.h"

namespace online {

// Which pages of a database file lead to which. A table is a tree of them; where an inner one is damaged, the
// parts below it are lost to the library, but each of them has the form of a smaller table.
class DatabasePages {
 public:
  // No log may lie beside the file.
  explicit DatabasePages(const std::string& path);

  // Of all tables and indexes, before LostParts. False when a page of the tree is damaged.
  bool Follow(std::uint32_t root);
  // The pages with which the lost parts begin whose rows are of that kind and have so many columns.
  std::vector<std::uint32_t> LostParts(bool hasRowId, int columns) const;

 private:
  struct Node {
    bool hasRowId, isInner;
    std::vector<std::uint32_t> children = {};
    // 0 where all rows are further below.
    int columns = 0;
  };

  std::uint32_t Number(std::size_t place, int bytes) const;
  std::uint32_t VarInt(std::size_t& place) const;
  void SkipFreePages();
  // Nothing when the page is of no tree, or damaged.
  std::optional<Node> NodeAt(std::uint32_t page) const;
  int ColumnsIn(Node node) const;
  int CountColumns(std::size_t record) const;

  engine::FileView file_;
  std::size_t pageSize_;
  std::vector<bool> isKnown_;
};

}  // namespace online
