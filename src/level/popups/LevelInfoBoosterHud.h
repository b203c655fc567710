#pragma once

#include <array>
#include <memory>

#include "content/records/BoosterType.h"
#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace game {

class BoosterButton;
class BoosterDatabase;

// The three boosters that can be taken into a level. It shows them and reports taps; BoosterHelper chooses.
class LevelInfoBoosterHud : public engine::Component {
 public:
  static constexpr std::array kBoosters{BoosterType::StarShower, BoosterType::SuperFill,
                                        BoosterType::MoreBubbles};

  engine::Event<BoosterType> ToggleRequested;

  // How many the player has, which are locked, and which are chosen.
  void Refresh();
  // On those that the player could have and lacks.
  void ShowFreeBanners(bool areShown);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  std::array<engine::Ref<BoosterButton>, kBoosters.size()> buttons_;
  std::shared_ptr<BoosterDatabase> m_boosterDatabase;
};

}  // namespace game
