/*
 * Runs the popup in which a tap harvests a bush. The intro resets the bush and frees the button at
 * its end; a tap then starts Pick, which plays the harvest and raises DoneAction when the clip's
 * time is over. For a first harvest, a second popup explains things before the hand and the hint
 * appear.
 */
#include "progression/gifts/WumpleberryHarvestSequencePopup.h"

#include "engine/animation/AnimationClip.h"
#include "engine/canvas/Button.h"
#include "engine/objects/Methods.h"
#include "engine/sound/AudioClip.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/audio/AudioManager.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(WumpleberryHarvestSequencePopup);

void WumpleberryHarvestSequencePopup::Fields(engine::Fields& f) {
  AnimatorPopup::Fields(f);
  f("m_harvestButton", m_harvestButton);
  f("m_berryBustAnimator", m_berryBustAnimator);
  f("m_berryPickAnimation", m_berryPickAnimation);
  f("m_berryHarvestSFX", m_berryHarvestSFX);
  f("m_handContainer", m_handContainer);
  f("m_hint", m_hint);
}

void WumpleberryHarvestSequencePopup::Methods(engine::Methods& m) {
  AnimatorPopup::Methods(m);
  m("OnHarvestDone", &WumpleberryHarvestSequencePopup::OnHarvestDone);
}

void WumpleberryHarvestSequencePopup::OnCreate() {
  AnimatorPopup::OnCreate();
  m_harvestButton->Clicked.Add(this, [this] { StartRoutine(Pick()); });
}

void WumpleberryHarvestSequencePopup::OnIntroStart() {
  AnimatorPopup::OnIntroStart();
  m_handContainer->SetActive(false);
  SetShown(m_hint, !IsTaught());
  // Locked until OnIntroEnd, so that no harvest starts during the intro.
  m_harvestButton->SetInteractable(false);
  // Pick leaves this true, so a popup that is shown again needs the reset.
  m_berryBustAnimator->SetBool("Harvest", false);
}

void WumpleberryHarvestSequencePopup::OnIntroEnd() {
  m_harvestButton->SetInteractable(true);
  AnimatorPopup::OnIntroEnd();
  // Not this object's: it has to close what it opens.
  if (IsTaught() && IsOn()) engine::StartRoutine(TeachFirstHarvest());
}

// Around a preview there is nobody to teach.
bool WumpleberryHarvestSequencePopup::IsTaught() {
  // Answers true while the lesson is still due. A player without a record counts as untaught.
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  return NewPopupService::Instance() && (!record || !record->wumpleberryFTUEShown);
}

// Its own hand points at the bush meanwhile, and a speaker stands before the hint.
engine::Routine WumpleberryHarvestSequencePopup::TeachFirstHarvest() {
  IPopupService& popups = *NewPopupService::Instance();
  m_ftuePopup = popups.GetPopup<AnimatorPopup>("FtueWumpleberryHarvestPopup");
  if (m_ftuePopup) {
    // Listens before the popup opens, so that an early DoneAction is not missed.
    const Latch isRead(m_ftuePopup->DoneAction);
    popups.OpenPopupOnly(m_ftuePopup.Get());
    // Also ends if the popup is destroyed or switched off by others; only one that was read is
    // closed here.
    co_await engine::Until([&] { return isRead || !m_ftuePopup || !m_ftuePopup->IsGameObjectActive(); });
    if (isRead && m_ftuePopup) popups.ClosePopup(m_ftuePopup.Get());
  }
  // The button is locked if the bush was picked meanwhile, and then neither pointer comes back.
  m_handContainer->SetActive(m_harvestButton->IsInteractable());
  SetShown(m_hint, m_harvestButton->IsInteractable());
}

engine::Routine WumpleberryHarvestSequencePopup::Pick() {
  m_handContainer->SetActive(false);
  SetShown(m_hint, false);
  // Locked before the wait, or a second tap would start another Pick and raise DoneAction twice.
  m_harvestButton->SetInteractable(false);
  m_berryBustAnimator->SetBool("Harvest", true);
  AudioManager::Instance().PlaySoundEffect(m_berryHarvestSFX);
  co_await engine::Seconds(m_berryPickAnimation->Length());
  OnHarvestDone();
}

}  // namespace game
