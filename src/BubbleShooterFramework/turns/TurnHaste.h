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
  // Once a frame.
  void Update() const;

 private:
  bool isOn_ = false;
  double begin_ = 0;
};

}  // namespace shooter
