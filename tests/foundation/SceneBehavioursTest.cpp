/*
 * Runs small scene behaviours inside a test world, built from JSON templates, and judges them by
 * the objects left or the lines logged.
 */
#include "engine/objects/Methods.h"
#include "foundation/CapturedLog.h"
#include "support/WorldTest.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

class SceneBehavioursTest : public WorldTest {};

TEST_F(SceneBehavioursTest, DestroyIfLevelEditorLeavesOtherScenesAlone) {
  auto content = TemplateOf(R"({"name": "Guarded", "DestroyIfLevelEditor": {}})");
  // The second name has "leveleditor" in its middle and in mixed case, so neither position nor
  // case may matter.
  for (std::string scene : {"VuvavedGameplay", "MyLEVELeditorTest"}) {
    engine::World::Get().OpenScene(*content, scene);
    Frames(1);
    EXPECT_EQ(engine::FindObject("Guarded") != nullptr, scene == "VuvavedGameplay") << scene;
  }
}

TEST_F(SceneBehavioursTest, MemoryWarningsAndAnimationEventsArriveByName) {
  // The callback is listed twice on purpose: each entry must run, and each run logs two lines,
  // which makes four in order.
  auto content = TemplateOf(R"({"name": "Root", "MemoryManager": {},
    "AnimationCallBack": {"Callback": ["MemoryManager.ReceivedMemoryWarning", "MemoryManager.ReceivedMemoryWarning"]}})");
  engine::GameObject& root = engine::Instantiate(content);
  // Created after the objects, so that only lines from the callback are captured.
  CapturedLog log;
  engine::CallMethod(root, "InvokeCallback");
  EXPECT_THAT(log.lines,
              ElementsAre(HasSubstr("RECEIVED LOW MEMORY"),
                          StartsWith("error: MemoryManager: Received low memory warning on Device Name"),
                          HasSubstr("RECEIVED LOW MEMORY"), HasSubstr("Device model")));
}

}  // namespace
}  // namespace game
