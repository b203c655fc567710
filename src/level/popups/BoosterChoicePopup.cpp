/*
 * Runs the parts shared by the popups around a level: the streak crown, the sale panel and the
 * videos that give boosters. On the intro it refreshes the booster bar and may attach a video
 * button, each update keeps the crown and the free banners in step with events and ads, and the
 * outro takes the button away. A toggle value of 0 allows the random booster video and 1 the
 * banners on the bar, so the two are not offered together. hasGrantedAdBooster ends both once the
 * random video has paid out.
 */
#include "level/popups/BoosterChoicePopup.h"

#include <algorithm>

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "content/records/SpecialSaleData.h"
#include "content/tables/BoosterDatabase.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/data/Random.h"
#include "engine/objects/World.h"
#include "events/streak/StreakEventsManager.h"
#include "foundation/logging/LogIt.h"
#include "level/play/VuvavedActualGame.h"
#include "level/popups/LevelInfoBoosterHud.h"
#include "level/popups/RewardedVideoAttachment.h"
#include "level/popups/VideoRewards.h"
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
  f("videoButtonAttachPoint", videoButtonAttachPoint);
}

// --- the crown ---

void BoosterChoicePopup::ShowCrown(int streakLevel) {
  // Hiding happens before the early return, so a crown left from an earlier streak disappears when
  // the level drops to 0.
  SetShown(m_streakCrownImage, streakLevel >= 1);
  if (streakLevel < 1) return;
  // Tutorial levels give no streak boosters.
  const bool isSuspended = m_boosterDatabase->IsSuperOrBoosterFtueAtLevelNumber(LevelIndex());
  m_streakCrownImage->SetSprite(m_iconDatabase->GetIconForStreak(streakLevel));
  // Null takes off the gray that an earlier tutorial level may have left on the image.
  m_streakCrownImage->SetMaterial(isSuspended ? m_grayMat : nullptr);
  // Otherwise a tap on it is for Play, which it adorns.
  m_streakCrownButton->SetEnabled(isSuspended);
  // ShowCrown can run more than once on the same popup, and the handler must not pile up, or one
  // tap would open the tooltip several times.
  m_streakCrownButton->Clicked.AddIfNew(this, &BoosterChoicePopup::OpenCrownToolTip);
}

void BoosterChoicePopup::OpenCrownToolTip() {
  OpenToolTip("ToolTip_Streak_DIsabled_Tutorial", m_streakCrownButton->Object());
}

void BoosterChoicePopup::OpenToolTip(const std::string& textId, const engine::GameObject& at) {
  ToolTipService* service = ToolTipService::Instance();
  auto* tip = service ? service->GetToolTip<ToolTipText>("MaxWumpleText") : nullptr;
  // A missing service, tooltip or text field is logged and ends the call, so the popup itself
  // keeps working.
  if (!tip || !tip->toolTipText) return LogIt::Error(this, "null textTip or toolTipText");
  // The text is set before opening, since the tooltip is shared and may still hold another
  // message.
  tip->toolTipText->SetId(textId);
  const engine::Vec3 place = at.transform.Position();
  service->OpenAt(tip, {place.x, place.y});
}

// --- the offer ---

std::vector<std::shared_ptr<SpecialSaleData>> BoosterChoicePopup::LevelOffers() {
  // Without a player record there are no offers, which callers see as an empty list.
  VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return {};
  auto offers = record->GetAllCurrentSpecialSales();
  // Works on a local list, so offers meant for other places stay in the player's record.
  std::erase_if(offers, [](const auto& offer) { return !offer->isLevelPlacement; });
  return offers;
}

void BoosterChoicePopup::ShowOffer(const std::shared_ptr<SpecialSaleData>& offer) {
  SetShown(m_specialSaleInfo, offer != nullptr);
  // A popup may have no sale panel, and then an offer is simply not shown.
  if (m_specialSaleInfo && offer) m_specialSaleInfo->SetData(offer);
}

// --- the video ---

std::vector<BoosterType> BoosterChoicePopup::BoostersOfVideo() const {
  // Keeps the boosters whose required level has been reached, or all of them where locked ones are
  // allowed. At level index 12 a requirement of 12 passes and 13 doesn't.
  std::vector<BoosterType> allowed;
  for (BoosterType booster : LevelInfoBoosterHud::kBoosters)
    if (VideoGivesLockedBoosters() || m_boosterDatabase->GetRequiredLevelToComplete(booster) <= LevelIndex())
      allowed.push_back(booster);
  return allowed;
}

void BoosterChoicePopup::OfferVideo() {
  const std::vector<BoosterType> allowed = BoostersOfVideo();
  // That level gives the booster itself.
  const bool isOneTaught = std::ranges::any_of(LevelInfoBoosterHud::kBoosters, [this](BoosterType booster) {
    // Equality means the booster arrives with this very level. One match cancels the whole video
    // offer and not just that booster, even where locked ones are allowed.
    return m_boosterDatabase->GetRequiredLevelToComplete(booster) == LevelIndex();
  });
  RewardedVideoAttachment* video = RewardedVideoAttachment::Find();
  // Any one of these conditions is enough to leave the button off. An empty list has to stop here,
  // because the draw below needs at least one booster, and a level offer takes precedence over the
  // video.
  if (!video || !AllowsVideo() || hasGrantedAdBooster || allowed.empty() || isOneTaught ||
      !Advertising::IsPlacementReady(AdLocation::PRERANDOMBOOSTER) || !LevelOffers().empty() ||
      GameConstants::GetInt(GameConstantsKeys::PreLevelRewardedAdToggle) != 0)
    return;
  // The popup may be gone when the video ends, so the callback holds a weak reference to it and
  // its own copy of the list.
  video->Attach(*videoButtonAttachPoint, AdLocation::PRERANDOMBOOSTER, "randomBooster", true,
                [popup = engine::Ref(this), allowed](bool completed) {
                  if (!completed) return;
                  // The same list that was checked at the time of the offer is drawn from, so a
                  // change in the player's level during the video has no effect.
                  const int drawn = engine::Random::Shared().Int(0, static_cast<int>(allowed.size()));
                  const BoosterType booster = allowed[static_cast<std::size_t>(drawn)];
                  // Given before the popup is looked at, so the player gets the booster even if
                  // the popup no longer exists.
                  GiveBoosterForVideo(booster);
                  if (popup) popup->hasGrantedAdBooster = true;
                  // A game that is present in the scene is told as well; when there is none, the
                  // booster is still given.
                  if (auto* game = engine::FindFirst<VuvavedActualGame>())
                    game->HandleRandomBoosterAwarded(booster);
                });
}

bool BoosterChoicePopup::OffersVideoForABooster() const {
  return !hasGrantedAdBooster && Advertising::IsVideoOffered(AdLocation::PRELEVELBOOSTER);
}

// --- coming and going ---

void BoosterChoicePopup::OnUpdate() {
  LevelInfoPopup::OnUpdate();
  // Covers an event that runs out while the popup is open. This only hides the crown; showing it
  // is up to ShowCrown.
  if (!StreakEventsManager::GetActiveEvent()) SetShown(m_streakCrownImage, false);
  // Asked again on each update, because the ad's availability can change while the popup is open.
  Boosters()->ShowFreeBanners(GameConstants::GetInt(GameConstantsKeys::PreLevelRewardedAdToggle) == 1 &&
                              OffersVideoForABooster());
}

void BoosterChoicePopup::OnIntroStart() {
  Boosters()->Refresh();
  LevelInfoPopup::OnIntroStart();
  // The offer is checked anew on each intro, so a popup that has already granted its booster opens
  // without the button.
  OfferVideo();
}

void BoosterChoicePopup::OnOutroStart() {
  RewardedVideoAttachment* video = RewardedVideoAttachment::Find();
  // The video button is shared between popups, so it is detached only if it still hangs on this
  // one. Otherwise closing this popup would take it from another.
  if (video && video->IsAttachedTo(videoButtonAttachPoint.Get())) video->Detach();
  LevelInfoPopup::OnOutroStart();
}

}  // namespace game
