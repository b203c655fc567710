/*
 * Maps each key of a bubble's saved data to the place and form it has in a level file's BubbleData
 * table. FlatBuffersLoader walks the entries to read a bubble, and LevelFileWriter looks a key up
 * to learn where its value goes. Both directions rest on the same entry, so a change here alters
 * reading and writing together.
 */
#include "BubbleShooterFramework/data/BubbleFields.h"

#include <algorithm>

#include "BubbleShooterFramework/data/LillyPadOrientation.h"
#include "BubbleShooterFramework/queue/ColorRandomizer.h"
#include "LevelData_generated.h"

namespace game {
namespace {

using File = Tandry::BubbleShooter::FlatBuffers::BubbleData;
using enum BubbleField::Kind;
using shooter::BubbleColorMask;
using shooter::RandomComplementMethod;
using shooter::RandomType;

// kFields holds this function's address and not the table itself, so it can be constexpr; the
// table is fetched when someone calls it.
template <class E>
const engine::EnumTable& Names() {
  return EnumTableOf(E{});
}

// Keys that share a place must agree on its width: Number and NumberAsFlag take 16 bits, Flag
// takes 8. A stored State of 3 reads as state 3, BlastIndex 3, npcCenter true and primed true.
constexpr BubbleField kFields[] = {
    {"col", File::VT_COL, Number},
    {"row", File::VT_ROW, Number},
    {"colorMask", File::VT_COLORMASK, Number, Names<BubbleColorMask>},
    {"LeftColor", File::VT_COLORMASK, Number, Names<BubbleColorMask>},
    {"RightColor", File::VT_SECONDARYCOLOR, Number, Names<BubbleColorMask>},
    {"isRandomizable", File::VT_ISRANDOMIZABLE, Flag},
    {"isLeftRandomizable", File::VT_ISRANDOMIZABLE, Flag},
    {"isRightRandomizable", File::VT_SECONDARYISRANDOMIZABLE, Flag},
    {"randomType", File::VT_RANDOMTYPE, Number, Names<RandomType>},
    {"leftRandomType", File::VT_RANDOMTYPE, Number, Names<RandomType>},
    {"rightRandomType", File::VT_SECONDARYRANDOMTYPE, Number, Names<RandomType>},
    {"isRandomComplement", File::VT_ISRANDOMCOMPLEMENT, Flag},
    {"isLeftRandomComplement", File::VT_ISRANDOMCOMPLEMENT, Flag},
    {"isRightRandomComplement", File::VT_SECONDARYISRANDOMCOMPLEMENT, Flag},
    {"randomComplementMethod", File::VT_RANDOMCOMPLIMENTMETHOD, Number, Names<RandomComplementMethod>},
    {"leftRandomComplementMethod", File::VT_RANDOMCOMPLIMENTMETHOD, Number, Names<RandomComplementMethod>},
    {"rightRandomComplementMethod", File::VT_SECONDARYRANDOMCOMPLIMENTMETHOD, Number,
     Names<RandomComplementMethod>},
    {"kel_Letter", File::VT_KELLETTER, Number},
    {"kel_wrongLetter", File::VT_KELWRONGLETTER, Flag},
    {"kel_randomletterindex", File::VT_KELRANDOMLETTERINDEX, Number},
    {"amount", File::VT_AMOUNT, Number},
    {"state", File::VT_STATE, Number},
    {"BlastIndex", File::VT_STATE, Number},
    {"npcCenter", File::VT_STATE, NumberAsFlag},
    {"primed", File::VT_STATE, NumberAsFlag},
    {"isOn", File::VT_ISON, Flag},
    {"GhostVis", File::VT_ISON, Flag},
    {"isMorphVariant", File::VT_ISON, Flag},
    {"isCauldronActive", File::VT_ISON, Flag},
    {"direction", File::VT_DIRECTION, Number},
    {"RotationIndex", File::VT_DIRECTION, Number},
    {"layer", File::VT_LAYER, Number},
    {"LivesLeft", File::VT_LIVES, Number},
    {"kel_fireworkDirection", File::VT_DIRECTION, NumberAsFlag},
    {"item", File::VT_ITEM, Text},
    {"npcId", File::VT_ITEM, Text},
    {"CauldronRadius", File::VT_RADIUS, Number},
    {"LillyPadOrientation", File::VT_LILLYPADORIENTATION, Number, Names<LillyPadOrientation>},
    {"fillAmount", File::VT_SUPERFILLAMOUNT, Number},
};

}  // namespace

std::span<const BubbleField> BubbleFields() {
  return kFields;
}

// Compares keys exactly, case included. Null tells the writer that the file has no place for the
// key.
const BubbleField* FindBubbleField(std::string_view key) {
  const BubbleField* found = std::ranges::find(kFields, key, &BubbleField::key);
  return found == std::end(kFields) ? nullptr : found;
}

}  // namespace game
