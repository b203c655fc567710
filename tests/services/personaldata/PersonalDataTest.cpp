/*
 * Follows personal data from the game's tracking calls to the test servers: sweepstakes entries to
 * the gateway, adults' registrations to the consent service, and other events to the log. Begin
 * starts a scene and initialises the collector, whose senders the tests then reach through Part.
 * Faults are set up before the call that sends, and the results are read from the servers, the
 * preferences or the log. Several tests show that unsent data stays in the preferences and is
 * tried again.
 */
#include <gmock/gmock.h>

#include "engine/device/Settings.h"
#include "engine/files/Preferences.h"
#include "online/Hosts.h"
#include "online/gateway/Envelope.h"
#include "online/gateway/Gateway.h"
#include "online/server/Server.h"
#include "services/consent/CoppaCompliance.h"
#include "services/personaldata/ConsentManager.h"
#include "services/personaldata/DataCollection.h"
#include "services/personaldata/UploadQueues.h"
#include "support/GameTest.h"

namespace game {
namespace {

using engine::Json;
using online::Fault;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

class PersonalDataTest : public GameTest {
 protected:
  // The id, app name and version given here reappear in each entry that is sent, so expected texts
  // depend on them.
  void Begin() {
    Start("EmptyScene");
    Play().Frames(3);
    DataCollection::Init("p1", "vuvaved", "3.1", DataCollection::STAGE::PROD);
  }

  // Finds a component on the collector's own object. The result is dereferenced unchecked, so the
  // component must exist there.
  template <class T>
  static T& Part() {
    return *DataCollection::Instance()->Object().Get<T>();
  }

  std::vector<Json> Entries() { return Servers().Find<online::Gateway>("prod")->SweepstakesEntries(); }

  // Asks the consent service directly, past the game. The default key is the valid one; pass
  // another to see a refusal.
  engine::HttpAnswer Profile(const std::string& id,
                             const std::string& key = engine::Settings::Get("CONSENT_API_KEY")) {
    return Servers().Answer({.method = "GET",
                             .path = "/api/consentmanager/v1/datasubjects/profiles",
                             .headers = {{"identifier", id}, {"APIKey", key}}});
  }

  int CountInLog(const std::string& text) {
    const std::string log = Log();
    int count = 0;
    // The search resumes one character after each hit, so overlapping hits count too: "aa" is
    // found twice in "aaa".
    for (std::size_t at = 0; (at = log.find(text, at)) != log.npos; ++at) ++count;
    return count;
  }
};

TEST_F(PersonalDataTest, ASweepstakesEntrySurvivesARefusalAndAKillAndArrivesOnce) {
  Device().traits.locale = "de-DE";
  Device().traits.system = "Android OS 10 / API-29";
  Device().traits.model = "Pebble";
  // Newfoundland's offset has a half hour in it (UTC-3:30 in winter), while the entry carries
  // whole hours, "-3".
  Device().SetZone("America/St_Johns");
  for (Fault fault : {Fault::Refuse, Fault::Cut}) {
    Begin();
    // The fault must be in place before Init, which may send a stored entry at once. It hits one
    // request only, so a second try within the three frames would empty the list and fail the
    // count below.
    Spoil(fault, {.service = "prod", .times = 1});
    Part<SweepsEntrySender>().Init(false);
    // Tracked in the first round only. In the second round the entry can only come from the
    // preferences, where it outlived the kill.
    if (fault == Fault::Refuse) DataCollection::TrackSweepstakesEntry("z@example.org", "spring", 2, "Zoé");
    Play().Frames(3);
    EXPECT_EQ(Part<SweepsEntrySender>().Entries().size(), 1u);
    // The stored entry must not show the email address in readable form.
    EXPECT_THAT(engine::Preferences::GetText("QOLMA_SWEEPS"), Not(HasSubstr("example.org")));
    Kill();
  }
  Begin();
  Part<SweepsEntrySender>().Init(false);
  Play().Frames(3);
  EXPECT_THAT(Part<SweepsEntrySender>().Entries(), IsEmpty());
  ASSERT_EQ(Entries().size(), 1u);
  EXPECT_THAT(
      Entries()[0].WriteAscii(),
      testing::EndsWith(
          R"("userID":"p1","appName":"vuvaved","appVersion":"3.1","eventName":"sweepstakes","country":"DE",)"
          R"("timezoneOffset":"-3","deviceModel":"Pebble","deviceOS":"ANDROID","deviceOSVersion":"10",)"
          R"("android_adid":"ads-phone","android_deviceid":"device-phone","sweepsEventID":"spring",)"
          R"("email":"z@example.org","quantity":"2","firstName":"Zo\u00e9"})"));
}

TEST_F(PersonalDataTest, TheCollectorStartsWhenTheAgeIsKnown) {
  Start("EmptyScene");
  Play().Wait(1);
  EXPECT_FALSE(DataCollection::IsReady());
  // An age of 12 both lets the collector start and marks the player as a minor.
  CoppaCompliance::SetAge(12);
  Play().WaitUntil("the collector is ready", DataCollection::IsReady);
  EXPECT_EQ(engine::Preferences::GetInt("CORVANEDATA_ISMINOR"), 1);
}

TEST_F(PersonalDataTest, TheGatewayRefusesWhatIsNoEntry) {
  Begin();
  // The first four lack a usable envelope. The last two are sealed properly, but hold text that is
  // no JSON and an event that is no sweepstakes entry.
  for (const std::string& body : std::vector<std::string>{
           "", "[]", R"({"sdk":"4.6","app":"a","version":"1","data":"AAAA:AAAA"})",
           R"({"sdk":"4.6","app":"a","version":"1","data":"!"})", online::envelope::Seal("a", "1", "no JSON"),
           online::envelope::Seal("a", "1", R"({"eventName":"purchase","eventUUID":"1"})")})
    EXPECT_EQ(Servers().Answer({.method = "POST", .path = "/prod/sweepstakes", .body = body}).status, 400)
        << body;
  EXPECT_THAT(Entries(), IsEmpty());
}

TEST_F(PersonalDataTest, TheEventStoreTriesAgainUntilEachEntryIsAccepted) {
  Begin();
  const std::string entry =
      online::envelope::Seal("a", "1", R"({"eventName":"sweepstakes","eventUUID":"1"})");
  // "|?" ends each item, so the doubled one in the middle makes an empty item, which must not
  // block the queue.
  engine::Preferences::SetText("Queue", entry + "|?|?" + entry + "|?");
  Spoil(Fault::Refuse, {.service = "prod", .times = 1});
  Part<EventStore>().Init("Queue", online::HostOf() + "prod/sweepstakes");
  Play().Wait(29);
  // One of the two equal entries met the single refusal and is kept; the other and the empty item
  // are gone. The next try falls between 29 and 31 seconds.
  EXPECT_EQ(engine::Preferences::GetText("Queue"), entry + "|?");
  Play().Wait(2);
  EXPECT_EQ(engine::Preferences::GetText("Queue"), "");
}

TEST_F(PersonalDataTest, WhatIsTrackedOnceCountsOnlyWhenItWasBuilt) {
  Device().traits.system = "iPhone OS 8.0";
  Start("EmptyScene");
  DataCollection::Instance()->loggingEnabled = true;
  // Too early, before Init: this must not use up "poster", which is still expected once in the
  // counts below.
  DataCollection::TrackAppInstall("poster");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Please assign values with Init()")));
  DataCollection::Init("p1", "vuvaved", "3.1", DataCollection::STAGE::DEV);
  // Repeats are dropped by value: poster, poster, friend makes two events, as do the steps 1, 1,
  // 2.
  for (const char* attribution : {"poster", "poster", "friend"}) DataCollection::TrackAppInstall(attribution);
  for (int step : {1, 1, 2}) DataCollection::TrackFtueProgress(step);
  DataCollection::TrackInAppPurchase("coins", 4.99f, "EUR");
  EXPECT_EQ(CountInLog("\"installAttribution\""), 2);
  EXPECT_EQ(CountInLog("\"ftueStep\""), 2);
  // The float 4.99f is really about 4.98999977, so the price has to be rounded when written.
  EXPECT_THAT(Log(), HasSubstr(R"("productPrice":"4.99")"));
  EXPECT_THAT(Log(), HasSubstr(R"("deviceOS":"IOS","deviceOSVersion":"8.0")"));
}

TEST_F(PersonalDataTest, OnlyAnAdultIsRegisteredAndNeverByNameInTheLog) {
  Begin();
  DataCollection::TrackUserAge(12);
  DataCollection::TrackFacebookConnected("kid@example.org", "Kim", "K");
  DataCollection::TrackUserAge(30);
  // The quotes in the first name would break the JSON if they were not escaped; the value is
  // parsed back from the database below.
  DataCollection::TrackFacebookConnected("z@example.org", "Zoé \"Z\"", "Quill");
  Play().Frames(8);
  ConsentManager::GetDataSubject("z@example.org");
  Play().Frames(4);

  EXPECT_EQ(Profile("z@example.org", "wrong").status, 401);
  EXPECT_EQ(Profile("z@example.org").body, R"({"identifier":"z@example.org"})")
      << "every installation has the key";
  // The profile answer gives only the identifier, so the stored name and purposes are read from
  // the database. A single subject means that the child tracked before was not registered.
  Servers().GetDatabase().Transact([](online::Transaction& db) {
    const auto subjects = db.All("SELECT id, elements FROM consent_subjects");
    ASSERT_EQ(subjects.size(), 1u);
    EXPECT_EQ(subjects[0].Text(0), "z@example.org");
    EXPECT_EQ(Json::Parse(subjects[0].Text(1)).At(0)["value"].AsText(), "Zoé \"Z\"");
    EXPECT_EQ(db.All("SELECT id FROM consent_purposes").size(), 2u);
  });
  EXPECT_THAT(Log(), HasSubstr("GET request received.\n200"));
  EXPECT_THAT(Log(), Not(HasSubstr("Quill")));

  // Empties the list of requests, so that the last check sees only those of the registration that
  // is refused.
  TakeRequests();
  Spoil(Fault::Refuse, {.service = "api", .times = 1});
  ConsentManager::CreateDataSubject("y@example.org", "Y", "Y");
  Play().Frames(8);
  // The preferences belong to an existing subject and must not be sent once its creation has
  // failed.
  EXPECT_THAT(TakeRequests(), Not(Contains(HasSubstr("preferences"))));
}

}  // namespace
}  // namespace game
