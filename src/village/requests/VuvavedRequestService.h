#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/data/DateTime.h"
#include "foundation/services/Singleton.h"

namespace game {

class VuvavedSaveService;
struct VuvavedPlayerData;
struct WumpleDecorRequest;

// Who asks for which decoration, and where.
struct DecorationWish {
  std::string locationId;
  std::string wumpleId;
  std::string requestDecorId;
};

// Lets villagers ask for decorations, and keeps their requests in the player's record: one for each villager
// at most. A request is open, then fulfilled, and removed once it has paid. Whatever changes one saves.
class VuvavedRequestService : public engine::Component, public Singleton<VuvavedRequestService> {
 public:
  static void CreateInstance(VuvavedSaveService* saveService);

  // When it is time, the key villager of each unfinished location asks for what it lacks. Nothing when it
  // isn't time; else the request of the current location, or the first one, or an empty one when none was
  // made.
  std::optional<DecorationWish> TryRunWumpleDecorationRequest();
  // How requests were made before there were key villagers.
  std::optional<DecorationWish> TryRunWumpleDecorationRequestDeprecated();
  // The first one, which a tutorial has chosen.
  bool ForceFTUEWumpleDecorationRequest(const std::string& locationId, const std::string& wumpleId,
                                        const std::string& decoId);
  // Picks a villager, who may have to move to the current location, and a decoration.
  std::optional<DecorationWish> ForceWumpleDecorationRequest(const std::string& locationId,
                                                             bool forceAllVuvaved);
  void AddWumpleDecorRequest(const std::string& wumpleId, const std::string& requestDecorNpcId,
                             const std::string& locationId);
  // When the next request may be made.
  engine::DateTimeOffset GetCooldownTime(engine::DateTimeOffset lastRequestTime, int wumpleberryAmount) const;
  // Rolls the dice.
  bool IsValidToRequest() const;

  void FulfillWumpleDecorRequest(const std::string& wumpleId, const std::string& uniqueDecorNpcId);
  void RemoveWumpleDecorRequest(std::string wumpleId);
  // The coins for a fulfilled one, which ends with it. They rise from that place.
  void PayForRequest(const std::string& wumpleId, const std::string& decorationId, engine::Vec3 coinsFrom);

  // Fulfilled requests count, unless the name says otherwise.
  bool HasWumpleDecorRequest(const std::string& wumpleId) const { return Find(wumpleId) != nullptr; }
  // The id of the decoration.
  std::optional<std::string> TryGetWumpleDecorRequest(const std::string& wumpleId) const;
  bool HasFulfilledWumpleDecorRequest(const std::string& wumpleId) const;
  bool IsDecorRequestNotFulfilled(const std::string& requestDecorId) const;
  std::optional<std::string> TryGetWumpleNpcIdByDecorRequest(const std::string& requestDecorId) const;
  int WumpleRequestCountOnLocation(const std::string& locationId) const;
  std::optional<DecorationWish> TryGetWumpleFirstRequest() const;
  std::vector<std::string> SelectLocationsNoCompleted() const;
  // The first of those; empty when all are completed.
  std::string SelectLocationNoCompleted(const std::string& currentLocation) const;

 private:
  VuvavedPlayerData& Record() const;
  WumpleDecorRequest* Find(const std::string& wumpleId) const;
  void Save() const;
  void DropUnrequestable();
  bool IsTimeToAsk() const;
  void Ask(const DecorationWish& wish);
  void StartCooldown();
  std::optional<DecorationWish> AskForAnything(const std::string& locationId, const std::string& wumpleId);

  engine::Ref<VuvavedSaveService> m_saveService;
};

}  // namespace game
