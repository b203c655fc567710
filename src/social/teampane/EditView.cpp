/*
 * Fills the form from the cached team, sends an edited copy to the back-end and brings the changes
 * into the cache only on success. The logo picker is reset along with the form, so both start from
 * the same logo. Submit marks the form as saving, and ShowOutcome ends that whatever the answer.
 */
#include "social/teampane/EditView.h"

#include "account/players/PfUserDataClass.h"
#include "account/teams/IGroupService.h"
#include "engine/canvas/Text.h"
#include "engine/objects/GameObject.h"
#include "foundation/services/ServiceLocator.h"
#include "social/teampane/ClanView.h"
#include "social/teampane/CreateProfilePresenter.h"
#include "social/teampane/TeamPaneView.h"

namespace game {

ENGINE_COMPONENT(EditView);
ENGINE_COMPONENT(DescriptionView);

namespace {

// Only what the form edits: scores and the member count may be newer in the cache.
void CacheEdit(const ClanData& edited) {
  std::optional<ClanData>& cached = *PfUserDataClass::ClanData;
  // The player may have left or changed teams before the answer came: an edit of team A must not
  // land in the record of team B.
  if (!cached || cached->clanId != edited.clanId) return;
  cached->clanDescription = edited.clanDescription;
  cached->playerMinimumLevel = edited.playerMinimumLevel;
  cached->isOpen = edited.isOpen;
  cached->SetGroupLogo(edited.clanBackground, edited.clanFrame, edited.clanIcon);
}

}  // namespace

void EditView::Fields(engine::Fields& f) {
  ClanForm::Fields(f);
  f("clanNameText", clanNameText);
}

void EditView::Initialize(UIStateManager& service) {
  ClanForm::Initialize(service);
  View = this;
}

std::string EditView::ClanName() const {
  return clanNameText->GetText();
}

void EditView::ResetClanDataToDefault() {
  const std::optional<ClanData>& team = *PfUserDataClass::ClanData;
  if (!team) return;
  clanNameText->SetText(team->clanName);
  Fill(*team);
  // It would still offer a logo that was picked and never saved.
  if (CreateProfilePresenter::View) CreateProfilePresenter::View->SetDefaultView();
}

void EditView::CancelEdit() {
  ResetClanDataToDefault();
  ShowView(ClanView::View);
}

void EditView::Submit() {
  // The team can be lost while the form is open; without this check the next line would
  // dereference an empty optional.
  if (!PfUserDataClass::HasClan()) return CancelEdit();
  const ClanData edited = Filled(**PfUserDataClass::ClanData);
  SetSaving(true);
  // The answer may outlive the form, so the lambda holds its own copy of the edit: the cache is
  // brought up to date even when the view is gone.
  ServiceLocator::Instance().GetService<IGroupService>().UpdateClanData(
      edited.clanId, edited.clanName, edited, [view = engine::Ref(this), edited](bool isSaved) {
        if (isSaved) {
          CacheEdit(edited);
          SendGroupLevel(edited, 0);
        }
        if (view) view->ShowOutcome(isSaved);
      });
}

// After a failure the form stays, with what was typed.
void EditView::ShowOutcome(bool isSaved) {
  SetSaving(false);
  if (!isSaved)
    TeamPaneView::ShowNoInternet();
  else if (Object().IsActive())
    ShowView(ClanView::View);
}

void DescriptionView::Initialize(UIStateManager& service) {
  BasicContainer::Initialize(service);
  View = this;
}

}  // namespace game
