#pragma once

#include <string>

#include "engine/web/HttpServer.h"

struct CertificateTraits {
  std::string address = "127.0.0.1";
  // It is valid for two hours around this many hours from now.
  int hoursAhead = 0;
  // Who signs it; with none it signs itself, and may sign others.
  const engine::HttpOptions* authority = nullptr;
};

// The options of a server with a new key, and a certificate for it.
engine::HttpOptions WithCertificate(const CertificateTraits& traits = {});
