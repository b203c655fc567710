#pragma once

#include <array>
#include <memory>

#include "content/records/BoosterType.h"
#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace game {

class BoosterButton;
class BoosterDatabase;

// The bar of the four boosters that are shot in a level. It shows the inventory, and passes presses on.
class InGameBoosterHud : public engine::Component {
 public:
  static constexpr std::array kBoosters = {BoosterType::RainbowBubble, BoosterType::VerticalZap,
                                           BoosterType::HorizontalZap, BoosterType::ColorClear};

  engine::Event<> RainbowBubbleRequested, VerticalZapRequested, HorizontalZapRequested, ColorClearRequested;

  void Setup();
  // Where no super meter stands beside it.
  void MoveToMiddle();
  // Null for a booster that isn't on the bar.
  BoosterButton* ButtonOf(BoosterType booster) const;

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  std::array<engine::Ref<BoosterButton>, kBoosters.size()> buttons_;
  std::shared_ptr<BoosterDatabase> m_boosterDatabase;
};

}  // namespace game
