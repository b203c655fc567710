/*
 * Shows a campaign's remaining time and ends the offer when it runs out. Init ties the button to a
 * campaign, OnUpdate counts down, and a tap has the manager open the popup. The expiry is looked
 * up in the manager for each frame, so the button keeps no clock of its own.
 */
#include "store/campaigns/VEZSaleButton.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/resources/Asset.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "store/campaigns/VEZCampaignManager.h"
#include "store/offers/OfferSeller.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(VEZSaleButton);

void VEZSaleButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("timer", timer);
  f("name", name);
  f("img", img);
}

void VEZSaleButton::Init(std::shared_ptr<VEZCampaignData> campaign) {
  campaignData = std::move(campaign);
  // Hidden children are searched as well, and AddIfNew keeps a repeated Init from handling one tap
  // twice.
  if (auto* button = Object().GetInChildren<engine::Button>(engine::Inactive::Include))
    button->Clicked.AddIfNew(this, &VEZSaleButton::OnClick);
  // It may stand beside a custom one.
  if (img && campaignData->campaignType == VEZCampaignType::Location)
    img->SetSprite(engine::Load<engine::Sprite>("Store/Offers/Art/PlaceTag"));
  SetLabel(name, Localization::GetText("storeBanner_SALE"));
  SetLabel(timer, ToClockString(TimeLeft()));
}

engine::TimeSpan VEZSaleButton::TimeLeft() const {
  // Without a campaign no time is left, so the next update hides the button.
  if (!campaignData) return {};
  const VEZCampaignManager* manager = VEZCampaignManager::Instance();
  const auto* info = manager ? manager->GetInfoForCampaign(*campaignData) : nullptr;
  // A campaign by duration has its end in the manager's entry; one by dates carries it itself.
  const bool isByDuration = info && campaignData->durationHours > 0;
  return (isByDuration ? info->expirationTime : campaignData->EndDate()) - ServerTime::Now();
}

void VEZSaleButton::OnUpdate() {
  const engine::TimeSpan left = TimeLeft();
  const bool isOver = campaignData && campaignData->clickAction && IsOfferOver(*campaignData->clickAction);
  if (left > engine::TimeSpan() && !isOver) return SetLabel(timer, ToClockString(left));
  // The manager may already hide this button while ending the offer. The SetActive below covers
  // the cases in which it has no entry for the campaign or there is no manager.
  if (VEZCampaignManager* manager = VEZCampaignManager::Instance(); manager && campaignData)
    manager->OfferEndedWithoutBuying(campaignData->campaignName);
  Object().SetActive(false);
}

void VEZSaleButton::OnClick() {
  VEZCampaignManager::Instance()->CreateOfferLayoutAndOpen(campaignData);
}

}  // namespace game
