#include "online/backend/service/SharedRecord.h"

#include <algorithm>
#include <cstring>
#include <unordered_map>

#include "online/codec/PayloadCodec.h"

namespace online {
namespace {

using engine::Json;

// By some the owner signs in, here or on another server. Under others the owner's game looks for more of the
// record, and would take in what a stranger has left there.
constexpr std::string_view kIds[] = {"playerid",   "playerId",   "oldPlayerId",
                                     "firebaseId", "facebookId", "appleId"};

void Blank(Json& value, const std::vector<std::string>& secrets) {
  if (value.IsText() && std::ranges::count(secrets, value.AsText()) > 0) value = "";
  for (Json& element : value.Elements()) Blank(element, secrets);
  for (auto& [name, member] : value.Members())
    if (std::ranges::count(kIds, name) > 0)
      member = "";
    else
      Blank(member, secrets);
}

// Also as a part of other texts and of names: the list of syncs tells by which row each was. Shorter ones,
// such as a test's, might be anything there.
std::string Without(const std::string& secret, std::string_view record) {
  constexpr std::size_t kShortest = 16;
  if (secret.size() < kShortest) return std::string(record);
  std::string rest;
  // Unlike find, it is as quick where the text nearly is the secret at each letter.
  while (const void* hit = memmem(record.data(), record.size(), secret.data(), secret.size())) {
    const std::size_t before = static_cast<std::size_t>(static_cast<const char*>(hit) - record.data());
    rest += record.substr(0, before);
    record.remove_prefix(before + secret.size());
  }
  return rest += record;
}

void Shorten(auto& list) {
  constexpr std::ptrdiff_t kMost = 1'000;
  if (std::ssize(list) > kMost) list.erase(list.begin() + kMost, list.end());
}

void ThinOut(Json& village, const char* place) {
  // The village has room for 61, and some may still wait in their bubbles.
  constexpr int kMostInOnePlace = 80;
  for (auto& [name, things] : village.Members()) {
    std::unordered_map<std::string, int> counts;
    std::erase_if(things.Elements(),
                  [&](const Json& thing) { return ++counts[thing[place].AsText()] > kMostInOnePlace; });
  }
}

// A visitor's game would stand still over more than any player has of what others see.
void LeaveWhatVisitorsSee(Json& value) {
  for (auto& [name, member] : value.Members()) {
    if (name == "pP") ThinOut(member, "l");
    // Up to version 2.13.
    if (name == "placematPositions") ThinOut(member, "location");
  }
  Shorten(value.Elements());
  Shorten(value.Members());
  for (Json& element : value.Elements()) LeaveWhatVisitorsSee(element);
  for (auto& [name, member] : value.Members()) LeaveWhatVisitorsSee(member);
}

// The first versions stored the record as a text.
void UnpackText(Json& save) {
  for (auto& [name, container] : save.Members())
    if (name == "playerData" && container.IsText()) {
      container = Json::Parse(container.AsText());
      if (container.IsText()) container = Json();
    }
}

}  // namespace

std::optional<std::string> SharedRecord(std::string_view save, const std::vector<std::string>& secrets,
                                        std::string_view key) try {
  Json record = Json::Parse(engine::ToText(CompressionTool::LoadData<engine::Bytes>(save)));
  if (std::ranges::count(secrets, key) == 0) {
    UnpackText(record);
    LeaveWhatVisitorsSee(record);
  }
  Blank(record, secrets);
  std::string shared = record.WriteAscii();
  for (const std::string& secret : secrets)
    if (secret != key) shared = Without(secret, shared);
  return CompressionTool::SaveData(engine::Bytes(shared.begin(), shared.end()));
} catch (const engine::DataError&) {
  return std::nullopt;
} catch (const engine::JsonError&) {
  return std::nullopt;
}

}  // namespace online
