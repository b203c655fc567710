// How a level comes onto the screen: its bubbles move until the lowest rows can be reached.

#include <algorithm>
#include <cmath>

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "BubbleShooterFramework/board/ScreenEdges.h"
#include "BubbleShooterFramework/bubbles/BubbleRef.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "BubbleShooterFramework/turns/BubbleShooterAction.h"
#include "engine/device/Input.h"
#include "engine/objects/World.h"
#include "engine/physics/Collider.h"

namespace shooter {

using engine::Vec3;

class ScrollAction : public BubbleShooterAction {
 public:
  explicit ScrollAction(float speed) : speed(speed) {}
  void Fields(engine::Fields& f) override {
    f("speed", speed);
    f("maxRowsOnScreen", maxRowsOnScreen);
    f("instant", instant);
  }
  void Update() override { Step(speed); }

 protected:
  engine::Transform& Container() const { return Shooter().Board->BubbleContainer().transform; }
  void SetHeight(float y) {
    const Vec3 place = Container().Position();
    Container().SetPosition({place.x, y, place.z});
  }
  void Begin() {
    const float way = Shooter().Board->GetScrollAmount(maxRowsOnScreen, true);
    targetHeight_ = Container().Position().y + way;
    // However high a level is.
    constexpr float kMostSeconds = 20;
    leastSpeed_ = std::abs(way) / kMostSeconds;
    if (instant) Arrive();
  }
  void Step(float unitsPerSecond) {
    if (unitsPerSecond <= 0) return Finish();
    const float way = targetHeight_ - Container().Position().y;
    const float step = std::max(unitsPerSecond, leastSpeed_) * engine::Time::Delta();
    if (step >= std::abs(way)) return Arrive();
    SetHeight(Container().Position().y + std::copysign(step, way));
  }
  void Arrive() {
    SetHeight(targetHeight_);
    Finish();
  }

  float speed;

 private:
  int maxRowsOnScreen = 10;
  bool instant = false;
  float targetHeight_ = 0;
  float leastSpeed_ = 0;
};

// From where the board stands.
class BubbleShooterScrollToFitScreen : public ScrollAction {
 public:
  BubbleShooterScrollToFitScreen() : ScrollAction(5) {}
  void Enter() override { Begin(); }
};
ENGINE_GRAPH_ACTION(BubbleShooterScrollToFitScreen);

class BubbleShooterScrollFromOffScreenTop : public ScrollAction {
 public:
  BubbleShooterScrollFromOffScreenTop() : ScrollAction(5) {}
  void Enter() override {
    const IBoard& board = *Shooter().Board;
    SetHeight(ScreenEdges::Now().top +
              board.VerticalDistanceBetweenBubbles() * static_cast<float>(board.RowCount()));
    Begin();
  }
};
ENGINE_GRAPH_ACTION(BubbleShooterScrollFromOffScreenTop);

// Shows the whole level as it passes from below. A finger on the screen hurries it.
class BubbleShooterScrollIntroAnimation : public ScrollAction {
 public:
  BubbleShooterScrollIntroAnimation() : ScrollAction(10) {}
  void Enter() override {
    currentSpeed_ = speed;
    isHurried_ = false;
    SetHeight(ScreenEdges::Now().bottom);
    SuspendColliders();
    Begin();
  }
  void Update() override {
    constexpr float kHurry = 3, kAcceleration = 30, kMostGained = 30;
    const bool isHeld = engine::Input::IsHeld();
    isHurried_ |= isHeld;
    // The press is for the scroll; letting go is no shot.
    Shooter().GetBubbleLauncher()->firstTouch = isHeld;
    if (isHurried_)
      currentSpeed_ = std::clamp(currentSpeed_ + engine::Time::Delta() * kAcceleration, kHurry * speed,
                                 kHurry * speed + kMostGained);
    Step(currentSpeed_);
  }
  void Exit() override {
    RestoreColliders();
    BubbleShooterAction::Exit();
  }

 private:
  // Off while the board moves, since nothing can be aimed at and every move would sort them anew.
  void SuspendColliders() {
    for (IBubble* bubble : BoardSnapshot(*Shooter().Board)) {
      engine::Collider* collider = bubble->Collider2d();
      if (!collider || !collider->IsEnabled()) continue;
      collider->SetEnabled(false);
      suspended_.emplace_back(bubble);
    }
  }
  // Only those: shots fly through some kinds.
  void RestoreColliders() {
    for (const BubbleRef& bubble : std::exchange(suspended_, {}))
      if (bubble && bubble->IsOnBoard()) bubble->Collider2d()->SetEnabled(true);
  }

  std::vector<BubbleRef> suspended_;
  float currentSpeed_ = 0;
  bool isHurried_ = false;
};
ENGINE_GRAPH_ACTION(BubbleShooterScrollIntroAnimation);

}  // namespace shooter
