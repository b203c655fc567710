/*
 * Shows one booster and its quantity: the picture is looked up in the icon table by the booster's
 * type, and the number goes into a text.
 */
#include "level/hud/BoosterInfoHud.h"

#include "content/records/BoosterTouple.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"
#include "engine/objects/GameObject.h"

namespace game {

ENGINE_COMPONENT(BoosterInfoHud);

void BoosterInfoHud::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_boosterImageIcon", m_boosterImageIcon);
  f("m_boosterQty", m_boosterQty);
  f("m_iconDatabase", m_iconDatabase);
}

// The three fields are used unchecked, so they must be set before this.
void BoosterInfoHud::UpdateData(const BoosterTouple& boosterTouple) {
  m_boosterImageIcon->SetSprite(m_iconDatabase->GetIcon(boosterTouple.booster));
  m_boosterQty->SetText("x " + std::to_string(boosterTouple.quantity));
}

}  // namespace game
