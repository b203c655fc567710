/*
 * Founds a team in exchange for coins. ClanForm checks the texts and calls Submit, which compares
 * the coins with the price, stores a provisional record and sends the request. The answer is
 * handled in two parts: the callback settles the record, the level, the coins and the save even if
 * the view is gone, and ShowOutcome deals with the screen if it still exists. Each choice of a
 * logo is also kept in the player's own statistics.
 */
#include "social/teampane/CreateClanView.h"

#include "account/backend/PfProfile.h"
#include "account/backend/RemoteConfigController.h"
#include "account/players/PfUserDataClass.h"
#include "account/teams/IGroupService.h"
#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/InputField.h"
#include "foundation/services/ServiceLocator.h"
#include "foundation/texts/Localization.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "social/teampane/ClanView.h"
#include "social/teampane/SearchView.h"
#include "social/teampane/TeamPaneView.h"
#include "store/flow/CoinStoreFlowController.h"

namespace game {

ENGINE_COMPONENT(CreateClanView);

namespace {

int CreationCost() {
  const char* key = GameConstantsKeys::ClanCreationPrice;
  const int remote = RemoteConfigController::GetConfigDataFromInt(key);
  // Only a value below zero falls back to the built-in price; a remote 0 stands and makes founding
  // free.
  return remote < 0 ? GameConstants::GetInt(key) : remote;
}

}  // namespace

void CreateClanView::Fields(engine::Fields& f) {
  ClanForm::Fields(f);
  f("clanNameText", clanNameText);
  f("clanCostText", clanCostText);
  f("m_iconDatabase", m_iconDatabase);
}

void CreateClanView::Initialize(UIStateManager& service) {
  ClanForm::Initialize(service);
  View = this;
  price_.Show(clanCostText, CreationCost());
  SetLogo({});
}

std::string CreateClanView::ClanName() const {
  return clanNameText->GetText();
}

void CreateClanView::ResetClanDataToDefault() {
  clanNameText->SetText({});
  price_.Show(clanCostText, CreationCost());
  const LogoValues first;
  // Fill ends in the virtual SetLogo, so a reset also writes the first logo to the player's
  // statistics.
  Fill({.isOpen = true,
        .playerMinimumLevel = 0,
        .clanBackground = first.BackgroundIndex,
        .clanFrame = first.FrameIndex,
        .clanIcon = first.ProfileIndex});
}

void CreateClanView::SetLogo(const LogoValues& values) {
  ClanForm::SetLogo(values);
  const std::pair<const char*, int> statistics[] = {{"ClanBackgroundIndex", values.BackgroundIndex},
                                                    {"ClanFrameIndex", values.FrameIndex},
                                                    {"ClanProfileIndex", values.ProfileIndex}};
  bool hasChanged = false;
  for (const auto& [name, value] : statistics) {
    // Compared before the update, which would make both sides equal. All three values are written
    // even when the first already differs.
    hasChanged |= PfUserDataClass::GetStatistic(name) != value;
    PfUserDataClass::UpdateStatistic(name, value);
  }
  // The form is reset at every visit of village and pane, which isn't worth a sync each time.
  if (hasChanged) VuvavedSaveService::Instance()->Save(true);
}

void CreateClanView::CancelEdit() {
  ResetClanDataToDefault();
  TeamPaneView::SetToggleButton(0);
  ShowView(SearchView::View);
}

// A new team's level is that of its founder, in keeping with ClanView, which sums the members'
// levels: a founder at 120 starts the team at 120, and the first check finds no difference.
ClanData CreateClanView::NewTeam() const {
  return Filled({.ownerId = PfModule::Get<PfProfile>().PlayerID,
                 .clanName = ClanName(),
                 .clanLevelScore = PfUserDataClass::GetPlayerLevel()});
}

void CreateClanView::Submit() {
  // Taken once and carried into the callback, so the price that was compared is the one charged,
  // even if a reset shows a new one meanwhile.
  const int cost = price_.Coins();
  if (WumpleInventory::CoinCount() < cost)
    return std::make_shared<CoinStoreFlowController>()->StartFlow(m_iconDatabase,
                                                                  CoinStorePopupV2::ViewLocation::Normal, {});
  // Only after the comparison of coins, since the way to the store returns without an answer that
  // would end the saving.
  SetSaving(true);
  // Without an id it doesn't count as the player's team yet.
  const ClanData team = NewTeam();
  *PfUserDataClass::ClanData = team;
  // The coins go with the team, also when the village has been left meanwhile.
  auto onAnswer = [view = engine::Ref(this), team, cost](const CreateClanResult& result) {
    if (result.IsSuccess) {
      // Emplaced again from the captured copy, because the shared record may have changed while
      // the request was out.
      ClanData& founded = PfUserDataClass::ClanData->emplace(team);
      founded.clanId = result.ClanID;
      // Needs the id set just above, as the level is added under it.
      SendGroupLevel(founded, team.clanLevelScore);
      WumpleInventory::RemoveCoins(cost, CoinEffector::BUYCLAN);
      VuvavedSaveService::Instance()->Save(false);
    }
    if (view) view->ShowOutcome(result.IsSuccess);
  };
  ServiceLocator::Instance().GetService<IGroupService>().CreateClan({.CustomData = team}, onAnswer);
}

void CreateClanView::ShowOutcome(bool isFounded) {
  // Comes before the test for a hidden form, which would otherwise stay locked for its next
  // showing.
  SetSaving(false);
  // Asking for a screen now would take that of another pane away.
  if (!Object().IsActive()) return;
  TeamPaneView::SetTeamBattleView(isFounded);
  TeamPaneView::SetToggleButton(0);
  ShowView(isFounded ? ClanView::View : SearchView::View);
  if (!isFounded) TeamPaneView::ShowNote("CreateClanErrorPopup");
}

}  // namespace game
