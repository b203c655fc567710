/*
 * Sends requests with Web::Send to an HttpServer that runs in the same process, and checks the
 * answers and the files that come of them. Most go straight to url_, while those to line_ pass
 * through a BadLine that can be told to disturb an answer. Await runs the main thread's work until
 * a transfer is done, so the transfers finish only while a test waits this way. Downloads land in
 * a folder of the fixture.
 */
#include <gmock/gmock.h>
#include <signal.h>
#include <sys/resource.h>

#include <chrono>
#include <thread>

#include "engine/data/Format.h"
#include "engine/web/DownloadFile.h"
#include "engine/web/HttpServer.h"
#include "engine/web/Web.h"
#include "support/BadLine.h"
#include "support/TestFolder.h"

namespace engine {
namespace {

using testing::HasSubstr;
using testing::IsEmpty;

// Runs frames until the answer is there, and fails a frame that was held up.
WebAnswer Await(const WebTransfer& transfer) {
  // The 20 seconds end a transfer that hangs, so that the test fails instead of standing still.
  auto start = std::chrono::steady_clock::now();
  while (!transfer.IsDone() && std::chrono::steady_clock::now() - start < std::chrono::seconds(20)) {
    auto frame = std::chrono::steady_clock::now();
    RunMainThreadWork();
    // Only the main thread's work is measured, not the sleep after it. A transfer that blocks the
    // main thread for 100 milliseconds or longer fails the test even if its answer is right.
    EXPECT_LT(std::chrono::steady_clock::now() - frame, std::chrono::milliseconds(100));
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  // The loop also ends when time runs out, so it has to be asked again whether there is a result.
  // The made-up failure then shows up in the caller's comparison.
  return transfer.IsDone() ? transfer.Answer().Result() : WebAnswer{.failure = "no answer ever came"};
}

// Each number is the offset at which it stands, as in "0 2 4 6 8 10 13 ". A piece that is lost,
// doubled or put in the wrong place therefore changes the text. The last number may be cut off:
// Pattern(5) is "0 2 4".
std::string Pattern(std::size_t size) {
  std::string text;
  while (text.size() < size) text += std::to_string(text.size()) + " ";
  return text.substr(0, size);
}

class WebTest : public testing::Test {
 protected:
  HttpAnswer Answer(const HttpRequest& request) {
    if (request.path == "/echo") {
      // The header is asked for in an odd mix of cases on purpose, since header names don't depend
      // on case. Missing headers leave their place empty, which explains the double spaces in the
      // expected texts.
      std::string text = request.method + " " + request.query + " " + request.headers.Get("CONTENT-type") +
                         " [" + request.headers.Get("X-Key") + "] " + request.body;
      return {.body = text, .headers = {{"X-Answer", "yes"}}};
    }
    if (request.path == "/moved") return {.status = 302, .headers = {{"Location", "/echo?moved"}}};
    if (request.path == "/file") return {.body = content_};
    if (request.path == "/wrong") throw std::runtime_error("broken handler");
    return {.status = 404, .body = "nothing here"};
  }

  // Stands before server_, whose handler reads it, so that it is built earlier and destroyed later
  // than the server. Tests change it only between transfers that have ended.
  std::string content_ = Pattern(300'000);
  TestFolder folder_;
  HttpServer server_{[this](const HttpRequest& request) { return Answer(request); }};
  std::string url_ = server_.Address();
  // Needs the server's address and therefore comes after server_. Requests reach it by its own
  // Address().
  BadLine line_{server_};
};

TEST_F(WebTest, SendsMethodsHeadersAndBodies) {
  WebAnswer get = Await(Web::Send({.url = url_ + "/echo?a=1", .headers = {{"x-key", ""}}}));
  EXPECT_EQ(get.body, "GET a=1  [] ");
  EXPECT_EQ(get.headers.Get("x-answer"), "yes");
  EXPECT_NE(get.headers.Get("DATE"), "");

  // No method is given, and the form alone makes it a POST. In the values a space becomes "+", "&"
  // becomes "%26" and "=" becomes "%3d", so that "1&2=3" isn't split into two fields.
  WebAnswer form = Await(Web::Send({.url = url_ + "/echo", .form = {{"user", "a b"}, {"message", "1&2=3"}}}));
  EXPECT_EQ(form.body, "POST  application/x-www-form-urlencoded [] user=a+b&message=1%262%3d3");

  WebAnswer put = Await(Web::Send({.url = url_ + "/echo",
                                   .method = "PUT",
                                   .headers = {{"Content-Type", "text/json"}, {"X-Key", "k"}},
                                   .body = "{}"}));
  EXPECT_EQ(put.body, "PUT  text/json [k] {}");

  // The content begins with a zero byte and needs its length of 2, or the string would end before
  // it. The comparison below counts 8 bytes in the same way: four of line breaks, the two of the
  // content and two after it.
  WebAnswer parts = Await(Web::Send(
      {.url = url_ + "/echo",
       .method = "POST",
       .parts = {{.name = "uploadedfiles", .content = std::string("\0x", 2), .fileName = "a.json"}}}));
  EXPECT_THAT(parts.body, HasSubstr("POST  multipart/form-data; boundary="));
  EXPECT_THAT(parts.body, HasSubstr("name=\"uploadedfiles\"; filename=\"a.json\""));
  EXPECT_THAT(parts.body, HasSubstr(std::string("\r\n\r\n\0x\r\n", 8)));

  // The redirect is followed, and the answer is that of the second address, with its query
  // "moved".
  EXPECT_EQ(Await(Web::Send({.url = url_ + "/moved"})).body, "GET moved  [] ");
  // A line break in a value would start a header of its own. The request must fail rather than be
  // sent with an "X-Other".
  EXPECT_THAT(Await(Web::Send({.url = url_ + "/echo", .headers = {{"X-Key", "1\r\nX-Other: 2"}}})).failure,
              HasSubstr("line break"));
}

TEST_F(WebTest, TellsNoConnectionStatusAndBrokenBodiesApart) {
  // A 404 is an answer like others: failure stays empty and the body is kept, yet it doesn't count
  // as success.
  WebAnswer missing = Await(Web::Send({.url = url_ + "/nowhere"}));
  EXPECT_EQ(missing.status, 404);
  EXPECT_EQ(missing.failure, "");
  EXPECT_EQ(missing.body, "nothing here");
  EXPECT_EQ(missing.ErrorText(), "HTTP status 404");
  EXPECT_FALSE(missing.IsSuccess());

  // The headers have arrived before the line breaks, so the status is 200 although the body is not
  // whole. Whoever looks at the status alone would take it for a success.
  line_.Break("/file", 3000);
  WebAnswer cut = Await(Web::Send({.url = line_.Address() + "/file"}));
  EXPECT_EQ(cut.status, 200);
  EXPECT_NE(cut.failure, "");
  EXPECT_FALSE(cut.IsSuccess());

  // The address is valid, but its server is destroyed at the end of the block, so nobody listens
  // there any more.
  std::string gone;
  {
    HttpServer other([](const HttpRequest&) { return HttpAnswer(); });
    gone = other.Address();
  }
  // Nothing that fails before an answer comes may leave a status, be it a refused connection, a
  // malformed address, another protocol or an empty address.
  for (const std::string& url :
       {gone, std::string("no address"), std::string("ftp://127.0.0.1/"), std::string()}) {
    WebAnswer none = Await(Web::Send({.url = url}));
    EXPECT_EQ(none.status, 0) << url;
    EXPECT_NE(none.ErrorText(), "") << url;
  }
}

TEST_F(WebTest, EndsByItsTimeLimits) {
  line_.Break("/file", 3000, true);
  line_.Break("/echo", 0, true);
  // Both transfers are under way before the first Await. One has a limit for its whole duration,
  // the other for the time in which nothing arrives.
  WebTransfer total = Web::Send({.url = line_.Address() + "/file", .totalLimit = 0.2});
  WebTransfer silence = Web::Send({.url = line_.Address() + "/echo", .silenceLimit = 0.3});
  EXPECT_EQ(Await(Web::Send({.url = url_ + "/echo"})).status, 200) << "others go on meanwhile";
  // Either wording is accepted for both, as the test is about the transfers ending at all.
  for (const WebTransfer* transfer : {&total, &silence})
    EXPECT_THAT(Await(*transfer).failure, testing::AnyOf(HasSubstr("silent"), HasSubstr("timed out")));
}

TEST_F(WebTest, ReplacesAFileOnlyByAWholeOneAndGoesOnWhereItBrokeOff) {
  std::string file = folder_.Path("downloads/level.bytes");
  WebRequest request{.url = line_.Address() + "/file", .file = file};
  ASSERT_TRUE(Files::Write(file, "old"));
  // Break has to be called again before each transfer that is to be cut, since the one after it
  // goes through.
  line_.Break("/file", 100'000);
  EXPECT_FALSE(Await(Web::Send(request)).IsSuccess());
  EXPECT_EQ(Files::ReadText(file), "old");
  // Without resume nothing is left beside the old file, not even the part that had arrived.
  EXPECT_THAT(Files::List(folder_.Path("downloads")), testing::ElementsAre("level.bytes"));

  // From here on a broken transfer keeps its part, and the next request for the same file goes on
  // from it.
  request.resume = true;
  line_.Break("/file", 100'000);
  EXPECT_FALSE(Await(Web::Send(request)).IsSuccess());
  WebTransfer rest = Web::Send(request);
  WebAnswer answer = Await(rest);
  // Status 206 shows that just the rest was sent. Received() still gives the full 300,000, so it
  // includes what was kept from before.
  EXPECT_EQ(answer.status, 206);
  EXPECT_EQ(rest.Received(), 300'000);
  EXPECT_EQ(Files::ReadText(file), content_);

  // The content changes between the two transfers.
  line_.Break("/file", 100'000);
  EXPECT_FALSE(Await(Web::Send(request)).IsSuccess());
  // The kept part no longer fits the content. Going on from it would mix two versions, so the
  // whole file is expected again, with status 200.
  content_ = "new " + content_;
  EXPECT_EQ(Await(Web::Send(request)).status, 200);
  EXPECT_EQ(Files::ReadText(file), content_);
  EXPECT_THAT(Files::List(folder_.Path("downloads")), testing::ElementsAre("level.bytes"));

  // The body of an error must not take the place of the file that is there.
  request = {.url = url_ + "/nowhere", .file = file};
  EXPECT_EQ(Await(Web::Send(request)).status, 404);
  EXPECT_EQ(Files::ReadText(file), content_);
  // The path leads through a regular file as if it were a folder, so it can't be created.
  request = {.url = url_ + "/file", .file = file + "/below"};
  EXPECT_THAT(Await(Web::Send(request)).failure, HasSubstr("Cannot write"));
}

TEST_F(WebTest, APartThatFillsTheDiskLeavesItToTheSaves) {
  // Writing beyond the limit for file sizes raises SIGXFSZ, which ends the process by default.
  // Once it is ignored, the write fails with an error instead.
  const auto old = signal(SIGXFSZ, SIG_IGN);
  rlimit usual;
  getrlimit(RLIMIT_FSIZE, &usual);
  // Just the soft limit is lowered, to a third of the 300,000 bytes to come. With the hard limit
  // unchanged, the process may raise the soft one again afterwards.
  const rlimit small{100'000, usual.rlim_max};
  setrlimit(RLIMIT_FSIZE, &small);
  const WebAnswer answer = Await(
      Web::Send({.url = url_ + "/file", .file = folder_.Path("downloads/level.bytes"), .resume = true}));
  // The limit and the signal belong to the whole process, so they are put back before anything is
  // checked.
  setrlimit(RLIMIT_FSIZE, &usual);
  signal(SIGXFSZ, old);
  EXPECT_THAT(answer.failure, HasSubstr("Cannot write"));
  // Despite resume the part is removed here, as keeping it would leave the disk full.
  EXPECT_THAT(Files::List(folder_.Path("downloads")), testing::IsEmpty());

  DownloadFile file(folder_.Path("downloads/level.bytes"));
  ASSERT_TRUE(file.StartAnew(""));
  EXPECT_TRUE(file.HasRoomFor(100));
  const auto space = std::filesystem::space(folder_.Path("downloads"));
  // A download as large as the free space would fit exactly but leave nothing over, and so it is
  // refused.
  EXPECT_FALSE(file.HasRoomFor(static_cast<std::int64_t>(space.available)))
      << "no byte is written of one that leaves no room for a save";
}

TEST_F(WebTest, ServesRangesAndRefusesWhatClimbsOut) {
  content_ = "0123456789";
  // The content has the positions 0 to 9, and both ends of a range count: 2-4 is three bytes. An
  // end of 99 is cut to 9, while a start at 10 lies behind the last byte and gives 416. A range
  // that can't be read, or one in another unit, is ignored and the whole is sent.
  const std::tuple<const char*, int, const char*> kRanges[] = {
      {"bytes=2-4", 206, "234"},        {"bytes=7-", 206, "789"}, {"bytes=-2", 206, "89"},
      {"bytes=5-99", 206, "56789"},     {"bytes=10-", 416, ""},   {"bytes=-", 200, "0123456789"},
      {"lines=1-2", 200, "0123456789"},
  };
  for (auto [range, status, body] : kRanges) {
    WebAnswer answer = Await(Web::Send({.url = url_ + "/file", .headers = {{"Range", range}}}));
    EXPECT_EQ(answer.status, status) << range;
    EXPECT_EQ(answer.body, body) << range;
  }
  // "%2e%2e" stands for "..", and two of them after one folder lead above the root. This shows
  // that the path is checked after decoding.
  EXPECT_EQ(Await(Web::Send({.url = url_ + "/a/%2e%2e/%2e%2e/secret"})).status, 400);
  // The handler throws, and the server turns that into a status instead of going down with it.
  EXPECT_EQ(Await(Web::Send({.url = url_ + "/wrong"})).status, 500);
  EXPECT_THAT(Await(Web::Send({.url = url_ + "/file", .method = "HEAD"})).body, IsEmpty());
}

}  // namespace
}  // namespace engine
