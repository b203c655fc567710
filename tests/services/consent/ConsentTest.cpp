/*
 * Checks who is asked for consent to personal ads, what an answer or a failure leads to, and which
 * texts and pages a region gets. Most tests set a locale, start the game, give an age, run
 * UPMManager::Init and then read the consent that reached the ad network. Answers and ages are
 * stored on the device and outlive a restart, so a test that needs a blank state switches to
 * another device with UseDevice first. Fault objects act only while they exist, which makes their
 * scope part of a test.
 */
#include <gmock/gmock.h>

#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/InputField.h"
#include "engine/device/Input.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/resources/Template.h"
#include "online/ads/AdNetwork.h"
#include "online/consent/EmbeddedConsentForm.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/consent/AdConsentPopup.h"
#include "services/consent/AgeGatePopup.h"
#include "services/consent/ConsentText.h"
#include "services/consent/CoppaCompliance.h"
#include "services/consent/CoppaGdprCompliance.h"
#include "services/consent/GDPRCompliance.h"
#include "services/consent/PlayerConsent.h"
#include "services/consent/UPMManager.h"
#include "support/GameTest.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

using engine::TimeSpan;
using testing::ElementsAre;
using testing::HasSubstr;
using Step = online::ConsentFormFaults::Step;

class ConsentTest : public GameTest {
 protected:
  // Restarts the game if it already runs, keeping what the device has stored. Locale and language
  // are set before the start so that the game comes up with them, and the EU check runs afterwards
  // because the other consent classes build on its result.
  void StartIn(const std::string& locale, const std::string& language = "English") {
    if (IsRunning()) Quit();
    Device().traits.locale = locale;
    Device().traits.language = language;
    Start("EmptyScene");
    GDPRCompliance::CheckIfInEU();
    Play().Frames(3);
  }

  template <class T = IPopup>
  T& Open(const std::string& key) {
    T* popup = NewPopupService::Instance()->GetPopup<T>(key);
    NewPopupService::Instance()->OpenAndCloseOthers(popup);
    // Gives the opening time to finish, so that taps reach the popup.
    Play().Wait(1);
    return *popup;
  }

  // Settling may take 11 seconds at most, which is also the bound for a form that fails or never
  // answers. The consent is read only afterwards, as it may still change until then.
  bool ConsentAtTheEnd() {
    Play().WaitUntil("the consent is settled", UPMManager::FinishInitialized, 11);
    return online::AdNetwork::Instance().HasConsent();
  }

  // Replaces the file on the server only; a running or restarted game shows it once its next fetch
  // is due. The single DEFAULT entry serves every language, and the stamp decides whether the game
  // takes the texts as new.
  void Publish(int stamp, const std::string& header) {
    engine::Json entry = engine::Json::MakeObject({{"language", "DEFAULT"},
                                                   {"header", header},
                                                   {"optInText", "Yes"},
                                                   {"optOutText", "No"},
                                                   {"learnMoreText", "More"},
                                                   {"learnMoreLink", "https://more.example"}});
    Serve("ConsentTexts.json", engine::Json::MakeObject({{"lastUpdated", std::to_string(stamp)},
                                                         {"texts", engine::Json::MakeArray({entry})}})
                                   .Write());
  }

  // Each call is a full restart and so a new chance to fetch the texts. In Brazil the publisher's
  // dialog asks, which makes its title readable.
  std::string HeaderInBrazil() {
    StartIn("pt-BR");
    AdConsentPopup::Show({});
    return Play().TextOf("Window/Question/Frame/Ribbon/Title");
  }
};

TEST_F(ConsentTest, WhoIsAMinorDependsOnTheCountry) {
  struct Case {
    const char* locale;
    int age;
    bool isInEU, isMinor;
  };
  // The age limit differs within the EU: 15 is a minor in Germany but not in France. A bare "de"
  // still counts as being in the EU, whereas "de-AT-X" does not, and 15 is a minor there all the
  // same.
  for (const Case& c :
       {Case{"de-DE", 15, true, true}, Case{"fr-FR", 15, true, false}, Case{"de", 16, true, false},
        Case{"de-AT-X", 15, false, true}, Case{"pt-BR", 16, false, false}}) {
    // A new device for each case keeps the age given in the one before from being found again.
    UseDevice(c.locale);
    StartIn(c.locale);
    PlayerConsent::TakeAge(c.age);
    EXPECT_EQ(GDPRCompliance::IsInEU(), c.isInEU) << c.locale;
    EXPECT_EQ(CoppaCompliance::IsMinor(), c.isMinor) << c.locale;
  }
  // Asked directly with a country, this class calls 16 in Brazil a minor, although CoppaCompliance
  // has just called the same player an adult. The two answers are not interchangeable.
  EXPECT_TRUE(CoppaGdprCompliance::IsMinor(16, "BR"));
  EXPECT_TRUE(CoppaGdprCompliance::IsMinor(15, ""));
  EXPECT_FALSE(CoppaGdprCompliance::IsGdprCountry("de"));
}

TEST_F(ConsentTest, TheKeypadTakesOnlyAgesAndOptsNobodyIn) {
  StartIn("de-DE", "German");
  AgeGatePopup& gate = Open<AgeGatePopup>("AgeGatePopup");
  std::vector<int> ages;
  gate.AgeReceived.Add(&gate, [&](int age) { ages.push_back(age); });
  auto& field = *Play().Find("Age").Get<engine::InputField>();
  // A digit that would make the age too high is ignored: 105 is accepted, but 123 stops at 12. A
  // leading zero disappears, so "07" shows 7 and "0" shows nothing, which leaves Okay disabled.
  for (auto [keys, shown] : {std::pair{"105", "105"}, {"123", "12"}, {"07", "7"}, {"0", ""}}) {
    field.SetText("");
    for (char key : std::string(keys)) Play().Tap(std::string("Key") + key);
    EXPECT_EQ(field.GetText(), shown);
    EXPECT_EQ(Play().Find("Okay").Get<engine::Button>()->IsInteractable(), *shown != 0) << keys;
  }
  // The field keeps three of these characters, 345, and Backspace makes it 34, the first age
  // received. Back must not close the gate in between.
  field.SetText("3456");
  Play().Tap("Backspace");
  Play().Back();
  Play().Wait(0.5);
  Picture("age-gate");
  Play().Tap("Okay");
  // The real keyboard works like the keypad: Backspace turns 34 into 3, the digit makes it 37, and
  // Return confirms. Press and release get a frame each so that the game notices both.
  for (engine::Key key : {engine::Key::Backspace, engine::Key::Digit7, engine::Key::Return}) {
    engine::Input::KeyDown(key);
    Play().Frames(1);
    engine::Input::KeyUp(key);
    Play().Frames(1);
  }
  EXPECT_THAT(ages, ElementsAre(34, 37));
  // Giving an adult's age must not by itself count as agreeing to targeted ads.
  EXPECT_FALSE(VuvavedSaveService::Record()->hasOptedInForTargetedAds);
}

TEST_F(ConsentTest, TheFormAsksAdultsInEuropeOnceAndWaitsForThem) {
  struct Case {
    std::string locale;
    int age;
    std::string answer;
    bool consent;
  };
  for (const Case& c :
       {Case{"de-DE", 30, "Agree", true}, Case{"de-DE", 30, "Decline", false}, Case{"de-DE", 15, "", false},
        Case{"en-US", 30, "", true}, Case{"en-US", 15, "", false}}) {
    const std::string name = c.locale + std::to_string(c.age) + c.answer;
    UseDevice(name);
    StartIn(c.locale, "German");
    PlayerConsent::TakeAge(c.age);
    // Starts from the opposite of the expected result, so that the right value can come only from
    // the consent flow and not from what was there before.
    online::AdNetwork::Instance().SetConsent(!c.consent);
    UPMManager::Init();
    if (!c.answer.empty()) {
      // This is longer than the 11 seconds allowed for settling: a form that is on screen waits
      // for the player without a limit, and Back is no answer either.
      Play().Wait(12);
      Play().Back();
      EXPECT_FALSE(UPMManager::FinishInitialized());
      Picture("consent-form");
      Play().Tap(c.answer);
    }
    EXPECT_EQ(ConsentAtTheEnd(), c.consent) << name;

    AllowErrors("The server does not answer");
    // Offline no form can be fetched, so the second start has to reach the same result from what
    // the device has stored.
    Device().isOnline = false;
    StartIn(c.locale);
    UPMManager::Init();
    EXPECT_EQ(ConsentAtTheEnd(), c.consent) << name;
  }
}

TEST_F(ConsentTest, AFailingOrSilentFormHoldsNobodyUpAndGivesNoConsentWhereItMustAsk) {
  for (const char* locale : {"de-DE", "en-US"}) {
    for (Step step : {Step::Update, Step::Show}) {
      for (bool isSilent : {false, true}) {
        online::ConsentFormFaults faults;
        (isSilent ? faults.staysSilent : faults.fails) = step;
        UseDevice(locale + std::to_string(static_cast<int>(step)) + (isSilent ? "silent" : ""));
        StartIn(locale);
        PlayerConsent::TakeAge(30);
        UPMManager::Init();
        // Where the form has to ask, failure means no consent; where it need not, the player keeps
        // it. Either way the game goes on and exactly one error is logged.
        EXPECT_EQ(ConsentAtTheEnd(), std::string(locale) == "en-US");
        EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("The consent")));
      }
    }
  }
}

TEST_F(ConsentTest, ARefusalCountsHoweverLateItComesAndWhereverThePlayerGoes) {
  const auto restartIn = [this](const char* locale) {
    StartIn(locale);
    UPMManager::Init();
    return ConsentAtTheEnd();
  };
  for (const bool agrees : {false, true}) {
    UseDevice(agrees ? "agrees" : "declines");
    {
      // The form stays silent while this object lives, so the start gives up without consent.
      // After the scope ends the form does appear, and its late answer must still take effect.
      online::ConsentFormFaults faults;
      faults.staysSilent = Step::Show;
      StartIn("de-DE");
      PlayerConsent::TakeAge(30);
      UPMManager::Init();
      EXPECT_FALSE(ConsentAtTheEnd());
      EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("does not answer")));
    }
    Play().WaitUntil("the form", [this] { return Play().IsShown("ConsentSheet"); });
    Play().Wait(1);
    Play().Tap(agrees ? "Agree" : "Decline");
    Play().Frames(5);
    EXPECT_EQ(online::AdNetwork::Instance().HasConsent(), agrees);

    // The German answer also holds in a country where nobody would be asked, so a refusal is not
    // undone by travelling there and back.
    for (const char* locale : {"en-US", "de-DE"}) EXPECT_EQ(restartIn(locale), agrees) << locale;
    online::ConsentFormFaults faults;
    // When the update of the form fails, the stored answer decides, be it yes or no.
    faults.fails = Step::Update;
    EXPECT_EQ(restartIn("de-DE"), agrees);
    // Takes the error of the failed update away before the next pass.
    TakeErrors();
  }
}

TEST_F(ConsentTest, ARefusalInThePublishersDialogEndsPersonalAds) {
  StartIn("pt-BR");
  PlayerConsent::TakeAge(30);
  UPMManager::Init();
  EXPECT_TRUE(ConsentAtTheEnd()) << "the platform needn't ask there";
  AdConsentPopup::Show({});
  Play().Frames(2);
  Play().Tap("Window/Question/Frame/Answers/Decline");
  EXPECT_FALSE(online::AdNetwork::Instance().HasConsent());
  // The refusal was given in the publisher's dialog and not in the platform's form, yet later runs
  // of UPMManager must not grant consent again.
  for (const char* locale : {"pt-BR", "en-US"}) {
    StartIn(locale);
    UPMManager::Init();
    EXPECT_FALSE(ConsentAtTheEnd()) << locale;
  }
}

TEST_F(ConsentTest, EachMarkedWordOfThePanelLinksToThePartners) {
  // The address itself contains percent signs, the same character that marks the words, so it must
  // not be searched for marks once it is put in.
  Device().settings["AD_PARTNERS_PAGE"] = "p%20q%20";
  StartIn("de-DE", "German");
  engine::Instantiate(engine::Load<engine::Template>("Consent/AdvertisementPopup"));
  auto& canvas = *engine::FindWithTag("AdvertisementPopup")->Get<engine::Canvas>();
  canvas.SetEnabled(true);
  canvas.SetTakesTouches(true);
  Play().Frames(3);
  Picture("consent-panel");
  EXPECT_THAT(Play().TextOf("Words"), HasSubstr("unsere <u><link=p%20q%20>Partner</link></u> Daten"));
  // Marks work in pairs: "%a%" and "%b%" become links, while the last percent sign has no partner
  // and stays as text.
  engine::CallMethod(canvas.Object(), "ParseText", "%a% or %b%, 5%");
  EXPECT_EQ(Play().TextOf("Words"), "<u><link=p%20q%20>a</link></u> or <u><link=p%20q%20>b</link></u>, 5%");
  // With the whole text as one link, a tap on the middle of Words is sure to hit it.
  engine::CallMethod(canvas.Object(), "ParseText", "%one long link in the middle%");
  Play().Frames();
  Play().Tap("Words");
  EXPECT_THAT(Device().openedUrls, ElementsAre("p%20q%20"));
}

TEST_F(ConsentTest, LegalButtonsOpenThePageOfTheRegion) {
  // Each setting holds its own page and region as its value, so an opened address tells which
  // setting was used. The Netherlands and France share the general EU pages, Germany has its own.
  for (std::string page : {"PRIVACY_POLICY", "TERMS_OF_USE", "CHILDREN_PRIVACY", "AD_PARTNERS"})
    for (std::string region : {"", "_EU", "_DE"}) Device().settings[page + "_PAGE" + region] = page + region;
  for (auto [locale, region] : {std::pair<const char*, std::string>{"en-US", ""},
                                {"nl-NL", "_EU"},
                                {"fr-FR", "_EU"},
                                {"de-DE", "_DE"}}) {
    StartIn(locale, "German");
    Open("AboutPopup");
    for (const char* button : {"PrivacyPolicy", "TermsOfUse", "ChildrenPrivacy", "AdPartners"})
      Play().Tap(button);
    // The exchange empties the list as it reads it, so each region starts from none.
    EXPECT_THAT(std::exchange(Device().openedUrls, {}),
                ElementsAre("PRIVACY_POLICY" + region, "TERMS_OF_USE" + region, "CHILDREN_PRIVACY" + region,
                            "AD_PARTNERS" + region));
    // The language is German in all rounds, so the caption follows the region: only outside the EU
    // does it read "Datenschutz".
    EXPECT_EQ(Play().TextOf("PrivacyPolicy") == "Datenschutz", region.empty());
  }
  Picture("about");
}

TEST_F(ConsentTest, TheDeletionMailNamesThePlayer) {
  StartIn("en-US");
  // The plus and the ampersand would change the meaning of a mail link if left as they are: the
  // ampersand would end the body. They have to arrive as %2b and %26, and spaces as %20.
  VuvavedSaveService::Record()->playerId = "A+1&2";
  // Only a player who is signed in with Apple sees the button.
  Open("SettingsPopup").GetGameObject().Find("Frame/DeleteAccount")->SetActive(true);
  Play().Frames();
  Play().Tap("DeleteAccount");
  EXPECT_THAT(Device().openedUrls,
              ElementsAre(testing::MatchesRegex(
                  "mailto:support@.*\\?subject=Please%20delete[^+&]*&body=.*A%2b1%262")));
}

TEST_F(ConsentTest, ThePublishersDialogAsksOnlyWhereItMustAndAlwaysCallsBack) {
  int calls = 0;
  StartIn("de-DE", "German");
  AdConsentPopup::Show([&] { ++calls; });
  Play().Frames(2);
  Picture("publisher-dialog");
  EXPECT_EQ(calls, 0);
  Play().Tap("Window/Question/Frame/Answers/Decline");
  // The first Show calls back when the player answers. This one finds an answer and calls back
  // before it returns, without a dialog or a frame in between.
  AdConsentPopup::Show([&] { ++calls; });
  EXPECT_EQ(calls, 2);
  EXPECT_FALSE(AdConsentPopup::HasGrantedConsent());

  UseDevice("abroad");
  StartIn("en-US");
  // Nobody has to be asked in this country, so the callback comes at once and consent counts as
  // granted.
  AdConsentPopup::Show([&] { ++calls; });
  EXPECT_EQ(calls, 3);
  EXPECT_TRUE(AdConsentPopup::HasGrantedConsent());
}

TEST_F(ConsentTest, ThePublishersTextsAreFetchedOnceADayAndOutlastBadAnswers) {
  // Quotes, a line break and a backslash have to come through the JSON and the stored copy
  // unchanged.
  const std::string header = "Say \"yes\"\nor \\no";
  Publish(2, header);
  EXPECT_EQ(HeaderInBrazil(), header);
  Play().Frames(2);
  Play().Tap("Window/Question/Frame/LearnMore");
  EXPECT_THAT(Device().openedUrls, ElementsAre("https://more.example"));

  Publish(3, "Newer");
  // After 23.9 hours the stored texts are still used; the 0.1 added next completes the day and
  // makes a fetch due.
  Pass(TimeSpan::FromHours(23.9));
  EXPECT_EQ(HeaderInBrazil(), header);
  Pass(TimeSpan::FromHours(0.1));
  // A failed fetch leaves the old texts in place and does not use up the day's attempt: each
  // restart tries again with no time passing, and the third gets "Newer".
  for (online::Fault fault : {online::Fault::Refuse, online::Fault::Garble}) {
    Spoil(fault, {.service = "prod", .times = 1});
    EXPECT_EQ(HeaderInBrazil(), header);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Request error")));
  }
  EXPECT_EQ(HeaderInBrazil(), "Newer");

  // The stamp is still 3, so these texts are not taken as new although a fetch is due again.
  Publish(3, "Same stamp");
  Pass(TimeSpan::FromDays(1));
  EXPECT_EQ(HeaderInBrazil(), "Newer");

  // Cut off in the middle, the stored copy cannot be parsed. The dialog then falls back to a
  // built-in title and logs one error.
  ASSERT_TRUE(engine::Files::Write(Device().Path("persistent/AdConsentTranslations.json"), "{\"texts\": ["));
  EXPECT_EQ(HeaderInBrazil(), "Your choice");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Failed to parse")));
}

TEST(ConsentTextTest, TheOwnLanguageGoesBeforeTheDefaultAndThatBeforeTheFirst) {
  ConsentText text{.texts = {{.language = "FRENCH"}, {.language = "DEFAULT"}, {.language = "ENGLISH"}}};
  EXPECT_EQ(text.In("ENGLISH").language, "ENGLISH");
  EXPECT_EQ(text.In("GERMAN").language, "DEFAULT");
  // Removes the DEFAULT entry, which leaves the first in the list as the last resort for a
  // language that is not there.
  text.texts.erase(text.texts.begin() + 1);
  EXPECT_EQ(text.In("GERMAN").language, "FRENCH");
}

}  // namespace
}  // namespace game
