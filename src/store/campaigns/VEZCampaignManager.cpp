/*
 * Picks one campaign of each type for the player, remembers on the device how it fared, and shows
 * the picks as buttons and popups. The loaded constants bring the campaign list, after which the
 * stored infos are read. CheckAndCreateCampaignInfos then fills currentOffers_, and has to run
 * before ShowOffers and EnableOffersInGame, which just read those slots. A purchase or a timeout
 * goes through EndOffer, which frees the slot. currentOffers_ lives in memory alone, while
 * campaignInfos goes to the preferences, so an offer keeps its expiry over a restart.
 */
#include "store/campaigns/VEZCampaignManager.h"

#include <algorithm>

#include "content/constants/GameConstants.h"
#include "content/records/SpecialSaleData.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"
#include "engine/objects/World.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/Strings.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "store/campaigns/VEZSaleButton.h"
#include "store/offers/OfferSeller.h"
#include "store/offers/SpecialSalePopup.h"
#include "ui/popups/HudPopups.h"

namespace game {
namespace {

using engine::DateTime;
using Campaign = VEZCampaignManager::Campaign;

constexpr const char* kInfosKey = "CampaignInfos";
// The order in which campaigns reach OffersChanged; it also settles ties in EnableOffersInGame,
// where the earlier type wins. It is not the order of the enum values, which index currentOffers_.
constexpr VEZCampaignType kTypesInOrder[] = {VEZCampaignType::Location, VEZCampaignType::Custom,
                                             VEZCampaignType::Retry};

// Throws for a text of which any part can't be read.
template <class T>
std::vector<T> ParseList(const std::string& text) {
  std::vector<T> list;
  engine::FieldReader reader(engine::FieldReader::Source::Stored);
  engine::FieldType<std::vector<T>>::Read(list, engine::Json::Parse(text), reader);
  // The reader gathers its problems in a list, so without this throw a half-read list would pass
  // for a good one.
  if (!reader.Problems().empty()) throw std::runtime_error(reader.Problems().front());
  return list;
}

bool IsInSegment(const VEZCampaignData& campaign, const VuvavedPlayerData& record) {
  // A blank segment admits every language.
  if (!Trim(campaign.languageSegment).empty() && campaign.languageSegment != Localization::GetLanguage())
    return false;
  float spent = 0;
  for (const IapPurchaseInfo& purchase : record.iapPurchaseHistory) spent += purchase.price;
  // The level the player is at, not the last one completed: index 4 means five levels done and
  // gives 6. The long long constant keeps the sum from overflowing an int.
  const long long level = record.highestLevelCompletedIndex + 2LL;
  // Both ends of a range belong to it: with a minimum of 5 and a maximum of 20, spending exactly 5
  // or 20 fits. A maxMoneySpent of 0 is a real limit, which admits just those who have spent
  // nothing.
  return spent >= campaign.minMoneySpent && spent <= campaign.maxMoneySpent &&
         level >= campaign.currentLevelMin && level <= campaign.currentLevelMax;
}

bool FitsPossessions(const VEZCampaignData& campaign, const VuvavedPlayerData& record) {
  const auto hasWumple = [&](const std::string& id) { return record.OwnsWumple(id); };
  const auto hasCostume = [&](const std::string& id) { return Contains(record.ownedCostumes, id); };
  // any_of is false for an empty list, hence the separate empty() tests; none_of is true for one
  // and needs none. With A and B in wumpleOwned, owning B is enough; with both in wumpleNotOwned,
  // owning B rules the player out.
  return (campaign.wumpleOwned.empty() || std::ranges::any_of(campaign.wumpleOwned, hasWumple)) &&
         std::ranges::none_of(campaign.wumpleNotOwned, hasWumple) &&
         (campaign.costumeOwned.empty() || std::ranges::any_of(campaign.costumeOwned, hasCostume)) &&
         std::ranges::none_of(campaign.costumeNotOwned, hasCostume);
}

// The offers come from the configuration anew in every run, but their clocks go on.
void ReplaceOffers(VuvavedPlayerData& record, const VuvavedPlayerData::Offers& offers) {
  // Clocks are carried over before the lists are cleared, for afterwards the earlier sales can't
  // be looked up in the record.
  for (const auto& earlier : record.GetAllSpecialSales())
    for (const auto& offer : offers)
      if (offer->offerId == earlier->offerId) offer->startedTime = earlier->startedTime;
  record.temporalSpecialSales.clear();
  record.activeSpecialSales.clear();
  for (const auto& offer : offers) record.AddSpecialSale(offer);

  const auto countStarted = [&] {
    return std::ranges::count_if(offers, [](const auto& offer) { return offer->startedTime != -1; });
  };
  // Counted after the old clocks were copied, so a difference means that the next call started a
  // new one. It is called for that effect, its result being dropped, and the record is saved only
  // if a clock did start.
  const auto startedBefore = countStarted();
  record.GetAllCurrentSpecialSales();
  if (countStarted() != startedBefore) VuvavedSaveService::Instance()->Save(false);
}

}  // namespace

ENGINE_COMPONENT(VEZCampaignManager);

void VEZCampaignManager::VEZCampaignInfo::Fields(engine::Fields& f) {
  f("offerName", offerName);
  f("lastTimeSeen", lastTimeSeen);
  f("expirationTime", expirationTime);
  f("isActive", isActive);
  f("wasShown", wasShown);
  f("wasBought", wasBought);
  f("type", type);
}

void VEZCampaignManager::OnCreate() {
  // A second manager stops here and doesn't subscribe, so it loads no campaigns.
  if (!BecomeInstance()) return;
  GameConstants::ConstantsLoadedEvent.Add(this, [this] {
    if (const auto resource = GameConstants::Resources->FindResource("Campaigns"))
      LoadCampaignsFromJson(resource->GetAttribute<std::string>("Campaigns", "Campaigns"));
  });
}

void VEZCampaignManager::LoadCampaignsFromJson(const std::string& json) {
  try {
    // Filled apart from downloadedCampaigns, so an exception halfway leaves the earlier list
    // whole.
    std::vector<Campaign> campaigns;
    for (VEZCampaignData& campaign : ParseList<VEZCampaignData>(json))
      campaigns.push_back(std::make_shared<VEZCampaignData>(std::move(campaign)));
    downloadedCampaigns = std::move(campaigns);
  } catch (const std::exception& error) {
    return engine::Log::Error(std::string("❌ Failed to load campaigns JSON: ") + error.what());
  }
  LoadInfosFromPlayerPrefs();
}

// --- choosing ---

bool VEZCampaignManager::CheckIfValid(const VEZCampaignData& campaign) {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!campaign.isRunning || !record) return false;
  const DateTime now = ServerTime::Now();
  // With durationHours above 0 the dates don't count, and the period starts when
  // CreateCampaignInfo runs.
  if (campaign.durationHours <= 0 && (now < campaign.StartDate() || now > campaign.EndDate())) return false;
  return (!campaign.doSegmentation || IsInSegment(campaign, *record)) && FitsPossessions(campaign, *record);
}

// The record knows of what was bought on the player's other devices, too.
bool VEZCampaignManager::WasBought(const VEZCampaignData& campaign) const {
  const VEZCampaignInfo* info = GetInfoForCampaign(campaign);
  return (info && info->wasBought) || IsOfferBought(campaign.campaignName) ||
         (campaign.clickAction && IsOfferOver(*campaign.clickAction));
}

Campaign VEZCampaignManager::FindBest(VEZCampaignType type) const {
  // The current offer defends its place without passing CheckIfValid again. Since a rival needs a
  // strictly higher priority, an offer of priority 5 stays against another 5 and yields to a 6.
  Campaign best = CurrentOffer(type);
  if (best && WasBought(*best)) best = nullptr;
  for (const Campaign& campaign : downloadedCampaigns)
    if (campaign->campaignType == type && !campaign->campaignName.empty() && CheckIfValid(*campaign) &&
        !WasBought(*campaign) && (!best || campaign->priority > best->priority))
      best = campaign;
  return best;
}

void VEZCampaignManager::CheckAndCreateCampaignInfos() {
  for (VEZCampaignType type : kTypesInOrder) {
    Campaign& current = currentOffers_[static_cast<int>(type)];
    if (current && WasBought(*current)) current = nullptr;
    const Campaign best = FindBest(type);
    if (!best) continue;

    const VEZCampaignInfo* info = GetInfoForCampaign(*best);
    // An inactive entry belongs to a period that is over, so a campaign that is still eligible
    // starts a new one. CreateCampaignInfo changes the vector that info points into, so info must
    // not be used after it.
    if (!info || !info->isActive) {
      CreateCampaignInfo(best);
    } else if (info->expirationTime >= ServerTime::Now()) {
      // Reached after a restart, too, when the slot is empty but the stored period still runs; the
      // expiry stays as it was.
      current = best;
    }
  }
}

void VEZCampaignManager::CreateCampaignInfo(const Campaign& campaign) {
  const std::string& name = campaign->campaignName;
  const DateTime now = ServerTime::Now();
  currentOffers_[static_cast<int>(campaign->campaignType)] = campaign;
  // Keeps names unique, as FindInfo returns the first match. The new entry also starts with
  // wasShown false, so the campaign may open by itself once more in its new period.
  std::erase_if(campaignInfos, [&](const VEZCampaignInfo& info) { return info.offerName == name; });
  // With durationHours at 48, a period begun on Monday noon expires on Wednesday noon; with 0 it
  // expires at the campaign's end date.
  campaignInfos.push_back({
      .offerName = name,
      .lastTimeSeen = now,
      .expirationTime = campaign->durationHours > 0
                            ? now + engine::TimeSpan::FromHours(campaign->durationHours)
                            : campaign->EndDate(),
      .isActive = true,
      .type = campaign->campaignType,
  });
  // A new period of the campaign is a new one of its offer.
  if (campaign->clickAction) {
    // Both steps are needed: were the old sale still in the record, ReplaceOffers would copy its
    // clock back over the -1.
    campaign->clickAction->startedTime = -1;
    VuvavedSaveService::Record()->RemoveSpecialSale(campaign->clickAction->offerId);
  }
  SaveInfos();
}

void VEZCampaignManager::ShowOffers() {
  VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return;
  std::vector<Campaign> withButton;
  VuvavedPlayerData::Offers offers;
  for (VEZCampaignType type : kTypesInOrder) {
    const Campaign& campaign = CurrentOffer(type);
    if (!campaign || !campaign->stayAsAButton) continue;
    withButton.push_back(campaign);
    // Other types get their button through the campaign list alone; a custom one also goes into
    // the record, which runs its clock.
    if (type == VEZCampaignType::Custom && campaign->clickAction) offers.push_back(campaign->clickAction);
  }
  // Must come before the event, since its listeners draw from the sales in the record as well.
  ReplaceOffers(*record, offers);

  OffersChanged(withButton);
}

void VEZCampaignManager::EnableOffersInGame() {
  ShowOffers();
  Campaign jumping;
  for (VEZCampaignType type : kTypesInOrder) {
    const Campaign& campaign = CurrentOffer(type);
    const VEZCampaignInfo* info = campaign ? GetInfoForCampaign(*campaign) : nullptr;
    // wasShown keeps an offer from opening again on the next visit. At most one popup opens, that
    // of the highest priority.
    if (info && campaign->jumpsToFace && !info->wasShown &&
        (!jumping || campaign->priority > jumping->priority))
      jumping = campaign;
  }
  if (jumping) CreateOfferLayoutAndOpen(jumping);
}

void VEZCampaignManager::CreateOfferLayoutAndOpen(const Campaign& campaign) {
  if (!campaign->clickAction) {
    engine::Log::Warning("Unknown clickAction format: ");
  } else if (auto* popup = GetPopup<SpecialSalePopup>("SpecialSalePopup_v2")) {
    // The start is counted back from the expiry, so that popup and campaign end together: an
    // expiry at 18:00 and a duration of 120 minutes give a start at 16:00.
    SpecialSaleData& offer = *campaign->clickAction;
    // The record starts the clocks of custom ones only.
    if (const VEZCampaignInfo* info = GetInfoForCampaign(*campaign); info && offer.startedTime == -1)
      offer.startedTime =
          (info->expirationTime - engine::TimeSpan::FromMinutes(offer.durationInMinutes)).Ticks();
    popup->SetData(campaign->clickAction);
    popup->vezCampaign = campaign;
    OpenPopup(popup);
  }
  MarkCampaignAsShown(campaign->campaignName);
}

const Campaign& VEZCampaignManager::CurrentOffer(VEZCampaignType type) const {
  return currentOffers_[static_cast<int>(type)];
}

// --- what happens to a campaign ---

const VEZCampaignManager::VEZCampaignInfo* VEZCampaignManager::GetInfoForCampaign(
    const VEZCampaignData& campaign) const {
  // The cast merely shares the search with FindInfo, which changes nothing; callers get a const
  // entry.
  return const_cast<VEZCampaignManager*>(this)->FindInfo(campaign.campaignName);
}

VEZCampaignManager::VEZCampaignInfo* VEZCampaignManager::FindInfo(const std::string& campaignName) {
  const auto info = std::ranges::find(campaignInfos, campaignName, &VEZCampaignInfo::offerName);
  return info == campaignInfos.end() ? nullptr : &*info;
}

void VEZCampaignManager::MarkCampaignAsShown(const std::string& campaignName) {
  VEZCampaignInfo* info = FindInfo(campaignName);
  // The early return keeps lastTimeSeen at the first showing.
  if (!info || info->wasShown) return;
  info->wasShown = true;
  info->lastTimeSeen = ServerTime::Now();
  SaveInfos();
}

void VEZCampaignManager::MarkCampaignAsBought(const std::string& campaignName) {
  EndOffer(campaignName, true);
}

void VEZCampaignManager::OfferEndedWithoutBuying(const std::string& campaignName) {
  EndOffer(campaignName, false);
}

// The name is a copy, for the caller's may be that of the campaign that goes.
void VEZCampaignManager::EndOffer(std::string campaignName, bool wasBought) {
  VEZCampaignInfo* info = FindInfo(campaignName);
  // A purchase is final, so a timeout reported after it can't clear wasBought. The reverse works:
  // an offer that ended unbought can still be marked as bought.
  if (!info || info->wasBought) return;
  info->isActive = false;
  info->wasBought = wasBought;
  // This may release the last reference to the campaign, and with it the string that a caller
  // passed in.
  for (Campaign& current : currentOffers_)
    if (current && current->campaignName == campaignName) current = nullptr;
  ResetOffersUI(campaignName);
  SaveInfos();
}

void VEZCampaignManager::ResetOffersUI(const std::string& campaignName) {
  // The campaign's name serves as the offer id here.
  if (VuvavedPlayerData* record = VuvavedSaveService::Record()) record->RemoveSpecialSale(campaignName);
  for (VEZSaleButton* button : engine::FindAll<VEZSaleButton>())
    if (button->campaignData && button->campaignData->campaignName == campaignName)
      button->Object().SetActive(false);
}

// --- on the device ---

void VEZCampaignManager::LoadInfosFromPlayerPrefs() {
  // Cleared first, so a text that can't be read leaves an empty list and not the entries of an
  // earlier load.
  campaignInfos.clear();
  const std::string stored = engine::Preferences::GetText(kInfosKey);
  try {
    if (!stored.empty()) campaignInfos = ParseList<VEZCampaignInfo>(stored);
  } catch (const std::exception& error) {
    engine::Log::Error(std::string(" Failed to deserialize campaignInfos: ") + error.what());
  }
  // Entries that have run out are switched off but kept, since wasBought must go on barring the
  // campaign.
  for (VEZCampaignInfo& info : campaignInfos)
    info.isActive = info.isActive && !info.wasBought && info.expirationTime > ServerTime::Now();
}

void VEZCampaignManager::SaveInfos() const {
  // An empty list is not written, so a pause before the infos are loaded can't wipe the stored
  // ones.
  if (campaignInfos.empty()) return;
  engine::Preferences::SetText(kInfosKey, engine::ToJson(campaignInfos).Write());
  engine::Preferences::SaveSoon();
}

void VEZCampaignManager::OnPause(bool isPaused) {
  // The system may end a paused app without OnQuit being called.
  if (isPaused) SaveInfos();
}

}  // namespace game
