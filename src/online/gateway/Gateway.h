#pragma once

#include <vector>

#include "online/server/Service.h"

namespace online {

// The publisher's gateway, below "/prod". It hands out the texts of the consent dialog, which are published
// as ConsentTexts.json among the content, and keeps sweepstakes entries.
class Gateway : public Service {
 public:
  explicit Gateway(Server& server);

  engine::HttpAnswer Answer(const engine::HttpRequest& request) override;
  // Deciphered, the oldest first. One that was sent twice is there once.
  std::vector<engine::Json> SweepstakesEntries(bool ofSandbox = false);

 private:
  engine::Json ConsentTexts(const engine::HttpRequest& request);
  engine::Json Enter(const engine::HttpRequest& request, bool isSandbox);

  Server& server_;
};

}  // namespace online
