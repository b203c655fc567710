/*
 * Builds small object trees from JSON templates, lets frames pass and checks what the behaviours
 * on them did. Most of the effects are looked at after a call to Frames, since the behaviours work
 * as the world advances. The cases cover guards that remove their object, a single shared
 * coroutine runner, lookup of members by name, layers and sorting, particles, visibility loading
 * and pooled lifetimes. Where a frame length is given, it is chosen so that the checks fall just
 * before and just after the expected moment.
 */
#include "engine/animation/ParticleSystem.h"
#include "engine/objects/Methods.h"
#include "engine/render/Renderer.h"
#include "foundation/collections/int2.h"
#include "foundation/objects/CoroutineRunner.h"
#include "foundation/objects/GameObjectExtensions.h"
#include "foundation/objects/ParticleTarget.h"
#include "foundation/objects/PropertyHelper.h"
#include "foundation/objects/SortingLayer.h"
#include "foundation/objects/TransformExtensions.h"
#include "foundation/pool/PoolManager.h"
#include "support/CapturedLog.h"
#include "support/TestResources.h"
#include "support/WorldTest.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

class SceneBehavioursTest : public WorldTest {};

TEST_F(SceneBehavioursTest, DestroyIfLevelEditorLeavesOtherScenesAlone) {
  auto content = TemplateOf(R"({"name": "Guarded", "DestroyIfLevelEditor": {}})");
  // The second name holds "LEVELeditor" in the middle and in mixed case, so the guard has to
  // search within the scene name and ignore case.
  for (std::string scene : {"VuvavedGameplay", "MyLEVELeditorTest"}) {
    engine::World::Instance().OpenScene(*content, scene);
    Frames(1);
    EXPECT_EQ(engine::FindObject("Guarded") != nullptr, scene == "VuvavedGameplay") << scene;
  }
}

TEST_F(SceneBehavioursTest, GuardsTakeTheirObjectsAway) {
  for (std::string guard : {"DestroyIfNotCorvaneStaging", "DestroyIfNotCorvaneSandbox", "DestroyIfNoCdn",
                            "SwrveResourceEditor"}) {
    // A Ref turns false once its object is destroyed, which a plain pointer could not show.
    engine::Ref<engine::GameObject> object =
        &engine::Instantiate(TemplateOf(R"({"name": "Guarded", ")" + guard + R"(": {}})"));
    Frames(1);
    EXPECT_FALSE(object) << guard;
  }
}

TEST_F(SceneBehavioursTest, OneCoroutineRunnerStaysAsLongAsItsObject) {
  engine::GameObject& first = engine::NewObject<CoroutineRunner>("First").Object();
  engine::GameObject& second = engine::NewObject<CoroutineRunner>("Second").Object();
  Frames(1);
  // The first runner keeps the place and the second component is removed, while its object lives
  // on and can be asked for components.
  EXPECT_EQ(CoroutineRunner::Instance(), first.Get<CoroutineRunner>());
  EXPECT_FALSE(second.Get<CoroutineRunner>());
  // Destroying at once frees the place, so the runner added in the next statement becomes the
  // instance without a frame in between.
  engine::DestroyNow(&first);
  EXPECT_EQ(&second.Add<CoroutineRunner>(), CoroutineRunner::Instance());
}

TEST_F(SceneBehavioursTest, PropertiesAreFoundByNameAndNamesByProperty) {
  auto& sorted = engine::NewObject("Sorted").Add<engine::ParticleSystem>();
  sorted.SetSortingOrder(7);
  EXPECT_EQ(PropertyHelper::GetPropertyValue(&sorted, "sortingOrder"), engine::Json(7));
  // An unknown name gives a null value instead of an error.
  EXPECT_TRUE(PropertyHelper::GetPropertyValue(&sorted, "height").IsNull());
  EXPECT_EQ(PropertyHelper::GetProperty(&int2::y), "y");
}

TEST_F(SceneBehavioursTest, WalksOverATreeAndWhatIsSwitchedOffInIt) {
  engine::GameObject& root = engine::Instantiate(TemplateOf(R"({"name": "Root", "children": [
    {"name": "A", "active": false, "children": [{"name": "A1"}]}, {"name": "B"}]})"));
  auto layers = [&] {
    std::string text;
    // The walk lists a parent before its children and includes objects that are switched off, so
    // the text shows the layers of untouched objects too.
    for (engine::GameObject* object : GetTransformsInSortOrder(&root))
      text += object->Name() + "=" + std::to_string(object->Layer()) + " ";
    return text;
  };
  // Without the third argument the walk stops at A, which is inactive. A1 keeps layer 0 as well,
  // although it is not switched off itself.
  SetLayerForChildren(&root, 5);
  EXPECT_EQ(layers(), "Root(Clone)=5 A=0 A1=0 B=5 ");
  SetLayerForChildren(&root, 7, true);
  EXPECT_EQ(layers(), "Root(Clone)=7 A=7 A1=7 B=7 ");
}

TEST_F(SceneBehavioursTest, ParticleTargetTellsOfTheFirstArrivalOnly) {
  // The burst emits five particles that live between half a second and a second. None may count as
  // arrived after the first 20 frames, and the later arrivals together must raise the event once.
  engine::GameObject& sparks =
      engine::Instantiate(TemplateOf(R"({"name": "Sparks", "ParticleTarget": {"targetTransform": "Goal"},
    "ParticleSystem": {"bursts": [[0, 5]], "lifetime": [0.5, 1]}, "children": [{"name": "Goal", "position": [9, 9]}]})"));
  int arrivals = 0;
  sparks.Get<ParticleTarget>()->ParticleReachedTarget.Add([&] { ++arrivals; });
  Frames(20);
  EXPECT_EQ(arrivals, 0);
  Frames(60);
  EXPECT_EQ(arrivals, 1);
}

TEST_F(SceneBehavioursTest, MemoryWarningsAndAnimationEventsArriveByName) {
  // The callbacks are given as text in the form component, dot, method. The same entry stands
  // there twice to show that repeated entries are each called.
  auto content = TemplateOf(R"({"name": "Root", "MemoryManager": {},
    "AnimationCallBack": {"Callback": ["MemoryManager.ReceivedMemoryWarning", "MemoryManager.ReceivedMemoryWarning"]}})");
  engine::GameObject& root = engine::Instantiate(content);
  // Capturing starts after the tree is built, so the list holds just what the callbacks write: two
  // lines per call, four in all.
  CapturedLog log;
  engine::CallMethod(root, "InvokeCallback");
  EXPECT_THAT(log.lines,
              ElementsAre(HasSubstr("RECEIVED LOW MEMORY"),
                          StartsWith("error: MemoryManager: Received low memory warning on Device Name"),
                          HasSubstr("RECEIVED LOW MEMORY"), HasSubstr("Device model")));
}

TEST_F(SceneBehavioursTest, SortingLayerSortsOneRendererOrAllBelow) {
  auto content = TemplateOf(R"({"name": "Figure", "SpriteRenderer": {"sortingLayer": "Board"},
    "SortingLayer": {"m_sortingOrder": 7}, "children": [{"name": "Hat", "SpriteRenderer": {}}]})");
  engine::GameObject& figure = engine::Instantiate(content);
  auto* body = figure.Get<engine::Renderer>();
  auto* hat = figure.Find("Hat")->Get<engine::Renderer>();
  // The behaviour names no layer, so the renderer keeps "Board" and takes over just the order 7.
  // Hat stays at 0 because the hierarchy is not included yet.
  EXPECT_EQ(body->GetSortingLayer().Name(), "Board");
  EXPECT_EQ(body->SortingOrder(), 7);
  EXPECT_EQ(hat->SortingOrder(), 0);

  // The flag is reached through the field's registered name, and the pointer obtained this way
  // writes straight into the component.
  auto* sorting = figure.Get<SortingLayer>();
  *engine::FindField(*sorting, "applyToHierarchy").As<bool>() = true;
  // Setting the name applies the order again too, which is how Hat gets 7 together with the new
  // layer.
  sorting->SetSortingLayerName("OnTop");
  EXPECT_EQ(body->GetSortingLayer().Name(), "OnTop");
  EXPECT_EQ(hat->GetSortingLayer().Name(), "OnTop");
  EXPECT_EQ(hat->SortingOrder(), 7);
}

TEST_F(SceneBehavioursTest, WorldLoaderHasOnlyWhatTheCameraSees) {
  TestResources resources;
  resources.Write("Tree.template.json", R"({"name": "Tree"})");
  // The camera starts at the origin with size 5, so Near and Lost lie in its view while Far, 50
  // units up, does not.
  auto content = TemplateOf(R"({"name": "World", "WorldLoader": {"m_camera": "Eye"}, "children": [
    {"name": "Eye", "Camera": {"orthographicSize": 5}},
    {"name": "Near", "WorldPlacement": {"m_bounds": [-1, -1, 2, 2], "resourcePath": "Tree"}},
    {"name": "Far", "position": [0, 50], "WorldPlacement": {"m_bounds": [-1, -1, 2, 2], "resourcePath": "Tree"}},
    {"name": "Lost", "WorldPlacement": {"m_bounds": [-1, -1, 2, 2], "resourcePath": "nowhere"}}]})");
  engine::GameObject& world = engine::Instantiate(content);
  Frames(2);
  // Lost is in view, so its template is looked for and reported missing. Two frames have passed,
  // yet there is one report.
  EXPECT_THAT(TakeErrors(), ElementsAre("WorldPlacement: There is no template nowhere"));
  EXPECT_EQ(world.Find("Near")->Children().size(), 1u);
  EXPECT_TRUE(world.Find("Far")->Children().empty());

  // Moving the camera to Far must both load what comes into view and take away what has left it.
  world.Find("Eye")->transform.SetPosition({0, 50});
  Frames(1);
  EXPECT_TRUE(world.Find("Near")->Children().empty());
  EXPECT_EQ(world.Find("Far")->Children().size(), 1u);
}

TEST_F(SceneBehavioursTest, APoolableWithALifetimeGoesBackAfterEachSpawn) {
  auto spark = TemplateOf(R"({"name": "Spark", "PoolObjectAfterTime": {"m_timeToDestroy": 2}})");
  // The second round shows that the time starts anew when a stored object is handed out again.
  for (int i = 0; i < 2; ++i) {
    const engine::GameObject* object = shooter::PoolManager::GetInstance(spark);
    // 15 frames of 0.125 seconds make 1.875, just short of the lifetime of 2; two more make 2.125
    // and pass it.
    Frames(15, 0.125f);
    EXPECT_TRUE(object->IsActive());
    Frames(2, 0.125f);
    EXPECT_FALSE(object->IsActive());
  }
}

}  // namespace
}  // namespace game
