#pragma once

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class Animator;
class Button;
class Text;
}  // namespace engine

namespace game {

// The village's button that counts down to the next harvest and leads to the store, or to the bush itself where
// no store answers ("Village/Harvest").
class CollectWumpleBerries : public engine::Component {
 public:
  static inline engine::Event<> OnBerriesButtonClick;

  // Dims all but the button until it is tapped. Who has harvested before is told first where the bush is now.
  void ShowFTUE();
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;

 private:
  void Check();
  void OnTap();
  engine::Routine NoticeThenScrim();

  engine::Ref<engine::Button> m_wumpleBerriesButton, m_wumpleBerryFtueButton;
  engine::Ref<engine::GameObject> m_wumpleBerryText, m_scrim, m_timer;
  engine::Ref<engine::Text> m_timerText;
  float timer = 0;  // Seconds since the last check.
};

// The store's button, which runs the harvest ("Store/Harvest").
class CollectWumpleBerriesShop : public engine::Component {
 public:
  // A harvest has been added and saved.
  static inline engine::Event<> OnBerriesFXEnd;

  // Opens the bush. False, with nothing done, while its berries ripen.
  static bool Harvest();
  // Each time that the store sets up its free items.
  void Init();
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  void Check();
  void OnTap();
  engine::Routine CountDown();

  engine::Ref<engine::Button> m_wumpleBerriesButton;
  engine::Ref<engine::GameObject> m_wumpleBerryText, m_timer, m_playTextObject, m_lockContent;
  engine::Ref<engine::Text> m_wumpleBerryAmountText, m_timerText;
  engine::Ref<engine::Animator> m_animator;
  engine::RoutineHandle countdown_;
};

}  // namespace game
