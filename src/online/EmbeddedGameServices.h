/*
 * Declares game services that live in the game itself, with kept_ as the account in memory and
 * file_ as the way to its copy on disk.
 */
#pragma once

#include <optional>

#include "engine/files/FileWriter.h"
#include "online/GameServices.h"
#include "online/scores/HttpScoreBoards.h"

namespace online {

// Keeps the account in a file and takes the configuration from the content server:
// RemoteConfig/production.json.
class EmbeddedGameServices : public GameServices {
 public:
  engine::Task<> Initialize(std::string environment) override;
  engine::Task<> SignInAnonymously() override;
  std::string PlayerId() const override;
  void ClearSessionToken() override;
  // Empty while the account has no name, which is what EnsureName tests.
  std::string PlayerName() const override { return kept_["playerName"].AsText(); }
  engine::Task<std::string> GetPlayerName(bool mayGenerate) override;
  ScoreBoards& Boards() override { return boards_; }
  engine::Task<Fetched> FetchConfiguration() override;
  const engine::Json& Configuration() const override { return kept_["configuration"]; }

 private:
  HttpScoreBoards::Account SignedInAccount();
  void EnsureName();
  std::string FilePath() const;
  void Keep(const char* name, engine::Json value);

  std::string environment_;
  // Empty until Initialize has run.
  std::optional<engine::FileWriter> file_;
  bool isSignedIn_ = false;
  // Holds "playerId", "secret", "playerName" and "configuration", as they stand in the file.
  engine::Json kept_;
  // The callback holds this, so the object must not be moved or copied. It throws while nobody is
  // signed in.
  HttpScoreBoards boards_{[this] { return SignedInAccount(); }};
};

}  // namespace online
