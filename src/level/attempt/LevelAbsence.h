#pragma once

#include <optional>

#include "level/attempt/LevelPart.h"

namespace game {

// The game may never be told that it ends. So while the player is away from a level that he has begun to
// shoot at, it is booked as lost, with the whole streak, and all is given back when he returns.
class LevelAbsence : public LevelPart {
 public:
  // Gives back what was taken, if anything was.
  void End();

 protected:
  void OnPause(bool isPaused) override { ApplicationPause(isPaused); }
  void OnFocus(bool hasFocus) override { ApplicationPause(!hasFocus); }
  void OnQuit() override { ApplicationPause(true); }

 private:
  struct Taken {
    bool tookLife = false;
    bool tookExtraLife = false;
    int streak = 0;
  };

  void ApplicationPause(bool paused);
  bool IsAtStake() const;
  void Begin();

  std::optional<Taken> taken_;
};

}  // namespace game
