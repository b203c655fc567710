/*
 * Takes copies of templates from PoolManager, gives them back and checks which copy comes next and
 * in what state. Pebble is a minimal poolable component that counts its spawns and despawns, so a
 * test can tell a reused copy from a new one. Objects that are stored can still be destroyed, by
 * hand or with their scene, and the pool has to cope with that on the next request.
 */
#include "engine/render/SpriteRenderer.h"
#include "foundation/pool/IPoolable.h"
#include "foundation/pool/PoolManager.h"
#include "support/WorldTest.h"

namespace shooter {
namespace {

using engine::GameObject;
using engine::Ref;
using testing::ElementsAre;
using testing::HasSubstr;

class Pebble : public engine::Component, public IPoolable {
 public:
  // Set from the template and returned by ShouldPersistInPool, it decides whether stored copies
  // outlive their scene.
  bool persists = false;
  int spawns = 0, despawns = 0;
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("persists", persists);
  }
  bool ShouldPersistInPool() const override { return persists; }
  GameObject& GetGameObject() const override { return Object(); }
  void OnSpawn() override { ++spawns; }
  void OnDespawn() override { ++despawns; }
};
ENGINE_COMPONENT(Pebble);

class PoolManagerTest : public WorldTest {};

TEST_F(PoolManagerTest, HandsOutTheCopyStoredLongest) {
  auto pebble = TemplateOf(R"({"name":"Pebble","active":false,"Pebble":{}})");
  GameObject* first = PoolManager::GetInstance(pebble);
  GameObject* second = PoolManager::GetInstance(pebble);
  EXPECT_EQ(first->Name(), "Pebble(Poolable)");
  EXPECT_TRUE(first->IsActive());
  EXPECT_EQ(first->Get<Pebble>()->spawns, 1);

  // The store now holds second, then first; the third call is ignored because second is already in
  // it. The next request therefore gets second.
  PoolManager::PoolObject(second);
  PoolManager::PoolObject(first);
  PoolManager::PoolObject(second);
  EXPECT_FALSE(second->IsActive());
  EXPECT_EQ(second->Get<Pebble>()->despawns, 1) << "given back twice";
  EXPECT_EQ(PoolManager::GetInstance(pebble), second);
  engine::DestroyNow(first);
  // A reused copy would have counted two spawns, so a count of 1 shows that the destroyed one was
  // skipped and a new one made.
  EXPECT_EQ(PoolManager::GetInstance(pebble)->Get<Pebble>()->spawns, 1) << "destroyed while stored";
}

TEST_F(PoolManagerTest, DropsCopiesWithTheirSceneUnlessTheyPersist) {
  auto passing = TemplateOf(R"({"name":"a","Pebble":{}})");
  auto lasting = TemplateOf(R"({"name":"b","Pebble":{"persists":true}})");
  auto nextScene = TemplateOf(R"({"name":""})");
  PoolManager::PreloadObjects(passing, 2);
  PoolManager::PreloadObjects(lasting, 2);
  PoolManager::PreloadObjects(lasting, -1);
  // Refs are used so that the test can see whether the scene changes destroyed the copies.
  Ref<GameObject> a = PoolManager::GetInstance(passing), b = PoolManager::GetInstance(lasting);
  PoolManager::PoolObject(a.Get());
  PoolManager::PoolObject(b.Get());
  engine::World::Instance().OpenScene(*nextScene, "one");
  engine::World::Instance().OpenScene(*nextScene, "two");
  Frames(1);
  EXPECT_FALSE(a);
  EXPECT_TRUE(b);
  EXPECT_NE(PoolManager::GetInstance(lasting), nullptr);
}

TEST_F(PoolManagerTest, ACopyThatFadedOutComesBackAsAuthored) {
  auto pebble = TemplateOf(
      R"({"name":"a","Pebble":{},"children":[{"name":"Shade","SpriteRenderer":{"color":"#FFFFFF33"}}]})");
  GameObject* copy = PoolManager::GetInstance(pebble);
  // This refers into the copy itself, so it shows the restored colour only if the same copy comes
  // back. That is why the identity is asserted first.
  engine::Color& color = copy->GetInChildren<engine::SpriteRenderer>()->color;
  color.r = color.a = 0;
  PoolManager::PoolObject(copy);
  ASSERT_EQ(PoolManager::GetInstance(pebble), copy);
  // The authored alpha 33 is 51 of 255, or 0.2. Alpha is restored on reuse while the red value
  // stays changed.
  EXPECT_FLOAT_EQ(color.a, 0.2f);
  EXPECT_EQ(color.r, 0);
}

TEST_F(PoolManagerTest, SaysWhatCantBePooled) {
  EXPECT_EQ(PoolManager::GetInstance(nullptr), nullptr);
  EXPECT_EQ(PoolManager::GetInstance(TemplateOf(R"({"name":"plain"})")), nullptr);
  PoolManager::PoolObject(&engine::NewObject("plain"));
  // This object does have a poolable component, but it was not made from a prefab by the pool,
  // hence the different last error.
  PoolManager::PoolObject(&engine::NewObject<Pebble>("stray").Object());
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("prefab is null"), HasSubstr("must have an IPoolable"),
                                        HasSubstr("must have an IPoolable"), HasSubstr("Prefab is null.")));
}

}  // namespace
}  // namespace shooter
