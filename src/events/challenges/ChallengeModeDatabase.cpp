/*
 * Holds the dated challenge tables: checks which rows this game may use, looks rows up, parses
 * their dates, and loads, saves or generates them. The dates come as text, and the searches at the
 * end compare only the parsed ones, so ParseDates has to run on rows read from text before those
 * searches mean anything. Both kinds of table share one template, which is compiled here for the
 * two of them.
 */
#include "events/challenges/ChallengeModeDatabase.h"

#include <algorithm>
#include <iterator>

#include "content/tables/ContentTable.h"
#include "engine/data/DataError.h"
#include "engine/device/Version.h"
#include "engine/files/Files.h"
#include "events/challenges/ActiveChallenge.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/ServerTime.h"

namespace game {
namespace {

using engine::DateTime;
using engine::TimeSpan;

// GenerateTests writes this form and ParseDate knows it by the place of its first dash, so the two
// must change together.
constexpr char kUtcPattern[] = "MM-dd-yyyy HH:mm:ss";

// The name under which a table reports in the log. Any definition without a specialization of its
// own reports as this one.
template <class Definition>
constexpr const char* kTableName = "ChallengeModeDatabase";
template <>
constexpr const char* kTableName<AreaChallengeModeData> = "AreaChallengeModeDatabase";

// A first dash at index 2, as in "12-24-2027 18:00:00", means UTC; "2027-12-24" has it at index 4
// and goes to ParseEventDate. A text that can't be parsed is logged and leaves the parsed date as
// it was.
void ParseDate(const std::string& text, const std::string& challengeId, DateTime& parsed) {
  const bool isUtc = text.find('-') == 2;  // As in kUtcPattern.
  const auto date = isUtc ? DateTime::Parse(text, engine::Zone::Utc) : ParseEventDate(text);
  if (!date)
    return LogIt::Error("ChallengeManager", "Unable to parse date time value from string: " + text +
                                                " for challenge id: " + challengeId);
  parsed = *date;
}

// Searches from the back, so the last match in the order of the table wins, whatever the dates
// say. The result is a copy.
template <class Definition, class Test>
Definition LastOrNew(const std::vector<Definition>& rows, Test test) {
  const auto found = std::find_if(rows.rbegin(), rows.rend(), test);
  return found == rows.rend() ? Definition() : *found;
}

}  // namespace

template <class Definition>
bool ChallengeTable<Definition>::IsEligible(const Definition& challenge) {
  const char* reporter = kTableName<Definition>;
  if (challenge.numberOfPlayersToGetCrown < 1) {
    LogIt::Error(reporter, "Challenge ID " + challenge.ID + " has numberOfPlayersToGetCrown set to " +
                               std::to_string(challenge.numberOfPlayersToGetCrown));
    return false;
  }
  // Parsed here only to report an unreadable version together with the challenge's id; the
  // comparison itself is left to MeetsMinVersion.
  if (!engine::Version::Parse(challenge.MinVersion)) {
    LogIt::Error(reporter, "Unable to parse challengeMinVersionString. Received \"" + challenge.MinVersion +
                               "\" for " + challenge.ID);
    return false;
  }
  return MeetsMinVersion(challenge.MinVersion, reporter);
}

template <class Definition>
std::vector<Definition> ChallengeTable<Definition>::GetChallenges() const {
  std::vector<Definition> eligible;
  std::copy_if(data.begin(), data.end(), std::back_inserter(eligible), IsEligible);
  return eligible;
}

template <class Definition>
const Definition* ChallengeTable<Definition>::GetChallengeInfo(const std::string& challengeId) const {
  // The id is compared first, so that only rows with the wanted id can write their faults to the
  // log. Of several with that id the first eligible one is returned, as a pointer into data that
  // holds only until the rows are replaced.
  for (const Definition& challenge : data)
    if (challenge.ID == challengeId && IsEligible(challenge)) return &challenge;
  LogIt::Warn(data.empty()
                  ? std::string(kTableName<Definition>) + " doesn't seem to have any Challenge infos."
                  : "Cannot find Challenge info for " + challengeId);
  return nullptr;
}

template <class Definition>
void ChallengeTable<Definition>::ParseDates() {
  for (Definition& challenge : data) {
    // Rows that are passed over keep the parsed dates they had.
    if (!IsEligible(challenge)) continue;
    ParseDate(challenge.startDateTime, challenge.ID, challenge.parsedStartTime);
    ParseDate(challenge.endDateTime, challenge.ID, challenge.parsedEndTime);
  }
}

template <class Definition>
void ChallengeTable<Definition>::LoadFromJson(const std::string& path) {
  // The table is assigned last, from a finished parse, which is why a failure leaves the old rows
  // in place.
  const std::optional<std::string> text = engine::Files::ReadText(path);
  if (!text) throw engine::DataError(path + " can't be read");
  *this = ContentTable<ChallengeTable>::ParseJson(*text, ContentFile::Origin::Downloaded);
}

template <class Definition>
bool ChallengeTable<Definition>::SaveToJson(const std::string& filename) const {
  return engine::Files::Write(filename + ".json", engine::ToJson(*this).Write());
}

template <class Definition>
void ChallengeTable<Definition>::GenerateTests() {
  // 43200 minutes in 30 days, divided by 25, make 1728 challenges. One that starts at 12:00 ends
  // at 12:20 and the next starts at 12:25, so there are five minutes without any.
  constexpr int kSlotMinutes = 25, kLengthMinutes = 20, kCount = 30 * 24 * 60 / kSlotMinutes;
  LogIt::Warn(
      "Need to add support for testing all challenge types. Currently only tests one kind of challenge.");
  LogIt::Log("Generating " + std::to_string(kCount) + " challenges.");
  data.assign(kCount, Definition());
  DateTime start = DateTime::UtcNow();
  for (Definition& challenge : data) {
    challenge.ID = "Test " + start.ToLocal().Format("MM/dd/yyyy HH:mm:ss");
    challenge.MinVersion = "1.3";
    challenge.blurbId = "BrunkosChallenge_PopBlueBubbles";
    challenge.color = {shooter::BubbleColorMask::blue};
    // Text and parsed dates are both set, so the generated rows can be used without ParseDates.
    challenge.parsedStartTime = start;
    challenge.parsedEndTime = start + TimeSpan::FromMinutes(kLengthMinutes);
    challenge.startDateTime = challenge.parsedStartTime.Format(kUtcPattern);
    challenge.endDateTime = challenge.parsedEndTime.Format(kUtcPattern);
    challenge.rewards = {{.from = 1, .to = 100, .amount = 1}};
    start = start + TimeSpan::FromMinutes(kSlotMinutes);
  }
}

template <class Definition>
void ChallengeTable<Definition>::Fields(engine::Fields& f) {
  f("data", data);
}

// The bodies of the template are in this file, so another kind of definition needs its own line
// here to link.
template struct ChallengeTable<ChallengeModeData>;
template struct ChallengeTable<AreaChallengeModeData>;

ChallengeModeData ChallengeModeDatabase2::GetNextChallengeModeData(int days) const {
  // A negative number of days counts as 0. With 7, a row that ends in 5 days is passed over and
  // one that ends in 8 is a match, even if it has yet to start.
  const DateTime limit = ServerTime::Now() + TimeSpan::FromDays(std::max(days, 0));
  return LastOrNew(data, [&](const ChallengeModeData& row) { return row.parsedEndTime > limit; });
}

AreaChallengeModeData AreaChallengeModeDatabase::GetNextAreaChallengeModeData(int days) const {
  // A challenge that is already loaded wins, whatever the number of days.
  if (const auto& current = *ActiveAreaChallengeData::challengeData) return *current;
  // Days are not raised to 0 here: with 0 or less no start can lie between now and the limit, and
  // the result is an empty record.
  const DateTime now = ServerTime::Now(), limit = now + TimeSpan::FromDays(days);
  return LastOrNew(data, [&](const AreaChallengeModeData& row) {
    return now < row.parsedStartTime && row.parsedStartTime < limit && now < row.parsedEndTime;
  });
}

}  // namespace game
