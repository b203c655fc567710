#include <curl/curl.h>
#include <gmock/gmock.h>
#include <netinet/in.h>

#include <atomic>
#include <deque>
#include <future>
#include <latch>

#include "engine/machine/HttpServer.h"
#include "engine/machine/HttpServerLines.h"
#include "engine/machine/HttpServerWorkers.h"
#include "support/Certificates.h"
#include "support/Line.h"

namespace engine {
namespace {

using testing::EndsWith;
using testing::HasSubstr;
using testing::StartsWith;
using testing::ThrowsMessage;

HttpAnswer Echo(const HttpRequest& request) {
  return {.body = "[" + request.body + "]"};
}

// The headers are left open: whoever uses this adds more of them or the blank line that ends them.
const std::string kPost = "POST / HTTP/1.1\r\nHost: a\r\nConnection: close\r\n";

TEST(HttpServerTest, RefusesWhatIsTooLargeOrMalformed) {
  HttpServer server(Echo, {.bodyLimit = 8});
  const std::string chunks = kPost + "Transfer-Encoding: chunked\r\n\r\n5\r\n12345\r\n";
  // The limit of 8 counts the whole body, also in chunks: 5 + 3 = 8 is taken and 5 + 4 = 9 gives
  // 413. The last case asks for the smallest 64-bit number as a range, which can't be negated
  // without overflow.
  const std::pair<std::string, testing::Matcher<std::string>> cases[] = {
      {kPost + "Content-Length: 8\r\n\r\n12345678", EndsWith("[12345678]")},
      {kPost + "Content-Length: 9\r\n\r\n", StartsWith("HTTP/1.1 413")},
      {kPost + "Content-Length: x\r\n\r\n", StartsWith("HTTP/1.1 400")},
      {chunks + "3\r\n678\r\n0\r\n\r\n", EndsWith("[12345678]")},
      {chunks + "4\r\n6789\r\n0\r\n\r\n", StartsWith("HTTP/1.1 413")},
      {chunks + "FFFFFF\r\n" + std::string(100, 'x'), ""},
      {"GET /a%00b HTTP/1.1\r\nHost: a\r\n\r\n", StartsWith("HTTP/1.1 400")},
      {"GET / HTTP/1.0\r\nRange: bytes=--9223372036854775808\r\n\r\n", EndsWith("[]")},
  };
  for (const auto& [request, answer] : cases) EXPECT_THAT(Line(server).Ask(request), answer) << request;
}

TEST(HttpServerTest, TellsFromWhereARequestCame) {
  HttpServer server(
      [](const HttpRequest& request) { return HttpAnswer{.body = std::to_string(request.source)}; });
  // 127 * 16777216 + 2 = 2130706434, the address as a number in host order. The line break in
  // front makes sure that the body holds nothing else.
  for (const auto& [from, source] :
       {std::pair("127.0.0.2", "\r\n2130706434"), {"127.0.0.3", "\r\n2130706435"}})
    EXPECT_THAT(Line(server, from).Ask(kPost + "\r\n"), EndsWith(source));
}

TEST(HttpServerTest, WhoIsSilentMakesRoomForWhoSpeaks) {
  HttpServer server(Echo, {.connectionLimit = 4});
  Line patient(server, "127.0.0.2"), silent(server), talkative(server);
  talkative.Say("GET / HTTP/1.1\r\nHost: a\r\n");
  Line latest(server);
  // This fifth connection is one more than fits. The address with three lines loses one of them,
  // and that is silent, as talkative has spoken since and latest is newer; patient is older but
  // alone at its address.
  EXPECT_THAT(Line(server, "127.0.0.3").Ask(kPost + "\r\n"), EndsWith("[]"));
  EXPECT_EQ(silent.Hear(), "") << "the one that was quiet the longest, of whoever has the most";
  EXPECT_THAT(patient.Ask(kPost + "\r\n"), EndsWith("[]"));
  EXPECT_THAT(talkative.Ask("Connection: close\r\n\r\n"), EndsWith("[]"));

  HttpServer impatient(Echo, {.idleSeconds = 1});
  EXPECT_EQ(Line(impatient).Ask("GET / HT"), "");
}

TEST(HttpServerTest, WhoAsksTooMuchWaitsForNobodyButHimself) {
  std::latch mayAnswer(1);
  auto work = [&](const HttpRequest& request) {
    if (request.path == "/slow") mayAnswer.wait();
    return Echo(request);
  };
  const std::string slow = "GET /slow HTTP/1.1\r\nHost: a\r\nConnection: close\r\n\r\n";
  HttpServer server(work, {.connectionLimit = 50, .connectionLimitEach = 40});
  std::deque<Line> greedy;
  // These 40 are all held by the latch and fill what one address may have, while 10 of the 50
  // places stay for others.
  for (int i = 0; i < 40; ++i) greedy.emplace_back(server).Say(slow);
  for (int i = 0; i < 40; ++i) EXPECT_THAT(Line(server, "127.0.0.2").Ask(kPost + "\r\n"), EndsWith("[]"));
  EXPECT_EQ(Line(server).Ask(slow), "") << "there is no room for another while all are being answered";
  mayAnswer.count_down();
  for (Line& line : greedy) EXPECT_THAT(line.Hear(), EndsWith("[]"));
}

TEST(HttpServerTest, OneAddressTakesLittleMemory) {
  std::atomic<int> asked = 0;
  auto work = [&](const HttpRequest& request) {
    ++asked;
    return HttpAnswer{.body = std::string(request.path == "/large" ? 8 << 20 : 0, 'x')};
  };
  HttpServer server(work, {.idleSeconds = 60});
  // Promises 8,000,000 bytes but sends 7,000,000, so the server has to keep them and wait for the
  // rest.
  const std::string half = kPost + "Content-Length: 8000000\r\n\r\n" + std::string(7'000'000, 'x');
  std::deque<Line> greedy;
  for (int i = 0; i < 4; ++i) greedy.emplace_back(server).Say(half);
  EXPECT_EQ(Line(server).Ask(half), "");
  EXPECT_THAT(Line(server, "127.0.0.2").Ask(half + std::string(1'000'000, 'x')), HasSubstr("200 OK"));

  asked = 0;
  greedy.clear();
  for (int i = 0; i < 40; ++i) greedy.emplace_back(server).Say("GET /large HTTP/1.1\r\nHost: a\r\n\r\n");
  for (int i = 0; i < 40; ++i)
    EXPECT_THAT(Line(server, "127.0.0.2").Ask(kPost + "\r\n"), HasSubstr("200 OK"));
  EXPECT_LE(asked, 40 + 9) << "nobody reads the answers, so no more are made";
}

TEST(HttpServerTest, TheSystemKeepsLittleForWhoReadsNothing) {
  std::optional<HttpServer> server(
      std::in_place, [](const HttpRequest&) { return HttpAnswer{.body = std::string(8 << 20, 'x')}; });
  Line silent(*server);
  silent.Say("GET / HTTP/1.1\r\nHost: a\r\n\r\n");
  // Makes sure that the answer has begun before the server is taken away; what can still be read
  // afterwards is what the system had buffered.
  EXPECT_NE(silent.Hear(1), "");
  server.reset();
  EXPECT_LT(silent.Hear().size(), 256u << 10) << "also what this side of the line has taken in";
}

TEST(HttpServerTest, ManyAddressesTakeLittleMemoryTogether) {
  constexpr std::size_t kEach = 1 << 20, kSmall = 1000;
  constexpr std::uint32_t kGreedy = 100;
  std::atomic<std::uint32_t> taken = 0, answered = 0;
  std::promise<void> isAnswered;
  HttpServerLines lines(1000, 1000, kEach, 8 * kEach);
  HttpServerWorkers workers(1, 1, kEach, 8 * kEach);
  for (std::uint32_t address = 1; address <= kGreedy; ++address) {
    const sockaddr_in from{.sin_family = AF_INET, .sin_addr = {htonl(address)}};
    HttpServerLines::Line& line = *lines.Open(-1, reinterpret_cast<const sockaddr&>(from));
    EXPECT_TRUE(lines.Receive(line, kSmall)) << "who asks little is heard";
    // Receive gives true or false, added as 1 or 0. All addresses share 8 MiB and each wants 1, so
    // about 8 of the 100 get it.
    taken += lines.Receive(line, kEach - kSmall);
    workers.Hold(address, kEach - 1);
    workers.Add(address, [&] { ++answered; });
  }
  workers.Hold(0, kSmall);
  workers.Add(0, [&] { isAnswered.set_value(); });
  EXPECT_EQ(isAnswered.get_future().wait_for(std::chrono::seconds(10)), std::future_status::ready)
      << "a small answer that is on its way holds up no other";
  workers.Release(0, kSmall);
  EXPECT_LE(taken, 10u);
  EXPECT_LE(answered, 10u) << "who does not read what was answered is answered no more";
  // Comes after the counts were checked, because releasing may let waiting work go on, and
  // answered would rise.
  for (std::uint32_t address = 1; address <= kGreedy; ++address) workers.Release(address, kEach - 1);
}

TEST(HttpServerTest, SaysWhyItCannotListen) {
  HttpServer server(Echo);
  const std::pair<HttpOptions, const char*> cases[] = {
      {{.port = Line::PortOf(server.Address())}, "in use"},
      {{.port = 70000}, "no such port"},
      {{.address = "valley"}, "no IP address"},
      {{.certificate = "a", .privateKey = "b"}, "certificate"}};
  for (const auto& [options, reason] : cases)
    EXPECT_THAT([&] { HttpServer(Echo, options); }, ThrowsMessage<std::runtime_error>(HasSubstr(reason)));
}

TEST(HttpServerTest, SpeaksOnlyTlsWithACertificate) {
  HttpOptions options = WithCertificate();
  HttpServer server(Echo, options);
  ASSERT_THAT(server.Address(), StartsWith("https://"));
  EXPECT_THAT(Line(server).Ask(kPost + "\r\n"), testing::Not(HasSubstr("HTTP")));

  std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> client(curl_easy_init(), curl_easy_cleanup);
  // The server's own certificate serves the client as its authority. curl keeps a pointer to these
  // bytes without copying them, so options has to stay alive and unchanged.
  curl_blob trusted{options.certificate.data(), options.certificate.size()};
  curl_easy_setopt(client.get(), CURLOPT_URL, server.Address().c_str());
  curl_easy_setopt(client.get(), CURLOPT_PROXY, "");
  curl_easy_setopt(client.get(), CURLOPT_CAINFO_BLOB, &trusted);
  curl_easy_setopt(client.get(), CURLOPT_NOBODY, 1L);
  curl_easy_setopt(client.get(), CURLOPT_FAILONERROR, 1L);
  EXPECT_EQ(curl_easy_perform(client.get()), CURLE_OK);

  // Only so does the client itself still know the old ones.
  curl_easy_setopt(client.get(), CURLOPT_SSL_CIPHER_LIST, "ALL:@SECLEVEL=0");
  for (const auto [version, outcome] : {std::pair(CURL_SSLVERSION_MAX_TLSv1_0, CURLE_SSL_CONNECT_ERROR),
                                        std::pair(CURL_SSLVERSION_MAX_TLSv1_1, CURLE_SSL_CONNECT_ERROR),
                                        std::pair(CURL_SSLVERSION_MAX_TLSv1_2, CURLE_OK)}) {
    // The low half holds the oldest version allowed and the high half the newest, so each round
    // raises the upper end and keeps TLS 1.0 as the lower.
    curl_easy_setopt(client.get(), CURLOPT_SSLVERSION, long{CURL_SSLVERSION_TLSv1_0} | long{version});
    EXPECT_EQ(curl_easy_perform(client.get()), outcome);
  }
}

}  // namespace
}  // namespace engine
