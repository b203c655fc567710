#include "online/backend/service/SharedRecord.h"

#include <algorithm>
#include <unordered_map>

#include "online/codec/PayloadCodec.h"

namespace online {
namespace {

using engine::Json;

// The level, the crowns, the place, what stands there, and the outfits: by today's keys and the older ones.
constexpr std::string_view kShown[] = {
    "version", "highestLevelCompletedIndex",  "cCA", "challengeCrownsAcquired",
    "cCLId",   "CurrentCollectionLocationId", "pP",  "placematPositions",
    "slCos",   "npcSelectedCostumes"};

// A visitor's game would stand still over more than any player has in one place.
void ThinOut(Json& village) {
  constexpr int kMostInOnePlace = 80;
  for (auto& [name, things] : village.Members()) {
    std::unordered_map<std::string, int> counts;
    std::erase_if(things.Elements(), [&](const Json& thing) {
      const Json* place = thing.Find("l");
      return ++counts[(place ? *place : thing["location"]).AsText()] > kMostInOnePlace;
    });
  }
}

}  // namespace

std::optional<std::string> SharedRecord(std::string_view save) try {
  Json record =
      Json::Parse(engine::ToText(CompressionTool::LoadData<engine::Bytes>(save)))["playerData"]["playerdata"];
  if (!record.IsObject()) return std::nullopt;
  std::erase_if(record.Members(),
                [](const Json::Member& member) { return std::ranges::count(kShown, member.first) == 0; });
  for (auto& [name, member] : record.Members()) ThinOut(member);
  const Json container = Json::MakeObject({{"playerdata", std::move(record)}});
  const std::string shared = Json::MakeObject({{"playerData", container}}).WriteAscii();
  return CompressionTool::SaveData(engine::Bytes(shared.begin(), shared.end()));
} catch (const engine::DataError&) {
  return std::nullopt;
} catch (const engine::JsonError&) {
  return std::nullopt;
}

}  // namespace online
