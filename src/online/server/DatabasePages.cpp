/*
 * Reads the pages of an SQLite file without the library, to find rows that no intact tree leads
 * to. The constructor marks the free pages as known, Follow marks what each tree reaches, and
 * LostParts looks through the rest, so all roots must be followed first or whole tables would
 * count as lost. NodeAt decodes a page for both and gives nothing where its numbers do not fit.
 */
#include "online/server/DatabasePages.h"

#include <algorithm>

namespace online {
namespace {

// How the library writes its files, which never changes.
constexpr std::size_t kHead = 100, kPageSizeAt = 16, kFirstFreeAt = 32;
constexpr std::uint32_t kIndexInner = 2, kTableInner = 5, kIndexLeaf = 10, kTableLeaf = 13;

}  // namespace

DatabasePages::DatabasePages(const std::string& path) : file_(engine::FileView::Open(path)) {
  const std::uint32_t size = Number(kPageSizeAt, 2);
  // Two bytes cannot hold 65536, so the format writes 1 for it. The lower bound keeps a damaged 0
  // from becoming a divisor.
  pageSize_ = size == 1 ? 65536 : std::max(size, 512u);
  // One entry for each whole page and one for 0, which is no page: 40960 bytes in pages of 4096
  // give 11.
  isKnown_.resize(file_.size() / pageSize_ + 1);
  isKnown_[0] = true;
  SkipFreePages();
}

bool DatabasePages::Follow(std::uint32_t root) {
  if (root >= isKnown_.size()) return false;
  if (isKnown_[root]) return true;
  isKnown_[root] = true;
  const std::optional<Node> node = NodeAt(root);
  if (!node) return false;
  bool isWhole = true;
  // This goes on after a damaged child, so that the others are still marked.
  for (const std::uint32_t child : node->children) isWhole &= Follow(child);
  return isWhole;
}

std::vector<std::uint32_t> DatabasePages::LostParts(bool hasRowId, int columns) const {
  std::vector<std::uint32_t> parts;
  std::vector<bool> isBelow(isKnown_.size());
  for (std::uint32_t page = 1; page < isKnown_.size(); ++page) {
    const std::optional<Node> node = isKnown_[page] ? std::nullopt : NodeAt(page);
    if (!node) continue;
    for (const std::uint32_t child : node->children)
      if (child < isBelow.size()) isBelow[child] = true;
    if (node->hasRowId == hasRowId && ColumnsIn(*node) == columns) parts.push_back(page);
  }
  // This waits until the end because a child may come before its parent: page 4 can be listed
  // before page 9 turns out to lead to it.
  std::erase_if(parts, [&](std::uint32_t page) { return isBelow[page]; });
  return parts;
}

int DatabasePages::ColumnsIn(Node node) const {
  // No tree is deeper, and damaged ones may go in circles.
  for (int depth = 0; depth < 20 && node.columns == 0 && node.isInner; ++depth) {
    std::optional<Node> below = NodeAt(node.children.front());
    if (!below) break;
    node = std::move(*below);
  }
  return node.columns;
}

// 0 beyond the end.
std::uint32_t DatabasePages::Number(std::size_t place, int bytes) const {
  // The highest byte comes first: 0x10 0x00 gives 4096.
  std::uint32_t number = 0;
  for (int i = 0; i < bytes; ++i, ++place)
    number = number << 8 | (place < file_.size() ? file_.data()[place] : 0);
  return number;
}

std::uint32_t DatabasePages::VarInt(std::size_t& place) const {
  // Each byte adds seven bits, and its high bit says that more follow: 0x81 0x00 gives 128. place
  // ends up behind the number.
  std::uint32_t number = 0;
  for (int i = 0; i < 9; ++i) {
    const std::uint32_t byte = Number(place++, 1);
    number = number << 7 | (byte & 0x7F);
    if (byte < 0x80) break;
  }
  return number;
}

// They still hold what was deleted.
void DatabasePages::SkipFreePages() {
  std::uint32_t list = Number(kFirstFreeAt, 4);
  // Ends at 0, which is marked from the start, and at a page seen before, so a circle ends too.
  while (list < isKnown_.size() && !isKnown_[list]) {
    isKnown_[list] = true;
    const std::size_t start = (list - 1) * pageSize_;
    const std::size_t count = std::min<std::size_t>(Number(start + 4, 4), pageSize_ / 4 - 2);
    for (std::size_t i = 0; i < count; ++i)
      if (const std::uint32_t page = Number(start + 8 + 4 * i, 4); page < isKnown_.size())
        isKnown_[page] = true;
    list = Number(start, 4);
  }
}

std::optional<DatabasePages::Node> DatabasePages::NodeAt(std::uint32_t page) const {
  if (page == 0 || page >= isKnown_.size()) return {};
  const std::size_t start = (page - 1) * pageSize_, head = start + (page == 1 ? kHead : 0);
  const std::uint32_t kind = Number(head, 1), cells = Number(head + 3, 2);
  Node node{.hasRowId = kind == kTableInner || kind == kTableLeaf,
            .isInner = kind == kTableInner || kind == kIndexInner};
  if (!node.hasRowId && !node.isInner && kind != kIndexLeaf) return {};
  const std::size_t places = head + (node.isInner ? 12 : 8);
  if (places + 2 * cells > start + pageSize_) return {};
  for (std::uint32_t i = 0; i < cells; ++i) {
    std::size_t cell = Number(places + 2 * i, 2);
    if (cell < places - start || cell >= pageSize_) return {};
    cell += start;
    if (node.isInner) node.children.push_back(Number(cell, 4));
    // The first row is enough to count columns, and inner table pages hold only children and row
    // ids.
    if (i > 0 || kind == kTableInner) continue;
    if (node.isInner) cell += 4;
    VarInt(cell);
    if (node.hasRowId) VarInt(cell);
    node.columns = CountColumns(cell);
  }
  if (node.isInner) node.children.push_back(Number(head + 8, 4));
  return node;
}

// A record begins with the size of its list of columns.
int DatabasePages::CountColumns(std::size_t record) const {
  std::size_t place = record;
  // The size includes itself: a size of 4 leaves 3 bytes after its own, which make 3 columns if
  // each type takes one. The page size limits what a damaged number can claim.
  const std::size_t end = record + std::min<std::size_t>(VarInt(place), pageSize_);
  int count = 0;
  for (; place < end; ++count) VarInt(place);
  return count;
}

}  // namespace online
