#include "online/backend/service/SharedRecord.h"

#include <algorithm>

#include "online/codec/JsonSize.h"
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
void CutOut(std::string& record, const std::string& secret) {
  constexpr std::size_t kShortest = 16;
  if (secret.size() < kShortest) return;
  for (std::size_t at = 0; (at = record.find(secret, at)) != record.npos;) record.erase(at, secret.size());
}

}  // namespace

std::optional<std::string> SharedRecord(std::string_view save, const std::vector<std::string>& secrets,
                                        std::string_view key) try {
  const std::string body = engine::ToText(CompressionTool::LoadData<engine::Bytes>(save));
  if (CountValues(body) > PayloadCodec::kMostValues) return std::nullopt;
  Json record = Json::Parse(body);
  Blank(record, secrets);
  std::string shared = record.WriteAscii();
  for (const std::string& secret : secrets)
    if (secret != key) CutOut(shared, secret);
  return CompressionTool::SaveData(engine::Bytes(shared.begin(), shared.end()));
} catch (const engine::DataError&) {
  return std::nullopt;
} catch (const engine::JsonError&) {
  return std::nullopt;
}

}  // namespace online
