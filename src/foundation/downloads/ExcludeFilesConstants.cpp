/*
 * Builds the set of file names that are left out of the manifest, by expanding short forms with
 * braces. AddNames replaces the first pair of braces with each of its parts in turn and calls
 * itself on the result, until no braces are left. The set is made at the first request and shared
 * from then on, and names that two forms have in common are in it once.
 */
#include "foundation/downloads/ExcludeFilesConstants.h"

#include "engine/data/Format.h"
#include "foundation/texts/Strings.h"

namespace game {
namespace {

// Braces hold what may stand in their place: "Minimap{1-3,R1}.bytes" names four files.
constexpr const char* kFiles[] = {
    // Levels.
    "level_{1046,2241,2270,2331-2340,2342-2380,2411-2420,2471-2700,2732-2830,2865,3020}.bytes",
    "level_{1-40,1025}C_2.1.bytes",
    "level_1025{A,B,CONTROL}_2.1.bytes",
    "level_{1-55}C_2.3.bytes",
    "level_{0,2-100}CONTROL_2.3.bytes",
    "level_1335{A,B}_2.6.bytes",
    "level_1360{A,B,C,CONTROL}_2.7.bytes",
    "level_1370C_2.7.bytes",
    "level_{1695-1715,1750}C_2.14.bytes",
    "level_{25,1825-1910}C_2.15.bytes",
    "level_1335CONTROL_2.15.bytes",
    "level_{4,1917-2160}C_3.0.bytes",
    "level_4{A,B,CONTROL}_3.0.bytes",
    "level_{1860-1908,1910}C_3.00.bytes",
    "level_{1990-2240,2270}C_3.1.bytes",
    "level_2270{A,B,CONTROL}_{3.1,3.2}.bytes",
    "level_2270C_{3.3,3.4}.bytes",
    "level_{1009,2733-3065}C_3.6.bytes",
    "level_{2732-3136,3400}C_3.7.bytes",
    "level_{1009,2797-3000}C_4.0.bytes",
    "level_SH{1-10}.bytes",
    // These were uploaded under such names.
    "level_1CONTROL_2.3bytes",
    "level_2270C_3.2 - copia.bytes",
    "level_2270_{3.4,3.6}.bytes",
    "level_{2791,2799}C.bytes",

    // Levels of timed events.
    "Minimap{1-5,7-9,11-28,30-82,R1,R2,R3,R4,R5,E1,E2,E3,64A,64B}_Level{1-5}.bytes",
    "MinimapR{7-20}_Level{1-5}.bytes",
    "Minimap64C_Level{1-4}.bytes",
    "Minimap21_Level{1-5}_4.0.bytes",
    "NewMinimap{1-5,7,8}_Level{1-5}.bytes",
    "SH{1-12}_Level{1-10}.bytes",

    // Packs of art, music and animations.
    "places-{2-14}.Android",
    "bundleplaces_{2-9}.{Android,iOS}",
    "v2bundleplaces_{2-9}.Android",
    "cdn-collection-parallax-{ice,beach,jungle,theater,desert,space,forest}.iOS",
    "cdn-{collection-object-prefab-models,decoration-thumbnails,minimaps}.iOS",
    "cdn-{collection-object-prefab-models,decoration-thumbnails,minimaps}-{2.0,2.1,2.3}.Android",
    "cdn-collection-parallax-2.0.Android",
    "cdn-collection-{parallax,bg-textures}.{Android,iOS}",
    "musicbundle.{iOS,iOS.sd}",
    "{bgtextures-v2,bgtextures}.iOS.sd",
    "levelchallenge_bundle.iOS",
    "beach.Android",
    "wumple-textures.Android.sd",
    "{spinefiles,spinefiles-hd}.{Android,iOS}",

    // Single pictures and pieces of music.
    "{Boss,CollectionMusic,Brunko,Quillo,Tumbo,Zinnet}.mp3",
    "{WumpleVillage,MorvathsCastle,IceCave,SunnyBeach,DeepJungle,OldTheater,RedDesert,OuterSpace}.jpg",
    "{DarkForest,VillageGym}.jpg",
    "Workshop.png",
    "SeasonalEvent_1.6_Halloween_{BgCDN,UICDN}.{png,txt}",
    "{AppIcon_e,LevelChallenge_1,LevelChallenge_2,PostCard_Scarecrow}.png",

    // Tables.
    "Localization.csv",
    "RewardDatabaseV2.json",
};

using Names = std::unordered_set<std::string>;

// Several pairs multiply: "{spinefiles,spinefiles-hd}.{Android,iOS}" first becomes
// "spinefiles.{Android,iOS}" and "spinefiles-hd.{Android,iOS}", and then four names.
void AddNames(const std::string& form, Names& names) {
  // Takes the first brace of each kind, so pairs may follow one another but not stand inside each
  // other.
  std::size_t open = form.find('{'), close = form.find('}');
  if (open == form.npos) {
    names.insert(form);
    return;
  }
  auto addWith = [&](const std::string& part) {
    AddNames(form.substr(0, open) + part + form.substr(close + 1), names);
  };
  for (const std::string& part : SplitList(form.substr(open + 1, close - open - 1))) {
    std::size_t dash = part.find('-');
    // Without a dash, this is the whole part. A dash alone makes no range: "bgtextures-v2" has no
    // number before it and is taken literally, as is "2.0", which has no dash.
    std::optional<int> first = engine::ParseInt(part.substr(0, dash));
    if (dash == part.npos || !first) {
      addWith(part);
      continue;
    }
    // Both ends belong to the range, so "2331-2340" gives ten names. The end is used unchecked: in
    // kFiles, a number before a dash must have a number after it. Numbers are written without
    // leading zeros.
    for (int number = *first, last = *engine::ParseInt(part.substr(dash + 1)); number <= last; ++number)
      addWith(std::to_string(number));
  }
}

}  // namespace

const Names& ExcludeFilesConstants::excludedFiles() {
  // The language runs this initializer once, even when several threads ask first, and the
  // reference stays valid for later callers.
  static const Names files = [] {
    Names names;
    for (const char* form : kFiles) AddNames(form, names);
    return names;
  }();
  return files;
}

}  // namespace game
