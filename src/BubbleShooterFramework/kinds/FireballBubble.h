#pragma once

#include <optional>

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace shooter {

// A shot that doesn't land: it burns its way through the rows above the first bubble that it meets.
class FireballBubble : public BaseBubble, public IDontLandOnBoard {
 public:
  // When its flight begins.
  void Activate() override;
  bool IsDone() const override { return isDone_; }
  void OnSpawn() override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnLateUpdate() override;

 private:
  void BurnAlong(engine::Vec2 from, engine::Vec2 to);
  void Burn(engine::Vec2 place);
  void Finish();

  int rowLength = 6;
  std::shared_ptr<engine::AudioClip> swooshSfx;

  bool isActivated_ = false;
  bool isDone_ = false;
  std::optional<float> lastRow_;  // The height of the last row that it burns.
  std::optional<engine::Vec2> previousPosition_;
};

}  // namespace shooter
