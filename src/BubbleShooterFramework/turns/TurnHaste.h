#pragma once

namespace shooter {

// What happens late in a turn happens faster, so that a long chain of reactions is seen whole, and the player
// still soon has his next shot. The clock of the game itself runs faster; that keeps everything in its order.
class TurnHaste {
 public:
  TurnHaste() = default;
  TurnHaste(const TurnHaste&) = delete;
  ~TurnHaste() { End(); }

  void Begin();
  void End();
  bool IsOn() const { return isOn_; }
  // Once a frame. While nobody waits for the next shot, all goes at its usual pace.
  void Update(bool isShotAwaited);

 private:
  bool isOn_ = false;
  float passed_ = 0;  // Real seconds in which the player has waited.
};

}  // namespace shooter
