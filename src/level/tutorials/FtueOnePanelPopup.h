#pragma once

#include "ui/popups/AnimatorPopup.h"

namespace game {

struct Ftue;
class FtueInitializer;

// The usual popup of a step in a level: one panel with a picture and a few words.
class FtueOnePanelPopup : public AnimatorPopup {
 public:
  void InitPopup(const Ftue* ftueData);

  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<FtueInitializer> m_ftueInitializer;
};

}  // namespace game
