/*
 * Passes the step on to the FtueInitializer bound in Fields, which has to be set before InitPopup
 * is called.
 */
#include "level/tutorials/FtueOnePanelPopup.h"

#include "level/tutorials/FtueInitializer.h"

namespace game {

ENGINE_COMPONENT(FtueOnePanelPopup);

void FtueOnePanelPopup::Fields(engine::Fields& f) {
  AnimatorPopup::Fields(f);
  f("m_ftueInitializer", m_ftueInitializer);
}

void FtueOnePanelPopup::InitPopup(const Ftue* ftueData) {
  m_ftueInitializer->Initialize(ftueData);
}

}  // namespace game
