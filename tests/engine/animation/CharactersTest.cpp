#include <filesystem>
#include <map>

#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonData.h"
#include "support/WorldTest.h"

namespace engine {
namespace {

class CharactersTest : public WorldTest {};

TEST_F(CharactersTest, EveryFigureHasItsPicturesAndMoves) {
  const std::map<std::string, std::vector<std::string>> moves{
      {"Characters", {"idle", "wave", "happy", "sad", "sleep", "walk"}},
      {"BossAnims", {"intro", "idle", "lowHealth", "cast", "raiseBubbles", "getHit", "die"}}};
  constexpr std::string_view kEnding = ".skeleton.json";
  for (const auto& [folder, names] : moves) {
    int figures = 0;
    for (const std::string& file : ListResources(folder)) {
      if (!file.ends_with(kEnding)) continue;
      auto data = Load<SkeletonData>(file.substr(0, file.size() - kEnding.size()));
      ASSERT_TRUE(data) << file;
      for (const std::string& name : names)
        EXPECT_TRUE(data->FindAnimation(name)) << file << " can't " << name;
      // What all villagers share names no art of its own.
      if (data->Path() == "Characters/Villager") continue;
      ++figures;
      for (const SkeletonData::Skin& skin : data->skins)
        for (const std::string& picture : skin.pictures)
          EXPECT_TRUE(std::filesystem::exists(ResourceFolder() + "/" + picture + ".svg"))
              << file << ": " << picture;
    }
    EXPECT_GE(figures, 3) << folder;
  }
}

TEST_F(CharactersTest, AVillagerTurnsToUsWhenItStops) {
  auto& animator = NewObject<Animator>("villager");
  animator.SetController(Load<AnimatorController>("Characters/Villager"));
  animator.SetInt("Direction", 2);
  animator.SetBool("Walking", true);
  Frames(1);
  EXPECT_TRUE(animator.IsInState("Walk"));
  EXPECT_TRUE(animator.IsInState("AwayLeft", 1));
  animator.SetBool("Walking", false);
  animator.SetTrigger("Wave");
  Frames(1);
  EXPECT_TRUE(animator.IsInState("Left", 1));
}

}  // namespace
}  // namespace engine
