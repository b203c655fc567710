/*
 * Checks which copy of a content file is in force: the one built in, the one kept from an earlier
 * run or the one on the server. An HTTP server inside the test answers from a temporary folder;
 * Serve puts a file there, Start begins a new run of the game and Check waits for the table's
 * verdict on the server's copy. Downloads outlast Start, so each step of a test builds on those
 * before it. The last test feeds several copies of one sheet into a CohortSheet, where they add
 * up.
 */
#include <chrono>
#include <filesystem>

#include "content/tables/CohortSheet.h"
#include "content/tables/ContentTable.h"
#include "engine/web/HttpServer.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/protection/Encryption.h"
#include "online/server/ContentFolder.h"
#include "support/RunUntil.h"
#include "support/TestResources.h"
#include "support/WorldTest.h"

namespace game {
namespace {

using engine::Files;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

struct Prize {
  int coins = 0;
  void Fields(engine::Fields& f) { f("coins", coins); }
};

class ContentTableTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    // Built-in files may hold comments and a comma after the last entry.
    resources_.Write("Prizes.json", R"([{"coins": 1}, /* more to come */ ])");
    // The server thus has a Production folder from the start, but no Prizes.json in it.
    Serve("Other.json", "");
  }

  // Each one is newer than the one before.
  void Serve(const std::string& name, std::string_view text) {
    const std::string path = folder_.Path("server/Production/" + name);
    ASSERT_TRUE(Files::Write(path, text));
    // The time is set by hand, one second later at each call, because two quick writes could
    // otherwise carry the same time and the newer file would not be known as newer.
    std::filesystem::last_write_time(
        path, std::chrono::file_clock::from_sys(std::chrono::sys_seconds(std::chrono::seconds(++time_))));
  }
  // A new run of the game.
  void Start(const char* builtIn = "Prizes.json") {
    engine::World::Restart();
    auto& downloads = engine::NewObject<DownloadManager>("DownloadManager");
    downloads.Initialize(server_.Address() + "/", server_.Address() + "/");
    checked_.reset();
    prizes_.emplace(ContentSource{.fileName = "Prizes.json", .builtIn = builtIn});
    // The listener is added before Load, so no verdict can be missed. The old verdict was cleared
    // above, or Check would return at once with the one from the last run.
    prizes_->CheckedEvent.Add([this](bool isGood) { checked_ = isGood; });
    prizes_->Load(&downloads);
  }
  bool Check() {
    RunUntil([&] { return checked_.has_value(); });
    // If no verdict comes at all, the answer is false.
    return checked_.value_or(false);
  }
  int Coins() const { return prizes_->Get()->at(0).coins; }

  TestResources resources_;
  // The order matters: content_ takes its path from folder_, and server_ answers from content_.
  // Members are destroyed in reverse, so the server is gone before what it reads from.
  engine::TestFolder folder_;
  online::ContentFolder content_{folder_.Path("server")};
  engine::HttpServer server_{[this](const engine::HttpRequest& request) { return content_.Answer(request); }};
  int time_ = 100;
  std::optional<ContentTable<std::vector<Prize>>> prizes_;
  std::optional<bool> checked_;
};

TEST_F(ContentTableTest, TheNewestCopyThatCanBeReadIsInForce) {
  Start();
  EXPECT_TRUE(Check()) << "the server has none";
  EXPECT_EQ(Coins(), 1);

  // A field unknown to this version is no fault in a served copy, so older games can read newer
  // files.
  Serve("Prizes.json", Encryption::Encrypt(R"([{"coins": 2, "ofALaterVersion": true}])"));
  Start();
  // A new copy replaces the table and does not change it in place. Whoever holds the old one goes
  // on reading 1 while the table already gives 2.
  const auto held = prizes_->Get();
  EXPECT_TRUE(Check());
  EXPECT_EQ(Coins(), 2);
  EXPECT_EQ(held->at(0).coins, 1);

  Start();
  EXPECT_EQ(Coins(), 2) << "before the server has answered";
  EXPECT_TRUE(Check());
  EXPECT_TRUE(prizes_->IsUpToDate());

  // In the run that fetches the bad file, the good table stays in force. The next run can no
  // longer use the kept copy and starts from the built-in one, with 1 coin.
  Serve("Prizes.json", "<html>");
  Start();
  EXPECT_FALSE(Check());
  EXPECT_EQ(Coins(), 2);
  EXPECT_FALSE(prizes_->IsUpToDate());
  Start();
  EXPECT_EQ(Coins(), 1);
  EXPECT_FALSE(Check());
  EXPECT_THAT(TakeErrors(), AllOf(testing::SizeIs(3), testing::Each(HasSubstr("Prizes.json: "))));
}

TEST_F(ContentTableTest, ACopyThatWasDamagedOnItsWayIsFetchedAgain) {
  Serve("Prizes.json", "<html>");
  Start("");
  EXPECT_FALSE(Check());
  EXPECT_FALSE(*prizes_);

  // Serve adds one to the time, so the good file gets the same time as the bad one, 102. It is
  // fetched because the kept copy is damaged and not because the server's is newer.
  --time_;
  Serve("Prizes.json", Encryption::Encrypt(R"([{"coins": 2}])"));
  Start();
  EXPECT_EQ(Coins(), 1);
  EXPECT_TRUE(Check());
  EXPECT_EQ(Coins(), 2);
  EXPECT_THAT(TakeErrors(), testing::SizeIs(2));
}

TEST_F(ContentTableTest, ADamagedCopyIsNamedWithItsFaultAndChangesNothing) {
  ContentTable<std::vector<Prize>> prizes({.fileName = "Prizes.json", .builtIn = "Prizes.json"});
  prizes.Load(nullptr);
  // Added after the first load, so that only the attempts below could set it off.
  prizes.LoadedEvent.Add([] { ADD_FAILURE(); });
  // Each text gets a step further than the one before: no text, not enciphered, broken JSON, null,
  // no list, and last a wrong value in the second row, whose index is 1.
  const std::pair<std::string, const char*> cases[] = {
      {"", "Not a valid encrypted string"},
      {R"([{"coins": 2}])", "Base64"},
      {prizes.ToServedForm(R"([{"coins": 2})"), "line 1"},
      {prizes.ToServedForm("null"), "no table"},
      {prizes.ToServedForm(R"({"coins": 2})"), "is no list"},
      {prizes.ToServedForm(R"([{"coins": 2}, {"coins": "many"}])"), "1.coins"},
  };
  for (const auto& [served, fault] : cases) {
    EXPECT_FALSE(prizes.LoadFromJsonString(served));
    EXPECT_THAT(TakeErrors(), ElementsAre(AllOf(HasSubstr("Prizes.json"), HasSubstr(fault))));
  }
  // A misspelt field is a fault in a built-in file, although a served one may hold unknown fields.
  resources_.Write("Prizes.json", R"([{"cions": 2}])");
  EXPECT_FALSE(prizes.LoadBuiltIn());
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("cions")));
  EXPECT_EQ(prizes->at(0).coins, 1);
}

TEST_F(ContentTableTest, TheCopiesOfACohortSheetAddUp) {
  CohortSheet sheet;
  ContentFile file({.fileName = "LevelTesting.csv", .protection = Protection::EncipheredOrPlain},
                   [&](std::string_view csv, ContentFile::Origin) { sheet.Add(csv); });
  EXPECT_TRUE(file.LoadFromFile(Files::PathOf(Files::Folder::Built, "Content/Production/LevelTesting.csv")));
  EXPECT_TRUE(file.LoadFromString(file.ToServedForm("level,CONTROL,B\n12,30,25,9\n13,31,x\n14,32,26")));
  EXPECT_THAT(TakeErrors(), ElementsAre());
  // A later row replaces the earlier one as a whole: 14 now has 27 for B, and its CONTROL is empty
  // instead of 32.
  EXPECT_TRUE(file.LoadFromString("level,CONTROL,B\n14,,27"));
  EXPECT_FALSE(file.LoadFromString(file.ToServedForm("level,CONTROL\n12,1").substr(0, 30)));
  EXPECT_THAT(TakeErrors(), testing::SizeIs(3));

  // A cohort without a column of its own gets the CONTROL number, as C gets 30. A column that
  // exists but holds no number gives nothing, so 13 in B does not fall back to 31.
  const std::tuple<const char*, const char*, std::optional<int>> cases[] = {
      {"12", "B", 25}, {"12", "C", 30},       {"13", "B", {}},
      {"14", "B", 27}, {"14", "CONTROL", {}}, {"15", "B", {}}};
  for (const auto& [id, cohort, number] : cases) EXPECT_EQ(sheet.GetInt(id, cohort), number) << id << cohort;
}

}  // namespace
}  // namespace game
