/*
 * Shows the like button with its reward and pays the berries for a confirmed popup. Setup decides
 * on visibility from the game constants, the saved record, the player's age and the connection. A
 * tap opens the popup and keeps it in m_fbLikePopup; confirm and cancel both lead to ClosePopup,
 * and a confirm then starts GivePrize.
 */
#include "services/identity/social/FacebookLikeButton.h"

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "engine/canvas/Text.h"
#include "engine/device/Device.h"
#include "engine/objects/Methods.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/consent/PlayerConsent.h"
#include "services/identity/social/FacebookLikePopup.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

bool IsOffered() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // The record is tested before its fields are read, so without one the button is not offered. A
  // constant of 0 or less switches the offer off.
  return GameConstants::GetInt(GameConstantsKeys::FacebookLikeRewardEnabled) > 0 && record &&
         !record->earnedFacebookLikeIncent && !record->facebookId.empty() && !PlayerConsent::IsMinor() &&
         engine::Device::Instance().isOnline();
}

}  // namespace

ENGINE_COMPONENT(FacebookLikeButton);

void FacebookLikeButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_fbLikeButtonText", m_fbLikeButtonText);
}

void FacebookLikeButton::Methods(engine::Methods& m) {
  m("OnFBLikeButtonClicked", &FacebookLikeButton::OnFBLikeButtonClicked);
}

void FacebookLikeButton::OnCreate() {
  GameConstants::ConstantsLoadedEvent.Add(this, &FacebookLikeButton::Setup);
}

void FacebookLikeButton::OnStart() {
  if (GameConstants::ConstantsLoaded()) return Setup();
  // Hidden until the constants are there; their event then calls Setup, which may show the button
  // again.
  Object().SetActive(false);
}

void FacebookLikeButton::Setup() {
  if (m_fbLikeButtonText) m_fbLikeButtonText->SetText(std::to_string(FacebookLikePopup::Reward()));
  Object().SetActive(IsOffered());
}

void FacebookLikeButton::OnFBLikeButtonClicked() {
  IPopupService& popups = *NewPopupService::Instance();
  // Somebody else may have closed the popup, without an answer.
  if (_givingPrize || (m_fbLikePopup && (popups.IsAnyPopupOpen() || popups.IsTransitioning()))) return;
  m_fbLikePopup = popups.GetPopup<FacebookLikePopup>("FacebookLikePopup");
  if (!m_fbLikePopup) return;
  // The service may hand back a popup that still has these handlers from an earlier tap.
  m_fbLikePopup->ConfirmEvent.AddIfNew(this, &FacebookLikeButton::OnFacebookLikeConfirmed);
  m_fbLikePopup->CancelEvent.AddIfNew(this, &FacebookLikeButton::ClosePopup);
  popups.OpenAndGoToFrontOfQueue(m_fbLikePopup.Get());
}

void FacebookLikeButton::OnFacebookLikeConfirmed() {
  ClosePopup();
  _givingPrize = StartRoutine(GivePrize());
}

void FacebookLikeButton::ClosePopup() {
  // Both handlers go before the popup is closed, so the closing cannot lead back into this method,
  // which needs m_fbLikePopup to be set.
  m_fbLikePopup->ConfirmEvent.Remove(this, &FacebookLikeButton::OnFacebookLikeConfirmed);
  m_fbLikePopup->CancelEvent.Remove(this, &FacebookLikeButton::ClosePopup);
  NewPopupService::Instance()->ClosePopup(std::exchange(m_fbLikePopup, nullptr).Get());
}

engine::Routine FacebookLikeButton::GivePrize() {
  co_await engine::Seconds(2);
  // Tests and marks in one step: the first pass finds false, pays and saves, and a record already
  // marked gets nothing. The button is hidden in both cases.
  if (!std::exchange(VuvavedSaveService::Record()->earnedFacebookLikeIncent, true)) {
    WumpleInventory::AddBerries(FacebookLikePopup::Reward(), BerryEffector::FBLIKE, "LikeReward", true);
    VuvavedSaveService::Instance()->Save(true);
  }
  Object().SetActive(false);
}

}  // namespace game
