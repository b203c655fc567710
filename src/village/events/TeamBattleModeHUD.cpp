/*
 * Brings the team battle's button in and out with the player's team, and leads between two popups,
 * the board and the explanation. Each popup is opened the same way: keep the caller's callback,
 * get the popup, bind its events, fill it, open it. Closing goes back in order: unbind, hide, tell
 * the caller. A popup that can't be had counts as closed at once, so the caller isn't left
 * waiting.
 */
#include "village/events/TeamBattleModeHUD.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "account/players/PfUserDataClass.h"
#include "engine/objects/Methods.h"
#include "foundation/objects/Listen.h"
#include "social/challenges/TeamBattleInfoPopup.h"
#include "social/challenges/TeamBattleLeaderboardPresenter.h"
#include "ui/popups/HudPopups.h"
#include "village/hud/CollectionHudManager.h"

namespace game {

ENGINE_COMPONENT(TeamBattleModeHUD);

namespace {

using Self = TeamBattleModeHUD;

// The wait between HideHUD and turning the object off, so that the button can be seen leaving.
constexpr float kSecondsToPopOff = 0.25f;

}  // namespace

void TeamBattleModeHUD::Methods(engine::Methods& m) {
  m("HandleTeamBattleIconClicked", &Self::HandleTeamBattleIconClicked);
}

// The routine isn't the button's own, since it goes on while that is off; it ends with the button all the
// same.
void TeamBattleModeHUD::FollowMembership() {
  // The exchange sets the flag and returns the old one, so a second call starts no second loop on
  // the same button.
  if (!std::exchange(followsMembership_, true)) engine::StartRoutine(ShowWhileInTeam());
}

// Waits in turn for joining and for leaving, without end. Who joins again within the quarter
// second still has the object turned off first; the next round then finds the team at once and
// calls InitHUD anew.
engine::Routine TeamBattleModeHUD::ShowWhileInTeam() {
  for (;;) {
    co_await engine::Until(PfUserDataClass::HasClan);
    InitHUD();
    co_await engine::Until([] { return !PfUserDataClass::HasClan(); });
    HideHUD();
    co_await engine::Seconds(kSecondsToPopOff);
    Object().SetActive(false);
  }
}

// --- the board ---

void TeamBattleModeHUD::OpenTeamBattleLeaderboard(Callback closeCallbackAction) {
  KeepCloseCallback(std::move(closeCallbackAction));
  m_teamBattleLeaderboardPopup = GetPopup<TeamBattleLeaderboardPresenter>("TeamBattleLeaderboardPopup");
  if (!m_teamBattleLeaderboardPopup) return TellOfClosing();
  // The handlers are on before InitPopup and OpenPopup, so a click can't come before them.
  BindBoard(true);
  m_teamBattleLeaderboardPopup->InitPopup();
  OpenPopup(m_teamBattleLeaderboardPopup.Get(), Opening::CloseOthers);
}

// One list for both ways, so that what is bound on opening is also unbound on closing.
// m_teamBattleLeaderboardPopup must be set.
void TeamBattleModeHUD::BindBoard(bool on) {
  TeamBattleLeaderboardPresenter& popup = *m_teamBattleLeaderboardPopup;
  Listen(on, popup.CloseEvent, this, &Self::HandleCloseTeamBattleLeaderboard);
  Listen(on, popup.PlayButtonClickedEvent, this, &Self::HandlePlayTeamBattle);
  Listen(on, popup.CollectButtonClickedEvent, this, &Self::HandleCollectButtonTeamBattle);
  Listen(on, popup.InfoButtonClickedEvent, this, &Self::HandleInfoButtonTeamBattleLeaderboard);
}

// The board is closed and its caller told before play is asked for. The input lock is lifted in
// between, so no limit on input is carried along into the request.
void TeamBattleModeHUD::HandlePlayTeamBattle() {
  HandleCloseTeamBattleLeaderboard();
  shooter::InputLocker::Reset();
  CollectionHudManager::Instance()->HandleGameplayRequested();
}

void TeamBattleModeHUD::HandleCloseTeamBattleLeaderboard() {
  BindBoard(false);
  HidePopup(m_teamBattleLeaderboardPopup.Get());
  TellOfClosing();
}

// The board's caller is told first, because OpenTeamBattleInfo hands KeepCloseCallback an empty
// callback of its own. The board isn't hidden here: the explanation opens with CloseOthers.
void TeamBattleModeHUD::HandleInfoButtonTeamBattleLeaderboard() {
  BindBoard(false);
  TellOfClosing();
  OpenTeamBattleInfo();
}

// --- the explanation ---

void TeamBattleModeHUD::OpenTeamBattleInfo(Callback closeCallbackAction) {
  KeepCloseCallback(std::move(closeCallbackAction));
  m_teamBattleInfoPopup = GetPopup<TeamBattleInfoPopup>("TeamBattleInfoPopup");
  if (!m_teamBattleInfoPopup) return TellOfClosing();
  BindInfo(true);
  m_teamBattleInfoPopup->InitPopup();
  OpenPopup(m_teamBattleInfoPopup.Get(), Opening::CloseOthers);
}

void TeamBattleModeHUD::BindInfo(bool on) {
  TeamBattleInfoPopup& popup = *m_teamBattleInfoPopup;
  Listen(on, popup.CloseEvent, this, &Self::HandleCloseTeamBattleInfo);
  // Three buttons share one handler, so each of them leads to the board.
  for (engine::Event<>* toBoard : {&popup.ResumeButtonClickedEvent, &popup.JoinGroupButtonClickedEvent,
                                   &popup.LeaderboardButtonClickedEvent})
    Listen(on, *toBoard, this, &Self::HandleTeamBattleIconClicked);
}

void TeamBattleModeHUD::HandleCloseTeamBattleInfo() {
  BindInfo(false);
  HidePopup(m_teamBattleInfoPopup.Get());
  TellOfClosing();
}

}  // namespace game
