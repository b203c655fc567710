#include <algorithm>

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/objects/World.h"
#include "rules/shooter/VuvavedBubbleShooter.h"

namespace game {

// For a turn in which much comes down: bursts where the bubbles were, in their colours. Each particle system
// below it is one burst.
class Confetti : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("launcher", launcher);
    f("shards", shards);
  }

 protected:
  void OnStart() override {
    auto* level = engine::FindFirst<VuvavedBubbleShooter>();
    if (!level || !launcher->Board()) return;
    launcher->BubbleThrownEvent.Add(this, [this](shooter::IBubble*) { gone_.clear(); });
    launcher->Board()->BubbleRemovedEvent.Add(this, &Confetti::Remember);
    level->BonusFireworksStartedEvent.Add(this, &Confetti::Burst);
  }

 private:
  struct Shard {
    shooter::BubbleColorMask color = shooter::BubbleColorMask::colorless;
    std::shared_ptr<engine::Sprite> sprite;

    void Fields(engine::Fields& f) {
      f("color", color);
      f("sprite", sprite);
    }
  };
  struct Gone {
    engine::Vec2 place;
    std::shared_ptr<engine::Sprite> shard;
  };

  void Remember(shooter::IBubble* bubble) {
    auto shard = std::ranges::find_if(
        shards, [=](const Shard& each) { return IsColor(bubble->GetBubbleColorMask(), each.color); });
    if (bubble->IsLeaving() && shard != shards.end())
      gone_.push_back({bubble->GetGameObject().transform.Position(), shard->sprite});
  }

  void Burst() {
    if (gone_.empty()) return;
    const auto bursts = Object().GetAllInChildren<engine::ParticleSystem>();
    for (std::size_t i = 0; i < bursts.size(); ++i) {
      const Gone& bubble = gone_[i * gone_.size() / bursts.size()];
      bursts[i]->GetTransform().SetPosition(bubble.place);
      bursts[i]->sprite = bubble.shard;
      bursts[i]->Play();
    }
  }

  engine::Ref<shooter::BubbleLauncher> launcher;
  std::vector<Shard> shards;  // The first that fits is taken, and the colourless one fits all.

  std::vector<Gone> gone_;  // Since the last shot.
};

ENGINE_COMPONENT(Confetti);

}  // namespace game
