/*
 * Runs an HttpServer whose handler sends the request's body back in brackets, and checks what the
 * server itself decides before or around that handler. Raw requests go over a Line, so that
 * malformed ones can be sent byte for byte. The test of TLS uses libcurl as a client that checks
 * the certificate. Failures to listen are expected as exceptions from the constructor.
 */
#include <curl/curl.h>
#include <gmock/gmock.h>
#include <netinet/in.h>

#include "engine/web/HttpServer.h"
#include "support/Certificates.h"
#include "support/Line.h"

namespace engine {
namespace {

using testing::EndsWith;
using testing::HasSubstr;
using testing::StartsWith;
using testing::ThrowsMessage;

// The brackets show that the handler ran: a request with no body is answered with "[]", while a
// refusal by the server has none.
HttpAnswer Echo(const HttpRequest& request) {
  return {.body = "[" + request.body + "]"};
}

// The blank line that ends the headers is left out, so that a case can add headers of its own.
// "Connection: close" asks the server to end the connection after its answer.
const std::string kPost = "POST / HTTP/1.1\r\nHost: a\r\nConnection: close\r\n";

TEST(HttpServerTest, RefusesWhatIsTooLargeOrMalformed) {
  // With a limit of 8 bytes the cases can stand right at the edge: 8 pass and 9 don't.
  HttpServer server(Echo, {.bodyLimit = 8});
  // Holds a first chunk of 5 bytes and leaves the body open. A case that adds 3 reaches the limit
  // of 8, one that adds 4 goes over it with 9.
  const std::string chunks = kPost + "Transfer-Encoding: chunked\r\n\r\n5\r\n12345\r\n";
  // A body announced with 9 bytes is refused on its header alone, since none of it is sent. The
  // chunk of FFFFFF announces 16,777,215 bytes, and no answer is expected at all. The last range
  // holds the lowest 64-bit number, which has no positive counterpart, and the request is still
  // answered as usual.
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

TEST(HttpServerTest, SaysWhyItCannotListen) {
  HttpServer server(Echo);
  // The first case needs the server above to be alive still, since that one holds the port. 70000
  // lies above 65535, the highest port there is.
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
  // The request is sent unencrypted to the TLS port. What comes back, if anything, must not be an
  // HTTP answer.
  EXPECT_THAT(Line(server).Ask(kPost + "\r\n"), testing::Not(HasSubstr("HTTP")));

  std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> client(curl_easy_init(), curl_easy_cleanup);
  // The blob's flags stay zero, which tells libcurl not to copy the data. The options must
  // therefore outlive the transfers below.
  curl_blob trusted{options.certificate.data(), options.certificate.size()};
  curl_easy_setopt(client.get(), CURLOPT_URL, server.Address().c_str());
  // An empty proxy overrides one from the environment, which would otherwise stand between the
  // client and the local server.
  curl_easy_setopt(client.get(), CURLOPT_PROXY, "");
  curl_easy_setopt(client.get(), CURLOPT_CAINFO_BLOB, &trusted);
  curl_easy_setopt(client.get(), CURLOPT_NOBODY, 1L);
  // Makes a status of 400 or more an error of the transfer, so CURLE_OK below stands for an
  // accepted certificate and a good status at once.
  curl_easy_setopt(client.get(), CURLOPT_FAILONERROR, 1L);
  EXPECT_EQ(curl_easy_perform(client.get()), CURLE_OK);

  // Only so does the client itself still know the old ones.
  curl_easy_setopt(client.get(), CURLOPT_SSL_CIPHER_LIST, "ALL:@SECLEVEL=0");
  for (const auto [version, outcome] : {std::pair(CURL_SSLVERSION_MAX_TLSv1_0, CURLE_SSL_CONNECT_ERROR),
                                        std::pair(CURL_SSLVERSION_MAX_TLSv1_1, CURLE_SSL_CONNECT_ERROR),
                                        std::pair(CURL_SSLVERSION_MAX_TLSv1_2, CURLE_OK)}) {
    // The lowest and the highest version share one option, in separate bits, and so are joined
    // with "or". The lowest stays at TLS 1.0 while the highest rises, so a failure up to 1.1 means
    // that the server takes neither of the old ones.
    curl_easy_setopt(client.get(), CURLOPT_SSLVERSION, long{CURL_SSLVERSION_TLSv1_0} | long{version});
    EXPECT_EQ(curl_easy_perform(client.get()), outcome);
  }
}

}  // namespace
}  // namespace engine
