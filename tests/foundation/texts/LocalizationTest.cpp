/*
 * Tries how Localization picks a language, reads its tables and writes numbers, and how labels on
 * the screen follow it. Start puts two tables into a test folder, which serves as the resource
 * folder just while CreateInstance reads them. The second fixture adds a server and a
 * DownloadManager, so that a newer approval table arrives during one run and is at hand in the
 * next. Device, language and instance are shared by the whole process, so each teardown puts them
 * back.
 */
#include "engine/canvas/Text.h"
#include "engine/device/Device.h"
#include "engine/render/TextMesh.h"
#include "engine/web/HttpServer.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/texts/Localization.h"
#include "online/server/ContentFolder.h"
#include "support/CapturedLog.h"
#include "support/RunUntil.h"
#include "support/ScreenTest.h"
#include "support/TestFolder.h"
#include "ui/texts/StringFormattedUITextLocalizer.h"
#include "ui/texts/TextWithFieldLocalizer.h"
#include "ui/texts/UINumericLocalizer.h"

namespace game {
namespace {

using engine::Device;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class LocalizationTest : public ScreenTest {
 protected:
  void TearDown() override {
    Device::Instance() = {};
    // Start has put the resource folder back by now, so this reads the ordinary tables again,
    // without a download manager. The language comes after it, because making the instance picks
    // one by the device.
    Localization::CreateInstance(nullptr);
    Localization::SetLanguage(Language::English);
    ScreenTest::TearDown();
  }

  // Starts with these texts of the game.
  void Start(std::string_view texts, std::string_view approvalTexts = "",
             const std::string& language = "English", const std::string& locale = "en-US") {
    // The folder is global, and whatever a test shows later comes from the ordinary one, so it is
    // changed only until the tables are read.
    const std::string before = engine::ResourceFolder();
    engine::SetResourceFolder(folder_.Path("resources"));
    ASSERT_TRUE(engine::Files::Write(folder_.Path("resources/Localization.csv"), texts));
    // Without approval texts both files get the same table, so that no text of the real approval
    // table gets into the test.
    ASSERT_TRUE(engine::Files::Write(folder_.Path("resources/ApprovalLocalization.csv"),
                                     approvalTexts.empty() ? texts : approvalTexts));
    // Language and locale have to stand before CreateInstance, which chooses the first language by
    // them.
    Device::Instance().language = language;
    Device::Instance().locale = locale;
    Localization::CreateInstance(DownloadManager::Instance());
    engine::SetResourceFolder(before);
  }

  engine::TestFolder folder_;
};

// The header alone tells which languages there are, so the table needs no rows. Spanish is split
// by locale: es-MX and es-419 lead to LATAM, while es-ES, es-IC and a bare es stay with Spanish. A
// language without a column, or none at all, ends in English.
TEST_F(LocalizationTest, BeginsInTheLanguageOfTheDevice) {
  struct {
    const char *language, *locale, *chosen;
  } const cases[] = {
      {"German", "de-AT", "German"},    {"Spanish", "es-MX", "LATAM"}, {"Spanish", "es-419", "LATAM"},
      {"Spanish", "es-ES", "Spanish"},  {"Spanish", "es", "Spanish"},  {"Spanish", "es-IC", "Spanish"},
      {"Japanese", "ja-JP", "English"}, {"", "", "English"},
  };
  for (const auto& device : cases) {
    Start("Id,English,German,Spanish,LATAM\n", "", device.language, device.locale);
    EXPECT_EQ(Localization::GetLanguage(), device.chosen) << device.locale;
  }
}

TEST_F(LocalizationTest, FindsTextsByIdAndLanguage) {
  // The first table is untidy on purpose: a blank line before the header, a space before "id", a
  // column without a name, a row with more cells than the header, one without an id, and one that
  // ends early. "not read" stands under the nameless column and must not move into German.
  Start(
      "\r\n id,English,,German\r\n"
      "Gate,\"The gate, \"\"closed\"\"\",not read,Das Tor,beyond the header\r\n"
      "Sign,left\\nright,,\r\n"
      ",nobody's,,\r\n"
      "Well,The well",
      "id,English,German\nGate,Another gate,Ein anderes Tor\nMill,The mill,Die Mühle\n");
  EXPECT_THAT(Localization::GetActiveLanguages(), ElementsAre("English", "German"));
  // Gate is in both tables and Localization.csv wins; Mill is only in the approval table and is
  // found all the same.
  EXPECT_EQ(Localization::GetText("Gate"), "The gate, \"closed\"");
  EXPECT_EQ(Localization::GetText("Gate", "German"), "Das Tor");
  EXPECT_EQ(Localization::GetText("Mill", "German"), "Die Mühle");
  // A missing text comes back as its id behind a space, be it that the row is too short, as here,
  // or that the id is unknown, as Moon is below. An empty id gives an empty text.
  EXPECT_EQ(Localization::GetText("Well", "German"), " Well");
  // The cell holds a backslash and an n, which become a line break.
  EXPECT_EQ(Localization::GetText("Sign"), "left\nright");
  EXPECT_EQ(Localization::GetText("Moon"), " Moon");
  EXPECT_EQ(Localization::GetText(""), "");
  EXPECT_FALSE(Localization::HasTextId("Moon"));
  EXPECT_FALSE(Localization::HasTextId(""));

  // Later texts replace earlier ones, but for empty cells.
  Localization::ParseCSV("id,English,German\nGate,,Die Pforte\n");
  EXPECT_EQ(Localization::GetText("Gate"), "The gate, \"closed\"");
  EXPECT_EQ(Localization::GetText("Gate", "German"), "Die Pforte");

  // An open quote, something that is no table, and nothing at all: each logs exactly one error,
  // and the texts read before stay.
  for (const char* broken : {"id,English\nGate,\"open", "<html>", ""}) {
    Localization::ParseCSV(broken);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Localization: ParseCSV: "))) << broken;
  }
  EXPECT_EQ(Localization::GetText("Gate"), "The gate, \"closed\"");
}

TEST_F(LocalizationTest, WritesNumbersAsTheLanguageDoes) {
  // The row Numerical names the culture by which a language writes its numbers. Dutch has a column
  // but leaves this cell empty.
  Start("id,English,German,Dutch\nNumerical,en-US,de-DE,");
  // The large form begins at 100,000. Below a thousand K or M it has two decimals and is rounded:
  // 99,999,999 is 99.999999 million and gives 100.00M. From a thousand on it has one, which is cut
  // off: 1,234,567 is 1,234.567 thousand and gives 1,234.5K.
  struct {
    int amount;
    const char *whole, *large;
  } const cases[] = {
      {-1234, "-1,234", "-1,234"},
      {99'999, "99,999", "99,999"},
      {100'000, "100,000", "100.00K"},
      {1'234'567, "1,234,567", "1,234.5K"},
      {99'999'999, "99,999,999", "100.00M"},
      {150'000'000, "150,000,000", "150.00M"},
      {INT32_MAX, "2,147,483,647", "2,147.4M"},
  };
  for (const auto& each : cases) {
    EXPECT_EQ(Localization::ConvertInt(each.amount), each.whole);
    EXPECT_EQ(Localization::ConvertLargeInt(each.amount), each.large);
  }
  Localization::SetLanguage(Language::German);
  EXPECT_EQ(Localization::ConvertFloat(1234.5f, "N2"), "1.234,50");
  EXPECT_EQ(Localization::ConvertLargeInt(150'000), "150,00K");
  // With no culture to go by, the converters return the mark of a missing text instead of a
  // number: the id Numerical where the cell is empty, the language's name where there is no column
  // for it.
  for (const char* language : {"Dutch", "Klingon"}) {
    Localization::SetLanguage(language);
    const std::string missing = language == std::string("Dutch") ? " Numerical" : " Klingon";
    EXPECT_EQ(Localization::ConvertInt(5), missing);
    EXPECT_EQ(Localization::ConvertLargeInt(500'000), missing);
  }
}

TEST_F(LocalizationTest, LabelsFollowTheLanguage) {
  Start("id,English,German\nNumerical,en-US,de-DE\nOpen,open,öffnen\nShots,{0} shots,{0} Schüsse\n");
  // Shots has no Text of its own and writes into that of Far. German and Dutch share the picture
  // Hier, so one object may serve several languages.
  Show(R"({"name":"Caps","Text":{},"UITextLocalizer":{"m_id":"Open","m_allCaps":true}},
          {"name":"Far","Text":{}},
          {"name":"Asked","Text":{},"StringFormattedUITextLocalizer":{"m_id":"Open","m_format":"{0}?"}},
          {"name":"Shots","TextWithFieldLocalizer":{"m_id":"Shots","fields":["3"],"m_text":"Far"}},
          {"name":"Price","Text":{},"UINumericLocalizer":{"m_number":1234.5,"m_numberOfDecimalPlaces":2}},
          {"name":"Mesh","TextMesh":{},"TextMeshLocalizer":{"m_id":"Open"}},
          {"name":"Pictures","GameObjectLocalizer":{"m_localizedImages":[
            {"language":"English","gameObjectToUse":"Pictures/Here"},
            {"language":"German","gameObjectToUse":"Pictures/Hier"},
            {"language":"Dutch","gameObjectToUse":"Pictures/Hier"}]},"children":[{"name":"Here"},{"name":"Hier"}]})");
  Frames(1);
  // Joins all that is seen into one string. Each active picture adds its name, so two at once, or
  // none, would change the result.
  auto shown = [] {
    std::string texts;
    for (const char* name : {"Caps", "Far", "Asked", "Price"})
      texts += The<engine::Text>(name).GetText() + "|";
    texts += The<engine::TextMesh>("Mesh").text;
    for (const engine::GameObject* picture : At("Pictures").Children())
      if (picture->IsActive()) texts += "|" + picture->Name();
    return texts;
  };
  EXPECT_EQ(shown(), "OPEN|3 shots|open?|1,234.50|open|Here");
  int changes = 0;
  const engine::EventToken counting = Localization::LanguageChangeEvent.Add([&] { ++changes; });
  Localization::SetLanguage(Language::German);
  // Choosing the language that is already set raises no event, hence one change and not two.
  Localization::SetLanguage(Language::German);
  // The handler holds a reference to a local variable, and TearDown sets the language once more
  // after that is gone.
  Localization::LanguageChangeEvent.Remove(counting);
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(shown(), "ÖFFNEN|3 Schüsse|öffnen?|1.234,50|öffnen|Hier");

  CapturedLog log;
  // A brace left open makes the format invalid: the label goes empty rather than keep its old
  // words, and the log names the object.
  The<StringFormattedUITextLocalizer>("Asked").SetFormat("{0");
  EXPECT_EQ(The<engine::Text>("Asked").GetText(), "");
  EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("invalid format! Setting localized text to empty: Asked")));
  Localization::SetLanguage("Latin");
  EXPECT_TRUE(At("Pictures/Here").IsActive()) << "the first one, for want of a better";
  EXPECT_THAT(log.Take(), Contains(HasSubstr("Language not supported.  Language - Latin Pictures")));
}

// Adds a server that answers from a folder of the test, and a manager that downloads from it.
class LocalizationDownloadTest : public LocalizationTest {
 protected:
  void TearDown() override {
    engine::World::Restart();
    LocalizationTest::TearDown();
  }
  // Makes the manager as a new run of the game does.
  void Connect() {
    // Start hands DownloadManager::Instance() to Localization, so Connect has to run before Start.
    auto& manager = engine::NewObject<DownloadManager>("DownloadManager");
    DownloadManager::SetInstance(&manager);
    manager.Initialize(server_.Address() + "/", server_.Address() + "/");
  }

  static constexpr const char* kFile = "ApprovalLocalization.csv";
  online::ContentFolder content_{folder_.Path("server")};
  // The handler uses content_, which is declared first and therefore made before the server and
  // destroyed after it.
  engine::HttpServer server_{[this](const engine::HttpRequest& request) { return content_.Answer(request); }};
};

TEST_F(LocalizationDownloadTest, TakesNewerTextsWhileTheGameRuns) {
  const char* builtIn = "id,English\nTuvo,Tuvo\nWenla,Wenla\n";
  ASSERT_TRUE(engine::Files::Write(folder_.Path(std::string("server/Production/") + kFile),
                                   "id,English,Polish\nTuvo,Tuvo the Kind,Tuvo\n"));
  Connect();
  Start("id,English\n", builtIn);
  // The built-in text is there at once, and the served one takes its place as frames go by,
  // without a new Start.
  EXPECT_EQ(Localization::GetText("Tuvo"), "Tuvo");
  RunUntil([] { return Localization::GetText("Tuvo") == "Tuvo the Kind"; });

  // The next run begins with the copy, and fills up from the texts that came with the game.
  engine::World::Restart();
  Connect();
  // Polish is a column of the downloaded table only. That the game begins in it shows that the
  // copy is read before the language is chosen.
  Start("id,English\n", builtIn, "Polish");
  EXPECT_EQ(Localization::GetLanguage(), "Polish");
  EXPECT_EQ(Localization::GetText("Tuvo"), "Tuvo");
  Localization::SetLanguage(Language::English);
  EXPECT_EQ(Localization::GetText("Tuvo"), "Tuvo the Kind");
  // The served table has no Wenla, so this one comes from the built-in texts.
  EXPECT_EQ(Localization::GetText("Wenla"), "Wenla");

  // A damaged copy gives way to the texts that came with the game.
  ASSERT_TRUE(
      engine::Files::Write(DownloadManager::Instance()->GetDownloadedFilePath(kFile), "id,English\nTuvo,\""));
  Start("id,English\n", builtIn);
  EXPECT_EQ(Localization::GetText("Tuvo"), "Tuvo");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("a quote is not closed")));

  // A copy with fewer languages takes none of the others away.
  ASSERT_TRUE(engine::Files::Write(DownloadManager::Instance()->GetDownloadedFilePath(kFile),
                                   "id,English\nTuvo,Tuvo the Kind\n"));
  // The copy knows English only, yet the German column of the built-in table still counts, both
  // for choosing the language and for the text.
  Start("id,English\n", "id,English,German\nTuvo,Tuvo,Tuvo der Liebe\n", "German");
  EXPECT_EQ(Localization::GetLanguage(), "German");
  EXPECT_EQ(Localization::GetText("Tuvo"), "Tuvo der Liebe");
}

}  // namespace
}  // namespace game
