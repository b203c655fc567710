#include <cmath>

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/objects/World.h"
#include "engine/render/LineRenderer.h"
#include "rules/aiming/WumpleLine.h"

namespace game {

using engine::GameObject;
using engine::Ref;
using engine::Vec2;

// The sling leans with the aim, draws its pouch back and snaps forward when the shot leaves. It is all for
// the eye: only the bubble's art goes back with the pouch, and the shot starts where it always does.
class Sling : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("launcher", launcher);
    f("line", line);
    f("fork", fork);
    f("pouch", pouch);
    f("bands", bands);
    f("drawBack", drawBack);
    f("lean", lean);
  }

 protected:
  void OnStart() override { Pose(); }

  void OnLateUpdate() override {
    const bool isAiming = !line->LineSegments().empty();
    constexpr float kRest = 1e-3f;
    if (!isAiming && !drawnArt_ && pull_.Length() + speed_.Length() < kRest) return;
    if (isAiming) {
      Follow(line->LineSegments().front().normalizedDirection);
    } else {
      Swing();
    }
    Pose();
    DrawBubbleBack(isAiming);
  }

 private:
  // From a tip of the fork to a corner of the pouch.
  struct Band {
    Ref<engine::LineRenderer> line;
    Ref<GameObject> from, to;

    void Fields(engine::Fields& f) {
      f("line", line);
      f("from", from);
      f("to", to);
    }
  };

  void Follow(Vec2 aim) {
    constexpr float kEagerness = 22;
    pull_ = Lerp(pull_, aim * -drawBack, 1 - std::exp(-kEagerness * engine::Time::Delta()));
    speed_ = {};
  }

  // A spring, in steps short enough for a slow frame.
  void Swing() {
    constexpr float kStiffness = 1500, kDamping = 16, kLongestStep = 1 / 120.f;
    for (float left = engine::Time::Delta(); left > 0; left -= kLongestStep) {
      const float step = std::min(left, kLongestStep);
      speed_ -= (pull_ * kStiffness + speed_ * kDamping) * step;
      pull_ += speed_ * step;
    }
  }

  void Pose() {
    constexpr float kPouchTurn = 60;
    const float aside = pull_.x / drawBack;
    fork->transform.SetLocalRotation(aside * lean);
    pouch->transform.SetLocalPosition(pull_);
    pouch->transform.SetLocalRotation(aside * kPouchTurn);
    for (const Band& band : bands)
      band.line->points = {band.line->GetTransform().ToLocal(band.from->transform.Position()),
                           band.line->GetTransform().ToLocal(band.to->transform.Position())};
  }

  void DrawBubbleBack(bool isAiming) {
    if (drawnArt_) drawnArt_->transform.SetLocalPosition({});
    const shooter::IBubble* bubble = isAiming ? launcher->GetBubbleQueue()->ActiveBubble() : nullptr;
    drawnArt_ = bubble ? bubble->BubbleArt() : nullptr;
    if (drawnArt_) drawnArt_->transform.SetLocalPosition(pull_);
  }

  Ref<shooter::BubbleLauncher> launcher;
  Ref<WumpleLine> line;
  Ref<GameObject> fork;
  Ref<GameObject> pouch;
  std::vector<Band> bands;
  float drawBack = 0.5f;  // In units.
  float lean = 10;        // Degrees, for a shot to the side.

  Vec2 pull_;
  Vec2 speed_;
  Ref<GameObject> drawnArt_;
};

ENGINE_COMPONENT(Sling);

}  // namespace game
