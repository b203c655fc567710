/*
 * Lets the player pick berries once they are ripe, with one button in the village and one in the
 * store. Both read the time left from the record, about once a second, and show either a countdown
 * or that the bush is ready. The village button just raises an event; the store's starts the
 * routine that opens the bush, draws the amount, marks the time, adds the berries and saves. One
 * handle, shared by all store buttons, keeps a second harvest from starting while one runs.
 */
#include "progression/gifts/CollectWumpleBerries.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "content/constants/GameConstants.h"
#include "engine/base/PerRun.h"
#include "engine/canvas/Button.h"
#include "engine/data/Format.h"
#include "engine/data/Random.h"
#include "engine/objects/Time.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/gifts/WumpleberryHarvestSequencePopup.h"
#include "ui/popups/ConfirmPopup.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(CollectWumpleBerries);
ENGINE_COMPONENT(CollectWumpleBerriesShop);

namespace {

using engine::TimeSpan;
using Keys = GameConstantsKeys;

// It closes the store, and may outlive the button that began it.
engine::PerRun<engine::RoutineHandle> harvest;

// Nothing when the berries are ripe.
std::optional<TimeSpan> TimeToHarvest() {
  // Needs a record, so callers check for one or run where the service exists. Zero or less counts
  // as ripe: 90 seconds left give a value, 0 or -5 give none. A filled result thus means "not
  // yet".
  const TimeSpan left = VuvavedSaveService::Record()->TimeUntilRipe();
  return left > TimeSpan() ? std::optional(left) : std::nullopt;
}

engine::Routine PickBush() {
  auto* bush = NewPopupService::Instance()->GetPopup<WumpleberryHarvestSequencePopup>(
      "WumpleberryHarvestSequencePopup");
  if (!bush) co_return;
  // Listens from before the popup opens, so that a pick can't be missed. If the wait ends without
  // one, the routine stops before the time is marked, and the berries stay ripe.
  Latch isPicked(bush->DoneAction);
  co_await ShowUntil(bush, bush->DoneAction, Opening::CloseOthers);
  if (!isPicked) co_return;

  const int berries = engine::Random::Shared().Int(GameConstants::GetInt(Keys::WumpleBerriesMinRewardAmount),
                                                   GameConstants::GetInt(Keys::WumpleBerriesMaxRewardAmount));
  VuvavedSaveService& saves = *VuvavedSaveService::Instance();
  // Marked first: who hears of the berries may save.
  saves.playerData.wumpleBerriesLastCollectedTime = ServerTime::Now();
  saves.playerData.wumpleberryFTUEShown = true;
  WumpleInventory::AddBerries(berries, BerryEffector::BUSH, {}, true);
  saves.Save(false);
  // Raised after the save, so listeners find the new berries and the new time in the record.
  CollectWumpleBerriesShop::OnBerriesFXEnd();
}

}  // namespace

// --- in the village ---

void CollectWumpleBerries::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_wumpleBerriesButton", m_wumpleBerriesButton);
  f("m_wumpleBerryFtueButton", m_wumpleBerryFtueButton);
  f("m_wumpleBerryText", m_wumpleBerryText);
  f("m_scrim", m_scrim);
  f("m_timer", m_timer);
  f("m_timerText", m_timerText);
}

void CollectWumpleBerries::OnCreate() {
  SetShown(m_scrim, false);
  m_wumpleBerriesButton->Clicked.Add(this, &CollectWumpleBerries::OnTap);
  // The scrim goes first, then the tap takes the same way as one on the plain button.
  m_wumpleBerryFtueButton->Clicked.Add(this, [this] {
    SetShown(m_scrim, false);
    OnTap();
  });
}

void CollectWumpleBerries::OnStart() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // A new record starts at -2, so its button is hidden; it stays so at 0 as well, and shows from
  // 1. The check that follows fills the labels at once instead of a second later.
  if (record && record->highestLevelCompletedIndex < 1) SetShown(m_wumpleBerriesButton, false);
  Check();
}

void CollectWumpleBerries::OnUpdate() {
  timer += engine::Time::Delta();
  // Check resets the timer, and what is over a second is dropped: 0.98 + 0.05 starts again at 0,
  // not 0.03. The clock doesn't drift from that, since the time left is read anew each time.
  if (timer >= 1) Check();
}

void CollectWumpleBerries::Check() {
  timer = 0;
  // Leaves the labels as they are and tries again in a second.
  if (!VuvavedSaveService::Record()) return;
  const std::optional<TimeSpan> left = TimeToHarvest();
  SetShown(m_wumpleBerryText, !left);
  SetShown(m_timer, left.has_value());
  if (left) m_timerText->SetText(ToClockString(*left));
}

void CollectWumpleBerries::OnTap() {
  // While playing a level is locked, the tap is dropped, not kept for later.
  if (!shooter::InputLocker::IsLocked(shooter::InputLocker::PLAY_LEVEL)) OnBerriesButtonClick();
}

void CollectWumpleBerries::ShowFTUE() {
  engine::StartRoutine(NoticeThenScrim());
}

engine::Routine CollectWumpleBerries::NoticeThenScrim() {
  // PickBush sets this flag, so it marks those who have harvested before. If the notice popup
  // can't be had, the scrim comes without it.
  if (VuvavedSaveService::Record()->wumpleberryFTUEShown) {
    if (auto* notice = NewPopupService::Instance()->GetPopup<ConfirmPopup>("WumpleberryNoticePopup"))
      co_await ShowUntil(notice, notice->ConfirmEvent);
  }
  SetShown(m_scrim, true);
}

// --- in the store ---

void CollectWumpleBerriesShop::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_wumpleBerriesButton", m_wumpleBerriesButton);
  f("m_wumpleBerryText", m_wumpleBerryText);
  f("m_wumpleBerryAmountText", m_wumpleBerryAmountText);
  f("m_timer", m_timer);
  f("m_timerText", m_timerText);
  f("m_playTextObject", m_playTextObject);
  f("m_lockContent", m_lockContent);
  f("m_animator", m_animator);
}

void CollectWumpleBerriesShop::OnCreate() {
  m_wumpleBerriesButton->Clicked.Add(this, &CollectWumpleBerriesShop::OnTap);
}

void CollectWumpleBerriesShop::Init() {
  // The store calls this again and again; without the stop, each call would leave another
  // countdown running beside the new one.
  countdown_.Stop();
  // Needs a record. The store's button opens from level index 0, one before the village's.
  const bool isUnlocked = VuvavedSaveService::Record()->highestLevelCompletedIndex >= 0;
  if (isUnlocked) countdown_ = engine::StartRoutine(CountDown());
  SetShown(m_wumpleBerriesButton, isUnlocked);
  SetShown(m_lockContent, false);
}

engine::Routine CollectWumpleBerriesShop::CountDown() {
  // Never ends by itself; Init stops it through the handle.
  while (true) {
    Check();
    co_await engine::Seconds(1);
  }
}

void CollectWumpleBerriesShop::Check() {
  // Shows the same two constants between which PickBush draws, so the promise and the reward
  // change together.
  SetLabel(m_wumpleBerryAmountText,
           engine::Format("{0} - {1}", GameConstants::GetInt(Keys::WumpleBerriesMinRewardAmount),
                          GameConstants::GetInt(Keys::WumpleBerriesMaxRewardAmount)));
  const std::optional<TimeSpan> left = TimeToHarvest();
  // The button moves only while the berries are ripe. Unlike in the village, the berry text stays
  // on beside the countdown.
  if (m_animator) m_animator->SetEnabled(!left);
  SetShown(m_wumpleBerryText, true);
  SetShown(m_playTextObject, !left);
  SetShown(m_timer, left.has_value());
  SetShown(m_timerText, left.has_value());
  if (left) m_timerText->SetText(ToClockString(*left));
}

void CollectWumpleBerriesShop::OnTap() {
  // Both are checked before the animation, or a second tap would play "out" again during a running
  // harvest.
  if (*harvest || TimeToHarvest()) return;
  if (m_animator) m_animator->SetTrigger("out");
  Harvest();
}

bool CollectWumpleBerriesShop::Harvest() {
  if (TimeToHarvest()) return false;
  // Until the bush is picked the berries still count as ripe, so the handle, not the time, holds
  // off a second routine. The answer is true then too: a bush is already open.
  if (!*harvest) *harvest = engine::StartRoutine(PickBush());
  return true;
}

}  // namespace game
