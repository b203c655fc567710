#pragma once

namespace shooter {

class IBoard;
class IBubble;

// A shot that stays in the sling rather than be wasted.
class IChoosesTarget {
 public:
  virtual ~IChoosesTarget() = default;
  // On what it would hit; null where it would hit nothing.
  virtual bool IsWastedOn(IBubble* hitBubble, const IBoard& board) const = 0;
};

}  // namespace shooter
