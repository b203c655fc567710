/*
 * Carries a team's record into a form and back out of it. Fill puts the values on screen and into
 * logo_, clanIsOpen and minimumLevel_, the buttons change those, and Filled writes them over a
 * record. A press on save runs SaveClan, which either shows the first fault in the texts or calls
 * Submit. Subclasses supply Submit, the name and the defaults, and report the start and end of
 * their request through SetSaving.
 */
#include "social/teampane/ClanForm.h"

#include <algorithm>

#include "account/statistics/PfProgressions.h"
#include "account/teams/ClanData.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/InputField.h"
#include "foundation/texts/Localization.h"
#include "social/rows/ProfilePicture.h"
#include "social/teampane/CreateProfilePresenter.h"
#include "social/teampane/TeamPaneView.h"

namespace game {
namespace {

constexpr int kShortestName = 5, kLongestName = 19, kLongestDescription = 149;

// In 16-bit units, of which a character of four bytes takes two.
int LengthOf(std::string_view text) {
  int length = 0;
  // Counts the bytes that begin a character, and those that begin one of four bytes twice. The two
  // bytes C3 A9 give 1, the four bytes F0 9F 98 80 give 2; three characters of the latter kind
  // make 6 and so reach the shortest name.
  for (const unsigned char byte : text) length += ((byte & 0xC0) != 0x80) + (byte >= 0xF0);
  return length;
}

}  // namespace

// The limits themselves still pass: a name of 5 or 19 units is accepted, one of 4 or 20 is not,
// and a description may have 149.
CheckClanResult CheckClanResult::Of(std::string_view name, std::string_view description) {
  return {.isClanNameValid = !name.empty(),
          .isClanDescriptionValid = !description.empty(),
          .isClanNameCharacterValid = LengthOf(name) >= kShortestName,
          .isClanNameTooLong = LengthOf(name) <= kLongestName,
          .isClanDescriptionTooLong = LengthOf(description) <= kLongestDescription};
}

std::string CheckClanResult::MessageId() const {
  // Emptiness is asked first, because an empty name also fails the test for the shortest length
  // and would otherwise get that message.
  if (!isClanNameValid) return "ClanNameEmpty_text";
  if (!isClanDescriptionValid) return "ClanDescriptionEmpty_text";
  if (!isClanNameCharacterValid) return "ClanNameCharacter_text";
  if (!isClanNameTooLong) return "ClanNameLong_text";
  if (!isClanDescriptionTooLong) return "ClanDescriptionLong_text";
  return {};
}

void ClanForm::Fields(engine::Fields& f) {
  BasicContainer::Fields(f);
  f("logo", logo);
  f("clanDescriptionText", clanDescriptionText);
  f("clanRequiredLevelText", clanRequiredLevelText);
  f("clanTypeText", clanTypeText);
  f("errorMessageText", errorMessageText);
  f("errorMessage", errorMessage);
  f("saveButton", saveButton);
  f("cancelButton", cancelButton);
  f("editLogo", editLogo);
  f("editClanMinimumLevelPlus", editClanMinimumLevelPlus);
  f("editClanMinimumLevelMinus", editClanMinimumLevelMinus);
  f("editClanType", editClanType);
}

void ClanForm::Initialize(UIStateManager& service) {
  BasicContainer::Initialize(service);
  saveButton->Clicked.Add(this, &ClanForm::SaveClan);
  cancelButton->Clicked.Add(this, &ClanForm::CancelEdit);
  editLogo->Clicked.Add(this, &ClanForm::EditLogo);
  editClanMinimumLevelPlus->Clicked.Add(this, &ClanForm::EditClanMinimumLevelPlus);
  editClanMinimumLevelMinus->Clicked.Add(this, &ClanForm::EditClanMinimumLevelMinus);
  for (const auto& button : editClanType) button->Clicked.Add(this, &ClanForm::EditClanType);
}

void ClanForm::OnShow() {
  BasicContainer::OnShow();
  ResetClanDataToDefault();
}

void ClanForm::Fill(const ClanData& team) {
  clanDescriptionText->SetText(team.clanDescription);
  SetMinimumLevel(team.playerMinimumLevel);
  SetOpen(team.isOpen);
  SetLogo(LogoValues::Of(team));
}

// Takes a copy, so whatever the form doesn't edit, such as the id, the name and the scores, passes
// through as it came.
ClanData ClanForm::Filled(ClanData team) const {
  team.clanDescription = clanDescriptionText->GetText();
  team.playerMinimumLevel = minimumLevel_;
  team.isOpen = clanIsOpen;
  team.SetGroupLogo(logo_.BackgroundIndex, logo_.FrameIndex, logo_.ProfileIndex);
  return team;
}

// --- what is chosen ---

void ClanForm::SetOpen(bool isOpen) {
  clanIsOpen = isOpen;
  clanTypeText->SetText(Localization::GetText(isOpen ? "Team_Info_Type_Public" : "Team_Info_Type_Private"));
}

void ClanForm::SetMinimumLevel(int level) {
  minimumLevel_ = level;
  clanRequiredLevelText->SetText(std::to_string(level));
}

// A stored level may lie between the options.
void ClanForm::EditClanMinimumLevelPlus() {
  // Finds the first option above the level, which needs the options in ascending order: 250 and
  // 275 both go to 300. At 3500 there is none, and the level stays.
  const auto above = std::ranges::upper_bound(ClanMinimumLevelOptions, minimumLevel_);
  if (above != ClanMinimumLevelOptions.end()) SetMinimumLevel(*above);
}

void ClanForm::EditClanMinimumLevelMinus() {
  // Finds the first option that isn't below the level, then takes the one before it: 300 and 275
  // both go to 250. At 0 the search ends on the first option, and nothing changes.
  const auto notBelow = std::ranges::lower_bound(ClanMinimumLevelOptions, minimumLevel_);
  if (notBelow != ClanMinimumLevelOptions.begin()) SetMinimumLevel(*std::prev(notBelow));
}

void ClanForm::EditLogo() {
  // Not before the picker is open: opening may reset it, which it reports too.
  CreateProfilePresenter::onSaveLogo.Remove(this, &ClanForm::SetLogo);
  ShowView(CreateProfilePresenter::View, true);
  // SetLogo is virtual, so the picker's report reaches the subclass's override too.
  CreateProfilePresenter::onSaveLogo.Add(this, &ClanForm::SetLogo);
}

void ClanForm::SetLogo(const LogoValues& values) {
  // One opening of the picker yields one logo; a later report, from a picker opened elsewhere,
  // must not change this form. Fill comes through here as well, when there may be no handler to
  // remove.
  CreateProfilePresenter::onSaveLogo.Remove(this, &ClanForm::SetLogo);
  logo_ = values;
  logo->ShowTeam(values.BackgroundIndex, values.FrameIndex, values.ProfileIndex);
}

// --- saving ---

void ClanForm::SaveClan() {
  if (isSaving_) return;
  const std::string fault = CheckClanResult::Of(ClanName(), clanDescriptionText->GetText()).MessageId();
  if (fault.empty()) return Submit();
  errorMessageText->SetText(Localization::GetText(fault));
  errorMessage->SetTrigger(ShowParam);
}

void ClanForm::SetSaving(bool isSaving) {
  // Nothing else writes this flag. Each request, also a failed one, has to end here with false, or
  // SaveClan would return at once from then on.
  isSaving_ = isSaving;
  TeamPaneView::ShowLoadingIcon(isSaving);
}

void ClanForm::SendGroupLevel(const ClanData& team, int levels) {
  PfModule::Get<PfProgressions>().AddToGroupLevel(team.clanId, levels, LogoValues::Of(team).ToMetadata());
}

}  // namespace game
