/*
 * Sends a request to a local server for each certificate and reads the error text of the transfer.
 * The trusted authority is a process-wide setting of Web, so the order of the steps counts.
 */
#include <gmock/gmock.h>

#include "engine/resources/Template.h"
#include "engine/web/Web.h"
#include "support/Certificates.h"
#include "support/RunUntil.h"
#include "support/WorldTest.h"

namespace {

using namespace engine;
using testing::HasSubstr;

class CertificateTest : public WorldTest {};

// Why it is refused; empty when it is not.
std::string RefusalOf(const HttpOptions& options) {
  HttpServer server([](const HttpRequest&) { return HttpAnswer(); }, options);
  WebTransfer transfer = Web::Send({.url = server.Address()});
  RunUntil([&] { return transfer.IsDone(); });
  return transfer.Answer().Result().ErrorText();
}

TEST_F(CertificateTest, OnlyAValidOneOfATrustedAuthorityIsAccepted) {
  const HttpOptions authority = WithCertificate();
  const HttpOptions valid = WithCertificate({.authority = &authority});
  Web::TrustOnly(authority.certificate);
  EXPECT_EQ(RefusalOf(valid), "");
  EXPECT_THAT(RefusalOf(WithCertificate()), HasSubstr("self-signed"));
  // These two come from the trusted authority, so each is refused for its one flaw alone: the
  // validity has run out, or the address isn't the server's.
  EXPECT_THAT(RefusalOf(WithCertificate({.hoursAhead = -5, .authority = &authority})), HasSubstr("expired"));
  EXPECT_THAT(RefusalOf(WithCertificate({.address = "10.0.0.1", .authority = &authority})),
              HasSubstr("name"));

  // Comes last because it replaces the trust in the test's own authority, and the certificate
  // accepted above is then refused.
  Instantiate(Load<Template>("CloudServices"));
  EXPECT_THAT(RefusalOf(valid), HasSubstr("issuer"));
}

}  // namespace
