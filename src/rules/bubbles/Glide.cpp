/*
 * Asks the board for the cell's position anew each frame, so the glide still ends on the cell if
 * that position shifts.
 */
#include "rules/bubbles/Glide.h"

#include "BubbleShooterFramework/board/IBoard.h"
#include "engine/animation/Curve.h"
#include "engine/objects/Time.h"

namespace game {

engine::Routine GlideToCell(shooter::BubbleRef bubble, engine::Vec2 from, float seconds, engine::Ease ease) {
  for (float elapsed = 0; bubble && bubble->IsOnBoard(); elapsed += engine::Time::Delta()) {
    // Once time is up the share is exactly 1, so zero seconds never divides.
    const float share = elapsed < seconds ? engine::Eased(ease, elapsed / seconds) : 1;
    const engine::Vec2 cell = bubble->Board()->GetLocalPosition(bubble->Position());
    bubble->GetGameObject().transform.SetLocalPosition(Lerp(from, cell, share));
    if (elapsed >= seconds) co_return;
    co_await engine::NextFrame();
  }
}

}  // namespace game
