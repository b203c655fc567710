#pragma once

#include <string>
#include <vector>

#include "engine/base/Json.h"
#include "online/analytics/EmbeddedAnalyticsSink.h"

namespace game {

online::EmbeddedAnalyticsSink& Sink();

// The lines that the analytics file has got since the last call, those of earlier runs included.
std::vector<engine::Json> TakeReports();
// The same in short: "new_quest quest_id=7", "max_level=31". The standard fields of an event are left out.
std::vector<std::string> TakeReportTexts();

// Of those lines, what was told about coins and berries.
struct MoneyReport {
  std::string currency;  // "COIN" or "BERRY".
  std::string reason;    // Where it came from, or what was bought.
  int change = 0;
};
std::vector<MoneyReport> TakeMoneyReports();

// For a test without the whole game. Named events, such as those of IAM, go out from the next frame on.
void StartAnalytics();

}  // namespace game
