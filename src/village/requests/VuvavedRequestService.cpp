/*
 * Runs the life of a request in the player's record, where requests are keyed by the villager's
 * id. The ways of asking differ in which checks they make and how they choose, but they meet in
 * Ask, which reports and stores the request, and in StartCooldown, which sets the time that the
 * next timed attempt is measured from. Choices among villagers and decorations are left to
 * RequestChoice. Later a request is marked as fulfilled, then paid for and erased, which frees the
 * villager to ask again. The record is reached through the save service, so CreateInstance has to
 * hand that over before anything else is called.
 */
#include "village/requests/VuvavedRequestService.h"

#include "content/constants/GameConstants.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/records/QuestEventBus.h"
#include "engine/data/Random.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "village/hud/CollectionPanesController.h"
#include "village/requests/RequestChoice.h"

namespace game {

ENGINE_COMPONENT(VuvavedRequestService);

namespace {

using Keys = GameConstantsKeys;

// Compared with highestLevelCompletedIndex + 2, so requests begin at index 2.
constexpr int kFirstLevelWithRequests = 4;
// Inclusive, and compared with the same sum: index 18 gives 20 and still has the short wait, index
// 19 doesn't.
constexpr int kLastLevelWithoutWaiting = 20;
constexpr int2 kWhereCalledVillagersStand{25, 13};

// A range that can't be read counts as not matching, so the cooldown falls through to its next
// case.
bool IsInRange(const char* key, int berries) {
  const auto range = GameConstants::TryGetIntRange(key);
  return range && range->Contains(berries);
}

// Needed when the number of requests changes. Without the panes there is nothing to refresh.
void RecountBadges() {
  if (auto* panes = CollectionPanesController::Instance()) panes->InitBadges();
}

}  // namespace

void VuvavedRequestService::CreateInstance(VuvavedSaveService* saveService) {
  auto& service = *engine::Instantiate(engine::Load<engine::Template>("VuvavedRequestService"))
                       .Get<VuvavedRequestService>();
  // An object that doesn't become the instance gets no save service and leaves the record alone.
  // For the one that does, the save service must be set first, because dropping requests already
  // reads the record.
  if (!service.BecomeInstance()) return;
  service.m_saveService = saveService;
  service.DropUnrequestable();
}

// Hands out a record that can be changed even from const methods, as it belongs to the save
// service and not to this object. Must not be called before m_saveService is set.
VuvavedPlayerData& VuvavedRequestService::Record() const {
  return m_saveService->playerData;
}

// Null when the villager has no request. The pointer leads into the record, so it shouldn't be
// kept once that entry is erased.
WumpleDecorRequest* VuvavedRequestService::Find(const std::string& wumpleId) const {
  return Record().wumpleDecorRequests.Find(wumpleId);
}

void VuvavedRequestService::Save() const {
  m_saveService->Save(false);
}

// A new version of the game may have taken a decoration off the list.
void VuvavedRequestService::DropUnrequestable() {
  // The ids are gathered first, so that nothing is erased from the requests while the loop is
  // walking them.
  std::vector<std::string> villagers;
  for (const auto& [villager, request] : Record().wumpleDecorRequests) {
    const DecorationData* decoration =
        WumpleDatabase::Instance()->TryGetDecorationData(request.requestedDecorId);
    // A fulfilled request stays, so the player can still be paid for it. One whose decoration
    // isn't in the database stays as well.
    if (!request.isFulfilled && decoration && !decoration->isRequestable) villagers.push_back(villager);
  }
  for (const std::string& villager : villagers) Record().wumpleDecorRequests.Erase(villager);
}

// --- when ---

engine::DateTimeOffset VuvavedRequestService::GetCooldownTime(engine::DateTimeOffset lastRequestTime,
                                                              int wumpleberryAmount) const {
  // Up to this level the wait is one minute, whatever the number of berries.
  if (Record().highestLevelCompletedIndex + 2 <= kLastLevelWithoutWaiting)
    return lastRequestTime + engine::TimeSpan::FromMinutes(1);
  // Range 1 is tested first and wins if the two overlap. An amount outside both, on either side,
  // gets delay 0.
  const char* delay = IsInRange(Keys::WumpleDecorRequestWumpleberryRange1, wumpleberryAmount)
                          ? Keys::WumpleDecorRequestDelay1InMinutes
                      : IsInRange(Keys::WumpleDecorRequestWumpleberryRange2, wumpleberryAmount)
                          ? Keys::WumpleDecorRequestDelay2InMinutes
                          : Keys::WumpleDecorRequestDelay0InMinutes;
  return lastRequestTime + engine::TimeSpan::FromMinutes(GameConstants::GetInt(delay));
}

// Each call rolls anew, so asking repeatedly raises the odds that a request comes through. Nothing
// is allowed before the tutorial request has been shown, or when range 1 can't be read.
bool VuvavedRequestService::IsValidToRequest() const {
  if (!Record().wumpleRequestFTUEShown) return false;
  const auto range = GameConstants::TryGetIntRange(Keys::WumpleDecorRequestWumpleberryRange1);
  if (!range) return false;
  const int berries = Record().GetWumpleBerries();
  // Range 1 alone splits the amounts into three. If it ran from 100 to 200, 50 berries would use
  // chance 0, 150 chance 1 and 250 chance 2.
  const char* chance = range->Contains(berries) ? Keys::WumpleDecorRequestChanceRange1
                       : berries < range->Min() ? Keys::WumpleDecorRequestChanceRange0
                                                : Keys::WumpleDecorRequestChanceRange2;
  return engine::Random::Shared().Float(0, 1) <= GameConstants::GetFloat(chance);
}

// The clock is checked before the dice, so no roll is made while the cooldown is still running.
bool VuvavedRequestService::IsTimeToAsk() const {
  const VuvavedPlayerData& record = Record();
  return GetCooldownTime(record.wumpleLastRequestTime, record.GetWumpleBerries()).ToUtc() <=
             ServerTime::Now() &&
         IsValidToRequest();
}

// --- asking ---

std::optional<DecorationWish> VuvavedRequestService::TryRunWumpleDecorationRequest() {
  if (Record().highestLevelCompletedIndex + 2 < kFirstLevelWithRequests || !IsTimeToAsk())
    return std::nullopt;
  const LocationManager* locations = LocationManager::Instance();
  DecorationWish answer;
  for (const std::string& locationId : SelectLocationsNoCompleted()) {
    // Without a location manager or a key villager the location is passed over, and the others
    // still get their turn.
    const LocationWumpleData* key =
        locations && !locationId.empty() ? locations->GetLocationKeyWumple(locationId) : nullptr;
    const auto decorationId = key ? RequestChoice::MissingMandatoryDecoration(locationId) : std::nullopt;
    if (!decorationId) continue;
    const DecorationWish wish{locationId, key->id, *decorationId};
    Ask(wish);
    // The first wish is kept until the one for the current location replaces it. With A, B and C
    // asking and B the current one, the answer goes from A to B, and C leaves it alone.
    if (answer.locationId.empty() || locationId == Record().CurrentCollectionLocationId) answer = wish;
  }
  // Once for the whole round, after the loop. If no location had a wish, the time stays as it was,
  // and the next call may try again at once.
  if (!answer.locationId.empty()) StartCooldown();
  return answer;
}

std::optional<DecorationWish> VuvavedRequestService::TryRunWumpleDecorationRequestDeprecated() {
  // Looks at the index itself, without the offset of 2 used elsewhere, so index 10 is the first to
  // pass.
  if (Record().highestLevelCompletedIndex <= 9 || !IsTimeToAsk()) return std::nullopt;
  const auto asker = RequestChoice(Record()).TryWumpleRequestSelection();
  return asker ? AskForAnything(asker->locationId, asker->wumpleId) : std::nullopt;
}

std::optional<DecorationWish> VuvavedRequestService::ForceWumpleDecorationRequest(
    const std::string& locationId, bool forceAllVuvaved) {
  // Level, cooldown and dice are not consulted, but the limits on the number of requests still
  // apply inside the selection.
  const auto asker = RequestChoice(Record()).ForceWumpleRequestSelection(forceAllVuvaved);
  if (!asker) {
    LogIt::Error(this, "No wumple is selected in force request... stopping request");
    return std::nullopt;
  }
  // The chosen villager may stand elsewhere or be in the storage, and is brought to the current
  // location before asking.
  if (const std::string& here = Record().CurrentCollectionLocationId; asker->locationId != here) {
    for (NpcPlacematData& placed : Record().placematPositions.Edit()) {
      if (placed.npcId != asker->wumpleId) continue;
      placed.location = here;
      placed.tilePosition = kWhereCalledVillagersStand;
    }
    // Saved here because AskForAnything may find nothing to ask for, and then it returns without
    // saving the move.
    Save();
  }
  return AskForAnything(locationId, asker->wumpleId);
}

// Two locations are in play: locationId decides the mandatory decorations and the theme and is
// stored with the request, while decorations that belong to the player's current location are
// preferred in the pick.
std::optional<DecorationWish> VuvavedRequestService::AskForAnything(const std::string& locationId,
                                                                    const std::string& wumpleId) {
  const RequestChoice choice(Record());
  const auto decorationId = choice.TryGetDecorationRequestFromDecorationList(
      Record().CurrentCollectionLocationId,
      CollectionLocationDatabase::Instance().GetThemeByLocationId(locationId),
      choice.TryToMakeDecorationRequestList(locationId));
  // Nothing has been recorded yet at this point, so a failed choice leaves the cooldown as it was.
  if (!decorationId) return std::nullopt;
  const DecorationWish wish{locationId, wumpleId, *decorationId};
  Ask(wish);
  StartCooldown();
  return wish;
}

bool VuvavedRequestService::ForceFTUEWumpleDecorationRequest(const std::string& locationId,
                                                             const std::string& wumpleId,
                                                             const std::string& decoId) {
  // The caller has made the choice, so neither the clock, the dice nor the limits are consulted.
  // The cooldown still starts, which makes the next timed request wait its turn.
  Ask({locationId, wumpleId, decoId});
  StartCooldown();
  return true;
}

// Mind the order of the strings: a wish holds location, villager, decoration, while
// AddWumpleDecorRequest takes villager, decoration, location. The compiler can't tell them apart.
void VuvavedRequestService::Ask(const DecorationWish& wish) {
  Analytics::WumpleRequest_Event(WumpleRequestStateEnum::REQUESTED, wish.wumpleId, wish.requestDecorId);
  AddWumpleDecorRequest(wish.wumpleId, wish.requestDecorId, wish.locationId);
}

// Has to save by itself, because the save made while adding the request came before the new time
// was set.
void VuvavedRequestService::StartCooldown() {
  Record().wumpleLastRequestTime = ServerTime::Now();
  Save();
}

void VuvavedRequestService::AddWumpleDecorRequest(const std::string& wumpleId,
                                                  const std::string& requestDecorNpcId,
                                                  const std::string& locationId) {
  // This keeps it to one request for each villager. An existing one isn't replaced, even if
  // fulfilled, until it has been removed.
  if (Find(wumpleId)) return;
  Record().wumpleDecorRequests[wumpleId] = {locationId, requestDecorNpcId, false};
  Save();
  RecountBadges();
}

// --- answering ---

void VuvavedRequestService::FulfillWumpleDecorRequest(const std::string& wumpleId, const std::string&) {
  WumpleDecorRequest* request = Find(wumpleId);
  // Calling this again for the same request does nothing, so its completion is reported once. The
  // entry stays in the record, since PayForRequest needs to find it.
  if (!request || request->isFulfilled) return;
  request->isFulfilled = true;
  Analytics::WumpleRequest_Event(WumpleRequestStateEnum::COMPLETED, wumpleId, request->requestedDecorId);
  Save();
}

// The id is taken by value: a caller may pass a string that lives in the entry being erased, and a
// reference to it would dangle.
void VuvavedRequestService::RemoveWumpleDecorRequest(std::string wumpleId) {
  if (!Find(wumpleId)) return;
  Record().wumpleDecorRequests.Erase(wumpleId);
  Save();
  RecountBadges();
}

// Removing the request comes last: it saves, and the coins and the quests' progress with it.
void VuvavedRequestService::PayForRequest(const std::string& wumpleId, const std::string& decorationId,
                                          engine::Vec3 coinsFrom) {
  // Guards against paying twice, since the request is gone after the first payment.
  if (!Find(wumpleId)) return;
  // If the database doesn't know the decoration, no coins are given, but the quest still advances
  // and the request still ends.
  if (const DecorationData* decoration = WumpleDatabase::Instance()->TryGetDecorationData(decorationId))
    WumpleInventory::AddCoins(decoration->coinRewardValue, CoinEffector::WUMPLEREQUESTFILLED, {}, true,
                              coinsFrom);
  Analytics::WumpleRequest_Event(WumpleRequestStateEnum::REWARDED, wumpleId, decorationId);
  QuestEventBus::Publish(QuestType::wumpleRequest, 1);
  RemoveWumpleDecorRequest(wumpleId);
}

// --- look-ups ---

std::optional<std::string> VuvavedRequestService::TryGetWumpleDecorRequest(
    const std::string& wumpleId) const {
  const WumpleDecorRequest* request = Find(wumpleId);
  return request ? std::optional(request->requestedDecorId) : std::nullopt;
}

bool VuvavedRequestService::HasFulfilledWumpleDecorRequest(const std::string& wumpleId) const {
  const WumpleDecorRequest* request = Find(wumpleId);
  return request && request->isFulfilled;
}

bool VuvavedRequestService::IsDecorRequestNotFulfilled(const std::string& requestDecorId) const {
  // False covers two cases: nobody has asked for the decoration, or those who did have had their
  // request fulfilled.
  for (const auto& [villager, request] : Record().wumpleDecorRequests)
    if (request.requestedDecorId == requestDecorId && !request.isFulfilled) return true;
  return false;
}

std::optional<std::string> VuvavedRequestService::TryGetWumpleNpcIdByDecorRequest(
    const std::string& requestDecorId) const {
  // If several villagers ask for the same decoration, the first in the container's order is
  // returned.
  for (const auto& [villager, request] : Record().wumpleDecorRequests)
    if (request.requestedDecorId == requestDecorId) return villager;
  return std::nullopt;
}

int VuvavedRequestService::WumpleRequestCountOnLocation(const std::string& locationId) const {
  return RequestChoice(Record()).RequestCountOn(locationId);
}

std::optional<DecorationWish> VuvavedRequestService::TryGetWumpleFirstRequest() const {
  // Must come first, as there is no first element to read in an empty container.
  if (Record().wumpleDecorRequests.empty()) return std::nullopt;
  const auto& [villager, request] = *Record().wumpleDecorRequests.begin();
  return DecorationWish{request.requestorLocationId, villager, request.requestedDecorId};
}

std::vector<std::string> VuvavedRequestService::SelectLocationsNoCompleted() const {
  // Keeps the order of the player's locations, which decides whose wish
  // TryRunWumpleDecorationRequest returns when the current location has none.
  std::vector<std::string> open;
  for (const PlayerRequestLocationData& location : Record().playerLocations)
    if (!location.isRequested) open.push_back(location.locationId);
  return open;
}

std::string VuvavedRequestService::SelectLocationNoCompleted(const std::string&) const {
  const std::vector<std::string> open = SelectLocationsNoCompleted();
  return open.empty() ? std::string() : open.front();
}

}  // namespace game
