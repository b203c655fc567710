/*
 * Plays the harvest dialogue once the intro has ended, shows the hand while it runs, and reports
 * that it is done without closing the popup itself.
 */
#include "story/village-tutorials/FtueWumpleberryHarvestAnimatorPopup.h"

#include "story/cinematics/CinematicDatabase.h"
#include "story/cinematics/Dialogue.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(FtueWumpleberryHarvestAnimatorPopup);

void FtueWumpleberryHarvestAnimatorPopup::Fields(engine::Fields& f) {
  AnimatorPopup::Fields(f);
  f("m_cinematicDatabase", m_cinematicDatabase);
  f("m_handPointer", m_handPointer);
}

void FtueWumpleberryHarvestAnimatorPopup::OnIntroEnd() {
  AnimatorPopup::OnIntroEnd();
  // Not this object's: closed by somebody else, it would leave the dialogue open for ever.
  if (IsOn()) engine::StartRoutine(Explain());
}

engine::Routine FtueWumpleberryHarvestAnimatorPopup::Explain() {
  SetShown(m_handPointer, false);
  const auto pointFromSecondLine = [this](int line) {
    // Lines count from 0, so 1 is the second. Later lines change nothing, and the hand stays.
    if (line == 1) SetShown(m_handPointer, true);
  };
  co_await PlayDialogueOverPopup(
      m_cinematicDatabase,
      {.id = "WumpleberryHarvestFTUE", .popupKey = Dialogue::kBottomPopup, .onLine = pointFromSecondLine});
  // Needed because the popup may stay open after the dialogue.
  SetShown(m_handPointer, false);
  DoneAction();
}

}  // namespace game
