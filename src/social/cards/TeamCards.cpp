/*
 * Fills two team cards, one for a team found by a search and one for a team in a ranking. The
 * first keeps a copy of the team and a Ref to the row it came from, and joins through that row;
 * for a closed team it also rereads the player's open requests from the service. The second keeps
 * the team's name and hands it to the search view. Both show at the end of Setup and are emptied
 * by ResetData once out of sight.
 */
#include "social/cards/TeamCards.h"

#include "account/players/PfUserDataClass.h"
#include "account/players/SentRequests.h"
#include "account/teams/IGroupService.h"
#include "engine/canvas/Button.h"
#include "foundation/services/ServiceLocator.h"
#include "foundation/texts/Localization.h"
#include "online/backend/BoardCalls.h"
#include "social/cards/ClanRow.h"
#include "social/profile/LogoValues.h"
#include "social/rows/ProfilePicture.h"
#include "social/rows/ShownScore.h"
#include "social/teampane/SearchView.h"
#include "social/teampane/TeamPaneView.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(SelectedClanPopup);
ENGINE_COMPONENT(SelectedGroupPopup);

void SelectedClanPopup::Fields(engine::Fields& f) {
  SocialWindow::Fields(f);
  f("groupName", groupName);
  f("groupDescription", groupDescription);
  f("clanScore", clanScore);
  f("ClanLevelScore", ClanLevelScore);
  f("clanMembers", clanMembers);
  f("clanLevelRequired", clanLevelRequired);
  f("clanType", clanType);
  f("sendJoinRequestText", sendJoinRequestText);
  f("logo", logo);
  f("sendJoinRequestButton", sendJoinRequestButton);
}

void SelectedClanPopup::Methods(engine::Methods& m) {
  SocialWindow::Methods(m);
  m("Join", &SelectedClanPopup::Join);
}

void SelectedClanPopup::Setup(const ClanData& clanData, ClanRow* clanRow) {
  row_ = clanRow;
  team_ = clanData;
  groupName->SetText(clanData.clanName);
  groupDescription->SetText(clanData.clanDescription);
  clanScore->SetText(Localization::ConvertInt(clanData.clanScore));
  ClanLevelScore->SetText(Localization::ConvertInt(clanData.clanLevelScore));
  clanMembers->SetText(clanData.MemberCountText());
  clanLevelRequired->SetText(std::to_string(clanData.playerMinimumLevel));
  clanType->SetText(Localization::GetText(clanData.isOpen ? "Public_text" : "Private_text"));
  logo->ShowTeam(clanData.clanBackground, clanData.clanFrame, clanData.clanIcon);
  // A team that has reached kMostMembers has no place left, so the button goes altogether instead
  // of being locked.
  SetShown(sendJoinRequestButton, clanData.clanMemberCount < ClanData::kMostMembers);
  // Shows what the local list knows at once; for a closed team the answer to ReadRequests calls
  // this again.
  ShowWayIn();
  if (!clanData.isOpen) ReadRequests();
  Show();
}

void SelectedClanPopup::ShowWayIn() {
  const bool isAsked = !team_.isOpen && CheckRequestList(team_.clanId);
  sendJoinRequestText->SetText(Localization::GetText(team_.isOpen ? "Join"
                                                     : isAsked    ? "Card_RequestSent"
                                                                  : "Button_Team_SendRequest"));
  // The level counts only for an open team. At level 12 with a minimum of 20 the player can't join
  // an open team, but may still ask a closed one if no request is pending.
  sendJoinRequestButton->SetInteractable(
      team_.isOpen ? PfUserDataClass::GetPlayerLevel() >= team_.playerMinimumLevel : !isAsked);
}

// The team may have declined meanwhile, or not answered in time. Then the player may ask again.
void SelectedClanPopup::ReadRequests() {
  ServiceLocator::Instance().GetService<IGroupService>().GetUserInvitations(
      [card = engine::Ref(this), clanId = team_.clanId](const GetUserInvitationsResult& result) {
        if (!result.IsSuccess) return;
        // Replaces the whole list, so a request missing from the answer can be made again. This is
        // done even without the card, as the list serves every card.
        kSentClanRequests.Replace(result.Applications);
        if (card && card->team_.clanId == clanId) card->ShowWayIn();
      });
}

bool SelectedClanPopup::CheckRequestList(const std::string& clanId) {
  return kSentClanRequests.Contains(clanId);
}

void SelectedClanPopup::ResetData() {
  row_ = nullptr;
  team_ = {};
  for (const auto& text : {groupName, groupDescription, clanScore, ClanLevelScore, clanMembers})
    text->SetText({});
  logo->Clear();
}

// The row does the joining. Without a row that still shows this team, the card only closes.
void SelectedClanPopup::Join() {
  // A search that was answered meanwhile may have given the row to another team.
  if (row_ && row_->Team().clanId == team_.clanId) row_->JoinClan();
  Hide();
}

void SelectedGroupPopup::Fields(engine::Fields& f) {
  SocialWindow::Fields(f);
  f("groupName", groupName);
  f("groupScore", groupScore);
  f("groupRank", groupRank);
  f("groupId", groupId);
  f("logo", logo);
}

void SelectedGroupPopup::Methods(engine::Methods& m) {
  SocialWindow::Methods(m);
  m("FindClan", &SelectedGroupPopup::FindClan);
}

void SelectedGroupPopup::Setup(const online::EntityLeaderboardRow& entry) {
  team_ = entry.displayName;
  groupName->SetText(team_);
  groupScore->SetText(ShownScore(entry));
  groupRank->SetText(std::to_string(entry.rank));
  groupId->SetText(entry.entity.id);
  // Metadata that gives no logo falls back to the default values, so the card still has one to
  // show.
  const LogoValues shown = LogoValues::FromMetadata(entry.metadata).value_or(LogoValues());
  logo->ShowTeam(shown.BackgroundIndex, shown.FrameIndex, shown.ProfileIndex);
  Show();
}

void SelectedGroupPopup::ResetData() {
  for (const auto& text : {groupName, groupScore, groupRank, groupId}) text->SetText({});
  logo->Clear();
}

void SelectedGroupPopup::FindClan() {
  Hide();
  TeamPaneView::Wanted();
  TeamPaneView::SetToggleButton(0);
  // The text searched for is the displayName kept by Setup. Without a search view only the pane is
  // brought up.
  if (SearchView* search = SearchView::Instance()) search->SearchClanById(team_);
}

}  // namespace game
