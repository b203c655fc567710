#pragma once

#include <functional>

#include "online/backend/BackendRecords.h"
#include "online/scores/ScoreBoards.h"

namespace online {

struct ServiceAnswer;

// The boards on the server that the settings name.
class HttpScoreBoards : public ScoreBoards {
 public:
  struct Account {
    std::string environment;
    std::string deviceId;
    std::string secret;
    std::string playerName;
    // With the back-end; none before the player has signed in there.
    std::optional<SessionContext> session;
  };

  // Asked before each call; it throws a GameServicesError while nobody is signed in.
  explicit HttpScoreBoards(std::function<Account()> account) : account_(std::move(account)) {}

  engine::Task<ScorePage> GetScores(std::string board, int offset, int limit, bool withMetadata) override;
  engine::Task<> AddPlayerScore(std::string board, double score, engine::Json metadata) override;
  engine::Task<std::vector<ScoreEntry>> GetPlayerRange(std::string board, int rangeLimit) override;
  engine::Task<> RaisePlayerScore(std::string board, std::string versionId, int total,
                                  engine::Json metadata) override;
  engine::Task<std::optional<ScoreEntry>> GetPlayerScore(std::string board, std::string versionId) override;
  engine::Task<ScoreVersion> GetLiveVersion(std::string board) override;

 private:
  engine::Task<engine::Json> Ask(std::string call, std::string board, engine::Json::Object arguments);

  static engine::Task<ServiceAnswer> Send(const Account& account, std::string call, engine::Json body);

  std::function<Account()> account_;
};

}  // namespace online
