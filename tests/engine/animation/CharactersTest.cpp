/*
 * Checks the character data rather than the engine: each skeleton found has to offer the moves
 * listed for its folder, and the pictures its skins name have to exist as SVG files. Seven
 * villagers are then played through their moves to see that the body keeps its width, and the
 * shared villager controller is driven by its parameters for two frames. Everything is found by
 * resource path, so a renamed folder, move or state fails here.
 */
#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>

#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonPlayer.h"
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
      // Counted after the shared one is skipped. The minimum below keeps an empty folder from
      // passing, since this loop would then check nothing.
      ++figures;
      for (const SkeletonData::Skin& skin : data->skins)
        for (const std::string& picture : skin.pictures)
          EXPECT_TRUE(picture.empty() || std::filesystem::exists(ResourceFolder() + "/" + picture + ".svg"))
              << file << ": " << picture;
    }
    EXPECT_GE(figures, 3) << folder;
  }
}

// Hands and hair keep their size, so they would float in the air.
TEST_F(CharactersTest, NoMoveMakesAVillagersBodyVanish) {
  constexpr float kStep = 1.0f / 60, kThinnest = 0.5f;
  for (const char* name : {"Wenla", "Tuvo", "Zinnet", "Brunko", "Quillo", "Tumbo", "Fizzo"}) {
    const auto data = Load<SkeletonData>(std::string("Characters/") + name + "/" + name);
    Skeleton figure(data);
    const auto width = [&] {
      const Affine place = figure.PlaceOf(data->FindBone("body"));
      // A length has no sign, so a mirrored body counts as being just as wide.
      return std::hypot(place.a, place.b);
    };
    const float atRest = width();
    for (const SkeletonData::Animation& move : data->animations) {
      float thinnest = atRest;
      // With a fresh player, no move is blended out of the one before.
      SkeletonPlayer player(data);
      player.Play(0, move.name);
      for (float t = 0; t < move.length; t += kStep) {
        player.Step(kStep);
        player.Apply(figure);
        thinnest = std::min(thinnest, width());
      }
      EXPECT_GT(thinnest, kThinnest * atRest) << name << ": " << move.name;
    }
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
  // Direction is still 2, so it is Walking and Wave that turn AwayLeft into Left, within one
  // frame.
  animator.SetBool("Walking", false);
  animator.SetTrigger("Wave");
  Frames(1);
  EXPECT_TRUE(animator.IsInState("Left", 1));
}

}  // namespace
}  // namespace engine
