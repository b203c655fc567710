#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <span>
#include <typeinfo>
#include <utility>
#include <vector>

#include "BubbleShooterFramework/board/IBoard.h"
#include "foundation/collections/ActionExtensions.h"

namespace shooter {

// Kinds of bubbles, for questions that are put to a thousand at a time.
class KindSet {
 public:
  bool Has(const std::type_info& kind) { return *PlaceOf(kind); }
  void Add(const std::type_info& kind) {
    const std::type_info*& place = *PlaceOf(kind);
    // Every search ends at a free place.
    if (place || count_ + 1 == kinds_.size()) return;
    place = &kind;
    ++count_;
  }

 private:
  // Where it is, or where it belongs.
  const std::type_info** PlaceOf(const std::type_info& kind) {
    std::size_t place = reinterpret_cast<std::uintptr_t>(&kind) / alignof(std::type_info) % kinds_.size();
    while (kinds_[place] && kinds_[place] != &kind) place = (place + 1) % kinds_.size();
    return &kinds_[place];
  }

  std::array<const std::type_info*, 256> kinds_{};
  std::size_t count_ = 0;
};

// The bubble as one of its capabilities; null if it lacks it. Remembers the kinds that do, since most bubbles
// that a scan asks lack it.
template <class Capability>
Capability* As(IBubble* bubble) {
  static KindSet without;
  const std::type_info& kind = typeid(*bubble);
  if (without.Has(kind)) return nullptr;
  auto* capability = dynamic_cast<Capability*>(bubble);
  if (!capability) without.Add(kind);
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
