#pragma once

#include "engine/canvas/Text.h"

namespace game {

// Counts from 0 to a number, from the moment on in which it is switched on.
class CountUpText : public engine::Component {
 public:
  void SetTargetValue(int targetValue);
  // Otherwise it shows the target.
  bool Counting() const { return m_counting; }
  void SetCounting(bool counting) { m_counting = counting; }

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override { m_text = Object().Get<engine::Text>(); }
  void OnEnable() override;
  void OnUpdate() override;

 private:
  void Show(int value);

  engine::Ref<engine::Text> m_text;
  int m_targetValue = 999;
  float m_duration = 1;
  bool m_counting = false;
  double m_startTime = 0;
};

}  // namespace game
