/*
 * Checks remote settings, which are kept as named resources with text attributes. VEZResource
 * turns a text into the kind asked for, VEZResourceManager swaps the whole table at each update,
 * and LocalResourceManager builds the same kind of table from an asset. A missing attribute
 * quietly gives the caller's default, while one that does not fit the kind gives the default and a
 * line in the log.
 */
#include <gmock/gmock.h>

#include "content/tables/LocalRemoteVars.h"
#include "support/CapturedLog.h"
#include "support/TestResources.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(RemoteResourcesTest, ReadsAttributesAsTheKindAskedFor) {
  // Spaces around a value and the case of a truth value do not matter.
  VEZResource resource(
      {{"on", " TRUE "}, {"count", " -7"}, {"share", "0.5"}, {"name", "a b"}, {"empty", ""}});
  CapturedLog log;
  EXPECT_TRUE(resource.GetAttribute<bool>("on", false));
  EXPECT_EQ(resource.GetAttribute<int>("count", 0), -7);
  EXPECT_EQ(resource.GetAttribute<float>("share", 0), 0.5f);
  EXPECT_EQ(resource.GetAttribute<std::string>("name", "none"), "a b");
  EXPECT_EQ(resource.GetAttribute<std::string>("empty", "none"), "");
  EXPECT_EQ(resource.GetAttribute<int>("missing", 3), 3);
  EXPECT_TRUE(log.lines.empty());

  // 0.5 is not rounded to an int. An empty text is a fault for a number, although as a string it
  // is a proper value and beats the default.
  EXPECT_EQ(resource.GetAttribute<int>("share", 3), 3);
  EXPECT_EQ(resource.GetAttribute<int>("empty", 4), 4);
  EXPECT_TRUE(resource.GetAttribute<bool>("count", true));
  EXPECT_THAT(log.lines, ElementsAre(HasSubstr("share"), HasSubstr("empty"), HasSubstr("count")));
}

TEST(RemoteResourcesTest, EachUpdateReplacesTheWholeTable) {
  VEZResourceManager manager;
  CapturedLog log;
  EXPECT_EQ(manager.GetResourceAttribute<int>("LIMIT", "LIMIT", 7), 7);
  EXPECT_THAT(log.Take(),
              ElementsAre("warning: VEZResourceManager: Resource 'LIMIT' not found or not initialized."));
  manager.SetResourcesFromJSON({{"LIMIT", {{"LIMIT", "24"}}}});
  EXPECT_EQ(manager.GetResourceAttribute<int>("LIMIT", "LIMIT", 7), 24);
  auto before = manager.GetResource("LIMIT");
  // Names keep their case, so "limit" does not stand in for "LIMIT". The resource fetched earlier
  // stays readable, because its holder shares it with the table that is gone.
  manager.SetResourcesFromJSON({{"limit", {}}});
  EXPECT_EQ(manager.FindResource("LIMIT"), nullptr);
  EXPECT_EQ(before->GetAttribute<int>("LIMIT", 7), 24);
  EXPECT_TRUE(log.lines.empty());
}

TEST(RemoteResourcesTest, OneBrokenLocalResourceDoesNotStopTheOthers) {
  TestResources files;
  CapturedLog log;
  EXPECT_TRUE(LocalResourceManager::LoadFromScriptableObject().empty());
  EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("LocalRemoteVars is missing")));
  // Values become the texts a server would send: true turns into "True" and a nested object into
  // compact JSON, while null is left out. A resource that is no object is logged and skipped.
  files.Write("LocalRemoteVars.json", R"({"type": "LocalRemoteVars", "resources": {
      "broken": 5,
      "kinds": {"text": "a", "whole": 10, "share": 0.5, "on": true, "nothing": null, "nested": {"a": [1, "b"]}}}})");
  VEZResourceManager::Resources expected{
      {"kinds",
       {{"text", "a"}, {"whole", "10"}, {"share", "0.5"}, {"on", "True"}, {"nested", R"({"a":[1,"b"]})"}}}};
  EXPECT_EQ(LocalResourceManager::LoadFromScriptableObject(), expected);
  EXPECT_THAT(log.lines, ElementsAre(HasSubstr("broken")));
}

}  // namespace
}  // namespace game
