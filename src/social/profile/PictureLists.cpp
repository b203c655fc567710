/*
 * Turns stored numbers into sprites with a colour, and lists the numbers that a picker can offer.
 * Plain lists read a number as a position; tinted ones split it into position and tint in
 * LoadSpriteData, on which PictureOf and Choices build. PictureOf falls back to the first entry,
 * and to an empty SpriteData if that can't be had either.
 */
#include "social/profile/PictureLists.h"

#include <algorithm>

#include "engine/data/Random.h"

namespace game {

ENGINE_DATA_ASSET(PlayerProfileAvatarList);
ENGINE_DATA_ASSET(PlayerProfileFrameList);
ENGINE_DATA_ASSET(PlayerProfileBackgroundList);
ENGINE_DATA_ASSET(ProfileList);
ENGINE_DATA_ASSET(ProfileFrameList);
ENGINE_DATA_ASSET(ProfileBackgroundList);

void PictureData::Fields(engine::Fields& f) {
  BaseData::Fields(f);
  f("spriteNameKey", spriteNameKey);
  f("sprite", sprite);
}

void TintedPictureData::Fields(engine::Fields& f) {
  PictureData::Fields(f);
  f("availableColors", availableColors);
}

void ProfileAvatarData::Fields(engine::Fields& f) {
  TintedPictureData::Fields(f);
  f("unlockLevel", unlockLevel);
}

// --- by position ---

SpriteData PictureList::PictureOf(int index) {
  const PictureData* item = LoadItemByIndex(index);
  if (!item) item = LoadItemByIndex(0);
  return item ? SpriteData{item->sprite} : SpriteData{};
}

std::vector<PictureChoice> PictureList::Choices() {
  std::vector<PictureChoice> choices;
  for (int index = 0; const PictureData& item : Items) choices.push_back({index++, {item.sprite}});
  return choices;
}

int ProfileBackgroundList::GetRandomBackground() const {
  return engine::Random::Shared().Int(0, static_cast<int>(Items.size()));
}

// --- by code ---

template <class T>
void TintedPictureList<T>::Fields(engine::Fields& f) {
  QzScriptableList<T>::Fields(f);
  f("colorsToSet", colorsToSet);
}

template <class T>
std::optional<SpriteData> TintedPictureList<T>::LoadSpriteData(int index) {
  // The sign is tested first because division rounds toward zero: -3 / 10 is 0 and would pass for
  // the first item.
  const T* item = index < 0 ? nullptr : this->LoadItemByIndex(index / kCodesPerItem);
  if (!item) return std::nullopt;
  SpriteData found{item->sprite};
  // Code 34 is item 3 with tint 4. If that item has only three colours, the sprite is found but
  // keeps the default white.
  const auto tint = static_cast<std::size_t>(index % kCodesPerItem);
  if (tint < item->availableColors.size()) found.color = item->availableColors[tint];
  return found;
}

template <class T>
SpriteData TintedPictureList<T>::PictureOf(int index) {
  const std::optional<SpriteData> found = LoadSpriteData(index);
  return found ? *found : LoadSpriteData(0).value_or(SpriteData());
}

template <class T>
std::vector<PictureChoice> TintedPictureList<T>::Choices() {
  std::vector<PictureChoice> choices;
  for (int first = 0; const T& item : this->Items) {
    // Without the limit, an eleventh tint of item 0 would get code 10, which is the first tint of
    // item 1. An item without colours offers nothing.
    const int tints = std::min(static_cast<int>(item.availableColors.size()), kCodesPerItem);
    for (int code = first; code < first + tints; ++code) choices.push_back({code, PictureOf(code)});
    // Moves on by ten however many tints there were, so the codes of later items don't depend on
    // earlier ones.
    first += kCodesPerItem;
  }
  return choices;
}

template <class T>
int TintedPictureList<T>::RandomCode() const {
  // An empty colorsToSet counts as one colour, which keeps the bound above zero as long as there
  // are items. Five items and ten colours give 50.
  const std::size_t codes = this->Items.size() * std::max<std::size_t>(colorsToSet.size(), 1);
  return engine::Random::Shared().Int(0, static_cast<int>(codes));
}

// The template's bodies are in this source file, so each item type in use has to be instantiated
// here, or its list won't link.
template class TintedPictureList<ProfileAvatarData>;
template class TintedPictureList<ProfileFrameData>;

}  // namespace game
