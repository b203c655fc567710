#pragma once

#include "engine/base/Event.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Text.h"
#include "foundation/pool/BasePoolable.h"

namespace game {

// Says how much was won, and rises or fades while it does.
class CurrencyCountTooltip : public shooter::BasePoolable {
 public:
  engine::Event<CurrencyCountTooltip&> DoneTooltip;

  void InitTooltip(int value);

  void Fields(engine::Fields& f) override;
  void OnDespawn() override;

 private:
  engine::Routine Live();

  engine::Ref<engine::Text> m_numberText;
  engine::Ref<engine::CanvasGroup> m_canvasGroup;
  engine::Ref<engine::Canvas> m_canvas;  // Its own, to lie over all others.
  float m_delay = 1;                     // How long it lives.
  float m_moveSize = 1;                  // Units a second.
  bool m_isMoving = false;
  bool m_isFading = false;
};

}  // namespace game
