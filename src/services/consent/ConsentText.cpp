/*
 * Reads the consent dialog's texts from JSON and picks the entry for a language. Parse either
 * returns at least one entry, each with words for both answers, or throws; In depends on that.
 */
#include "services/consent/ConsentText.h"

#include "engine/base/Json.h"
#include "engine/data/Format.h"

namespace game {
namespace {

using engine::Json;

ConsentText::Localization EntryOf(const Json& json) {
  ConsentText::Localization entry{
      .language = json["language"].AsText(),
      .header = json["header"].AsText(),
      .body = json["body"].AsText(),
      .learnMoreText = json["learnMoreText"].AsText(),
      .learnMoreLink = json["learnMoreLink"].AsText(),
      .confirmText = json["confirmText"].AsText(),
      .optInText = json["optInText"].AsText(),
      .optOutText = json["optOutText"].AsText(),
      .optOutDetails = json["optOutDetails"].AsText(),
  };
  // Without words on both buttons the player couldn't tell the answers apart, so one such entry
  // rejects the whole set.
  if (entry.optInText.empty() || entry.optOutText.empty()) throw engine::JsonError("An answer has no text");
  return entry;
}

}  // namespace

ConsentText ConsentText::Parse(std::string_view json) {
  const Json record = Json::Parse(json, true);
  // The stamp arrives as text, not as a JSON number.
  std::optional<int> stamp = engine::ParseInt(record["lastUpdated"].AsText());
  if (!stamp) throw engine::JsonError("\"lastUpdated\" holds no number");
  ConsentText parsed{.lastUpdated = *stamp};
  for (const Json& entry : record["texts"].Elements()) parsed.texts.push_back(EntryOf(entry));
  if (parsed.texts.empty()) throw engine::JsonError("There are no texts");
  return parsed;
}

const ConsentText::Localization& ConsentText::In(std::string_view language) const {
  // Needs a non-empty list, which Parse ensures.
  const Localization* choice = &texts.front();
  for (const Localization& entry : texts) {
    if (entry.language == language) return entry;
    // The search goes on, since an exact match may still follow. With "DEFAULT" before "GERMAN",
    // asking for "GERMAN" still finds the latter.
    if (entry.language == "DEFAULT") choice = &entry;
  }
  return *choice;
}

}  // namespace game
