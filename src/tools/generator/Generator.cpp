/*
 * Writes the whole text of a level from its plan and an Origin. Generate makes one Random from the
 * plan's seed and the variant, and with it drafts either a boss fight or a stack of recipe panels
 * that GroupModel measures and Dressing fills. The draft then becomes a recipe line, settings,
 * queue, legend and board. OriginOf and RecipesOf read that first line back, so its wording has to
 * change in both places at once. The order of random draws is part of the result: a draw added or
 * moved gives other boards.
 */
#include "tools/generator/Generator.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <limits>
#include <stdexcept>

#include "tools/generator/Chance.h"
#include "tools/generator/GroupModel.h"
#include "tools/generator/Keystones.h"
#include "tools/generator/RecipeDeck.h"
#include "tools/generator/Stacking.h"
#include "tools/generator/dressing/Dressing.h"

namespace game::generator {
namespace {

using Place = Sketch::Place;
using shooter::BubbleColorMask;

constexpr std::string_view kOriginMark = "// recipe: ";
constexpr int kRowsOnScreen = 12, kMostPanels = 6;
// Tries once a stack without a flaw is found; until then kMostTries is the limit.
constexpr int kTries = 12;
constexpr int kMostTries = 60;
constexpr int kShotsPerLength = 3;
constexpr int kUsualShots = 28, kUsualModelShots = 37;

struct Draft {
  std::vector<std::string_view> recipes;
  Sketch sketch{0};
  std::string settings;
};

int ColorCount(const LevelPlan& plan) {
  return static_cast<int>(plan.colors.size());
}

Pressure PressureOf(const LevelPlan& plan) {
  if (plan.difficulty == Difficulty::Easy) return Pressure::light;
  return plan.difficulty == Difficulty::Hard ? Pressure::heavy : Pressure::medium;
}

// The first recipe and others of the hand, in any order.
std::vector<Sketch> DrawPanels(Hand hand, int count, Draft& draft, engine::Random& random) {
  // Leaves the first recipe in place, so it is in every set of panels. The others follow in turn
  // and start over when the hand is used up: five panels from a hand of three take 0, 1, 2, 0, 1.
  std::span others = std::span(hand).subspan(1);
  Shuffle(others, random);
  std::vector<const Recipe*> recipes;
  for (int i = 0; i < count; ++i) recipes.push_back(hand[static_cast<std::size_t>(i) % hand.size()]);
  Shuffle(recipes, random);
  std::vector<Sketch> panels;
  for (const Recipe* recipe : recipes) {
    draft.recipes.push_back(recipe->name);
    panels.push_back(recipe->draw(random));
  }
  return panels;
}

// What the model may count for a board that is to take the player so many shots. A harder level has the
// same shots for more work.
float ModelShotsFor(const LevelPlan& plan, int length) {
  // Length 2 with the factor 1.17 gives (37 + 3 * 2) * 1.17, about 50 shots.
  constexpr float kMeasured[] = {1, 1.17f, 1.27f};
  return static_cast<float>(kUsualModelShots + kShotsPerLength * length) *
         kMeasured[static_cast<int>(plan.difficulty)];
}

GroupModel ModelOf(const Draft& draft, const LevelPlan& plan) {
  return {draft.sketch, ColorZones(draft.sketch, ColorCount(plan))};
}

bool IsFlawed(const GroupModel& model) {
  return model.LargestClearing() >= 0.25f;
}

// Tries stacks of panels, and keeps the one that comes nearest to the length without a flaw.
Draft BestStack(const LevelPlan& plan, int length, engine::Random& random) {
  // Far above any usual miss, so that a flawed stack loses to a sound one, and a least miss below
  // it tells that a sound one was found.
  constexpr float kFlaw = 1000;
  const float wanted = ModelShotsFor(plan, length);
  Draft best;
  float leastMiss = std::numeric_limits<float>::max();
  // DrawPanels shuffles a copy, so this hand keeps its first recipe for the first 24 tries. After
  // that the whole hand is shuffled, and another may lead.
  Hand hand = HandOf(plan);
  int count = 2;
  // The limit is looked up anew each time: a sound stack found in try 30 ends the search at once,
  // one found in try 3 still leaves the rest of the twelve to better it.
  for (int tries = 0; tries < (leastMiss < kFlaw ? kTries : kMostTries); ++tries) {
    // Some recipes are flawed in any company that this hand offers.
    if (tries >= 2 * kTries) Shuffle(hand, random);
    Draft draft;
    draft.sketch = Stack(DrawPanels(hand, count, draft, random));
    // Has to come before the model, which must judge the sketch as it will be used.
    SplitKeystones(draft.sketch, ColorCount(plan));
    const GroupModel model = ModelOf(draft, plan);
    const float shots = model.Shots();
    // The number of panels is added so that of two equal fits the simpler one wins, and a board of
    // 12 rows or fewer pays 4 more. Sound, with 47 shots for 50 wanted, three panels and 14 rows,
    // it misses by 3 + 3 = 6.
    const float miss = std::abs(shots - wanted) + static_cast<float>(count) +
                       (draft.sketch.Rows() <= kRowsOnScreen ? 4.0f : 0.0f) +
                       (IsFlawed(model) ? kFlaw : 0.0f);
    if (miss < leastMiss) {
      best = std::move(draft);
      leastMiss = miss;
    }
    // Steers the next try: one panel more if the model counted too few shots, else one fewer.
    count = std::clamp(count + (shots < wanted ? 1 : -1), 1, kMostPanels);
  }
  return best;
}

Draft DressedStack(const LevelPlan& plan, int length, engine::Random& random) {
  Draft draft = BestStack(plan, length, random);
  // Missions off the boss levels have the mode RescueWumple too, so they must be told apart first,
  // or they would get Pombles in place of the captive.
  if (plan.isMission) {
    PlaceCaptive(draft.sketch, random);
  } else if (plan.mode == GameMode::RescueWumple) {
    PlacePombles(draft.sketch, PressureOf(plan), random);
  }
  PlaceKinds(draft.sketch, plan.kinds, PressureOf(plan), random);
  return draft;
}

// Dressing changes cells and with them colours, which can spoil a sound stack.
Draft DraftBoard(const LevelPlan& plan, int length, engine::Random& random) {
  constexpr int kSecondTries = 4;
  Draft draft = DressedStack(plan, length, random);
  // The Random runs on, so each redraw differs. After four of them the last draft is kept,
  // whatever its flaws.
  for (int tries = 0; tries < kSecondTries && IsFlawed(ModelOf(draft, plan)); ++tries)
    draft = DressedStack(plan, length, random);
  return draft;
}

Draft DraftBossFight(const LevelPlan& plan, int length, engine::Random& random) {
  // Players take fewer: what is left of a segment falls with its last freeze ball.
  constexpr float kModelShotsPerSegment = 12;
  // At length 0 and factor 1 that is 37 / 12, rounded to 3 segments.
  const int segments = static_cast<int>(std::lround(ModelShotsFor(plan, length) / kModelShotsPerSegment));
  Draft draft;
  const std::vector<Sketch> panels = DrawPanels(HandOf(plan), segments, draft, random);
  BossFight fight = StageBossFight(panels, plan.isMission, plan.kinds, plan.colors, PressureOf(plan), random);
  draft.sketch = std::move(fight.sketch);
  draft.settings = std::move(fight.settings);
  return draft;
}

// The symbols of a level's text, given out as the board needs them.
class Legend {
 public:
  // A single character stands for itself and gets no line in the legend. Other words get their
  // first capital if it is still free, else the first free symbol, and keep it for the whole
  // board.
  char SymbolOf(const std::string& words) {
    if (words.size() == 1) return words[0];
    if (auto known = symbols_.find(words); known != symbols_.end()) return known->second;
    if (free_.empty()) throw std::runtime_error("A level has more sorts of bubbles than there are symbols");
    const std::size_t capital = words.find_first_of(kCapitals);
    const std::size_t initial = capital == words.npos ? free_.npos : free_.find(words[capital]);
    const char symbol = free_[initial == free_.npos ? 0 : initial];
    std::erase(free_, symbol);
    // The parentheses matter: a char plus a bare literal would move a pointer instead of joining
    // text.
    text_ += symbol + (" = " + words + "\n");
    return symbols_[words] = symbol;
  }
  const std::string& Text() const { return text_; }

 private:
  static constexpr std::string_view kCapitals = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";

  // Lacks b, g, p, r, t and y, the initials of the six colours, and the dot of an empty cell, so
  // no symbol given out can be taken for one of these.
  std::string free_ = std::string(kCapitals) + "acdefhijklmnoqsuvwxz@$%&*?!<>^~()[]{}";
  std::map<std::string, char> symbols_;
  std::string text_;
};

// Can only take colours away: 4 of a plan's five leaves the first four, while 6 leaves all five.
LevelPlan WithColorsOf(const Origin& origin, LevelPlan plan) {
  if (origin.colors > 0)
    plan.colors.resize(static_cast<std::size_t>(std::min(origin.colors, ColorCount(plan))));
  return plan;
}

std::string BoardText(const Sketch& sketch, const std::vector<BubbleColorMask>& colors) {
  const Coloring coloring = ColorZones(sketch, static_cast<int>(colors.size()));
  Legend legend;
  const auto symbolAt = [&](Place place) {
    if (!sketch.IsFilled(place)) return '.';
    const auto color = static_cast<std::size_t>(coloring.at(sketch[place].zone));
    // The second colour is the next in the list, and the last one wraps around to the first.
    return legend.SymbolOf(WordsOf(sketch[place], colors[color], colors[(color + 1) % colors.size()]));
  };
  std::string rows;
  for (Place place : sketch.Places()) {
    // The extra space before odd rows shifts them by half a cell.
    if (place.Col() > 0 || place.Row() % 2) rows += ' ';
    rows += symbolAt(place);
    if (place.Col() == Sketch::Columns(place.Row()) - 1) rows += '\n';
  }
  // The legend is complete only after the rows are built, since symbolAt fills it.
  return legend.Text() + "\nboard:\n" + rows;
}

std::string Listed(const auto& things, std::string_view between, auto wordsOf) {
  std::string text;
  for (const auto& thing : things) text.append(text.empty() ? "" : between).append(wordsOf(thing));
  return text;
}

// The bubbles that a level begins with, so that they have something to pop. What is special may not let them.
std::string QueueText(Sketch sketch, const std::vector<BubbleColorMask>& colors) {
  constexpr int kNoColor = -1;
  constexpr std::size_t kBubbles = 2;
  // Colours are settled before the special cells move to a zone of their own, as regrouping would
  // change the borders and give other colours than BoardText does. The sketch is a copy, so the
  // draft keeps its zones.
  Coloring coloring = ColorZones(sketch, static_cast<int>(colors.size()));
  const int special = FreeZone(sketch);
  coloring[special] = kNoColor;
  for (Place place : sketch.Places())
    if (!sketch[place].bubbles.empty()) sketch[place].zone = special;
  std::vector<int> inSight = GroupModel(sketch, coloring).ColorsInSight();
  std::erase(inSight, kNoColor);
  inSight.resize(std::min(inSight.size(), kBubbles));
  if (inSight.empty()) return "";
  const auto letterOf = [&](int color) { return engine::EnumName(colors.at(color)).substr(0, 1); };
  return "queue: " + Listed(inSight, " ", letterOf) + "\n";
}

std::string SettingsText(const LevelPlan& plan) {
  constexpr int kWinRates[] = {70, 35, 15};
  // The plan has already been cut to the origin's colours, so SupersOf needs no origin here to
  // give the same first guess.
  return "mode: " + engine::EnumName(plan.mode) + "\nshots: " + std::to_string(kUsualShots) +
         "\nwinRate: " + std::to_string(kWinRates[static_cast<int>(plan.difficulty)]) +
         "\nsuper: " + SupersOf(plan).front() + "\nweights: " +
         Listed(plan.colors, ", ", [](BubbleColorMask color) { return engine::EnumName(color) + " 1"; }) +
         "\n";
}

}  // namespace

std::string TextOf(const Origin& origin) {
  return ", variant " + std::to_string(origin.variant) + ", length " + std::to_string(origin.length) +
         (origin.colors > 0 ? ", colours " + std::to_string(origin.colors) : "");
}

// The order comes from the plan's seed and not from the variant. Pops use whole division: three
// colours give 12 - 9 / 2 = 8, five give 12 - 15 / 2 = 5.
std::vector<std::string> SupersOf(const LevelPlan& planned, const Origin& origin) {
  const LevelPlan plan = WithColorsOf(origin, planned);
  // So many of its colour fill the meter. With more colours, there are fewer of each.
  const std::string pops = ", " + std::to_string(12 - 3 * ColorCount(plan) / 2);
  std::vector<std::string> supers;
  // Without the bomb, which takes little from below.
  for (const std::string type : {"North, ", "Bounce, ", "V Split, "})
    for (const BubbleColorMask color : plan.colors) supers.push_back(type + engine::EnumName(color) + pops);
  engine::Random random(plan.seed);
  Shuffle(supers, random);
  return supers;
}

std::string Generate(const LevelPlan& planned, const Origin& origin) {
  const LevelPlan plan = WithColorsOf(origin, planned);
  // The added 1 makes variant 0 differ from the bare seed as well, which the plan's own draws and
  // SupersOf use.
  engine::Random random(plan.seed ^ static_cast<std::uint64_t>(origin.variant + 1) * 0xA24BAED4963EE407u);
  Draft draft = IsBossGameMode(plan.mode) ? DraftBossFight(plan, origin.length, random)
                                          : DraftBoard(plan, origin.length, random);
  // Endless levels come again and again.
  if (plan.playlist && plan.mode == GameMode::PopBubbles)
    draft.settings = HideHearts(draft.sketch, plan.colors);
  return std::string(kOriginMark) + Listed(draft.recipes, " + ", std::identity()) + ", variant " +
         std::to_string(origin.variant) + ", length " + std::to_string(origin.length) +
         (origin.colors > 0 ? ", colours " + std::to_string(origin.colors) : "") + "\n" + SettingsText(plan) +
         QueueText(draft.sketch, plan.colors) + draft.settings + "\n" + BoardText(draft.sketch, plan.colors);
}

// Variant and length must both be read, hence at least 2; colours may be missing and then stay 0.
// The line is copied because sscanf needs a terminated string.
std::optional<Origin> OriginOf(std::string_view text) {
  const std::string line(text.substr(0, text.find('\n')));
  const std::size_t numbers = line.rfind(", variant ");
  Origin origin;
  if (!line.starts_with(kOriginMark) || numbers == line.npos ||
      std::sscanf(line.c_str() + numbers, ", variant %d, length %d, colours %d", &origin.variant,
                  &origin.length, &origin.colors) < 2)
    return std::nullopt;
  return origin;
}

std::vector<std::string> RecipesOf(std::string_view text) {
  std::vector<std::string> recipes;
  if (!OriginOf(text)) return recipes;
  constexpr std::string_view kBetween = " + ";
  text = text.substr(kOriginMark.size(), text.find(", variant ") - kOriginMark.size());
  // In "arch + lanterns" the first name ends at 4 and the next starts at 7. The last one ends with
  // the text, and the step past it ends the loop.
  for (std::size_t from = 0; from < text.size();) {
    const std::size_t end = std::min(text.find(kBetween, from), text.size());
    recipes.emplace_back(text.substr(from, end - from));
    from = end + kBetween.size();
  }
  return recipes;
}

}  // namespace game::generator
