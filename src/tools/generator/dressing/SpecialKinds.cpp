/*
 * Places figures of special bubbles on a sketch and later spells out the text of a cell.
 * PlaceKinds finds the table row of each kind asked for, works out how many figures suit the
 * sketch, and lays them band by band, writing words into the `bubbles` of the cells that FindRoom
 * offers. Those words keep % and & where a colour belongs, and WordsOf puts the names in once the
 * colours are known. Solid figures go first, and a type that has no row in the table throws.
 */
#include <algorithm>
#include <array>
#include <stdexcept>

#include "engine/data/Random.h"
#include "tools/generator/dressing/Dressing.h"
#include "tools/generator/dressing/Figures.h"

namespace game::generator {
namespace {

using shooter::BubbleType;
using Place = Sketch::Place;
using enum BubbleType;
using enum Role;
using enum Figure::Shape;
using enum Figure::Ground;

// Decides which way the number of figures moves with the pressure: obstacles become more, helpers
// fewer.
enum class Side { player, obstacle };
constexpr Side kHelps = Side::player, kHinders = Side::obstacle;
constexpr bool kSolid = true;

// The table fills these fields by position, so their order has to match its rows.
struct Kind {
  BubbleType type;
  Side side;
  int rowsForEach;  // One figure for so many rows, at medium pressure.
  // Rows that give just a role, a shape and a size leave the ground and isSolid to the defaults of
  // Figure.
  Figure figure;
  // "%" is the cell's colour and "&" another one. Without words, the kind's name says all.
  std::string_view words = {};
  // Of every second figure, for kinds that have two states.
  std::string_view otherWords = {};
};

// clang-format off
constexpr Kind kKinds[] = {
    {CoverBubble,            kHinders, 7,  {shell, patch, 4},                "% + CoverBubble"},
    {BombBubble,             kHelps,   8,  {shell, single, 1, thick}},
    {BirdBubble,             kHelps,   7,  {link, run, 2}},
    {FoamBubble,             kHelps,   8,  {shell, run, 3, open}},
    {MorphBubble,            kHinders, 6,  {link, run, 2}},
    {FogBubble,              kHinders, 8,  {heart, clump, 7, thick},         "% + FogBubble"},
    {RetractableSpikeBubble, kHinders, 7,  {shell, run, 2, open},            "RetractableSpikeBubble colorMask=% isOn",
                                                                             "RetractableSpikeBubble colorMask=%"},
    {CatMatBubble,           kHinders, 8,  {shell, run, 2, open, kSolid}},
    {IceBubble,              kHinders, 8,  {shell, clump, 4, any, kSolid}},
    {GhostBubble,            kHinders, 7,  {shell, patch, 3, open},          "% + GhostBubble GhostVis",
                                                                             "% + GhostBubble"},
    {GumBubble,              kHinders, 24, {heart, clump, 2, open, kSolid}},
    {WildcardBubble,         kHelps,   6,  {link, single, 1, thick}},
    {StoneBubble,            kHinders, 7,  {shell, run, 2, any, kSolid}},
    {DoubleColorBubble,      kHelps,   6,  {link, run, 2},                   "DoubleColorBubble LeftColor=% RightColor=&"},
    {PlusBubble,             kHelps,   14, {heart, single, 1, open}},
    {GlassBubble,            kHelps,   8,  {shell, run, 4, open}},
    {RainbowBubble,          kHelps,   11, {heart, single, 1, thick}},
    {WoodBubble,             kHinders, 10, {shell, run, 3, open, kSolid}},
    {SuperFillBubble,        kHelps,   7,  {heart, patch, 2},                "% + SuperFillBubble fillAmount=3"},
    {ButterflyBubble,        kHinders, 6,  {plain, single, 1, thick},        "% + ButterflyBubble colorMask=&"},
    {PrimeExplodeBubble,     kHelps,   11, {heart, single, 1, thick},        "PrimeExplodeBubble primed",
                                                                             "PrimeExplodeBubble"},
    {SpikeBubble,            kHinders, 8,  {shell, single, 1, open, kSolid}},
    {DragonflyBubble,        kHelps,   7,  {heart, single, 1, open},         "% + DragonflyBubble colorMask=&"},
    {CloudBubble,            kHinders, 9,  {plain, clump, 3, open, kSolid}},
    {DuplicatorBubble,       kHinders, 8,  {shell, run, 2, open, kSolid}},
    {RainbowRockBubble,      kHelps,   11, {shell, single, 1, thick}},
    {LillyPadBubble,         kHinders, 7,  {link, pair, 2},                  "% + LillyPadBubble LillyPadOrientation=right"},
    {IngredientBubble,       kHelps,   7,  {heart, patch, 2},                "IngredientBubble colorMask=%"},
    {GnashetBubble,          kHinders, 6,  {heart, single, 1, open, kSolid}},
    {ThreeWayBlastBubble,    kHelps,   9,  {shell, single, 1, open}},
    {MagicMirrorBubble,      kHinders, 6,  {link, single, 1},                "% + MagicMirrorBubble"},
    {SuperDrainBubble,       kHinders, 7,  {link, patch, 2},                 "% + SuperDrainBubble fillAmount=-2"},
    // It holds up whatever touches it, so a few go a long way.
    {FreeFloatingBubble,     kHinders, 14, {heart, single, 1, open},         "FreeFloatingBubble colorMask=%"},
    {BubbleSpawnerBubble,    kHinders, 12, {plain, single, 1, open},         "% + BubbleSpawnerBubble"},
    {FloatingFlower,         kHinders, 6,  {heart, single, 1, open, kSolid}},
    {MagicCauldronBubble,    kHinders, 9,  {heart, single, 1, thick},        "MagicCauldronBubble isCauldronActive CauldronRadius=1",
                                                                             "MagicCauldronBubble CauldronRadius=2"},
    {SwampSludgeBubble,      kHinders, 9,  {shell, clump, 3, any, kSolid}},
};
// clang-format on

const Kind& KindOf(BubbleType type) {
  // The result refers to the constant table itself, so PlaceKinds may keep pointers to it.
  const Kind* kind = std::ranges::find(kKinds, type, &Kind::type);
  if (kind == std::end(kKinds)) throw std::invalid_argument(engine::EnumName(type) + " is no special kind");
  return *kind;
}

int FigureCount(const Kind& kind, int rows, Pressure pressure, std::size_t kindCount) {
  // The pressure's number is the index, so it has to be 0, 1 or 2.
  constexpr float kObstacles[] = {0.75f, 1, 1.35f}, kHelp[] = {1.15f, 1, 0.75f};
  const float plenty = (kind.side == kHelps ? kHelp : kObstacles)[static_cast<int>(pressure)];
  // A kind that has the level to itself is its subject; several share the room.
  const float share = kindCount == 1 ? 1.4f : kindCount == 2 ? 1 : 0.8f;
  // For instance, 40 rows at the highest pressure with CoverBubble alone give 1.35 * 1.4 * 40 / 7
  // = 10.8, rounded to 11 figures. GumBubble among three kinds in 10 rows at medium pressure gives
  // 0.33, which the lower limit lifts to 1.
  const float count = plenty * share * static_cast<float>(rows) / static_cast<float>(kind.rowsForEach);
  return std::max(1, static_cast<int>(count + 0.5f));
}

// Towards the side of its row that has more room.
std::string SpawnDirection(const Sketch& sketch, Place place) {
  // A balance: a free cell to the right adds one and a free cell to the left takes one away.
  int moreOnTheRight = 0;
  for (int column = 0; column < Sketch::Columns(place.Row()); ++column)
    if (!sketch.IsFilled(Sketch::At(column, place.Row()))) moreOnTheRight += column > place.Col() ? 1 : -1;
  // "0" stands for more room on the left, "1" for more on the right and "2" for a tie.
  return moreOnTheRight < 0 ? "0" : moreOnTheRight > 0 ? "1" : "2";
}

// The words before colours go in. The second state is used only if the kind has one, and a kind
// without words, such as BombBubble, is written as the name of its type. Two kinds also need words
// that depend on where the cell lies.
std::string WordsFor(const Kind& kind, const Sketch& sketch, Place place, bool isOther) {
  const std::string_view said = isOther && !kind.otherWords.empty() ? kind.otherWords : kind.words;
  const std::string words = said.empty() ? engine::EnumName(kind.type) : std::string(said);
  if (kind.type == BubbleSpawnerBubble) return words + " direction=" + SpawnDirection(sketch, place);
  // The pointers of the two sides turn against each other.
  if (kind.type == ThreeWayBlastBubble)
    return words + " BlastIndex=0 RotationIndex=" + (Sketch::X(place) > 0 ? "-1" : "1");
  return words;
}

bool PlaceFigure(Sketch& sketch, const Kind& kind, RowRange rows, bool isOther, engine::Random& random) {
  // An empty result means that there was no room; then nothing is written and the caller gets
  // false. For LillyPadBubble the cells come in twos, and every second one is overwritten with the
  // partner, which takes the other colour.
  const std::vector<Place> places = FindRoom(sketch, kind.figure, rows, random);
  for (Place place : places) sketch[place].bubbles = WordsFor(kind, sketch, place, isOther);
  if (kind.type == LillyPadBubble)
    for (std::size_t right = 1; right < places.size(); right += 2)
      sketch[places[right]].bubbles = "& + LillyPadBubbleDummy LillyPadOrientation=left";
  return !places.empty();
}

// From the bottom up, so that the first figure is on the screen when the level begins.
void PlaceKind(Sketch& sketch, const Kind& kind, int count, engine::Random& random) {
  // Gum that falls has to be shot again, mostly for nothing. Near the ceiling it falls late.
  const RowRange all{1, kind.type == GumBubble ? std::max(4, sketch.Rows() / 4) : sketch.Rows() - 1};
  // Row 0 stays out of the range. Gum keeps to rows 1 to 10 in a sketch of 40 rows, and to rows 1
  // to 4 in one of 12.
  const std::vector<RowRange> bands = Bands(all, count);
  int placed = 0;
  // `placed` counts only figures that found room, so the two states of a kind still take turns
  // when a band is skipped.
  for (auto band = bands.rbegin(); band != bands.rend(); ++band)
    placed += PlaceFigure(sketch, kind, *band, placed % 2 == 1, random);
  if (placed > 0) return;
  // No band had room, so one figure of a single cell is tried over the whole range. A pair keeps
  // its size because it needs both halves. If this fails too, the kind is left out without an
  // error.
  Kind modest = kind;
  if (modest.figure.shape != pair) modest.figure.size = 1;
  PlaceFigure(sketch, modest, all, false, random);
}

}  // namespace

std::span<const BubbleType> SpecialKinds() {
  // Derived from the table at compile time, so a new row shows up here by itself. It is static
  // because the returned span must outlive the call.
  static constexpr auto kTypes = [] {
    std::array<BubbleType, std::size(kKinds)> types{};
    std::ranges::transform(kKinds, types.begin(), &Kind::type);
    return types;
  }();
  return kTypes;
}

bool IsHelpful(BubbleType kind) {
  // Throws for a type that is not in the table, like PlaceKinds.
  return KindOf(kind).side == kHelps;
}

void PlaceKinds(Sketch& sketch, std::span<const BubbleType> kinds, Pressure pressure,
                engine::Random& random) {
  // All kinds are looked up before the first one is placed, so an unknown type throws while the
  // sketch is still untouched.
  std::vector<const Kind*> order;
  for (BubbleType type : kinds) order.push_back(&KindOf(type));
  // The solid ones are the hardest to find room for.
  std::ranges::stable_partition(order, [](const Kind* kind) { return kind->figure.isSolid; });
  // Within the solid kinds and within the others the caller's order holds. A kind listed twice is
  // placed twice, and counts twice when the room is shared out.
  for (const Kind* kind : order)
    PlaceKind(sketch, *kind, FigureCount(*kind, sketch.Rows(), pressure, kinds.size()), random);
}

// A cell without words is read as "%", so it becomes the first letter of its colour.
std::string WordsOf(const Cell& cell, shooter::BubbleColorMask color, shooter::BubbleColorMask second) {
  std::string words;
  for (char letter : cell.bubbles.empty() ? std::string("%") : cell.bubbles) {
    if (letter != '%' && letter != '&') {
      words += letter;
      continue;
    }
    // A value is a colour's name, and a bubble its first letter.
    const std::string name = engine::EnumName(letter == '%' ? color : second);
    // With red and blue, "% + ButterflyBubble colorMask=&" turns into "r + ButterflyBubble
    // colorMask=blue": only the second mark follows an equals sign.
    words += words.ends_with('=') ? name : name.substr(0, 1);
  }
  return words;
}

}  // namespace game::generator
