#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "online/backend/service/PlayerCall.h"

namespace online::teams {

// A way into a team that waits for the other side's answer.
struct Opportunity {
  std::string teamId;
  std::string playerId;
  std::string entityId;
  engine::DateTime expires;
};

// All applications, or all invitations. They ask for no rights. One that has expired is as good as gone.
class Opportunities {
 public:
  static constexpr engine::TimeSpan kLifetime{7 * engine::TimeSpan::kDay};

  constexpr explicit Opportunities(int kind) : kind_(kind) {}

  // Renews one that is there.
  Opportunity Open(PlayerCall& call, const std::string& teamId, const std::string& playerId) const;
  void Close(PlayerCall& call, std::string_view teamId, std::string_view playerId) const;
  bool Stands(PlayerCall& call, std::string_view teamId, std::string_view playerId) const;
  // The oldest first.
  std::vector<Opportunity> OfTeam(PlayerCall& call, std::string_view teamId) const;
  std::vector<Opportunity> OfPlayer(PlayerCall& call, std::string_view playerId) const;

 private:
  // As it is stored.
  int kind_;
};

inline constexpr Opportunities applications(0);
inline constexpr Opportunities invitations(1);

}  // namespace online::teams
