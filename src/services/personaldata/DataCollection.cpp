/*
 * Gathers facts about the device once, takes the player's id and the app's name and version in
 * Init, and then builds a JSON payload for each tracked event. The public functions pick an
 * event's own fields and pass them to Track, which puts the standard fields in front;
 * FinalizeEvent then rejects doubled fields, writes the JSON and seals it. The outcome comes back
 * as a bool, and the functions that keep a preference write it only on true. The static functions
 * all work on the one Instance, so OnCreate must have run before Init, and Init before the first
 * event.
 */
#include "services/personaldata/DataCollection.h"

#include "engine/base/Log.h"
#include "engine/data/DataError.h"
#include "engine/data/DateTime.h"
#include "engine/data/Format.h"
#include "engine/data/Random.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "online/gateway/Envelope.h"
#include "services/consent/CoppaGdprCompliance.h"
#include "services/personaldata/ConsentManager.h"
#include "services/personaldata/NativeUtils.h"
#include "services/personaldata/UploadQueues.h"

namespace game {

// EnumName puts the names of events and fields into the payload, as the value of eventName and as
// JSON keys, so renaming one changes what is sent.
ENGINE_ENUM(DataCollection::STAGE, CRYPTO_VERIFY, DEV, PROD)
ENGINE_ENUM(DataCollection::EventName, sessionStart, attribution, facebookConnected, userInfo, purchase, ftue,
            sweepstakes)
ENGINE_ENUM(DataCollection::EventFields, eventUUID, timestamp, userID, eventName, appName, appVersion,
            deviceModel, deviceOS, deviceOSVersion, country, timezoneOffset, android_adid, android_deviceid,
            ios_idfa, ios_idfv, firstName, lastName, email, quantity, isMinor, installAttribution, productID,
            productPrice, productCurrency, ftueStep, sweepsEventID, optInMarketing)

namespace {

using engine::Log;
using engine::Preferences;
using Field = DataCollection::EventFields;
using Payload = DataCollection::Payload;

constexpr const char* prefsKeyInstall = "CORVANEDATA_ATTRIBUTION";
// Holds 1 for a minor and 0 otherwise. TrackFacebookConnected reads it, so the age must have been
// tracked before that call for a minor to be held back.
constexpr const char* prefsKeyIsMinor = "CORVANEDATA_ISMINOR";
constexpr const char* prefsKeyFbConnected = "CORVANEDATA_FBCONNECTED";
// Only the beginning of a key: the step number follows, so step 3 is remembered under
// CORVANEDATA_FTUE3.
constexpr const char* prefsKeyFTUE = "CORVANEDATA_FTUE";

// The first of these that occurs anywhere in the system's description wins, so their order decides
// when several would fit.
constexpr const char* knownOS[] = {"ANDROID", "IOS", "IPHONE", "MAC",  "OSX",
                                   "WINDOWS", "PC",  "FIREOS", "LINUX"};

std::string Prefixed(std::string_view text) {
  return "[QOLMA PII]\n" + std::string(text);
}

// Payload values are texts, so a flag travels as a capitalised word and not as a JSON boolean.
std::string TextOf(bool flag) {
  return flag ? "True" : "False";
}

// The first fields, and of the others those that are not empty.
Payload WithGiven(Payload fields, const Payload& others) {
  // The value is read without asking whether there is one, so the others must all have a value. A
  // field that may have none, such as the country, belongs in the first list.
  for (const auto& field : others)
    if (!field.second->empty()) fields.push_back(field);
  return fields;
}

// Empty when the text lacks the mark.
std::string After(std::string_view text, std::string_view mark) {
  std::size_t at = text.find(mark);
  return at == text.npos ? "" : std::string(text.substr(at + mark.size()));
}

// "10" of "ANDROID OS 10 / API-29".
std::string AndroidVersionIn(std::string_view description) {
  std::size_t slash = description.find('/');
  // A slash at the very start is ruled out because slash - 1 would wrap round to a huge length.
  // The 1 takes away the space before the slash, which leaves "ANDROID OS 10".
  if (slash == description.npos || slash == 0) return {};
  description = description.substr(0, slash - 1);
  // "ANDROID OS 10" is cut after "S "; "ANDROID 9" has no such mark and is cut after the "D " of
  // its name, which gives "9".
  return After(description, description.find("S ") != description.npos ? "S " : "D ");
}

}  // namespace

ENGINE_COMPONENT(DataCollection);

void DataCollection::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("loggingEnabled", loggingEnabled);
}

// --- the start ---

void DataCollection::OnCreate() {
  if (!BecomeInstance()) return;
  // Read once, so the events of a session all carry the offset that held when the collector was
  // made.
  timezoneOffset = engine::DateTimeOffset(engine::DateTime::Now()).Offset().Hours();
  GetDeviceOSInfo();
  // The answers may come after this component is gone, so the callbacks hold a Ref and test it
  // before they write. Until the advertising id arrives it is empty, and events simply go without
  // it.
  engine::Ref<DataCollection> self = this;
  NativeUtils::GetLocaleCountry([self](auto answer) {
    if (self) self->country = answer;
  });
  NativeUtils::GetAdvertisingID([self](auto answer) {
    if (self) self->android_adid = answer.value_or("");
  });
  NativeUtils::GetDeviceID([self](auto answer) {
    if (self) self->android_deviceid = answer.value_or("");
  });
  eventStore = Object().Get<EventStore>();
  if (!eventStore) Log::Error(Prefixed("Missing EventStore component on gameobject."));
}

// Reduces the system's description to one name of knownOS and, for the two mobile systems, a
// version. "iPhone OS 17.2" becomes "IOS" and "17.2". A system that matches no name keeps its own
// spelling and has no version.
void DataCollection::GetDeviceOSInfo() {
  deviceOS = engine::Device::Instance().system;
  const std::string description = engine::ToUpper(deviceOS);
  for (const char* name : knownOS) {
    if (description.find(name) == description.npos) continue;
    deviceOS = name;
    break;
  }
  // Must come before the test for "IOS" below, or an iPhone would be left without a version.
  if (deviceOS == "IPHONE") deviceOS = "IOS";
  if (deviceOS == "IOS") deviceOSVersion = After(description, "S ");
  if (deviceOS == "ANDROID") deviceOSVersion = AndroidVersionIn(description);
}

void DataCollection::Init(std::string playerId, std::string appName, std::string appVersion, STAGE stage) {
  DataCollection* self = Instance();
  if (!self) return Log::Error(Prefixed("There is no collector to initialize."));
  // This only logs: the values are stored even so, and Track then drops each event for as long as
  // one of the three is empty.
  if (playerId.empty() || appName.empty() || appVersion.empty())
    Log::Error(Prefixed("Required parameter(s) for Init() are null or empty. Please assign values."));
  self->playerId = playerId;
  self->appName = appName;
  self->appVersion = appVersion;
  self->stage = stage;
  // Looked up here and not in OnCreate; FinalizeEvent needs it for sweepstakes entries.
  self->sweepsEntrySender = self->Object().Get<SweepsEntrySender>();
  if (self->loggingEnabled) {
    Log::Info(Prefixed("Initializing with the following parameters:\nplayerID:\t\t" + playerId +
                       "\nappName:\t\t" + appName + "\nappVersion:\t" + appVersion + "\nstage:\t\t" +
                       engine::EnumName(stage) + "\nandroid_adid:\t" + self->android_adid +
                       "\nandroid_deviceid:\t" + self->android_deviceid + "\ncountry:\t" + GetCountry()));
  }
  self->isReady_ = true;
}

std::string DataCollection::GetCountry() {
  return Instance() ? Instance()->country.value_or("") : "";
}

// --- the events ---

void DataCollection::TrackSessionStart() {
  Track(EventName::sessionStart, {});
}

void DataCollection::TrackAppInstall(const std::string& attribution) {
  // The stored text is compared as well, so a different attribution is tracked again and then
  // replaces the old one.
  if (Preferences::Has(prefsKeyInstall) && Preferences::GetText(prefsKeyInstall) == attribution)
    return Warn("Attempted to collect install information when already previously collected.");
  if (Track(EventName::attribution, {{Field::installAttribution, attribution}}))
    Preferences::SetText(prefsKeyInstall, attribution);
}

void DataCollection::TrackUserAge(int age) {
  // The country has a say in who counts as a minor, and is passed as an empty text while it is
  // unknown.
  TrackUserAge(CoppaGdprCompliance::IsMinor(age, GetCountry()));
}

void DataCollection::TrackUserAge(bool isMinor) {
  // A repeat is warned about but still tracked, and the new answer overwrites the stored one,
  // since the age may have been corrected.
  if (Preferences::Has(prefsKeyIsMinor)) {
    Warn(
        "Age information already tracked, please do not call this function multiple times unless age is "
        "known to "
        "have changed.");
  }
  if (Track(EventName::userInfo, {{Field::isMinor, TextOf(isMinor)}}))
    Preferences::SetInt(prefsKeyIsMinor, isMinor);
}

void DataCollection::TrackFacebookConnected(const std::string& email, const std::string& firstName,
                                            const std::string& lastName) {
  if (Preferences::GetInt(prefsKeyIsMinor) == 1) return Warn("Preventing PII data collection from minor.");
  if (Preferences::Has(prefsKeyFbConnected)) {
    Warn(
        "FB Connected information has already been tracked. Please do not call this function again unless "
        "additional parameters are being supplied.");
  }
  const Payload person = {{Field::email, email}, {Field::firstName, firstName}, {Field::lastName, lastName}};
  // Empty parts of the person are left out. If the event is dropped, the player isn't registered
  // for consent either, and no preference is written.
  if (!Track(EventName::facebookConnected, WithGiven({}, person))) return;
  Preferences::SetInt(prefsKeyFbConnected, 1);
  ConsentManager::CreateDataSubject(email, firstName, lastName);
}

void DataCollection::TrackSweepstakesEntry(const std::string& email, const std::string& sweepstakesId,
                                           int quantity, const std::string& firstName,
                                           const std::string& lastName) {
  // These three are sent even when they are empty; the names are added only when given.
  const Payload entry = {{Field::sweepsEventID, sweepstakesId},
                         {Field::email, email},
                         {Field::quantity, std::to_string(quantity)}};
  Track(EventName::sweepstakes,
        WithGiven(entry, {{Field::firstName, firstName}, {Field::lastName, lastName}}));
}

void DataCollection::TrackInAppPurchase(const std::string& productID, float productPriceLocal,
                                        const std::string& currencyCode) {
  // Only the length is tested, and the purchase is tracked with the code as it was given. The
  // warning doesn't depend on loggingEnabled, unlike those that go through Warn.
  if (currencyCode.size() != 3)
    Log::Warning(Prefixed("Supplied currencyCode '" + currencyCode + "' must be a 3-letter code."));
  Track(EventName::purchase, {{Field::productID, productID},
                              {Field::productPrice, engine::Format("{0}", productPriceLocal)},
                              {Field::productCurrency, currencyCode}});
}

void DataCollection::TrackFtueProgress(int stepNumber) {
  const std::string step = std::to_string(stepNumber);
  if (Preferences::Has(prefsKeyFTUE + step)) return;
  if (Track(EventName::ftue, {{Field::ftueStep, step}})) Preferences::SetInt(prefsKeyFTUE + step, 1);
}

void DataCollection::TrackMarketingOptIn(bool optInStatus, const std::string& email,
                                         const std::string& firstName, const std::string& lastName) {
  const Payload person = {{Field::email, email}, {Field::firstName, firstName}, {Field::lastName, lastName}};
  // The opt-in itself is always in the event, so a refusal is sent as "False" and not left out.
  Track(EventName::userInfo, WithGiven({{Field::optInMarketing, TextOf(optInStatus)}}, person));
}

void DataCollection::TrackCustomPayload(const Payload& fields) {
  // The fields pass unfiltered. One that the standard payload already has, such as userID, makes
  // FinalizeEvent drop the whole event.
  Track(EventName::userInfo, fields);
}

// --- what all events go through ---

void DataCollection::Warn(std::string_view text) {
  if (Instance() && Instance()->loggingEnabled) Log::Warning(Prefixed(text));
}

// The one way in for all events. True means that the payload was sealed and, for a sweepstakes
// entry, also handed to the sender; it doesn't mean that a server has it.
bool DataCollection::Track(EventName name, const Payload& ownFields) {
  const DataCollection* self = Instance();
  if (!self || self->playerId.empty() || self->appName.empty() || self->appVersion.empty()) {
    Log::Error(
        Prefixed("Required parameter(s) null or empty. Please assign values with Init() before calling other "
                 "functions."));
    return false;
  }
  Payload payload;
  self->AddStandardPayload(payload, name);
  payload.insert(payload.end(), ownFields.begin(), ownFields.end());
  return self->FinalizeEvent(payload, name == EventName::sweepstakes);
}

void DataCollection::AddStandardPayload(Payload& payload, EventName name) const {
  // The first list is sent whatever it holds, and the second only where the device gave an answer.
  // The country stands in the first because it may have no value at all, which WithGiven doesn't
  // allow in the second. Each call makes a new eventUUID, so two events with equal content can
  // still be told apart.
  const Payload standard =
      WithGiven({{Field::eventUUID, engine::NewGuidDigits()},
                 {Field::timestamp, std::to_string(engine::DateTime::UtcNow().UnixSeconds())},
                 {Field::userID, playerId},
                 {Field::appName, appName},
                 {Field::appVersion, appVersion},
                 {Field::eventName, engine::EnumName(name)},
                 {Field::country, country},
                 {Field::timezoneOffset, std::to_string(timezoneOffset)},
                 {Field::deviceModel, engine::Device::Instance().model}},
                {{Field::deviceOS, deviceOS},
                 {Field::deviceOSVersion, deviceOSVersion},
                 {Field::android_adid, android_adid},
                 {Field::android_deviceid, android_deviceid}});
  payload.insert(payload.end(), standard.begin(), standard.end());
}

bool DataCollection::FinalizeEvent(const Payload& payload, bool isSweepsEntry) const {
  engine::Json fields;
  for (const auto& [field, value] : payload) {
    const std::string name = engine::EnumName(field);
    // Setting the name a second time would leave it unclear which value counts, so the event is
    // given up before anything is sealed.
    if (fields.Has(name)) {
      Log::Error(Prefixed("The event has the field " + name + " twice."));
      return false;
    }
    // A field without a value keeps its name in the JSON, with an empty Json beside it; an unknown
    // country is written this way.
    fields.Set(name, value ? engine::Json(*value) : engine::Json());
  }
  const std::string json = fields.WriteAscii();
  if (loggingEnabled) Log::Info(Prefixed("Payload JSON: " + json));
  try {
    // A DataError in this block, the missing sender among them, is logged and becomes false, so
    // the caller leaves its preference unwritten and a later call can try again.
    const std::string envelope = online::envelope::Seal(appName, appVersion, json);
    if (isSweepsEntry && !sweepsEntrySender) throw engine::DataError("There is no SweepsEntrySender");
    if (isSweepsEntry) sweepsEntrySender->Add(envelope);
    return true;
  } catch (const engine::DataError& error) {
    Log::Error(Prefixed(error.what()));
    return false;
  }
}

}  // namespace game
