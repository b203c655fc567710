/*
 * Plays the events editor as a user would, tapping buttons and writing into fields, and checks the
 * rows, the messages, the table on disk and the files that reach the test server. The shared
 * fixture serves encrypted tables, opens the pane and waits out each request. An edit passes
 * through three stages: Save puts the form into the list, Publish writes the list to the local
 * table, and Upload sends that table to the chosen environment. Later tests make one stage fail at
 * a time. The last ones leave the buttons aside and put the server, the themes and the date picker
 * to the test directly.
 */
#include <filesystem>

#include "engine/canvas/Button.h"
#include "engine/canvas/InputField.h"
#include "engine/data/Crypto.h"
#include "engine/device/Settings.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/objects/World.h"
#include "events/minimap/MinimapEventDatabase.h"
#include "foundation/protection/Encryption.h"
#include "online/server/Server.h"
#include "support/EditorTest.h"
#include "support/TestFolder.h"
#include "tools/eventseditor/CDNEventsEditorTool.h"
#include "tools/eventseditor/DatePickerHelper.h"
#include "tools/eventseditor/EventsEditorToolManager.h"
#include "tools/eventseditor/MinimapEventThemes.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

using engine::Files;
using engine::Settings;
using online::Fault;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// The same name is used as a relative path for the local table and as the end of the served path.
// The local one therefore depends on the current directory, which the fixture sets.
const std::string kTable = MinimapEventDatabase::DEFAULT_JSON_FILENAME;

class EventsEditorTest : public EditorTest {
 protected:
  // Publish writes to a relative path, so the process moves into a folder of its own. The members
  // are initialised before this body runs, so before_ already holds the directory to return to.
  EventsEditorTest() { std::filesystem::current_path(working_.Path("")); }
  // The current directory belongs to the whole process, so later tests would inherit it. This body
  // runs before the members are destroyed, so the process has left the folder when working_ goes.
  ~EventsEditorTest() override { std::filesystem::current_path(before_); }

  // Sandbox reads from content/test and Staging from Staging. The first table has what the list
  // must cope with: dates that can't be parsed, events in another order than the list shows, and
  // the ID "old" in two cohorts.
  void ServeSmallTables() {
    Serve("content/test/" + kTable, Encryption::Encrypt(R"([
      {"name": "A", "minimapEvents": [
        {"ID": "undated", "startDateTime": "soon", "endDateTime": "later"},
        {"ID": "old", "startDateTime": "12/01/2026 10:00:00", "endDateTime": "12/05/2026 10:00:00"},
        {"ID": "new", "startDateTime": "01/01/2027 10:00:00", "endDateTime": "01/05/2027 10:00:00"}]},
      {"name": "B", "minimapEvents": [{"ID": "old"}]}])"));
    Serve("Staging/" + kTable, Encryption::Encrypt(R"([{"minimapEvents": [{"ID": "staged"}]}])"));
  }
  // EventMaps is tapped only once the scene's own requests are answered, and the requests of the
  // pane are waited for as well, so the rows can be read straight after this.
  void OpenPane() {
    Start(EventsEditorToolManager::kScene);
    Settle();
    Choose("EventMaps");
  }
  // Waits for the loading indicator to go and then a little longer, so that what the answers
  // change is on screen. Results read without this may still be those from before the tap.
  void Settle() {
    Play().WaitUntil(
        "the answers", [] { return !NewPopupService::Instance()->IsLoadingIndicatorVisible(); }, 40);
    Play().Wait(1);
  }
  void Choose(const std::string& button) {
    Play().Tap(button);
    Settle();
  }
  // ASSERT_TRUE leaves only this helper, not the test that calls it. The popup has to go before
  // the next button is tapped.
  void DismissNoConnection() {
    ASSERT_TRUE(NewPopupService::Instance()->IsAnyPopupOpen());
    Play().Back();
    Play().Wait(1);
  }
  // Rows are named after event IDs, and the cohorts follow one another without a mark. An ID used
  // in two cohorts therefore appears twice.
  std::vector<std::string> Rows() {
    std::vector<std::string> ids;
    for (engine::GameObject* row : Play().Find("Events/Window/Content").Children())
      ids.push_back(row->Name());
    return ids;
  }
  // Joins both message lines, so a message is still found after one more has followed it.
  std::string Messages() { return Play().TextOf("Older") + "\n" + Play().TextOf("Newest"); }
  CDNEventsEditorTool& Tool() { return *Play().Find("Screen").Get<CDNEventsEditorTool>(); }
  static MinimapEventDatabase Read(const std::string& path) {
    MinimapEventDatabase table;
    table.LoadFromJsonFile(path);
    return table;
  }

  const std::filesystem::path before_ = std::filesystem::current_path();
  engine::TestFolder working_;
};

// Follows one edit through the form, the list, the local table and the server, and then back into
// a new session. Production must stay untouched by it.
TEST_F(EventsEditorTest, AnEditedEventComesBackFromItsEnvironmentAlone) {
  Start(EventsEditorToolManager::kScene);
  Settle();
  Picture("events-main");
  Choose("EventMaps");
  const std::string id = Rows().at(0);
  Play().Tap(id + "/Edit");
  Write("EventId", "Spooky");
  const std::string start = Play().TextOf("Start/Date");
  // Both years move by one, so the start doesn't run past the end. The extra minute changes the
  // end's time of day too.
  for (const char* step : {"Start/Year/Up", "End/Year/Up", "End/Minute/Up"}) Play().Tap(step);
  const std::string newStart = Play().TextOf("Start/Date"), newEnd = Play().TextOf("End/Date");
  EXPECT_NE(newStart, start);
  Play().Tap("Theme");
  Play().Frames(2);
  Picture("events-form");
  // The fifth entry is the one that reads "Halloween" further down. It is found by its place in
  // the list, so reordering the themes breaks this line.
  Play().Find("Theme/List").Children().at(4)->Get<engine::Button>()->Click();
  // The order matters: Publish writes only what Save has put into the list, and Upload sends only
  // what Publish has written.
  for (const char* button : {"Save", "Publish", "Upload"}) Choose(button);
  EXPECT_THAT(Log(), HasSubstr("Successfully uploaded :" + kTable));
  Picture("events-list");

  Quit();
  OpenPane();
  Play().Tap("Spooky/Edit");
  EXPECT_EQ(Play().TextOf("Start/Date"), newStart);
  EXPECT_EQ(Play().TextOf("End/Date"), newEnd);
  EXPECT_EQ(Play().TextOf("Theme"), "Halloween");
  // The event was the first row and its start has only moved later. The list runs from the newest
  // start to the oldest, so the event is still at index 0.
  const MinimapEventDatabase uploaded = Read(Servers().OwnContentFolder() + "/content/test/" + kTable);
  const MinimapEventData& event = uploaded.cohorts().at(0).minimapEvents.at(0);
  // Choosing a theme must fill in the files to download, the bundle to load and the levels, not
  // just a name for the form to show.
  EXPECT_EQ(*event.filesToDownload.Find("UIAtlas"), "MinimapHalloween.png");
  EXPECT_THAT(*event.loadFilesBeforeSceneLoad.Find("VuvavedMiniMap"), ElementsAre("MinimapHalloween"));
  EXPECT_THAT(event.levelsFileList, Not(IsEmpty()));

  Play().Tap("Close");
  Choose("Production");
  // The upload went to content/test, so Production still shows the ID from before the rename. Its
  // rows can't be edited or deleted.
  EXPECT_EQ(Rows().at(0), id);
  EXPECT_FALSE(Play().IsShown(id + "/Edit") || Play().IsShown(id + "/Delete"));
  Picture("events-production");
  // The chosen environment must outlive the session.
  Restart(EventsEditorToolManager::kScene);
  EXPECT_EQ(Tool().CurrentCdnEnvironment(), CDNEnvironment::Production);
}

// Tries an unknown environment name, a number that isn't one, dates that don't parse, a repeated
// ID and a table that can't be written.
TEST_F(EventsEditorTest, TheFormAndTheListLoseNothingToBadInput) {
  ServeSmallTables();
  // No environment has this name, so the editor must fall back to Sandbox. The rows expected below
  // are those of content/test.
  engine::Preferences::SetText(CDNEventsEditorTool::PlayerPrefsKeyCDNEnvironment, "Moon");
  OpenPane();
  // Within a cohort the newest start comes first and undated events last. The cohorts themselves
  // keep their order, so the "old" of B comes after "undated".
  EXPECT_THAT(Rows(), ElementsAre("new", "old", "undated", "old"));
  Play().Tap("new/Edit");
  Play().Tap("Apply");
  Write("EventId", "renamed");
  // "12a" is no whole number, so Save must show the problem and leave the form open. Closing it
  // then drops the new ID as well, and the row is still called "new" below.
  Write("RequiredLevel", "12a");
  Play().Tap("Save");
  EXPECT_TRUE(Play().IsShown("Problem"));
  Play().Tap("Close");
  Play().Tap("undated/Edit");
  // A date that can't be parsed is shown as blank. Only the end is set here, and the start must
  // keep its text "soon" when the event is saved and published.
  EXPECT_EQ(Play().TextOf("Start/Date"), "");
  Play().Tap("End/Now");
  Choose("Save");
  // Two rows have this name and the tap reaches the first, that of cohort A. Only that one may go;
  // the "old" left after "undated" belongs to B.
  Choose("old/Delete");
  EXPECT_THAT(Rows(), ElementsAre("new", "undated", "old"));

  Play().Tap("Publish");
  const std::vector<MinimapEventData> events = Read(kTable).cohorts().at(0).minimapEvents;
  EXPECT_EQ(events.at(0).facebookWinImage_id, "MapWin_Generic");
  EXPECT_EQ(events.at(1).startDateTime, "soon");
  // End/Now takes the current date, so this holds only while the clock of the test stands at that
  // day.
  EXPECT_THAT(events.at(1).endDateTime, testing::StartsWith("03/01/2027 "));

  AllowErrors(kTable);
  // Writing a file below kTable turns that name into a folder, so Publish can't create the table
  // there.
  ASSERT_TRUE(Files::Delete(kTable) && Files::Write(kTable + "/in the way", "x"));
  Play().Tap("Publish");
  EXPECT_THAT(Messages(), HasSubstr("Not published"));
}

// A table that can't be fetched must leave an empty list and nothing to publish, or the events of
// one environment could be uploaded to another.
TEST_F(EventsEditorTest, NoTableOutlivesItsEnvironmentAndEveryFailureIsTold) {
  ServeSmallTables();
  Serve("Broken.json", "<html>");
  Serve("Other/Quests.json", "");
  // This index lists the table, but at an address where the server has nothing. The fetch gets
  // past the index and fails at the file.
  Serve("Lost.json", R"({"TOC": [{"fileName": ")" + kTable + R"(", "VersionedCDNURL": ")" +
                         Servers().Address() + R"(/gone"}]})");
  OpenPane();
  AllowErrors("Fetching");
  const std::string host = Servers().Address();
  // In order: a host that doesn't answer, an index that isn't JSON, an index without the table,
  // and an index whose table can't be had.
  const std::pair<std::string, const char*> cases[] = {{"http://dead.example/TOC.json", "does not answer"},
                                                       {host + "/Broken.json", "damaged"},
                                                       {host + "/Other/TOC.json", "does not list"},
                                                       {host + "/Lost.json", "did not send"}};
  for (const auto& [address, message] : cases) {
    Settings::Set("CONTENT_TOC_STAGING", address);
    Choose("Staging");
    EXPECT_THAT(Messages(), HasSubstr(message));
    EXPECT_THAT(Rows(), IsEmpty()) << address;
    if (address.ends_with("Broken.json")) Picture("events-failure");
    DismissNoConnection();
    // With no table loaded, Publish must not write an empty one that a later Upload would send.
    Play().Tap("Publish");
    EXPECT_FALSE(Files::Exists(kTable));
    // Going back loads a good table again, so each round has rows that must disappear.
    Choose("Sandbox");
  }

  Serve("content/test/" + kTable, "no table");
  // Sandbox is already chosen, so this only fetches it again. The rows belong to the same
  // environment and stay: three of cohort A and one of B.
  Choose("Sandbox");
  EXPECT_THAT(Messages(), HasSubstr("damaged"));
  EXPECT_EQ(Rows().size(), 4u);
}

// Switches the environment twice while requests are under way. What was asked of an earlier
// environment must reach neither its callback nor the list.
TEST_F(EventsEditorTest, AnswersOfTheEnvironmentBeforeAreIgnored) {
  ServeSmallTables();
  OpenPane();
  std::vector<std::string> answers;
  // The callbacks write into a local vector, so the wait below must come before the test ends.
  const auto ask = [&] {
    Tool().GetTextFromFile(kTable, [&](bool, const std::string& text) { answers.push_back(text); });
  };
  ask();
  // Holds up the index of Production once, so the second question comes while that environment is
  // still being fetched.
  Spoil(Fault::Stall, {.call = "Production/TOC.json", .times = 1});
  Tool().SetCurrentCdnEnvironment(CDNEnvironment::Production);
  ask();
  Tool().SetCurrentCdnEnvironment(CDNEnvironment::Staging);
  // Leaves late answers the time to arrive. The first question was asked of Sandbox and gets no
  // answer at all; the second is turned down at once, which gives the only entry.
  Play().Wait(35);
  EXPECT_THAT(answers, ElementsAre("CDNManager is still fetching the data. Try again later."));
  EXPECT_THAT(Rows(), ElementsAre("staged"));
}

TEST_F(EventsEditorTest, AnUploadThatFailsSaysWhy) {
  ServeSmallTables();
  OpenPane();
  AllowErrors("was not uploaded");
  // Nothing has been published yet, so there is no local table to send.
  Choose("Upload");
  EXPECT_THAT(Messages(), HasSubstr("can't be read"));
  Choose("Publish");
  // Only one call is refused, so the next upload reaches a server again.
  Spoil(Fault::Refuse, {.service = "upload_to_origin.php", .times = 1});
  Choose("Upload");
  EXPECT_THAT(Messages(), HasSubstr("503"));

  // The server reads the same settings as the editor, so it gets a new password while the old one is on its
  // way.
  const std::string password = Settings::Get("CONTENT_UPLOAD_PASSWORD");
  // Changes the password after the request was sent and before it is checked. The old password
  // then no longer matches, and the usual server code refuses it.
  engine::HttpServer stricter([this](const engine::HttpRequest& request) {
    Settings::Set("CONTENT_UPLOAD_PASSWORD", "another");
    return Servers().Answer(request);
  });
  Settings::Set("CONTENT_UPLOAD_ADDRESS", stricter.Address() + "/upload_to_origin.php");
  Choose("Upload");
  EXPECT_THAT(Messages(), HasSubstr("password"));
  EXPECT_THAT(Log(), Not(testing::AnyOf(HasSubstr("Successfully uploaded"), HasSubstr(password))));

  Settings::Set("CONTENT_UPLOAD_ADDRESS", "");
  // The handler above has changed this setting, and the server checks uploads against it, so the
  // old value has to return before the next one.
  Settings::Set("CONTENT_UPLOAD_PASSWORD", password);
  Choose("Staging");
  // A space, "&" and "#" have a meaning in addresses and forms and must arrive unchanged. The
  // local folder is not part of the name on the server.
  ASSERT_TRUE(Files::Write("a folder/b&c #1.txt", "text"));
  Tool().UploadFileToCDN("a folder/b&c #1.txt");
  Settle();
  EXPECT_EQ(Files::ReadText(Servers().OwnContentFolder() + "/Staging/b&c #1.txt"), "text");
}

// Publishes the Sandbox table and then switches to Production, where Upload must ask first.
TEST_F(EventsEditorTest, PlayersEventsAreReplacedOnlyAfterAQuestion) {
  ServeSmallTables();
  OpenPane();
  Play().Tap("Publish");
  Choose("Production");
  const std::string served = Servers().OwnContentFolder() + "/Production/" + kTable;
  // "No" comes first, so the check in the second round also proves that the refusal sent nothing.
  for (const char* answer : {"No", "Yes"}) {
    Choose("Upload");
    Picture("events-question");
    EXPECT_FALSE(Files::Exists(served));
    Choose(answer);
  }
  EXPECT_EQ(Files::ReadBytes(served), Files::ReadBytes(kTable));
}

TEST_F(EventsEditorTest, TheServerTakesOnlyItsAccountsFilesAndOnlyIntoAnEnvironment) {
  // Builds the form by hand with the boundary "x". The content has a blank line of its own, so a
  // reader that splits at each blank line would lose "two".
  const auto upload = [](online::Server& server, const std::string& password, const std::string& name,
                         const std::string& gameType = "", const std::string& end = "\r\n--x--\r\n") {
    const std::string account = Settings::Get("CONTENT_UPLOAD_USER") + ":" + password;
    return server
        .Answer({.method = "POST",
                 .path = "/upload_to_origin.php",
                 .headers = {{"Authorization", "Basic " + engine::ToBase64(account)},
                             {"GameType", gameType},
                             {"Content-Type", "multipart/form-data; boundary=x"}},
                 .body = "--x\r\nContent-Disposition: form-data; name=\"uploadedfiles\"; filename=\"" + name +
                         "\"\r\n\r\none\r\n\r\ntwo" + end})
        .status;
  };
  const std::string right = Settings::Get("CONTENT_UPLOAD_PASSWORD");
  EXPECT_EQ(upload(Servers(), "wrong", "a"), 401);
  EXPECT_EQ(Servers().Answer({.method = "POST", .path = "/upload_to_origin.php"}).status, 401);
  // After the folders are cut off, each of these leaves no usable file name. TOC.json is the index
  // that lists an environment's files, so an upload must not replace it.
  for (const char* name : {"", "..", "folder/", "folder\\..", "TOC.json", "a\tb"})
    EXPECT_EQ(upload(Servers(), right, name), 400) << name;
  // GameType picks the environment. A path is none, and a body without its closing boundary counts
  // as incomplete.
  EXPECT_EQ(upload(Servers(), right, "a", "../elsewhere"), 400);
  EXPECT_EQ(upload(Servers(), right, "a", "", ""), 400);
  EXPECT_FALSE(Files::Exists(Servers().OwnContentFolder() + "/Production/a"));

  // Only the last part of the path counts, so the file lands in Production, the environment used
  // when GameType is empty.
  EXPECT_EQ(upload(Servers(), right, "../../a"), 200);
  EXPECT_EQ(Servers().Answer({.method = "GET", .path = "/Production/a"}).body, "one\r\n\r\ntwo");
  EXPECT_EQ(Servers().Answer({.method = "GET", .path = "/Staging/a"}).status, 404);

  // A server that is given only a folder offers no upload at all, even with the right password.
  online::Server forStrangers({.folder = working_.Path("public")});
  EXPECT_EQ(upload(forStrangers, right, "a"), 404);
  // Without a password in the settings nobody may upload, not even with an equally empty one.
  Settings::Set("CONTENT_UPLOAD_PASSWORD", "");
  EXPECT_EQ(upload(Servers(), "", "a"), 401);
}

TEST_F(EventsEditorTest, ThemesNameServedFilesAndAShortOneChangesNothing) {
  ServeSmallTables();
  OpenPane();
  auto& themes = *Play().Find("MapsPane").GetInChildren<MinimapEventThemes>(engine::Inactive::Include);
  MinimapEventData event;
  // The same event is used for all themes, so each must replace everything the one before has set,
  // or the wrong name would be found.
  for (const std::string& name : themes.GetAllThemeNames()) {
    themes.ModifyEventDataBasedOnTheme(name, event);
    EXPECT_EQ(themes.GetThemeNameBasedOnEventData(event), name);
    // Or the event would wait for them for ever.
    for (const auto& [role, file] : event.filesToDownload)
      EXPECT_EQ(Servers().Answer({.method = "GET", .path = "/Production/" + file}).status, 200)
          << name << " " << role;
  }
  // The event still holds the files of the last theme, and Twin is a copy of that theme. Finding
  // "Twin" shows that the later of two equal themes wins and that Short, with its single file, has
  // changed nothing.
  themes.m_minimapThemes.push_back(themes.m_minimapThemes.back());
  themes.m_minimapThemes.back().name = "Twin";
  themes.m_minimapThemes.push_back({.name = "Short", .filesToDownload = {"a"}});
  themes.ModifyEventDataBasedOnTheme("Short", event);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Short seems incorrect")));
  EXPECT_EQ(themes.GetThemeNameBasedOnEventData(event), "Twin");
}

// A step that would leave the calendar or carry over into the next unit logs an error. From 31
// March 2027 a month up would give 31 April, so the day drops to 30 and the month stays; the next
// step then reaches 30 April.
TEST_F(EventsEditorTest, ADateStepNeverLeavesTheCalendar) {
  using Picker = DatePickerHelper;
  Start("");
  auto& picker = engine::NewObject<Picker>("Picker");
  // DateText must come out in the same form as the dates in the cases.
  picker.currentFormat = DateFormats::yyyy_MM_dd;
  picker.separator = "-";
  const struct {
    const char* from;
    void (Picker::*step)();
    const char* to;
    bool fails;
  } cases[] = {{"2027-03-31", &Picker::IncreaseMonth, "2027-03-30", true},
               {"2027-03-30", &Picker::IncreaseMonth, "2027-04-30", false},
               {"2024-01-29", &Picker::IncreaseMonth, "2024-02-28", false},
               {"2027-03-31", &Picker::DecreaseMonth, "2027-02-28", false},
               {"2027-12-15", &Picker::IncreaseMonth, "2027-12-15", true},
               {"2027-01-15", &Picker::DecreaseMonth, "2027-01-15", true},
               {"2024-02-29", &Picker::IncreaseYear, "2025-02-28", true},
               {"9999-05-05", &Picker::IncreaseYear, "9999-05-05", true},
               {"2027-04-30", &Picker::IncreaseDay, "2027-04-30", true},
               {"2027-04-30", &Picker::DecreaseHour, "2027-04-30", true}};
  for (const auto& [from, step, to, fails] : cases) {
    picker.UpdateDateTime(*engine::DateTime::Parse(from, engine::Zone::Local));
    (picker.*step)();
    EXPECT_EQ(picker.DateText(), to) << from;
    // Taking the errors also clears them, so each case counts only its own.
    EXPECT_EQ(TakeErrors().size(), fails ? 1u : 0u) << from;
  }
}

}  // namespace
}  // namespace game
