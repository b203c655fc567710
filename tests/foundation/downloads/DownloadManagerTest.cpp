/*
 * Runs a real DownloadManager against a local HTTP server and checks which files it fetches, in
 * what order, and what is left on the device. Requests go from the manager through line_, which
 * can cut or silence them, to server_, whose handler answers from a content folder and may spoil
 * the answer. The tests first offer files and keep copies, then call Start, and run the world
 * until enough results have come in. Results, requests, files and preferences are then compared.
 */
#include <chrono>
#include <filesystem>
#include <mutex>

#include "engine/web/HttpServer.h"
#include "foundation/downloads/DownloadManager.h"
#include "online/server/ContentFolder.h"
#include "support/BadLine.h"
#include "support/RunUntil.h"
#include "support/TestFolder.h"
#include "support/WorldTest.h"

namespace game {
namespace {

using engine::Files;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using enum DownloadPriority;

class DownloadManagerTest : public WorldTest {
 protected:
  // Puts a file on the server.
  void Offer(const std::string& name, std::string_view text, int time) {
    std::string path = folder_.Path("server/Production/" + name);
    ASSERT_TRUE(Files::Write(path, text));
    // The modification time is what the manifest gives as the age of the file, so tests set it to
    // compare with the stored timestamps.
    std::filesystem::last_write_time(
        path, std::chrono::file_clock::from_sys(std::chrono::sys_seconds(std::chrono::seconds(time))));
  }
  // Puts a copy on the device, as an earlier run left it.
  void Keep(const std::string& name, std::string_view text, const std::string& time) {
    ASSERT_TRUE(Files::Write(PathOf(name), text));
    // Without a time no preference is written, which stands for a copy of unknown age.
    if (!time.empty()) engine::Preferences::SetText("fileTimestamp_" + name, time);
  }
  std::string PathOf(const std::string& name) const { return folder_.Path("persistent/Downloads/" + name); }

  // Reads silenceLimit_, so a test has to change that first. The listener is added before
  // Initialize, so that no result is missed. Both addresses are those of line_, so that all
  // traffic can be disturbed.
  DownloadManager& Start() {
    auto& manager = engine::NewObject<DownloadManager>("DownloadManager");
    manager.silenceLimit = silenceLimit_;
    manager.DownloadResultEvent.Add([this](const std::string& name, bool success) {
      results_.push_back(name + (success ? "" : " failed"));
    });
    manager.Initialize(line_.Address() + "/", line_.Address() + "/");
    return manager;
  }

  // Counts all results since the test began, not just new ones, so later calls need a higher
  // number.
  void RunUntilResults(std::size_t count) {
    RunUntil([&] { return results_.size() >= count; });
  }

  // How the server spoils its next answer for a path.
  void Spoil(const std::string& path, engine::HttpAnswer how) {
    std::lock_guard guard(lock_);
    faults_[path] = std::move(how);
  }
  // Leaves the list empty, so the next call returns only requests made since. The lock is the one
  // the server's handler takes.
  std::vector<std::string> TakeRequests() {
    std::lock_guard guard(lock_);
    return std::exchange(requests_, {});
  }

  engine::HttpAnswer Answer(const engine::HttpRequest& request) {
    std::lock_guard guard(lock_);
    // Noted before any fault applies, so spoiled requests count too. The suffix marks a request
    // that asks for only a part of the file.
    requests_.push_back(request.path + (request.headers.Has("Range") ? " rest" : ""));
    engine::HttpAnswer answer = content_.Answer(request);
    // Extracting the fault means it spoils one answer only, and the next request gets the true
    // one. A fault without a body keeps the real body, but its status always replaces the real
    // one.
    if (auto fault = faults_.extract(request.path)) {
      if (!fault.mapped().body.empty()) answer.body = fault.mapped().body;
      answer.status = fault.mapped().status;
    }
    return answer;
  }

  engine::TestFolder folder_;
  online::ContentFolder content_{folder_.Path("server")};
  std::mutex lock_;
  std::map<std::string, engine::HttpAnswer> faults_;
  std::vector<std::string> requests_;
  // Declared after the folder, lock, faults and requests that its handler uses, so it is destroyed
  // before them.
  engine::HttpServer server_{[this](const engine::HttpRequest& request) { return Answer(request); }};
  engine::BadLine line_{server_};
  std::vector<std::string> results_;
  double silenceLimit_ = 20;
};

TEST_F(DownloadManagerTest, TakesOverTheTimesOfEarlierVersions) {
  const std::string key = "CdnFileServerTimestamps";
  // A list that can't be read, or has no entries, stays where it is and does not stop the start.
  for (const char* useless : {"no list", R"({"Timestamps": []})"}) {
    engine::Preferences::SetText(key, useless);
    Start();
    EXPECT_EQ(engine::Preferences::GetText(key), useless);
  }
  // Ticks are tenths of a microsecond, and the Unix epoch is 621355968000000000. For "a" 15000000
  // ticks remain, which is 1.5 seconds and rounds to 2; for "b" 1766081045 seconds remain. Once
  // taken over, the old list is removed.
  engine::Preferences::SetText(key, R"({"Timestamps": [
      {"Filename": "a", "TimestampTicks": 621355968015000000},
      {"Filename": "b", "TimestampTicks": 639016778450000000}]})");
  Keep("b", "old", "");
  EXPECT_EQ(Start().GetTimeFileTimestamp("b"), "1766081045");
  EXPECT_EQ(engine::Preferences::GetText("fileTimestamp_a"), "2") << "halves go to the even neighbour";
  EXPECT_FALSE(engine::Preferences::Has(key));
}

TEST_F(DownloadManagerTest, DownloadsTheHighestPriorityFirst) {
  for (const char* name : {"low", "late", "early", "high", "blocker 1"}) Offer(name, name, 100);
  DownloadManager& manager = Start();
  manager.Download("low", High);
  manager.Download("late", Normal);
  manager.Download("early", Normal);
  manager.Download("high", High);
  manager.Download("unknown", Blocker);
  manager.Download("blocker 1", Blocker);
  // Asking again sets the priority anew, so "low" drops from first to last. Asking again with the
  // same priority keeps the place, so "late" stays ahead of "early".
  manager.Download("low", Low);
  manager.Download("late", Normal);
  EXPECT_FALSE(manager.IsInManifest("low"));
  RunUntilResults(6);
  // A name the manifest lacks is reported as a success without a request, so "unknown" is here but
  // not among the requests below.
  EXPECT_THAT(results_, ElementsAre("unknown", "blocker 1", "high", "late", "early", "low"));
  EXPECT_THAT(TakeRequests(), ElementsAre("/Production/TOC.json", "/Production/blocker+1", "/Production/high",
                                          "/Production/late", "/Production/early", "/Production/low"));
  EXPECT_EQ(Files::ReadText(manager.GetDownloadedFilePath("blocker 1")), "blocker 1");
  EXPECT_FALSE(manager.IsDownloaded("unknown"));
  EXPECT_EQ(manager.GetDownloadedFilePath("unknown"), "");

  manager.Download("low", Low);
  manager.Download("unknown", Low);
  EXPECT_THAT(results_, testing::SizeIs(8)) << "what needs no transfer is answered at once";
  manager.Download("", Low);
  EXPECT_EQ(results_.back(), "");
  EXPECT_THAT(TakeRequests(), IsEmpty());
}

TEST_F(DownloadManagerTest, KeepsCopiesInStepWithTheManifest) {
  Offer("fresh", "new fresh", 100);
  Offer("stale", "new stale", 100);
  Offer("timeless", "new timeless", 100);
  Offer("broken time", "new broken time", 100);
  Offer("unwanted", "new unwanted", 100);
  Keep("fresh", "old", "100");
  Keep("stale", "old", "99");
  Keep("timeless", "old", "");
  Keep("broken time", "old", "yesterday");
  Keep("gone", "old", "100");
  Keep("maps/gone", "old", "100");
  Keep("gone.part", "part of the last run", "");
  DownloadManager& manager = Start();
  // Until the manifest arrives, each copy on the device counts as downloaded, but none as up to
  // date.
  EXPECT_TRUE(manager.IsDownloaded("gone"));
  EXPECT_TRUE(manager.IsDownloaded("fresh"));
  EXPECT_FALSE(manager.IsDownloadedAndUpToDate("fresh"));
  EXPECT_EQ(manager.GetTimeFileTimestamp("stale"), "99");

  manager.InitializedEvent.Add([&] {
    EXPECT_TRUE(manager.isInitialized());
    EXPECT_FALSE(manager.IsDownloaded("gone"));
    results_.push_back("manifest");
  });
  manager.Download("timeless", Blocker);
  RunUntilResults(4);
  // Copies that are older, have no time or have an unreadable one are fetched again unasked.
  // "fresh" has the same time and stays, "unwanted" has no copy and is left alone, and what the
  // manifest lacks is deleted before the event.
  EXPECT_THAT(results_, ElementsAre("manifest", "timeless", "broken time", "stale"));
  EXPECT_THAT(Files::ListAll(PathOf("")), ElementsAre("broken time", "fresh", "stale", "timeless"));
  EXPECT_EQ(Files::ReadText(PathOf("fresh")), "old");
  EXPECT_EQ(Files::ReadText(PathOf("stale")), "new stale");
  EXPECT_TRUE(manager.IsDownloadedAndUpToDate("stale"));
  EXPECT_EQ(engine::Preferences::GetText("fileTimestamp_stale"), "100");
}

TEST_F(DownloadManagerTest, KeepsCopiesInSubfolders) {
  Offer("maps/ice", "new", 100);
  // The manifest is given by hand, so that it names a file in a subfolder with the same time as
  // the copy. Only the manifest is then requested.
  Spoil("/Production/TOC.json", {.body = R"({"TOC": [{"fileName": "maps/ice", "lastModifiedOn": 100}]})"});
  Keep("maps/ice", "old", "100");
  DownloadManager& manager = Start();
  manager.Download("maps/ice", Normal);
  RunUntilResults(1);
  EXPECT_TRUE(manager.IsDownloadedAndUpToDate("maps/ice"));
  EXPECT_THAT(TakeRequests(), ElementsAre("/Production/TOC.json"));
}

TEST_F(DownloadManagerTest, GoesOnWhereALostConnectionBrokeOff) {
  const std::string text(300'000, 'x');
  Offer("map", text, 100);
  Offer("other", "other", 100);
  Keep("map", "old", "50");
  line_.Break("/Production/map", 100'000);
  DownloadManager& manager = Start();
  manager.Download("other", Low);
  RunUntilResults(1);
  EXPECT_THAT(results_, ElementsAre("map failed"));
  // The old copy and its time stay in use until the new file is complete.
  EXPECT_EQ(Files::ReadText(manager.GetDownloadedFilePath("map")), "old");
  EXPECT_FALSE(manager.IsDownloadedAndUpToDate("map"));
  EXPECT_EQ(manager.GetTimeFileTimestamp("map"), "50");
  double failedAt = engine::Time::Real();

  RunUntilResults(2);
  // After a failure the manager waits about five seconds before the next transfer, even for
  // another file.
  EXPECT_GT(engine::Time::Real() - failedAt, 4.9);
  manager.Download("map", Normal);
  RunUntilResults(3);
  EXPECT_THAT(results_, ElementsAre("map failed", "other", "map"));
  EXPECT_EQ(TakeRequests().back(), "/Production/map rest");
  EXPECT_EQ(Files::ReadText(PathOf("map")), text);
  EXPECT_TRUE(manager.IsDownloadedAndUpToDate("map"));
}

TEST_F(DownloadManagerTest, TheNextRunGoesOnWithWhatTheLastOneHas) {
  Offer("map", std::string(300'000, 'x'), 100);
  Keep("map", "old", "50");
  line_.Break("/Production/map", 100'000);
  Start();
  RunUntilResults(1);
  // Stands for a new run of the game: the manager is gone, but the files and preferences remain.
  // The unfinished part is kept, as the manifest still lists its file.
  engine::World::Restart();
  TakeRequests();
  Start();
  RunUntilResults(2);
  EXPECT_THAT(results_, ElementsAre("map failed", "map"));
  EXPECT_THAT(TakeRequests(), ElementsAre("/Production/TOC.json", "/Production/map rest"));
}

TEST_F(DownloadManagerTest, NoFaultyFileHoldsUpTheOthers) {
  silenceLimit_ = 0.3;
  for (const char* name : {"silent", "missing", "unwritable", "good"})
    Offer(name, std::string(5000, 'x'), 100);
  line_.Break("/Production/silent", 3000, true);
  Spoil("/Production/missing", {.status = 404});
  // A folder with something in it stands where the partial file has to go, so it can't be opened
  // for writing.
  ASSERT_TRUE(Files::CreateFolder(PathOf("unwritable.part/in the way")));
  DownloadManager& manager = Start();
  // Runs after the listener from Start, so each result is noted before this one asks again and
  // throws. Neither may cost the remaining files their turn.
  manager.DownloadResultEvent.Add([&](const std::string& name, bool success) {
    // The attempt that ends answers this too.
    if (!success) manager.Download(name, Blocker);
    throw std::runtime_error("a listener with a fault");
  });
  for (const char* name : {"silent", "missing", "unwritable", "good"}) manager.Download(name, Normal);
  RunUntilResults(4);
  EXPECT_THAT(results_, ElementsAre("silent failed", "missing failed", "unwritable failed", "good"));
  EXPECT_FALSE(manager.IsDownloaded("missing"));
  EXPECT_THAT(TakeErrors(), testing::Contains(HasSubstr("ERROR: Disk is full or inaccessible!")));
}

TEST_F(DownloadManagerTest, AsksForTheManifestUntilItHasOne) {
  silenceLimit_ = 0.3;
  Offer("level_1.bytes", "level", 100);
  const std::string toc = "/Production/TOC.json";
  // Marks the case that line_ has to play, since no answer of the server can stand for silence.
  constexpr int kSilence = 0;
  engine::HttpAnswer faults[] = {
      {.status = 503}, {.status = kSilence}, {.body = "<html>"}, {.body = R"({"TOC": []})"}};
  DownloadManager* manager = nullptr;
  std::size_t asked = 0;
  for (const engine::HttpAnswer& fault : faults) {
    // Each fault is set once the error of the one before has been seen, in time for the next
    // attempt. The first has to be in place before the manager starts.
    fault.status == kSilence ? line_.Break(toc, 0, true) : Spoil(toc, fault);
    if (!manager) manager = &Start();
    ++asked;
    std::vector<std::string> errors;
    RunUntil([&] { return !(errors = TakeErrors()).empty(); });
    EXPECT_THAT(errors, ElementsAre(HasSubstr(fault.body.empty() ? "Failed to fetch manifest! contentUri:"
                                                                 : "Response is garbage! response:" +
                                                                       std::string(fault.body))));
    EXPECT_THAT(errors[0], testing::Not(HasSubstr("127.0.0.1"))) << "hosts stay out of the log";
    EXPECT_FALSE(manager->isInitialized());
  }
  RunUntil([&] { return manager->isInitialized(); });
  // One request for each of the four faults and one that succeeds. With five seconds after each
  // failure, at least 20 seconds have passed.
  EXPECT_EQ(TakeRequests().size(), asked + 1);
  EXPECT_GE(engine::Time::Real(), 5.0 * static_cast<double>(asked));
  EXPECT_EQ(manager->GetManifest().size(), 1u);
}

TEST_F(DownloadManagerTest, TheGameBringsAServerOfItsOwn) {
  // No address is handed over here, unlike in Start, so the manager has to find its server by
  // itself.
  DownloadManager::CreateInstance();
  DownloadManager& manager = *DownloadManager::Instance();
  RunUntil([&] { return manager.isInitialized(); });
  manager.Download("LevelTesting.csv", Normal);
  RunUntil([&] { return manager.IsDownloadedAndUpToDate("LevelTesting.csv"); });
}

}  // namespace
}  // namespace game
