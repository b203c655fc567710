#pragma once

#include <array>

#include "BubbleShooterFramework/data/VuvavedLevelData.h"
#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class InputField;
class Toggle;
}  // namespace engine

namespace game {

// The panel of one counter attack of a boss.
class CounterAttackPlaceable : public engine::Component {
 public:
  // Announces nothing.
  void Display(const CounterAttackSetting& setting);
  // A field that holds no number counts as 0, and then shows it.
  void AnnounceCurrentCounterAttackSetting();
  engine::Event<const CounterAttackSetting&> CounterAttackSettingChanged;

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  template <class Ignored>
  void ReannounceSettings(Ignored) {
    if (!displaying_) AnnounceCurrentCounterAttackSetting();
  }

  engine::Ref<engine::Toggle> m_enabledToggle;
  std::array<engine::Ref<engine::InputField>, 12> inputs_;
  bool displaying_ = false;
};

}  // namespace game
