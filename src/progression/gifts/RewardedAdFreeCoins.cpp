/*
 * Offers coins or berries for watching a video, with one button in the village and one in the
 * store. Begin hides the button until the game constants are loaded, SetUp then fixes the offer,
 * and OnUpdate keeps the button in step with the ad service through CheckButton. ShowAd plays the
 * video and leads to Pay, which grants and saves the reward before showing it. The finished event
 * drops its handlers once raised, so a listener subscribes anew for each flow.
 */
#include "progression/gifts/RewardedAdFreeCoins.h"

#include "content/constants/GameConstants.h"
#include "engine/base/Log.h"
#include "engine/canvas/Button.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "progression/rewards/RewardSystemService.h"
#include "services/ads/Advertising.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(RewardedAdFreeCoins);
ENGINE_COMPONENT(RewardedAdFreeCoinsShop);

namespace {

using Keys = GameConstantsKeys;

constexpr AdLocation kPlacement = AdLocation::COLLECTIONCOINS;

BoosterTouple Configured(BoosterType kind, const char* minKey, const char* maxKey) {
  return {kind, true, GameConstants::GetInt(minKey), GameConstants::GetInt(maxKey)};
}

// Clears after the handlers have run, so one that is added from inside a handler goes with the
// rest.
void RaiseOnce(engine::Event<>& finished) {
  finished();
  finished.Clear();
}

// Saved before it is shown, and whatever has become of the button: the video can't be watched again.
void Pay(BoosterTouple offer, engine::Event<>& finished) {
  // Changes only this copy, so the button keeps its configured range. The kind stays too: a coin
  // offer with the range 0 to 0 that rolls 0 pays 35 coins.
  if (offer.GetRolledQuantity() < 1) {
    engine::Log::Warning("Quantity is 0. Adding default amount");
    offer.m_rolledQuantity = BaseFreeCoinsButton::DEFAULT_COIN_AMOUNT;
  }
  const RewardData reward{.boosters = {offer}};
  RewardSystemService::Instance()->UpdateRewardDataInInventory(reward, RewardSequenceType::VIDEO_AD);
  VuvavedSaveService::Instance()->Save(false);
  // The callback keeps a reference to the event and may run after the button is gone. That holds
  // because both subclasses pass a static event.
  RewardSequencePopup::ShowReward({RewardSequenceType::VIDEO_AD, ChestType::None, reward}, &engine::ThisRun(),
                                  [&finished] {
                                    BaseFreeCoinsButton::RewardSequenceDoneCallback();
                                    RaiseOnce(finished);
                                  });
}

}  // namespace

void BaseFreeCoinsButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("videoBtn", videoBtn);
}

void BaseFreeCoinsButton::RewardSequenceDoneCallback() {
  VuvavedSaveService::Instance()->Save(true);
}

void BaseFreeCoinsButton::Begin() {
  m_isVideoAdClicked = false;
  SetShown(videoBtn, false);
  // The store calls Begin repeatedly; AddIfNew keeps one tap from calling ShowAd several times.
  videoBtn->Clicked.AddIfNew(this, &BaseFreeCoinsButton::ShowAd);
  if (GameConstants::ConstantsLoaded()) return SetUp();
  GameConstants::ConstantsLoadedEvent.AddIfNew(this, &BaseFreeCoinsButton::OnConstantsLoaded);
}

void BaseFreeCoinsButton::OnConstantsLoaded() {
  GameConstants::ConstantsLoadedEvent.Remove(this, &BaseFreeCoinsButton::OnConstantsLoaded);
  SetUp();
}

// Coins win when both are configured. A range counts only if both ends are above 0: coins 0 to 10
// with berries 2 to 5 makes it berries. With neither set, the type stays as it was, which is coins
// at first.
void BaseFreeCoinsButton::SetUp() {
  const BoosterTouple coins =
      Configured(BoosterType::CoinsSingle, Keys::CollectionAdCoinsMinAmt, Keys::CollectionAdCoinsMaxAmt);
  const BoosterTouple berries =
      Configured(BoosterType::WumpleberrySingle, Keys::CollectionAdWumpleberriesMinAmt,
                 Keys::CollectionAdWumpleberriesMaxAmt);
  const auto isSet = [](const BoosterTouple& offer) {
    return offer.minQuantity > 0 && offer.maxQuantity > 0;
  };
  if (isSet(coins)) {
    m_rewardType = VideoAdsRewardType::coins;
  } else if (isSet(berries)) {
    m_rewardType = VideoAdsRewardType::wumpleberries;
  }
  offer_ = m_rewardType == VideoAdsRewardType::coins ? coins : berries;
  isSetUp_ = true;
  CheckButton();
}

// Without isSetUp_ the button could appear before offer_ is filled. CheckButton runs only when the
// offered state and the button's visibility differ.
void BaseFreeCoinsButton::OnUpdate() {
  if (isSetUp_ && !Advertising::IsVideoPlaying() &&
      Advertising::IsVideoOffered(kPlacement) != videoBtn->Object().IsActiveSelf())
    CheckButton();
}

// A ready video also lifts the block on taps that ShowAd sets. OnAvailability is told on each
// call, not just on a change.
bool BaseFreeCoinsButton::CheckButton() {
  const bool isReady = Advertising::IsPlacementReady(kPlacement);
  if (isReady) m_isVideoAdClicked = false;
  SetShown(videoBtn, isReady);
  OnAvailability(isReady);
  return isReady;
}

// The video may outlast the button, so the callback copies the offer and tests its reference
// before touching the button.
void BaseFreeCoinsButton::ShowAd() {
  if (m_isVideoAdClicked) return;
  const auto onVideoFinished = [button = engine::Ref(this), offer = offer_,
                                &finished = finished_](bool didWatch) {
    didWatch ? Pay(offer, finished) : RaiseOnce(finished);
    if (button) button->CheckButton();
  };
  m_isVideoAdClicked = Advertising::IsPlacementReady(kPlacement) &&
                       Advertising::PlayRewardedVideo(kPlacement, "coins", onVideoFinished);
  // No video started, so no callback will end the flow; whoever waits for it is told here.
  if (!m_isVideoAdClicked) RaiseOnce(finished_);
}

// --- in the village ---

void RewardedAdFreeCoins::Fields(engine::Fields& f) {
  BaseFreeCoinsButton::Fields(f);
  f("m_coinsVersion", m_coinsVersion);
  f("m_wumpleberriesVersion", m_wumpleberriesVersion);
  f("m_shineVFX", m_shineVFX);
  f("m_ftueGroup", m_ftueGroup);
  f("m_ftueVideoButton", m_ftueVideoButton);
  f("m_ftueCoinVersion", m_ftueCoinVersion);
  f("m_ftueWumpleberriesVersion", m_ftueWumpleberriesVersion);
  f("m_ftueShineVFX", m_ftueShineVFX);
}

void RewardedAdFreeCoins::OnCreate() {
  SetShown(m_ftueGroup, false);
  // The normal button reaches the same override, as the ShowAd that Begin subscribes is virtual.
  m_ftueVideoButton->Clicked.Add(this, &RewardedAdFreeCoins::ShowAd);
  Begin();
}

void RewardedAdFreeCoins::SetUp() {
  // The base goes first because it decides m_rewardType, which picks the art below.
  BaseFreeCoinsButton::SetUp();
  const bool paysCoins = m_rewardType == VideoAdsRewardType::coins;
  const bool shines = GameConstants::GetInt(Keys::CollectionAdButtonGlimmer) == 1;
  for (const auto& art : {m_coinsVersion, m_ftueCoinVersion}) SetShown(art, paysCoins);
  for (const auto& art : {m_wumpleberriesVersion, m_ftueWumpleberriesVersion}) SetShown(art, !paysCoins);
  for (const auto& glimmer : {m_shineVFX, m_ftueShineVFX}) SetShown(glimmer, shines);
}

// Only opens the overlay. If the video goes away again, the overlay stays until ShowAd closes it.
void RewardedAdFreeCoins::OnAvailability(bool isReady) {
  if (isReady && m_shouldShowFtue) SetShown(m_ftueGroup, true);
}

bool RewardedAdFreeCoins::ShowAdFTUE() {
  // Set before the check, because OnAvailability reads it. Without a video it stays set, and a
  // later check opens the overlay.
  m_shouldShowFtue = true;
  return CheckButton() && IsFtueShown();
}

bool RewardedAdFreeCoins::IsFtueShown() const {
  return m_ftueGroup->IsActive();
}

void RewardedAdFreeCoins::ShowAd() {
  // The tutorial counts as shown from the tap on, even if the video is then not watched to its
  // end.
  if (IsFtueShown()) {
    SetShown(m_ftueGroup, false);
    m_shouldShowFtue = false;
    VuvavedSaveService::Record()->rewardedAdsFTUEShown = true;
    VuvavedSaveService::Instance()->Save(false);
  }
  BaseFreeCoinsButton::ShowAd();
}

// --- in the store ---

void RewardedAdFreeCoinsShop::Fields(engine::Fields& f) {
  BaseFreeCoinsButton::Fields(f);
  f("lockContent", lockContent);
}

void RewardedAdFreeCoinsShop::OnAvailability(bool isReady) {
  SetShown(lockContent, !isReady);
}

}  // namespace game
