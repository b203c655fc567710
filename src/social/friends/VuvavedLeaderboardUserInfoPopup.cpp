/*
 * Shows a friend's name, rank, level and picture, and offers a button to go on from there. Init
 * stores the card and then asks for the portrait; the picture arrives later through
 * HandlePictureCallback, which passes on the stored id together with the picture's own. Init
 * therefore has to come before either a picture or a click.
 */
#include "social/friends/VuvavedLeaderboardUserInfoPopup.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "foundation/objects/Listen.h"
#include "social/friends/FriendPicture.h"
#include "social/friends/FriendPortraits.h"

namespace game {

ENGINE_COMPONENT(VuvavedLeaderboardUserInfoPopup);

void VuvavedLeaderboardUserInfoPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_userName", m_userName);
  f("m_userRank", m_userRank);
  f("m_userLevel", m_userLevel);
  f("m_userFBSprite", m_userFBSprite);
  f("m_homeButton", m_homeButton);
}

void VuvavedLeaderboardUserInfoPopup::Init(const LeaderboardUserInfoData& data) {
  PlayerData = data;
  m_userName->SetText(data.FbUserName);
  m_userRank->SetText(std::to_string(data.Rank));
  m_userLevel->SetText(std::to_string(data.Level));
  // The previous picture is taken off before the new one is asked for. In the other order, a
  // portrait that came at once would be wiped.
  m_userFBSprite->SetOverrideSprite(nullptr);
  FriendPortraits::Show(Object(), data.FacebookId);
}

void VuvavedLeaderboardUserInfoPopup::HandlePictureCallback(const std::string& id,
                                                            std::shared_ptr<engine::Texture> image) {
  ShowFriendPicture(m_userFBSprite, PlayerData.FacebookId, id, std::move(image));
}

void VuvavedLeaderboardUserInfoPopup::OnIntroStart() {
  Listen(true, m_homeButton->Clicked, this, &VuvavedLeaderboardUserInfoPopup::OnHomeButtonClicked);
  ClosePopup::OnIntroStart();
}

void VuvavedLeaderboardUserInfoPopup::OnOutroStart() {
  // Listening ends as the outro starts, not when it is over, so a click on a closing card raises
  // no event.
  Listen(false, m_homeButton->Clicked, this, &VuvavedLeaderboardUserInfoPopup::OnHomeButtonClicked);
  ClosePopup::OnOutroStart();
}

}  // namespace game
