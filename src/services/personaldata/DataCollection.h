#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

class EventStore;
class SweepsEntrySender;

// Collects the few events that hold personal data, each enciphered in the publisher's envelope. Only
// sweepstakes entries go on to a sender. Its object also carries an EventStore and a SweepsEntrySender. An
// event before Init is an error in the log, and dropped.
class DataCollection : public engine::Component, public Singleton<DataCollection> {
 public:
  enum class STAGE { CRYPTO_VERIFY, DEV, PROD };
  enum class EventName {
    sessionStart,
    attribution,
    facebookConnected,
    userInfo,
    purchase,
    ftue,
    sweepstakes
  };
  enum class EventFields {
    eventUUID,
    timestamp,
    userID,
    eventName,
    appName,
    appVersion,
    deviceModel,
    deviceOS,
    deviceOSVersion,
    country,
    timezoneOffset,
    android_adid,
    android_deviceid,
    ios_idfa,
    ios_idfv,
    firstName,
    lastName,
    email,
    quantity,
    isMinor,
    installAttribution,
    productID,
    productPrice,
    productCurrency,
    ftueStep,
    sweepsEventID,
    optInMarketing,
  };
  // In the order in which they are written.
  using Payload = std::vector<std::pair<EventFields, std::optional<std::string>>>;

  // There is a collector; it has been told who plays.
  static bool IsInitialized() { return Instance() != nullptr; }
  static bool IsReady() { return Instance() && Instance()->isReady_; }

  static void Init(std::string playerId, std::string appName, std::string appVersion, STAGE stage);
  // "DE"; empty while it is not known.
  static std::string GetCountry();

  static void TrackSessionStart();
  // Once for each attribution.
  static void TrackAppInstall(const std::string& attribution);
  static void TrackUserAge(int age);
  static void TrackUserAge(bool isMinor);
  // Never for a minor. Also registers the player with the consent-management service.
  static void TrackFacebookConnected(const std::string& email, const std::string& firstName,
                                     const std::string& lastName);
  static void TrackSweepstakesEntry(const std::string& email, const std::string& sweepstakesId, int quantity,
                                    const std::string& firstName = {}, const std::string& lastName = {});
  static void TrackInAppPurchase(const std::string& productID, float productPriceLocal,
                                 const std::string& currencyCode);
  // Once for each step.
  static void TrackFtueProgress(int stepNumber);
  static void TrackMarketingOptIn(bool optInStatus, const std::string& email, const std::string& firstName,
                                  const std::string& lastName);
  // Of fields that not every event has.
  static void TrackCustomPayload(const Payload& fields);

  void Fields(engine::Fields& f) override;

  // Puts personal data into the log: for a developer's device only.
  bool loggingEnabled = false;

 protected:
  void OnCreate() override;

 private:
  // False when the event was dropped.
  static bool Track(EventName name, const Payload& ownFields);
  static void Warn(std::string_view text);

  void GetDeviceOSInfo();
  void AddStandardPayload(Payload& payload, EventName name) const;
  bool FinalizeEvent(const Payload& payload, bool isSweepsEntry) const;

  bool isReady_ = false;
  engine::Ref<EventStore> eventStore;
  engine::Ref<SweepsEntrySender> sweepsEntrySender;
  STAGE stage = STAGE::DEV;
  std::string playerId;
  std::string appName;
  std::string appVersion;
  std::optional<std::string> country;
  std::string deviceOS;
  std::string deviceOSVersion;
  std::string android_adid;
  std::string android_deviceid;
  int timezoneOffset = 0;  // Whole hours.
};

}  // namespace game
