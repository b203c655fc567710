#pragma once

#include "engine/objects/Component.h"

namespace engine {
class Text;
}

namespace game {

// How many rolls of the stage come after the present one. Not shown during Wenla's.
class ChooseOneEventRollCounterUI : public engine::Component {
 public:
  // Shows where the run stands, at once.
  void Init();
  // After a won box: the number follows a moment later.
  void SetElement(bool wenlaRoll);
  void ResetCounter() { EnableElements(true); }

  void Fields(engine::Fields& f) override;

 private:
  engine::Routine ChangeCoroutine(bool wenlaRoll);
  void Idle();
  void EnableElements(bool enable);

  float changeTime = 1;
  engine::Ref<engine::Text> roundText, nextRoundText;
  engine::Ref<engine::GameObject> elementObject;
};

// The steps of a run, for a popup that may have no counter.
class ChooseOneEvenCounterController : public engine::Component {
 public:
  void In();
  void NextStep(bool wenlaRoll);
  void Exit();
  void Restore() { In(); }

  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<ChooseOneEventRollCounterUI> counterRolls;
};

}  // namespace game
