/*
 * Fills one player's row on a board: rank, level, name, picture and crowns. Init sets what is
 * known at once, while the picture and the name come later through their own callbacks. It has to
 * run before the picture arrives, because HandlePictureCallback compares the incoming id with the
 * one Init stored. A click on the name passes the stored values on through an event.
 */
#include "social/friends/LeaderboardItem.h"

#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "foundation/logging/LogIt.h"
#include "social/friends/FriendPicture.h"
#include "social/friends/FriendPortraits.h"
#include "social/rows/ShortName.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(LeaderboardItem);

void LeaderboardItem::Fields(engine::Fields& f) {
  f("m_playerRank", m_playerRank);
  f("m_playerName", m_playerName);
  f("m_playerLevel", m_playerLevel);
  f("m_playerImage", m_playerImage);
  f("m_nameButton", m_nameButton);
  f("m_firstPlace", m_firstPlace);
  f("m_secondPlace", m_secondPlace);
  f("m_thirdPlace", m_thirdPlace);
  f("m_crownTextButton", m_crownTextButton);
  f("m_crownObject", m_crownObject);
  f("m_numberOfCrowns", m_numberOfCrowns);
  f("m_rankAnimator", m_rankAnimator);
  f("m_shareButton", m_shareButton);
}

void LeaderboardItem::OnStart() {
  m_nameButton->Clicked.Add(this, &LeaderboardItem::HandleNameButtonClicked);
}

void LeaderboardItem::Init(std::string fbId, int level, int rank,
                           std::shared_ptr<VuvavedPlayerData> playerData, bool isActivePlayer,
                           int numberOfCrowns) {
  FacebookId = std::move(fbId);
  // Reads the member, since the parameter has just been moved from.
  FriendPortraits::Show(Object(), FacebookId);
  // A level of 10 is shown as 12, and the click event carries that same 12.
  PlayerLevel = level + 2;
  SetLabel(m_playerLevel, std::to_string(PlayerLevel));
  UpdateRank(rank);
  IsActivePlayer = isActivePlayer;
  if (isActivePlayer) SetShown(m_shareButton, false);
  SetRecord(std::move(playerData), numberOfCrowns);
}

void LeaderboardItem::SetRecord(std::shared_ptr<VuvavedPlayerData> playerData, int numberOfCrowns) {
  PlayerData = std::move(playerData);
  // With 3 crowns the parts appear with "3"; with 0 or less they are hidden and the label is
  // emptied, so that no old number stays behind.
  const bool hasCrowns = numberOfCrowns >= 1;
  SetShown(m_crownObject, hasCrowns);
  SetShown(m_crownTextButton, hasCrowns);
  SetLabel(m_numberOfCrowns, hasCrowns ? std::to_string(numberOfCrowns) : "");
  if (m_rankAnimator) m_rankAnimator->SetBool("Small", hasCrowns);
}

void LeaderboardItem::UpdateRank(int rank) {
  PlayerRank = rank;
  SetLabel(m_playerRank, std::to_string(rank));
  // One place mark at most is on: rank 2 shows the second and hides the others, and rank 4 hides
  // all three and leaves just the number.
  SetShown(m_firstPlace, rank == 1);
  SetShown(m_secondPlace, rank == 2);
  SetShown(m_thirdPlace, rank == 3);
}

void LeaderboardItem::HandlePictureCallback(const std::string& fbId,
                                            std::shared_ptr<engine::Texture> picture) {
  // The test for an empty id matters because an item without an id of its own would otherwise
  // match it.
  if (fbId.empty() || fbId != FacebookId) return LogIt::Error(this, "invalid fbId");
  // The ids are known to agree by now, so only a missing picture or image view can make this fail.
  if (!ShowFriendPicture(m_playerImage, FacebookId, fbId, std::move(picture)))
    LogIt::Error(this, "null image or m_playerImage");
}

void LeaderboardItem::HandleUsernameCallback(const std::string& name) {
  // Kept for the click event, which needs the name as it is shown.
  name_ = name;
  m_playerName->SetText(name);
}

void LeaderboardItem::HandleFirstLastNameCallback(const std::string& firstName, const std::string& lastName) {
  // Goes through the other callback, so that the label and the stored name stay the same.
  HandleUsernameCallback(ShortName(firstName, lastName));
}

void LeaderboardItem::HandleNameButtonClicked() {
  // The player's own row ignores the click.
  if (!IsActivePlayer) OpenSecondLeaderBoardPopupEvent({FacebookId, name_, PlayerRank, PlayerLevel});
}

}  // namespace game
