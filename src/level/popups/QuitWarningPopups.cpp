/*
 * Fills two popups that tell what quitting a level costs. UpdateData picks the words from whether
 * hearts are unlimited and from the crowns or levels at stake, so it has to run before the popup
 * can tell the truth.
 */
#include "level/popups/QuitWarningPopups.h"

#include "engine/canvas/Button.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/Strings.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(LoseHeartWarningPopup);
ENGINE_COMPONENT(MinimapLoseProgressWarningPopup);

namespace {

// The English sentence is itself the text id, and both popups look it up.
constexpr const char* kLosesLife = "You will lose a life if you exit";

}  // namespace

void LoseHeartWarningPopup::Fields(engine::Fields& f) {
  ConfirmCancelPopup::Fields(f);
  f("m_unlimitedHeartsObject", m_unlimitedHeartsObject);
  f("m_normalHeartsObject", m_normalHeartsObject);
  f("m_topBodyText", m_topBodyText);
  f("m_goBackButton", m_goBackButton);
}

void LoseHeartWarningPopup::OnCreate() {
  ConfirmCancelPopup::OnCreate();
  // Going back shares the handler of the close button, so both end the popup in the same way.
  m_goBackButton->Clicked.Add(this, &LoseHeartWarningPopup::OnCloseClicked);
}

void LoseHeartWarningPopup::UpdateData(bool isUnlimitedHeartsActive, int crownsAtStake) {
  SetShown(m_normalHeartsObject, !isUnlimitedHeartsActive);
  SetShown(m_unlimitedHeartsObject, isUnlimitedHeartsActive);
  // With unlimited hearts and no crowns nothing is lost, so the text is hidden, though a label is
  // still set below. One crown with normal hearts gives "QuitWarning_LifeAndCrown"; three crowns
  // with unlimited hearts give "QuitWarning_Streak".
  SetShown(m_topBodyText, crownsAtStake > 0 || !isUnlimitedHeartsActive);
  const char* id = kLosesLife;
  if (crownsAtStake == 1) id = isUnlimitedHeartsActive ? "QuitWarning_Crown" : "QuitWarning_LifeAndCrown";
  if (crownsAtStake > 1) id = isUnlimitedHeartsActive ? "QuitWarning_Streak" : "StreakEventLoseText";
  SetLabel(m_topBodyText, Localization::GetText(id));
}

void MinimapLoseProgressWarningPopup::Fields(engine::Fields& f) {
  ConfirmCancelPopup::Fields(f);
  f("message", message_);
}

void MinimapLoseProgressWarningPopup::UpdateData(bool isUnlimitedHeartsActive, int levelsToGo) {
  const std::string trail =
      Replace(Localization::GetText("Minimap_QuitWarning"), "[x]", std::to_string(levelsToGo));
  SetLabel(message_, isUnlimitedHeartsActive ? trail : trail + "\n" + Localization::GetText(kLosesLife));
}

}  // namespace game
