#include "level/popups/BoosterChoicePopup.h"

#include <algorithm>

#include "content/records/SpecialSaleData.h"
#include "content/tables/BoosterDatabase.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/data/Random.h"
#include "engine/objects/World.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/constants/GameConstantsKeys.h"
#include "foundation/logging/LogIt.h"
#include "level/play/VuvavedActualGame.h"
#include "level/popups/LevelInfoBoosterHud.h"
#include "level/popups/RewardedVideoAttachment.h"
#include "level/popups/VideoRewards.h"
#include "level/tutorials/FtueManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/ads/Advertising.h"
#include "store/offers/SpecialSaleLevelInfo.h"
#include "ui/texts/TextWithFieldLocalizer.h"
#include "ui/tooltips/ToolTipService.h"
#include "ui/tooltips/ToolTipText.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

void BoosterChoicePopup::Fields(engine::Fields& f) {
  LevelInfoPopup::Fields(f);
  f("m_iconDatabase", m_iconDatabase);
  f("m_boosterDatabase", m_boosterDatabase);
  f("m_specialSaleInfo", m_specialSaleInfo);
  f("m_streakCrownImage", m_streakCrownImage);
  f("m_streakCrownButton", m_streakCrownButton);
  f("m_grayMat", m_grayMat);
  f("noBoosters", noBoosters);
  f("videoButtonAttachPoint", videoButtonAttachPoint);
}

// --- the crown ---

void BoosterChoicePopup::ShowCrown(int streakLevel) {
  const bool hasCrown = streakLevel >= 1;
  SetShown(m_streakCrownImage, hasCrown);
  if (hasCrown) m_streakCrownImage->SetSprite(m_iconDatabase->GetIconForStreak(streakLevel));
  isCrownSuspended_ =
      hasCrown && FtueManager::IsSuperOrBoosterFtueAtLevelNumber(*m_boosterDatabase, LevelIndex());
  DressCrown(isCrownSuspended_);
}

void BoosterChoicePopup::DressCrown(bool isSuspended) {
  if (m_streakCrownImage) m_streakCrownImage->SetMaterial(isSuspended ? m_grayMat : nullptr);
  if (!m_streakCrownButton) return;
  // Otherwise a tap on it is for Play, which it adorns.
  m_streakCrownButton->SetEnabled(isSuspended);
  m_streakCrownButton->Clicked.AddIfNew(this, &BoosterChoicePopup::OpenCrownToolTip);
}

void BoosterChoicePopup::OpenCrownToolTip() {
  OpenToolTip("ToolTip_Streak_DIsabled_Tutorial", m_streakCrownButton->Object());
}

void BoosterChoicePopup::OpenToolTip(const std::string& textId, const engine::GameObject& at) {
  ToolTipService* service = ToolTipService::Instance();
  auto* tip = service ? service->GetToolTip<ToolTipText>("MaxWumpleText") : nullptr;
  if (!tip || !tip->toolTipText) return LogIt::Error(this, "null textTip or toolTipText");
  tip->toolTipText->SetId(textId);
  const engine::Vec3 place = at.transform.Position();
  service->OpenAt(tip, {place.x, place.y});
}

// --- the offer ---

std::vector<std::shared_ptr<SpecialSaleData>> BoosterChoicePopup::LevelOffers() {
  VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return {};
  auto offers = record->GetAllCurrentSpecialSales();
  std::erase_if(offers, [](const auto& offer) { return !offer->isLevelPlacement; });
  return offers;
}

void BoosterChoicePopup::ShowOffer(const std::shared_ptr<SpecialSaleData>& offer) {
  SetShown(m_specialSaleInfo, offer != nullptr);
  if (m_specialSaleInfo && offer) m_specialSaleInfo->SetData(offer);
}

// --- the video ---

std::vector<BoosterType> BoosterChoicePopup::BoostersOfVideo() const {
  std::vector<BoosterType> allowed;
  for (BoosterType booster : LevelInfoBoosterHud::kBoosters)
    if (VideoGivesLockedBoosters() || m_boosterDatabase->GetRequiredLevelToComplete(booster) <= LevelIndex())
      allowed.push_back(booster);
  return allowed;
}

void BoosterChoicePopup::OfferVideo() {
  if (engine::World::Instance().ActiveSceneName() != "VuvavedGameplay" || hasGrantedAdBooster ||
      !Advertising::IsPlacementReady(AdLocation::PRERANDOMBOOSTER) || !LevelOffers().empty() ||
      GameConstants::GetInt(GameConstantsKeys::PreLevelRewardedAdToggle) != 0 || BoostersOfVideo().empty())
    return;
  for (BoosterType booster : LevelInfoBoosterHud::kBoosters)
    if (m_boosterDatabase->GetRequiredLevelToComplete(booster) == LevelIndex())
      return LogIt::Log("We're on a booster FTUE level, so skipping rewarded ad placement.");

  RewardedVideoAttachment* video = RewardedVideoAttachment::Find();
  if (!video) return LogIt::Error(this, "null rewardedVideoAttachment");
  if (!AllowsVideo()) return;
  video->Attach(*videoButtonAttachPoint, AdLocation::PRERANDOMBOOSTER, "randomBooster", true,
                [popup = engine::Ref(this), allowed = BoostersOfVideo()](bool completed) {
                  if (!completed) return;
                  const int drawn = engine::Random::Shared().Int(0, static_cast<int>(allowed.size()));
                  const BoosterType booster = allowed[static_cast<std::size_t>(drawn)];
                  GiveBoosterForVideo(booster);
                  if (popup) popup->hasGrantedAdBooster = true;
                  if (auto* game = engine::FindFirst<VuvavedActualGame>())
                    game->HandleRandomBoosterAwarded(booster);
                });
}

bool BoosterChoicePopup::OffersVideoForABooster() const {
  return !hasGrantedAdBooster && Advertising::IsVideoOffered(AdLocation::PRELEVELBOOSTER);
}

void BoosterChoicePopup::OnUpdate() {
  LevelInfoPopup::OnUpdate();
  if (Boosters())
    Boosters()->ShowFreeBanners(GameConstants::GetInt(GameConstantsKeys::PreLevelRewardedAdToggle) == 1 &&
                                OffersVideoForABooster());
}

void BoosterChoicePopup::WithdrawVideo() {
  RewardedVideoAttachment* video = RewardedVideoAttachment::Find();
  if (!video) return LogIt::Error(this, "OnOutroStart has a null rewardedVideoAttachment");
  if (video->IsAttachedTo(videoButtonAttachPoint.Get())) video->Detach();
}

// --- coming and going ---

void BoosterChoicePopup::OnIntroStart() {
  if (Boosters()) {
    Boosters()->UpdateInventoryCount();
    Boosters()->ConsumeRememberedToggles();
    SetShown(noBoosters, !Boosters()->Object().IsActiveSelf());
  } else {
    LogIt::Error(this, "null boosters");
  }
  // Again, for it may be coming back from under another popup.
  DressCrown(isCrownSuspended_);
  LevelInfoPopup::OnIntroStart();
  OfferVideo();
}

void BoosterChoicePopup::OnIntroEnd() {
  if (Boosters()) Boosters()->UpdateInventoryCount();
  LevelInfoPopup::OnIntroEnd();
}

void BoosterChoicePopup::OnOutroStart() {
  WithdrawVideo();
  if (Boosters()) {
    Boosters()->UpdateInventoryCount();
  } else {
    LogIt::Error(this, "OnOutroStart experienced a null boosters");
  }
  LevelInfoPopup::OnOutroStart();
}

void BoosterChoicePopup::OnOutroEnd() {
  if (Boosters()) Boosters()->UpdateInventoryCount();
  DressCrown(false);
  LevelInfoPopup::OnOutroEnd();
}

void BoosterChoicePopup::OnConfirmClicked() {
  if (Boosters()) Boosters()->ResetEnforcement();
  LevelInfoPopup::OnConfirmClicked();
}

void BoosterChoicePopup::OnCloseClicked() {
  if (Boosters()) Boosters()->ResetEnforcement();
  LevelInfoPopup::OnCloseClicked();
}

}  // namespace game
