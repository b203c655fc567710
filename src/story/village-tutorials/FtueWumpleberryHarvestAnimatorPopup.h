#pragma once

#include <memory>

#include "ui/popups/AnimatorPopup.h"

namespace game {

class CinematicDatabase;

// Lays a dialogue over the first harvest, and points at the bush from its second line on. Who opened it
// closes it.
class FtueWumpleberryHarvestAnimatorPopup : public AnimatorPopup {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroEnd() override;

 private:
  engine::Routine Explain();

  std::shared_ptr<CinematicDatabase> m_cinematicDatabase;
  engine::Ref<engine::GameObject> m_handPointer;
};

}  // namespace game
