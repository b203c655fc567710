#pragma once

namespace game {

// A bubble whose pop moves the super meter by an amount of its own.
class ISuperFillBubble {
 public:
  virtual ~ISuperFillBubble() = default;
  // Negative for one that drains the meter.
  virtual int FillAmount() const = 0;
};

}  // namespace game
