/*
 * Makes a player record for tests by going through the JSON of a default record and replacing the
 * value of each member. Where kNested has the key its handwritten value is taken, else Other
 * derives one from the type of the default. The JSON is then read back into the typed record, and
 * a book is written into that last. As the walk follows the record's own members, a new flag,
 * number, text or list gets its value without a change here.
 */
#include "support/FullRecord.h"

#include "playerdata/record/Books.h"

namespace game {
namespace {

using engine::Json;

// A key that the default record doesn't write is not looked up. After a rename the member silently
// falls to Other, so the two have to change together.
constexpr const char* kNested = R"({
  "dC": {"id": "phone-1"},
  "bD": {"hLI": 7, "npcs": ["Zinnet"], "placematData": {"n": [{"uNId": "Zinnet", "nId": "Zinnet"}], "tSHBA": true}},
  "cT": {"NewGame": 300, "phone_spent": -20}, "wBT": {"phone_earned": 9},
  "bI": {"items": {"RainbowBubble": 2}}, "bB": {"lives/phone_earned": 1},
  "mP": {"m1": {}}, "rHR": {"Zoë": "2027-01-02T03:04:05.1234567+05:30"},
  "cQSL": [{"id": "q1", "p": 3, "s": true}], "eQ": [{"id": "q1", "c": 2}], "iLP": {"Easy": [4, 2]},
  "lS": {"12": {"s": 4500}}, "wDR": {"Zinnet": {"rLId": "gymLocation", "rDId": "BeehiveDecor", "iF": true}},
  "aSS": [{"offerId": "timed", "isTimeOffer": true, "startedTime": 639393696001234567, "costumes": ["hat"]}],
  "tSS": [{"offerId": "dated", "isGeneralOffer": true, "startDate": "03/01/2027,10:00:00"}],
  "pLo": [{"iD": "gymLocation", "iR": true, "lTr": 639709056000000000, "xWC": 2, "mWC": true},
          {"iD": "villageLocation"}, {"iD": "winterLocation"}],
  "slCos": [{"npcC": "Zinnet", "cnpC": "hat"}], "uCL": ["villageLocation", "gymLocation", "winterLocation"],
  "pP": {"n": [{"uNId": "BeehiveDecor1", "nId": "BeehiveDecor", "tP": {"x": 3, "y": 4}, "l": "gymLocation",
                "wP": true, "wR": true}], "tSHBA": true},
  "iapPH": [{"d": "2027-02-03T04:05:06Z", "s": "coins 1", "p": 0.99, "rA": 500, "t": "receipt"}],
  "iapO": [{"id": "1a", "s": "pack", "o": "{}", "d": 999999}],
  "nLSET": 639393696001234567, "adFPA": 1.25
})";

Json Other(const std::string& key, const Json& usual, int number) {
  if (usual.IsBool()) return true;
  if (usual.IsNumber()) return number;
  if (usual.IsArray()) return Json::MakeArray({key + " 1", key + " 2"});
  // A default that reads as a date marks a date member, which needs a date again. Other texts get
  // quotes, a backslash and letters beyond ASCII, so that escaping and encoding are put to use.
  if (!engine::DateTime::Parse(usual.AsText(), engine::Zone::Utc)) return "\"Grüße\" \\ of " + key;
  // Number 101 gives 1700000101125 ms: a second apart from its neighbours, and with a fraction of
  // 125 ms.
  return engine::DateTime::FromUnixMilliseconds(1'700'000'000'125 + number * 1000)
      .Format(engine::kIsoPattern);
}

}  // namespace

VuvavedPlayerData FullRecord() {
  const Json nested = Json::Parse(kNested);
  Json record = engine::ToJson(VuvavedPlayerData());
  int number = 100;
  // The number rises only when Other is called, so the first member without an entry in kNested
  // gets 101.
  for (auto& [key, value] : record.Members())
    value = nested.Has(key) ? nested[key] : Other(key, value, ++number);
  auto full = engine::FromJson<VuvavedPlayerData>(record);
  WriteBook(full, "phone");
  return full;
}

}  // namespace game
