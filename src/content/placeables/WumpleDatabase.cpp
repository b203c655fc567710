/*
 * Looks up, draws and filters the characters and decorations of the village, held in two lists.
 * Look-ups by id go through maps of copies, each built at the first look-up of its kind, while
 * draws and shop queries scan the lists themselves. The authoring methods change the lists but not
 * the maps, so look-ups see a change only if it comes before the first of them. Pointers to list
 * records shouldn't be kept across such a change.
 */
#include "content/placeables/WumpleDatabase.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/PerRun.h"
#include "engine/data/Collation.h"
#include "engine/data/Format.h"
#include "engine/files/Files.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/logging/LogIt.h"

namespace game {
namespace {

engine::PerRun<std::optional<WumpleDatabase>> s_instance;

template <class Data>
const Data* Find(const std::string& id, const std::vector<Data>& records,
                 std::optional<std::unordered_map<std::string, Data>>& byId, std::string_view kind) {
  // A const look-up fills the map, which is why the members are mutable. Later ones only read it,
  // so the pointers returned stay good as long as the map does.
  if (!byId) {
    byId.emplace(records.size());
    // emplace leaves an id that is already there alone, so the first record stays and the repeat
    // is only logged.
    for (const Data& record : records)
      if (!byId->emplace(record.id, record).second)
        engine::Log::Error(engine::Format("[WumpleDatabase] Repeated {0} detected in the database!! : {1}",
                                          kind, record.id));
  }
  auto found = byId->find(id);
  return found == byId->end() ? nullptr : &found->second;
}

bool IsAmong(const std::string& id, const std::vector<std::string>& ids) {
  return std::find(ids.begin(), ids.end(), id) != ids.end();
}

bool IsBeforeById(const BasePlaceableData& first, const BasePlaceableData& second) {
  return engine::SortsBefore(first.id, second.id);
}

}  // namespace

ENGINE_DATA_ASSET(WumpleDatabase);

WumpleDatabase* WumpleDatabase::Instance() {
  std::optional<WumpleDatabase>& copy = *s_instance;
  if (copy) return &*copy;
  // A copy, so sorting or replacing records leaves the loaded asset as it was. A failed load
  // stores nothing, and the next call tries again.
  if (auto asset = engine::Load<WumpleDatabase>("NpcDatabase")) return &copy.emplace(*asset);
  LogIt::Error("WumpleDatabase", "error loading from Resources.");
  return nullptr;
}

const WumpleData* WumpleDatabase::TryGetWumpleData(const std::string& id) const {
  return Find(id, wumpleDataCollection, m_wumpleDictionary, "character");
}

const DecorationData* WumpleDatabase::TryGetDecorationData(const std::string& id) const {
  return Find(id, decorationDataCollection, m_decorationDictionary, "decoration");
}

const BasePlaceableData* WumpleDatabase::TryGetBasePlaceableData(const std::string& id) const {
  if (const WumpleData* wumple = TryGetWumpleData(id)) return wumple;
  return TryGetDecorationData(id);
}

const BasePlaceableData& WumpleDatabase::GetBasePlaceableData(const std::string& id) const {
  static const BasePlaceableData unknown;
  const BasePlaceableData* found = TryGetBasePlaceableData(id);
  return found ? *found : unknown;
}

NpcType WumpleDatabase::GetNpcType(const std::string& id) const {
  if (HasWumpleData(id)) return NpcType::WUMPLE;
  return HasDecorationData(id) ? NpcType::DECORATION : NpcType::OTHER;
}

const WumpleData* WumpleDatabase::DrawWumple(
    const std::function<bool(const WumpleData&)>& isCandidate) const {
  // Covers an empty list and one without candidates, for which the loop below would never stop.
  if (std::ranges::none_of(wumpleDataCollection, isCandidate)) return nullptr;
  // Draws from the whole list and passes over those that aren't candidates. If chance gives B and
  // then C, a device that accepts B takes it, and one that doesn't goes on to C. isCandidate must
  // answer alike for the same record each time, or the loop may not end.
  while (true)
    if (const WumpleData& drawn = RandomElement(wumpleDataCollection); isCandidate(drawn)) return &drawn;
}

const WumpleData* WumpleDatabase::GetRandomWumple(bool onlyRainbowChestables,
                                                  const std::vector<std::string>& excludedList) const {
  return DrawWumple([&](const WumpleData& wumple) {
    if (onlyRainbowChestables && !wumple.isRainbowChestable) return false;
    // A record without an id passes only while nothing is excluded.
    return excludedList.empty() || (!wumple.id.empty() && !IsAmong(wumple.id, excludedList));
  });
}

std::string WumpleDatabase::GetRandomWumpleId(bool onlyRainbowChestables,
                                              const std::vector<std::string>& excludedList) const {
  const WumpleData* drawn = GetRandomWumple(onlyRainbowChestables, excludedList);
  return drawn ? drawn->id : std::string();
}

// levelUnlock counts two higher than the index: a decoration with 12 is found for index 10. The
// first match in the list counts, so Sort can change the answer.
const DecorationData* WumpleDatabase::GetDecorationUnlockedAtLevel(int levelIndex) const {
  for (const DecorationData& decoration : decorationDataCollection)
    if (decoration.isAvailable && decoration.levelUnlock - 2 == levelIndex) return &decoration;
  return nullptr;
}

std::vector<std::string> WumpleDatabase::GetBuyableDecorationIds(
    const std::vector<std::string>& unlockedLocationIds, int currentLevelNumber,
    bool includesMysteeryItem) const {
  std::vector<std::string> ids;
  for (const DecorationData* decoration : GetBuyableDecorationData(currentLevelNumber, includesMysteeryItem))
    if (IsAmong(decoration->npcUnlockLocation, unlockedLocationIds)) ids.push_back(decoration->id);
  return ids;
}

std::vector<const DecorationData*> WumpleDatabase::GetBuyableDecorationData(int currentLevel,
                                                                            bool includesMysteeryItem) const {
  std::vector<const DecorationData*> buyable;
  for (const DecorationData& decoration : decorationDataCollection) {
    // Without the flag, mystery items stay in along with the rest.
    if (includesMysteeryItem && !decoration.isMysteryItem) continue;
    if (decoration.isPurchaseable && decoration.levelUnlock <= currentLevel) buyable.push_back(&decoration);
  }
  return buyable;
}

// Levels play no part here, so ids still locked are listed too. A location without a match has no
// entry.
engine::OrderedMap<std::string, std::vector<std::string>> WumpleDatabase::GetBuyableDecorationIdsInTheme(
    const std::string& themeType) const {
  engine::OrderedMap<std::string, std::vector<std::string>> idsByLocation;
  for (const DecorationData& decoration : decorationDataCollection)
    if (decoration.isPurchaseable && decoration.npcThemeType == themeType)
      idsByLocation[decoration.npcUnlockLocation].push_back(decoration.id);
  return idsByLocation;
}

// Writes the decorations alone, and adds the extension to the name itself.
bool WumpleDatabase::SaveToJson(const std::string& filename) const {
  return engine::Files::Write(filename + ".json", engine::ToJson(decorationDataCollection).Write());
}

// Sorts by id. Equal ids keep their order, so the record that counts stays the first. Since
// DrawWumple draws from this list, a new order can change who is drawn.
void WumpleDatabase::OrderByName() {
  std::stable_sort(wumpleDataCollection.begin(), wumpleDataCollection.end(), IsBeforeById);
}

void WumpleDatabase::Sort() {
  std::stable_sort(decorationDataCollection.begin(), decorationDataCollection.end(), IsBeforeById);
}

void WumpleDatabase::UpdateDecorationData(std::vector<DecorationData> decorationDataList) {
  decorationDataCollection = std::move(decorationDataList);
}

void WumpleDatabase::ConvertVuvavedScaling() {
  constexpr float kUsual = 1.2f;
  constexpr float kTolerance = 0.01f;
  for (WumpleData& wumple : wumpleDataCollection) {
    float& scale = wumple.modelData.spineAnimationData.modelScale;
    const float before = scale;
    // A scale near 0 counts as unset and becomes 1.2; others are multiplied, 1 to 1.2 and 0.5 to
    // 0.6. A second run would multiply again, 1.2 to 1.44.
    scale = std::abs(before) < kTolerance ? kUsual : kUsual * before;
    // Logs the scales that end up away from 1.2, such as 0.6; they are kept all the same.
    if (std::abs(scale - kUsual) > kTolerance)
      engine::Log::Error(engine::Format("before: {0} after: {1} name: {2}", before, scale, wumple.id));
  }
}

// The maps are left out, being made from the two lists.
void WumpleDatabase::Fields(engine::Fields& f) {
  f("wumpleDataCollection", wumpleDataCollection);
  f("decorationDataCollection", decorationDataCollection);
  f("DefaultMaleWumpleAnimationData", DefaultMaleWumpleAnimationData);
  f("DefaultFemaleWumpleAnimationData", DefaultFemaleWumpleAnimationData);
  f("SharedDecorationData", SharedDecorationData);
}

void DefaultAnimationData::Fields(engine::Fields& f) {
  f("SkeletonJsonFilepath", SkeletonJsonFilepath);
  f("AtlasFilepath", AtlasFilepath);
  f("CommonTextureFilePath", CommonTextureFilePath);
  f("CommonHDTextureFilePath", CommonHDTextureFilePath);
  f("AnimatorFilePath", AnimatorFilePath);
  f("graphicResourcePath", graphicResourcePath);
}

void SharedDecorationData::Fields(engine::Fields& f) {
  f("graphicResourcePath", graphicResourcePath);
}

}  // namespace game
