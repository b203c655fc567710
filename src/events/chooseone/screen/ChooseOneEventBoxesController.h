#pragma once

#include <vector>

#include "engine/objects/Component.h"

namespace game {

class ChooseOneEventController;
class ChooseOneEventUIBox;

// The steps of a run, for the row of boxes.
class ChooseOneEventBoxesController : public engine::Component {
 public:
  void In();
  // Shows the roll's outcome in that box, and decoys in the others.
  void SelectBox(int index);
  // Fresh boxes, for the next roll or for another try.
  void Idle();
  void NextStep() { Idle(); }
  void Retry() { Idle(); }
  void Continue();
  void Exit();
  void Restore(int bombIndex);

  void Fields(engine::Fields& f) override;

 private:
  std::vector<engine::Ref<ChooseOneEventUIBox>> boxes;
  engine::Ref<ChooseOneEventController> eventController;
};

}  // namespace game
