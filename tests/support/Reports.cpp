/*
 * Turns the lines of the analytics file into values that a test can compare. TakeReports reads the
 * file and deletes it, and the two other Take functions go through it, so whichever is called
 * first takes the lines away from the others.
 */
#include "support/Reports.h"

#include "account/login/FirebaseManager.h"
#include "engine/files/Files.h"
#include "engine/objects/World.h"
#include "foundation/texts/Strings.h"
#include "services/analytics/Analytics.h"

namespace game {
namespace {

using engine::Json;

std::string Plain(const Json& value) {
  return value.IsText() ? value.AsText() : value.Write();
}

// A report without an event is a property or a setting and becomes "name=value"; an event becomes
// its name, then " name=value" for each parameter that is kept.
std::string TextOf(const Json& report) {
  if (!report.Has("event"))
    return report[report.Has("property") ? "property" : "setting"].AsText() + "=" + Plain(report["value"]);
  std::string text = report["event"].AsText();
  for (const auto& [name, value] : report["parameters"].Members())
    if (name != "player_level" && !name.starts_with("resource_balance_"))
      text += " " + name + "=" + Plain(value);
  return text;
}

}  // namespace

// The cast to a reference throws std::bad_cast if another kind of sink is in place.
online::EmbeddedAnalyticsSink& Sink() {
  return dynamic_cast<online::EmbeddedAnalyticsSink&>(online::AnalyticsSink::Instance());
}

std::vector<Json> TakeReports() {
  // What the sink still holds has to be in the file before it is read and deleted.
  Sink().Flush();
  const std::string path = online::EmbeddedAnalyticsSink::FilePath();
  std::vector<Json> reports;
  for (const std::string& line : SplitList(engine::Files::ReadText(path).value_or(""), '\n'))
    reports.push_back(Json::Parse(line));
  engine::Files::Delete(path);
  return reports;
}

std::vector<std::string> TakeReportTexts() {
  std::vector<std::string> texts;
  for (const Json& report : TakeReports()) texts.push_back(TextOf(report));
  return texts;
}

std::vector<MoneyReport> TakeMoneyReports() {
  std::vector<MoneyReport> changes;
  for (const Json& report : TakeReports()) {
    if (!report.Has("event") || !report["event"].AsText().ends_with("_virtual_currency")) continue;
    // Amounts are told without a sign, so the event's name decides it: 50 under an event that
    // starts with "earn" becomes 50, under another one -50.
    const bool isEarned = report["event"].AsText().starts_with("earn");
    const Json& told = report["parameters"];
    const int value = std::stoi(Plain(told["value"]));
    changes.push_back({told["virtual_currency_name"].AsText(),
                       told[isEarned ? "source_id" : "item_name"].AsText(), isEarned ? value : -value});
  }
  return changes;
}

void StartAnalytics() {
  if (!FirebaseManager::Instance()) engine::NewObject<FirebaseManager>("FirebaseManager");
  auto& analytics = engine::NewObject<Analytics>("Analytics");
  engine::KeepAcrossScenes(analytics.Object());
  analytics.Init("player");
}

}  // namespace game
