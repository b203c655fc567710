/*
 * Fills the rows of a chest's tooltip with ranges of possible rewards, switches it on and off
 * through the animator, and shifts its panel to stay within the screen. SetContent decides which
 * rows show and so may change the panel's size; the position is worked out only when the tooltip
 * goes from off to on.
 */
#include "events/chests/RewardChestTooltip.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/Text.h"
#include "foundation/texts/Localization.h"
#include "progression/rewards/PossibleRewards.h"

namespace game {

ENGINE_COMPONENT(RewardChestTooltip);

namespace {

void SetRow(engine::GameObject& row, engine::Text& label, int low, int high, const std::string& before,
            const std::string& after = {}) {
  // Only the upper bound decides: 0 to 3 is shown as "x0-3", while 0 to 0 hides the row.
  row.SetActive(high > 0);
  // Equal bounds are written once: 2 and 5 give "x2-5", 3 and 3 give "x3".
  label.SetText(before + std::to_string(low) + (low == high ? "" : "-" + std::to_string(high)) + after);
}

}  // namespace

void RewardChestTooltip::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_animator", m_animator);
  f("m_panel", m_panel);
  f("m_coinsRow", m_coinsRow);
  f("m_unlimitedHeartsRow", m_unlimitedHeartsRow);
  f("m_boostersRow", m_boostersRow);
  f("m_npcRow", m_npcRow);
  f("m_wumpleberriesRow", m_wumpleberriesRow);
  f("m_coinsText", m_coinsText);
  f("m_wumpleberriesText", m_wumpleberriesText);
  f("m_boostersText", m_boostersText);
  f("m_unlimitedHeartsText", m_unlimitedHeartsText);
}

void RewardChestTooltip::SetIsOn(bool isOn) {
  const bool wasOn = std::exchange(m_isOn, isOn);
  // m_isOn has changed by now even if there is no active animator to show it.
  if (m_animator && m_animator->IsActiveAndEnabled()) m_animator->SetBool(isOnKey, isOn);
  if (isOn && !wasOn) KeepOnScreen();
}

void RewardChestTooltip::KeepOnScreen() {
  const engine::Canvas* canvas = m_panel->GetCanvas();
  if (!canvas) return;
  // Rows may just have been switched, so the layout is brought up to date before the panel's width
  // is read.
  engine::MarkLayoutChanged();
  engine::Canvas::UpdateLayouts();
  const engine::Rect screen = canvas->Root().SafeArea();
  // Measured from the tooltip itself and not from the panel it moves, so earlier shifts don't add
  // up.
  const float x = canvas->Root().GetTransform().ToLocal(GetTransform().Position()).x;
  const float reach = m_panel->Width() / 2 + 16;
  // On a screen from -500 to 500 a panel 300 wide has a reach of 166. With x at 450 the fitting
  // place is 334 and the panel moves by -116. If the panel is too wide for both sides, the left
  // limit wins.
  const float fitting = std::max(screen.x + reach, std::min(x, screen.Max().x - reach));
  m_panel->SetAnchoredPosition({fitting - x, m_panel->AnchoredPosition().y});
}

void RewardChestTooltip::SetContent(const PossibleRewards& rewards) {
  SetRow(*m_coinsRow, *m_coinsText, rewards.minCoins, rewards.maxCoins, "x");
  SetRow(*m_wumpleberriesRow, *m_wumpleberriesText, rewards.minWumpleberries, rewards.maxWumpleberries, "x");
  SetRow(*m_boostersRow, *m_boostersText, rewards.minAnyBooster, rewards.maxAnyBooster, "x");
  SetRow(*m_unlimitedHeartsRow, *m_unlimitedHeartsText, rewards.minUnlimitedHearts,
         rewards.maxUnlimitedHearts, "", Localization::GetText("HoursAbbreviation"));
  m_npcRow->SetActive(rewards.hasNpc);
}

}  // namespace game
