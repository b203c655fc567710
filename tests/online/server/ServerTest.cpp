/*
 * Tests the server's foundations with a small service of its own that stores and lists notes. Most
 * calls take the whole way through the client, the web layer and the server, while malformed
 * requests are handed to the server directly. Restarting on the same folder shows what survives:
 * schema steps, damaged files, a full disk, a killed process. Several tests open the database file
 * themselves and close the server first. Errors that the server logs are collected and compared,
 * including their order.
 */
#include <signal.h>

#include <deque>
#include <filesystem>
#include <thread>

#include "engine/device/Device.h"
#include "engine/device/Settings.h"
#include "engine/web/Web.h"
#include "online/Hosts.h"
#include "online/ServiceCall.h"
#include "online/server/Server.h"
#include "support/Line.h"
#include "support/RunUntil.h"
#include "support/TestFolder.h"
#include "support/WebSimulation.h"
#include "support/WorldTest.h"

namespace online {
namespace {

using engine::Files;
using engine::Json;
using testing::ElementsAre;
using testing::HasSubstr;
using Outcome = ServiceAnswer::Outcome;

// NOT NULL matters for the test that adds an empty text, which would fail if it were stored as
// NULL.
constexpr Sql kNotes = "CREATE TABLE notes (text TEXT NOT NULL)";

// Offers two calls. Add writes first and may fail afterwards, which shows whether a failed call is
// undone; List shows what is left.
class NotesService : public JsonService {
 public:
  NotesService(Server& server, std::vector<Sql> steps) : JsonService(server) {
    // Hands over the schema as a list of steps, so that tests can start the server with more or
    // fewer of them.
    server.GetDatabase().Define({"notes", std::move(steps)});
    On("Add", [](Call& call) {
      const std::string& text = call.body["text"].AsText();
      // Comes before both throws on purpose of the test: a refused or broken call has already
      // written something that must vanish again.
      call.db.Run("INSERT INTO notes (text) VALUES (?)", text);
      // A ServiceError reaches the caller with its status, name, message and code.
      if (text == "rude") throw ServiceError(403, "Rude", "Not here", 7);
      // Any other exception gives the caller a general message, and its own text goes to the log
      // only.
      if (text == "buggy") throw std::logic_error("secret");
      // Returns the caller's token, by which a test sees that it arrived.
      return call.Token();
    });
    On("List", [](Call& call) {
      std::string all;
      // Each text is followed by a semicolon, so an empty note still shows: "a" and "" give "a;;".
      for (const Row& row : call.db.All("SELECT text FROM notes ORDER BY rowid")) all += row.Text(0) + ";";
      return all;
    });
  }
};

class ServerTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    Start();
  }
  // The servers go first, while the folder and the settings they were started with still exist.
  // Settings and device are global, and one test replaces the device's online check, so both are
  // put back for the next test.
  void TearDown() override {
    server_.reset();
    StopEmbeddedServer();
    engine::Settings::Reload();
    engine::Device::Instance() = {};
    WorldTest::TearDown();
  }

  // Starts the server or restarts it on the same folder, so the database stays. The old server is
  // destroyed before the new one is built, as emplace does, and the two never share the file. The
  // steps are captured by value because the factory is stored in the options and outlives this
  // call's parameters. The host is set again as the new server has an address of its own.
  void Start(std::vector<Sql> steps = {kNotes}) {
    ServerOptions options{.folder = folder_.Path("server")};
    options.services["notes"] = [=](Server& server) { return std::make_unique<NotesService>(server, steps); };
    server_.emplace(std::move(options));
    engine::Settings::Set("SERVER_HOST", server_->Address());
  }

  // Keeps the test's loop running until the task is done; reading the result earlier would find
  // none.
  template <class T>
  static T Await(engine::Task<T> task) {
    RunUntil([&] { return task.IsDone(); });
    return task.Result();
  }
  static ServiceRequest Note(const std::string& text) {
    return {"notes", "Add", Json::MakeObject({{"text", text}})};
  }
  static ServiceAnswer Add(const std::string& text) { return Await(CallService(Note(text))); }
  // The fallback tells a call that failed from an empty list, which gives "".
  static std::string Notes() { return Await(CallService({"notes", "List"})).body.AsText("no answer"); }
  static engine::WebAnswer Get(const std::string& path) {
    return Await(engine::Web::Send({.url = HostOf("CONTENT_STORAGE_HOST") + path}).Answer());
  }

  engine::TestFolder folder_;
  // Built from folder_, so it has to be declared after it.
  const std::string file_ = folder_.Path("server/server.db");
  std::optional<Server> server_;
};

TEST_F(ServerTest, ACallIsDoneWholeOrNotAtAll) {
  // The text would end the statement and drop the table if it were pasted into the SQL. It must
  // come back unchanged in the list at the end.
  ServiceRequest request = Note("'); DROP TABLE notes; --");
  request.token = "ticket";
  EXPECT_EQ(Await(CallService(request)).body.AsText(), "ticket");
  EXPECT_TRUE(Add("").IsSuccess()) << "an empty text is not NULL";

  ServiceAnswer rude = Add("rude");
  EXPECT_EQ(std::tie(rude.outcome, rude.status, rude.error, rude.code, rude.message),
            std::tuple(Outcome::Refused, 403, "Rude", 7, "Not here"));
  EXPECT_EQ(Add("buggy").message, "The server cannot answer");
  // Exactly one error is logged for the two failures, so the deliberate refusal "rude" leaves no
  // entry.
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("secret")));

  // In turn: JSON that breaks off, JSON that is no object, the wrong method, a service without a
  // call, and a path that merely begins with a service's name.
  const std::tuple<const char*, const char*, const char*, const char*> kMalformed[] = {
      {"POST", "/notes/Add", "{\"text\": ", "MalformedRequest"},
      {"POST", "/notes/Add", "[]", "MalformedRequest"},
      {"GET", "/notes/Add", "{}", "MethodNotAllowed"},
      {"POST", "/notes", "{}", "UnknownCall"},
      {"POST", "/notesAdd", "{}", "UnknownService"},
  };
  for (auto [method, path, body, error] : kMalformed)
    EXPECT_THAT(server_->Answer({.method = method, .path = path, .body = body}).body, HasSubstr(error));
  // The first note, its semicolon, and the semicolon of the empty note. "rude" and "buggy" are
  // missing although both had been inserted.
  EXPECT_EQ(Notes(), "'); DROP TABLE notes; --;;");
}

TEST_F(ServerTest, EachFaultEndsInOneAnswer) {
  const std::pair<Fault, Outcome> kFaults[] = {{Fault::Refuse, Outcome::Refused},
                                               {Fault::Garble, Outcome::Garbled},
                                               {Fault::Cut, Outcome::NoAnswer},
                                               {Fault::Stall, Outcome::NoAnswer}};
  Faults faults;
  game::WebSimulation::Begin({.faults = faults});
  std::vector<Outcome> outcomes, expected;
  for (auto [fault, outcome] : kFaults) {
    // The text is the fault's index, "0" to "3", by which the list below shows which calls the
    // server carried out.
    ServiceRequest request = Note(std::to_string(expected.size()));
    // A stalled answer would never come, so only the time limit ends this call.
    if (fault == Fault::Stall) request.timeLimit = 0.1;
    faults.Add(fault, {.call = "Add", .times = 1});
    expected.push_back(outcome);
    CallService(request, [&](const ServiceAnswer& answer) { outcomes.push_back(answer.outcome); });
    // The callback must not run before CallService returns, since a caller may not be ready for
    // it.
    EXPECT_LT(outcomes.size(), expected.size()) << "never inside the call";
    RunUntil([&] { return outcomes.size() >= expected.size(); });
  }
  faults.Add(Fault::Refuse, {.service = "backend"});
  // Lets one Add pass and refuses the next: "a" is stored, "b" is not, "c" is. The fault before it
  // names another service and must not touch notes.
  faults.Add(Fault::Refuse, {.call = "Add", .after = 1, .times = 1});
  for (const char* text : {"a", "b", "c"}) Add(text);
  // Notes 1 and 2 are there although their callers saw a garbled answer and none at all: no answer
  // does not mean that nothing was done.
  EXPECT_EQ(Notes(), "1;2;a;c;");
  EXPECT_EQ(outcomes, expected);

  server_.reset();
  EXPECT_EQ(Add("late").message, "The server does not answer");
}

TEST_F(ServerTest, TakesEachStepOfASchemaOnce) {
  Add("old");
  constexpr Sql kSecond = "INSERT INTO notes VALUES ('step')";
  // The third step fails, so no call can use the database.
  Start({kNotes, kSecond, "INSERT INTO nowhere VALUES (1)"});
  EXPECT_EQ(Add("lost").error, "StorageFailure");
  // "step" appears once after the failed start and two more starts. A step that was taken is not
  // repeated, and the failed start leaves no second copy of it.
  for (int run = 0; run < 2; ++run) {
    Start({kNotes, kSecond});
    EXPECT_EQ(Notes(), "old;step;");
  }
  // The file has taken two steps and this server knows one. The daily copy is just as far ahead,
  // so an empty database takes over.
  Start({kNotes});
  EXPECT_EQ(Notes(), "") << "of other tables than this version knows nothing can be used, nor of their copy";
  EXPECT_TRUE(Add("new").IsSuccess());
  EXPECT_THAT(TakeErrors(),
              ElementsAre(HasSubstr("nowhere"), HasSubstr("daily copy"), HasSubstr("a new one")));
}

TEST_F(ServerTest, ADatabaseThatCannotBeReadMakesWayForItsDailyCopyOrANewOne) {
  // The server already runs, yet its first call meets this content, as the database is opened only
  // when it is needed.
  ASSERT_TRUE(Files::Write(file_, "no database at all"));
  EXPECT_TRUE(Add("needle").IsSuccess());
  Start();
  EXPECT_EQ(Notes(), "needle;") << "of which a copy is made in the background";
  RunUntil([&] { return Files::Exists(file_ + ".copy"); });
  // Written after the copy was made, so it is missing once the copy takes over.
  Add("of today");
  // Closing the last connection moves SQLite's log into the main file. Before that, the text
  // searched for below might not be in it.
  server_.reset();

  // Damage that shows only when its page is read.
  std::string damaged = *Files::ReadText(file_);
  // Rounds the position down to the start of its 4096-byte page, for example 9000 to 8192, and
  // overwrites the first 16 bytes there. The file keeps its length.
  damaged.replace(damaged.find("needle") / 4096 * 4096, 16, 16, '\xFF');
  ASSERT_TRUE(Files::Write(file_, damaged));
  Start();
  // The call that meets the damage fails; the next one already works on the copy.
  EXPECT_EQ(Add("lost").error, "StorageFailure");
  EXPECT_EQ(Notes(), "needle;");
  EXPECT_EQ(Files::ReadText(file_ + ".broken-1"), "no database at all");
  // Compared outside the macro, so that a failure does not print the whole binary file.
  EXPECT_TRUE(Files::ReadText(file_ + ".broken-2") == damaged);
  EXPECT_THAT(TakeErrors(),
              ElementsAre(HasSubstr("a new one"), HasSubstr("daily copy"), HasSubstr("malformed")));
}

// Each further day would be lost, too.
TEST_F(ServerTest, DamageThatNobodyHasMetIsFoundByTheDailyCopy) {
  server_.reset();
  // Opens the file without a server. The diary has a table of its own, so writing notes does not
  // touch its damaged page.
  const auto open = [&] {
    auto database = std::make_unique<Database>(file_);
    database->Define({"notes", {"CREATE TABLE notes (text); CREATE TABLE diary (text)"}});
    return database;
  };
  // Each of these databases is closed at the end of its line. After the second one the copy exists
  // and contains the diary's entry.
  open()->Transact([](Transaction& db) { db.Run("INSERT INTO diary VALUES ('needle')"); });
  open()->Transact([](Transaction&) {});
  std::string damaged = *Files::ReadText(file_);
  damaged.replace(damaged.find("needle") / 4096 * 4096, 16, 16, '\xFF');
  ASSERT_TRUE(Files::Write(file_, damaged));
  // Makes the copy older than a day, so that a new one is due at the next opening.
  std::filesystem::last_write_time(file_ + ".copy",
                                   std::filesystem::file_time_type::clock::now() - std::chrono::hours(25));

  const auto database = open();
  // Keeps writing while the copy is attempted, and waits until the damaged file has been set
  // aside.
  RunUntil([&] {
    database->Transact([](Transaction& db) { db.Run("INSERT INTO notes VALUES ('busy')"); });
    return Files::Exists(file_ + ".broken-1");
  });
  database->Transact([](Transaction& db) { EXPECT_EQ(db.One("SELECT text FROM diary")->Text(0), "needle"); });
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("copy fails"), HasSubstr("takes its place")));
}

TEST_F(ServerTest, AFullDiskIsAnErrorThatPasses) {
  Add("before");
  // SQLite does not go below the present size, so 1 means that the file cannot grow any more. The
  // large note needs more than ten new pages.
  server_->GetDatabase().Transact([](Transaction& db) { db.Run("PRAGMA max_page_count = 1"); });
  const std::string large(50'000, 'x');
  EXPECT_EQ(Add(large).error, "StorageFull");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("full")));
  EXPECT_EQ(Notes(), "before;");
  // The limit belongs to the connection, and the same server continues without a restart.
  server_->GetDatabase().Transact([](Transaction& db) { db.Run("PRAGMA max_page_count = 100000"); });
  EXPECT_TRUE(Add(large).IsSuccess());
}

TEST_F(ServerTest, TheLogStaysShortWhileManyWriteAndLosesNothing) {
  server_.reset();
  constexpr int kWriters = 2, kNotesEach = 12;
  const std::string megabyte(1 << 20, 'x');
  {
    // The inner scope ends with the threads being joined before the database closes, because they
    // are declared after it.
    Database database(file_);
    database.Define({"notes", {kNotes}});
    auto write = [&] {
      for (int i = 0; i < kNotesEach; ++i)
        database.Transact([&](Transaction& db) { db.Run("INSERT INTO notes VALUES (?)", megabyte); });
    };
    write();
    write();
    // Two rounds have written 24 MiB by now. A log below 20 MiB shows that it was moved into the
    // file in between.
    EXPECT_LT(std::filesystem::file_size(file_ + "-wal"), 20u << 20);
    std::vector<std::jthread> writers;
    for (int i = 0; i < kWriters; ++i) writers.emplace_back(write);
  }
  // Opens the file anew and counts (2 + 2) * 12 = 48 notes, the two rounds above and those of both
  // threads.
  Database(file_).Transact([&](Transaction& db) {
    EXPECT_EQ(db.One("PRAGMA quick_check")->Text(0), "ok");
    EXPECT_EQ(db.One("SELECT count(*) FROM notes WHERE text = ?", megabyte)->Int(0),
              (2 + kWriters) * kNotesEach);
  });
}

TEST_F(ServerTest, WhereNobodySignsInLittleIsTaken) {
  // 9,000 bytes are too many for these calls, which anybody can make without a ticket.
  for (const char* path : {"/push", "/api/consentmanager/v1/datasubjects/dataelements", "/prod/sweepstakes"})
    EXPECT_EQ(server_->Answer({.method = "POST", .path = path, .body = std::string(9000, 'x')}).status, 413);
}

TEST_F(ServerTest, AStrangersPathDoesNotReachTheLog) {
  // The line break could start a forged line in a log, and the length could fill it. The answer is
  // an empty list and nothing is logged.
  const std::string path = "/forged\n" + std::string(300, 'x') + "/TOC.json";
  EXPECT_EQ(server_->Answer({.method = "GET", .path = path}).body, R"({"TOC":[]})");
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

TEST_F(ServerTest, KeepsWhatItAnsweredOverAKill) {
  // Runs in a child process, as SIGKILL ends it without any destructor. The first transaction is
  // complete and must survive; the second is cut off in the middle and must leave nothing.
  auto writeAndDie = [&] {
    Database database(file_);
    database.Define({"notes", {kNotes}});
    database.Transact([](Transaction& db) { db.Run("INSERT INTO notes VALUES ('answered')"); });
    database.Transact([](Transaction& db) {
      db.Run("INSERT INTO notes VALUES ('half')");
      raise(SIGKILL);
    });
  };
  const std::function<void()> mishaps[] = {
      [] {},
      // By who wants the daily copy back, which knows nothing of the second time.
      [&] { Files::Delete(file_); },
      // By who copied it on a full disk.
      [&] { EXPECT_TRUE(Files::Write(file_, "")); },
  };
  // In the second and third round the child adds another "answered", which goes with the deleted
  // or emptied file. The list shows it once, so the database comes from the copy and is not mixed
  // with the log left beside it.
  for (const auto& strike : mishaps) {
    server_.reset();
    EXPECT_EXIT(writeAndDie(), testing::KilledBySignal(SIGKILL), "");
    strike();
    Start();
    EXPECT_EQ(Notes(), "answered;");
    // The next round depends on this copy, so it has to be complete before the file is struck
    // again.
    RunUntil([&] { return Files::Exists(file_ + ".copy"); });
  }
}

// As a class does on a slow line: all the phones have the same address.
TEST_F(ServerTest, WhoeverManyDownloadAtATimeWaitForNoSmallAnswer) {
  const std::string folder = server_->OwnContentFolder() + "/Production/";
  ASSERT_TRUE(Files::Write(folder + "music", std::string(4 << 20, 'x')));
  ASSERT_TRUE(Files::Write(folder + "news", "small"));
  std::filesystem::last_write_time(folder + "music",
                                   std::filesystem::file_time_type::clock::now() - std::chrono::hours(1));
  // A deque does not move its elements as it grows, so the open connections stay where they are.
  std::deque<engine::Line> phones;
  for (int i = 0; i < 40; ++i)
    phones.emplace_back(*server_).Say("GET /Production/music HTTP/1.1\r\nHost: valley\r\n\r\n");
  // Makes sure that downloads are under way before the small file is asked for.
  EXPECT_NE(phones.front().Hear(1), "");
  // With the limit, a blocked answer fails the test instead of holding it up.
  const engine::WebRequest news{.url = HostOf("CONTENT_STORAGE_HOST") + "Production/news", .totalLimit = 10};
  EXPECT_EQ(Await(engine::Web::Send(news).Answer()).body, "small");
}

TEST_F(ServerTest, OneSettingLeadsToContentAndClockOrElseTheGameServesItself) {
  ASSERT_TRUE(Files::Write(server_->OwnContentFolder() + "/RemoteConfig/staging.json", "uploaded"));
  // One day after the epoch, which the Date header below has to repeat.
  server_->SetClock([] { return engine::DateTime::FromUnixSeconds(86400); });
  EXPECT_EQ(Get("RemoteConfig/staging.json").body, "uploaded");
  EXPECT_TRUE(Get("RemoteConfig/production.json").IsSuccess());
  EXPECT_EQ(Get("").headers.Get("Date"), "Fri, 02 Jan 1970 00:00:00 GMT");
  // The database lies in the server's folder but is not among what it hands out.
  EXPECT_EQ(Get("server.db").status, 404);
  // Links in the list use the host and the scheme that the proxy reports, not those of the
  // connection itself.
  EXPECT_THAT(server_
                  ->Answer({.method = "GET",
                            .path = "/RemoteConfig/TOC.json",
                            .headers = {{"Host", "valley.example"}, {"X-Forwarded-Proto", "https"}}})
                  .body,
              HasSubstr("https://valley.example/RemoteConfig/staging.json"))
      << "behind a proxy";

  // The device claims to be offline, so what makes it count as online below is the game's own
  // server alone.
  engine::Device::Instance().isOnline = [] { return false; };
  CountOwnServerAsOnline();
  EXPECT_TRUE(engine::Device::Instance().isOnline());
  // A host whose name merely begins like the local one is somebody else's, so the device's own
  // check decides.
  engine::Settings::Set("SERVER_HOST", "https://localhost.example/");
  EXPECT_FALSE(engine::Device::Instance().isOnline());

  // Without a host the game starts a server of its own in the player's folder, which needs no
  // network.
  engine::Settings::Set("SERVER_HOST", "");
  EXPECT_TRUE(engine::Device::Instance().isOnline());
  EXPECT_THAT(Get("RemoteConfig/staging.json").body, HasSubstr("{"));
  EXPECT_EQ(EmbeddedServer().Folder(), folder_.Path("persistent/Server"));
  EXPECT_TRUE(EmbeddedServer().Find("providers")) << "The player's own server has the test accounts";
}

}  // namespace
}  // namespace online
