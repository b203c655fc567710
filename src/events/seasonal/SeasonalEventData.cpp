/*
 * Maps a seasonal event to its stored fields, and derives its times and its share of the goal.
 * Whoever reads an event through Fields() must call ParseDates() afterwards, since RunsAt() looks
 * only at the parsed times.
 */
#include "events/seasonal/SeasonalEventData.h"

#include "engine/base/Fields.h"

namespace game {

// The parsed times aren't listed: they are derived from the two texts and are neither read nor
// written.
void SeasonalEventData::Fields(engine::Fields& f) {
  f("ID", ID);
  f("headerLocID", headerLocID);
  f("objectiveIcon", objectiveIcon);
  f("blurbID", blurbID);
  f("missionType", missionType);
  f("requiredLevel", requiredLevel);
  f("superType", superType);
  f("color", color);
  f("startDateTime", startDateTime);
  f("endDateTime", endDateTime);
  f("amount", amount);
  f("basePayToWinCost", basePayToWinCost);
  f("filesToDownload", filesToDownload);
  f("assetBundleName", assetBundleName);
}

void SeasonalEventData::ParseDates() {
  parsedStartTime = ParseEventDate(startDateTime).value_or(parsedStartTime);
  parsedEndTime = ParseEventDate(endDateTime).value_or(parsedEndTime);
}

float SeasonalEventData::ShareOfGoal(int progress) const {
  // A goal of zero would divide by zero. It counts as untouched at progress 0 and as full at any
  // other; otherwise 30 of 120 gives 0.25.
  if (amount == 0) return progress == 0 ? 0.0f : 1.0f;
  return static_cast<float>(progress) / static_cast<float>(amount);
}

std::string SeasonalEventData::ToString() const {
  const auto line = [](const std::string& label, const std::string& value) {
    return label + ": " + value + "\n";
  };
  return line("Seasonal Event ID:", ID) + line("parsedStartTime:", parsedStartTime.Format("HH:mm:ss")) +
         line("parsedEndTime:", parsedEndTime.Format("HH:mm:ss")) + line("amount:", std::to_string(amount)) +
         line("requiredLevel:", std::to_string(requiredLevel));
}

}  // namespace game
