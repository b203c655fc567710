#pragma once

#include <string>
#include <vector>

#include "online/server/Service.h"

namespace online {

// Takes a form with "push_key", "user" and "message" on "/push". It reaches no device: each user has an inbox
// with the latest messages.
class PushService : public Service {
 public:
  struct Push {
    std::string key;
    std::string message;

    bool operator==(const Push&) const = default;
  };

  explicit PushService(Server& server);

  engine::HttpAnswer Answer(const engine::HttpRequest& request) override;
  // The oldest first.
  std::vector<Push> Inbox(const std::string& user);

 private:
  Database& database_;
};

}  // namespace online
