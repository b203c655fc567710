// What the commands of Deeplinks promise and give away.

#include <limits>

#include "engine/data/DataError.h"
#include "engine/data/Format.h"
#include "foundation/texts/Strings.h"
#include "story/links/CommandTools.h"
#include "story/links/Deeplinks.h"
#include "story/links/LinkGift.h"

namespace game {
namespace {

using namespace commands;
using engine::Json;

// Accepts a number, a whole number as text, or a boolean, where true counts as 1. Unreadable text
// becomes -1 and so fails the range test below.
int QuantityOf(const Json& value) {
  constexpr double kMost = std::numeric_limits<int>::max();
  double amount = value.AsBool();
  if (value.IsNumber()) amount = value.AsDouble();
  if (value.IsText()) amount = engine::ParseInt(value.AsText()).value_or(-1);
  if (value.IsArray() || value.IsObject() || amount < 0 || amount > kMost)
    throw engine::DataError(value.Write() + " is no quantity");
  // The range was tested first, because casting a double that doesn't fit an int is undefined.
  // Halves go to the even neighbour: 2.5 gives 2 and 3.5 gives 4.
  return static_cast<int>(engine::RoundToEven(amount));
}

// "a, b" or ["a", "b"]
std::vector<std::string> IdsIn(const Json& value) {
  std::string list = value.AsText();
  // An array is joined with commas, so that both forms go through the same SplitList.
  for (const Json& item : value.Elements()) list += "," + TextOf(item);
  return SplitList(list);
}

// Of the object that the text begins with; all of it where that doesn't end.
std::size_t LengthOfObject(std::string_view text) {
  int depth = 0;
  bool isQuoted = false;
  for (std::size_t i = 0; i < text.size(); ++i) {
    // Skips the character after a backslash, so an escaped quote doesn't end the string. Braces
    // inside quotes aren't counted either. For {"a":1}-x the result is 7, the length up to and
    // including the closing brace.
    if (text[i] == '\\')
      ++i;
    else if (text[i] == '"')
      isQuoted = !isQuoted;
    else if (!isQuoted && text[i] == '{')
      ++depth;
    else if (!isQuoted && text[i] == '}' && --depth == 0)
      return i + 1;
  }
  return text.size();
}

}  // namespace

RewardData Deeplinks::ParseMessageRewards(const std::string& payloadString) {
  using enum BoosterType;
  constexpr std::pair<const char*, BoosterType> kGoods[] = {
      {"coins", CoinsSingle},           {"wumpleberries", WumpleberrySingle},
      {"hearts", ExtraHearts},          {"unlimitedHearts", UnlimitedHearts},
      {"superFill", SuperFill},         {"rainbowBubble", RainbowBubble},
      {"moreBubbles", MoreBubbles},     {"colorClear", ColorClear},
      {"horizontalZap", HorizontalZap}, {"verticalZap", VerticalZap},
      {"starShower", StarShower},
  };
  const Json json = ReadObject(payloadString);
  RewardData rewards;
  // Goods come out in the table's order, whatever their order in the JSON. Absent names are
  // skipped, while a bad quantity throws a DataError that TryParseRewards catches.
  for (const auto& [name, kind] : kGoods)
    if (const Json* quantity = json.Find(name))
      rewards.boosters.emplace_back(kind, QuantityOf(*quantity), "");
  // Both spellings are accepted; if both are there, "NPCUnlock" wins and the other is ignored.
  for (const std::string& id : IdsIn(json[json.Has("NPCUnlock") ? "NPCUnlock" : "npcUnlock"]))
    rewards.boosters.emplace_back(NPCUnlock, 0, id);
  for (const std::string& id : SplitList(json["NPCCostume"].AsText()))
    rewards.boosters.emplace_back(NpcCostume, id);
  return rewards;
}

void Deeplinks::GrantRewards(const std::string& arguments) {
  // Cut by braces and not with Pieces, since ids and texts within the JSON may hold dashes
  // themselves.
  const std::string json = arguments.substr(0, LengthOfObject(arguments));
  const std::string rest = arguments.substr(json.size());
  // After the object there may be only blanks, or a dash and an address to open.
  if (ReadObject(json).IsNull() || !(Trim(rest).empty() || rest.starts_with('-')))
    return Complain(kNoRewards);
  std::optional<RewardData> rewards = TryParseRewards(json);
  // Outside the village nothing is granted, and the address isn't opened either.
  if (!rewards || !IsInVillage() || !CanGrant()) return;
  // Stored first, because OpenRewardSequencePopup takes its goods from this member.
  Instance()->m_rewardData = std::move(*rewards);
  Instance()->OpenRewardSequencePopup({});
  if (rest.starts_with('-')) OpenUrl(rest.substr(1));
}

void Deeplinks::OpenRewardSequencePopup(std::function<void()> doneCallback) {
  ShowLinkGift(m_rewardData, std::move(doneCallback));
}

}  // namespace game
