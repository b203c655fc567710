/*
 * Turns the names of levels into plans that say what each level is to be, before any board exists.
 * PlansOf splits the text at commas, AddPlans expands each part, and PlanOf sets mode, difficulty
 * and seed by rules on the number alone. Furnished then draws kinds and colours from a Random made
 * with that seed, so a level has the same plan in each run. Any change to the number or order of
 * draws changes the levels after it is made.
 */
#include "tools/generator/Campaign.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <stdexcept>

#include "tools/generator/Chance.h"
#include "tools/generator/dressing/Dressing.h"

namespace game::generator {
namespace {

using enum shooter::BubbleColorMask;
using shooter::BubbleType;

// The levels in which the first special kinds are met; one follows every ten levels.
constexpr int kFirstDebuts[] = {8, 12, 17, 23, 28, 33, 38, 43, 48, 53, 58};

constexpr shooter::BubbleColorMask kColors[] = {red, green, blue, yellow, teal, purple};
constexpr GameMode kBosses[] = {GameMode::BossMorvath, GameMode::BossProwlix, GameMode::BossQuibb};

// Waves of ten levels, from a number that ends in 0. The hard one is followed by an easy one, and 8 is
// easy for the sake of a new kind.
constexpr std::string_view kWaves[] = {"emeemeemeh", "eememeheem", "eemehemeem", "emeemhemee", "eemememeeh"};
// Indexed by the level's number, 0 to 59. From 60 on the tens digit picks one of kWaves: 66 takes
// wave 6 % 5 = 1, and its letter 6 is 'h', so the level is hard.
constexpr std::string_view kFirstWaves =
    "eeeeeeeeee"
    "eeeememeeh"
    "emeeeemeeh"
    "emeemeemeh"
    "emeemeemeh"
    "emeemeemeh";

Difficulty DifficultyOf(int number) {
  const auto at = static_cast<std::size_t>(number);
  const char letter =
      at < kFirstWaves.size() ? kFirstWaves[at] : kWaves[at / 10 % std::size(kWaves)][at % 10];
  return letter == 'e' ? Difficulty::Easy : letter == 'm' ? Difficulty::Medium : Difficulty::Hard;
}

// Missions are 0, 10 and 20, then 25, 35, 45 and so on.
bool IsMission(int number) {
  return number < 25 ? number % 10 == 0 : number % 10 == 5;
}

// The fixed fights come first, as the later rules would give these numbers another mode. Past 50
// every 25th level is a fight: 75 ends in 5 and so is a mission with BossWithNpc, 100 takes
// kBosses[2] and 150 kBosses[0].
GameMode ModeOf(int number) {
  if (number == 10) return GameMode::BossWithNpc;
  if (number == 30) return GameMode::BossProwlix;
  if (number == 50) return GameMode::BossQuibb;
  if (number > 50 && number % 25 == 0)
    return IsMission(number) ? GameMode::BossWithNpc : kBosses[number / 50 % std::size(kBosses)];
  return IsMission(number) || (number >= 5 && number % 2) ? GameMode::RescueWumple : GameMode::PopBubbles;
}

// How far those have come, at the least, who play the level.
int LevelsKnown(const LevelPlan& plan) {
  constexpr int kFirstLevelWithEvents = 20;
  // Numbers of events and playlists count within their own lists, so they can't tell how far a
  // player has come.
  if (plan.isEvent) return kFirstLevelWithEvents;
  return plan.playlist ? kLastLevel : plan.number;
}

// Needs ChooseKinds to have run, since it reads introducesKind. Of the eight entries in kMore
// three add nothing, four add one and one adds two. A boss level that isn't easy has four in any
// case, because least and most are then equal.
int ColorCount(const LevelPlan& plan, engine::Random& random) {
  if (plan.introducesKind) return 3;
  const int most = IsBossGameMode(plan.mode) ? 4 : LevelsKnown(plan) >= 150 ? 6 : 5;
  const int least = plan.difficulty == Difficulty::Easy ? 3 : 4;
  constexpr int kMore[] = {0, 0, 0, 1, 1, 1, 1, 2};
  return std::min(most, least + OneOf(kMore, random));
}

// The newest kind leads every third level until the next one comes. Of three kinds, one helps the player.
void ChooseKinds(LevelPlan& plan, engine::Random& random) {
  std::vector<BubbleType> met;
  int newestAge = 0;
  for (const Debut& debut : Debuts()) {
    // Debuts come in rising order, so the first one that is too late ends the search, and
    // newestAge is left with the age of the last one met.
    if (debut.level > LevelsKnown(plan)) break;
    met.push_back(debut.kind);
    newestAge = plan.number - debut.level;
  }
  // Gum that falls has to be shot again, and in a fight much falls.
  if (IsBossGameMode(plan.mode)) std::erase(met, BubbleType::GumBubble);
  if (met.empty()) return;
  // Ages 0, 3, 6 and 9 pass, so a kind met in level 8 leads levels 8 and 11. Age counts only on
  // the map, where the number is a measure of progress.
  const bool newestLeads = plan.IsOfMap() && newestAge < 10 && newestAge % 3 == 0;
  plan.introducesKind = newestLeads && newestAge == 0;
  if (newestLeads) plan.kinds.push_back(met.back());
  if (plan.introducesKind) return;

  // One chance in four for an easy level and one in two for others, as Int leaves out its upper
  // bound.
  const bool hasThree = random.Int(0, plan.difficulty == Difficulty::Easy ? 4 : 2) == 0;
  Shuffle(met, random);
  for (BubbleType kind : met) {
    // Counts the chosen kinds that are on the same side as this one, helpful or not. At most one
    // helpful and two others get in, so after two others a third is passed over until a helpful
    // one turns up. The leading kind is still among those met, hence the test for duplicates.
    const auto alike = std::ranges::count(plan.kinds, IsHelpful(kind), IsHelpful);
    if (plan.kinds.size() < (hasThree ? 3u : 2u) && alike < (IsHelpful(kind) ? 1 : 2) &&
        !std::ranges::count(plan.kinds, kind))
      plan.kinds.push_back(kind);
  }
}

// Kinds have to come before colours, because ColorCount depends on introducesKind and both draw
// from the same Random.
LevelPlan Furnished(LevelPlan plan) {
  engine::Random random(plan.seed);
  ChooseKinds(plan, random);
  plan.colors.assign(std::begin(kColors), std::end(kColors));
  Shuffle(plan.colors, random);
  plan.colors.resize(static_cast<std::size_t>(ColorCount(plan, random)));
  return plan;
}

// Slot 0 is the map, 4 the events, and the playlists lie between. Event level 3 multiplies
// 400,004. Numbers below 100,000 keep the slots apart, and the added 1 keeps level 0 of the map
// from getting seed 0.
std::uint64_t SeedOf(int playlist, int number) {
  return static_cast<std::uint64_t>(playlist * 100'000 + number + 1) * 0xD1342543DE82EF95u;
}

// Gives -1 unless the whole text is a number: for an empty one, for "61x", for a leading space and
// for one too big for an int.
int NumberIn(std::string_view text) {
  int number = -1;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size() ? number : -1;
}

void AddPlans(std::string_view levels, std::vector<LevelPlan>& plans) {
  if (levels == "all") {
    for (int number = 0; number <= kLastLevelFile; ++number) plans.push_back(PlanOf(number));
    AddPlans("endless", plans);
    return AddPlans("event", plans);
  }
  if (levels == "event") {
    for (int number = 1; number <= kEventLevels; ++number)
      plans.push_back(PlanOf({.isEvent = true, .number = number}));
    return;
  }
  if (levels == "endless") {
    for (Difficulty difficulty : {Difficulty::Easy, Difficulty::Medium, Difficulty::Hard})
      for (int number = 1; number <= EndlessCount(difficulty); ++number)
        plans.push_back(PlanOf({.playlist = difficulty, .number = number}));
    return;
  }
  const std::size_t dash = levels.find('-');
  const int first = NumberIn(levels.substr(0, dash));
  // Without a dash the range is a single level. "61-" has an empty end, which reads as -1 and is
  // refused as smaller than the start.
  const int last = dash == levels.npos ? first : NumberIn(levels.substr(dash + 1));
  if (first < 0 || last < first || last > kLastLevelFile)
    throw std::runtime_error("\"" + std::string(levels) + "\" names no levels; write 75, 61-" +
                             std::to_string(kLastLevelFile) + ", endless, event or all");
  for (int number = first; number <= last; ++number) plans.push_back(PlanOf(number));
}

}  // namespace

// Of the events' levels, only the last of a long map is more than easy: one loss ends a run.
LevelPlan PlanOf(const ShelvedLevel& level) {
  const int number = level.number;
  // Later levels repeat earlier ones: the plan, its seed included, is that of the level
  // kRepeatedAfter before, and only the number is its own.
  if (level.IsOfMap() && number > kLastLevelFile) {
    LevelPlan plan = PlanOf(number - kRepeatedAfter);
    plan.number = number;
    return plan;
  }
  LevelPlan plan{level};
  if (level.playlist) {
    plan.mode = number % 2 ? GameMode::RescueWumple : GameMode::PopBubbles;
    plan.difficulty = *level.playlist;
    plan.seed = SeedOf(1 + static_cast<int>(plan.difficulty), number);
  } else if (level.isEvent) {
    plan.mode = number % 2 ? GameMode::PopBubbles : GameMode::RescueWumple;
    plan.difficulty = number % 10 == 0 ? Difficulty::Medium : Difficulty::Easy;
    plan.seed = SeedOf(4, number);
  } else {
    plan.mode = ModeOf(number);
    plan.isMission = IsMission(number);
    plan.difficulty = DifficultyOf(number);
    plan.seed = SeedOf(0, number);
  }
  return Furnished(plan);
}

int EndlessCount(Difficulty difficulty) {
  return std::array{60, 135, 105}[static_cast<std::size_t>(difficulty)];
}

std::vector<LevelPlan> PlansOf(std::string_view levels) {
  std::vector<LevelPlan> plans;
  // The <= lets an empty part through to AddPlans, so that an empty text or a comma at the end
  // throws instead of being passed over.
  for (std::size_t from = 0; from <= levels.size();) {
    const std::size_t comma = std::min(levels.find(',', from), levels.size());
    AddPlans(levels.substr(from, comma - from), plans);
    from = comma + 1;
  }
  return plans;
}

std::vector<Debut> Debuts() {
  std::vector<Debut> debuts;
  for (BubbleType kind : SpecialKinds()) {
    const std::size_t met = debuts.size();
    // A twelfth kind would come in level 58 + 10 = 68, a thirteenth in 78.
    debuts.push_back({met < std::size(kFirstDebuts) ? kFirstDebuts[met] : debuts.back().level + 10, kind});
  }
  return debuts;
}

}  // namespace game::generator
