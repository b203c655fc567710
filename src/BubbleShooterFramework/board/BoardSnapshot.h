#pragma once

#include <span>
#include <typeinfo>
#include <utility>
#include <vector>

#include "BubbleShooterFramework/board/IBoard.h"
#include "foundation/collections/ActionExtensions.h"

namespace shooter {

// The bubble as one of its capabilities; null if it lacks it. Remembers the last kind without it, since most
// bubbles that a scan asks are of one kind.
template <class Capability>
Capability* As(IBubble* bubble) {
  static const std::type_info* without = nullptr;
  const std::type_info* kind = &typeid(*bubble);
  if (kind == without) return nullptr;
  auto* capability = dynamic_cast<Capability*>(bubble);
  if (!capability) without = kind;
  return capability;
}

// The bubbles on a board, or at one place of it, at one moment. Buffers are kept for the next snapshot, so
// that scans don't allocate, and who is called during one can take another.
class BoardSnapshot {
 public:
  explicit BoardSnapshot(const IBoard& board) : bubbles_(board.GetAllCellsNonAlloc(buffer_)) {}
  BoardSnapshot(const IBoard& board, VectorHex position)
      : bubbles_(board.GetCellsNonAlloc(buffer_, position)) {}
  BoardSnapshot(const BoardSnapshot&) = delete;
  ~BoardSnapshot() { Buffers().push_back(std::move(buffer_)); }

  auto begin() const { return bubbles_.begin(); }
  auto end() const { return bubbles_.end(); }
  std::size_t size() const { return bubbles_.size(); }
  IBubble* operator[](std::size_t index) const { return bubbles_[index]; }

  // Calls all that have a capability. One that fails doesn't keep the others from hearing.
  template <class Capability, class Call>
  void Tell(Call call) const {
    for (IBubble* bubble : bubbles_)
      if (auto* capable = As<Capability>(bubble)) game::Dispatch([&] { call(*capable); });
  }

 private:
  static constexpr std::size_t kPreAllocationMaxSize = 3000;

  static std::vector<std::vector<IBubble*>>& Buffers() {
    static std::vector<std::vector<IBubble*>> buffers;
    return buffers;
  }
  static std::vector<IBubble*> TakeBuffer() {
    if (Buffers().empty()) return std::vector<IBubble*>(kPreAllocationMaxSize);
    std::vector<IBubble*> buffer = std::move(Buffers().back());
    Buffers().pop_back();
    return buffer;
  }

  std::vector<IBubble*> buffer_ = TakeBuffer();
  std::span<IBubble* const> bubbles_;
};

}  // namespace shooter
