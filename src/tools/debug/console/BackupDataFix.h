#pragma once

#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/objects/Component.h"

namespace game {

struct LoadFromAzureResult;

// For operators: rebuilds the cloud records of a list of players from their backups, one after the other.
// Only a server with the setting SERVER_ALLOWS_TESTERS lets it write them.
class BackupDataFix : public engine::Component {
 public:
  void FixPlayersData();
  bool IsFixing() const { return fixing_.IsRunning(); }

  // A line of the file is an id, or an old id and the one to repair in its place.
  void loadPlayerIds();

  std::string inputFile;  // "export.csv" in the game's data folder, unless another is named.
  std::vector<std::string> playerIds;

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 private:
  engine::Routine fixPlayersDataCoroutine();
  void loadPlayerCallback(const std::string& id, const LoadFromAzureResult& result);
  void savePlayerCallback(const std::string& id, bool success);
  void Fail(const std::string& id, const std::string& reason);

  engine::OrderedMap<std::string, std::string> playerIdDict;
  bool readyForNextPlayer = false;
  engine::RoutineHandle fixing_;
};

}  // namespace game
