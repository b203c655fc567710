/*
 * Writes templates and other JSON into a temporary resource folder, loads them and checks the
 * objects built from them or the errors reported. The small components declared here give the
 * templates something to name: their Fields methods tie JSON keys to members, and ENGINE_COMPONENT
 * makes each class known by its name. Write must come before the load that needs the file. Many
 * faults leave a usable template behind, so tests compare the errors as well as the result.
 */
#include <filesystem>
#include <fstream>

#include "engine/resources/LoadAsync.h"
#include "engine/resources/Template.h"
#include "support/WorldTest.h"

namespace north {
// Shares its plain name with the class in south, so that a template has to say which of the two it
// means.
class Gate : public engine::Component {};
ENGINE_COMPONENT(Gate);
}  // namespace north
namespace south {
class Gate : public engine::Component {};
ENGINE_COMPONENT(Gate);
}  // namespace south

namespace engine {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

class Label : public Component {
 public:
  std::string text;
  Color color;
  // Differs from the 20 and 99 used in the tests, so a size that was not taken over shows up as
  // 10.
  int size = 10;
  // Calls the base first, so that a template can set the fields of Component too. Headline has no
  // Fields of its own and is read through this one.
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("text", text);
    f("color", color);
    f("size", size);
  }
};
ENGINE_COMPONENT(Label);

class Headline : public Label {};
ENGINE_COMPONENT(Headline);

class TemplateTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    // The process id keeps test programs that run side by side out of each other's files.
    folder_ = std::filesystem::temp_directory_path() / ("templates" + std::to_string(getpid()));
    before_ = ResourceFolder();
    SetResourceFolder(folder_);
  }
  void TearDown() override {
    // The old folder is set again before this one is deleted, so the resource folder never names a
    // place that is gone.
    SetResourceFolder(before_);
    std::filesystem::remove_all(folder_);
    WorldTest::TearDown();
  }
  void Write(const std::string& path, std::string_view text) {
    std::filesystem::create_directories((folder_ / path).parent_path());
    // The stream is a temporary that closes at the end of the statement, so the text is on disk
    // before a test loads it.
    std::ofstream(folder_ / path) << text;
  }

 private:
  std::filesystem::path folder_;
  std::string before_;
};

TEST_F(TemplateTest, LoadsLaterToo) {
  Write("Late.template.json", R"({ "name": "Late" })");
  Task<std::shared_ptr<Template>> late = LoadAsync<Template>("Late"), missing = LoadAsync<Template>("None");
  EXPECT_FALSE(late.IsDone());
  Frames(1);
  // The late load and the plain one share a single template, not two equal ones. A missing file
  // gives null rather than an exception.
  EXPECT_EQ(late.Result(), Load<Template>("Late"));
  EXPECT_EQ(missing.Result(), nullptr);
}

TEST_F(TemplateTest, BuildsOnAnotherAndChangesWhatDiffers) {
  Write("UI/Base.template.json", R"({ "name": "Base", "Label": { "text": "base", "size": 20 }, "children": [
    { "name": "Frame", "children": [ { "name": "Title", "Label": { "text": "?" } }, { "name": "Old" } ] } ] })");
  // A child whose name is a path changes the object found there, "remove" takes it away, and
  // children listed under a known name are added to those it has. What Popup leaves out stays as
  // in Base, such as the size of 20.
  Write("UI/Popup.template.json",
        R"({ "template": "UI/Base", "name": "Popup", "Label": { "text": "popup" }, "children": [
    { "name": "Frame/Title", "position": [1, 2], "Label": { "text": "Hello" } },
    { "name": "Frame/Old", "remove": true },
    { "name": "Frame", "children": [ { "name": "New" } ] } ] })");
  auto popup = Load<Template>("UI/Popup");
  ASSERT_TRUE(popup);
  const GameObject& root = popup->Root();
  EXPECT_EQ(root.Name(), "Popup");
  EXPECT_EQ(root.Get<Label>()->text, "popup");
  EXPECT_EQ(root.Get<Label>()->size, 20);
  EXPECT_EQ(root.Find("Frame/Title")->Get<Label>()->text, "Hello");
  EXPECT_EQ(root.Find("Frame/Title")->transform.LocalPosition(), Vec3(1, 2));
  EXPECT_FALSE(root.Find("Frame/Old"));
  EXPECT_TRUE(root.Find("Frame/New"));
  EXPECT_EQ(Load<Template>("UI/Popup"), popup);
  EXPECT_FALSE(Load<Template>("UI/Missing"));
}

TEST_F(TemplateTest, PutsAComponentInPlaceOfTheBases) {
  Write("Base.template.json", R"({ "name": "Base", "Label": { "text": "base", "size": 20 } })");
  // Headline takes over the values of the Label it replaces and then applies its own: the size
  // stays 20, the text becomes "popup", and one component is left.
  Write("Popup.template.json",
        R"({ "template": "Base", "Headline": { "replaces": "Label", "text": "popup" } })");
  auto popup = Load<Template>("Popup");
  ASSERT_EQ(popup->Root().Components().size(), 1u);
  EXPECT_EQ(popup->Root().Get<Headline>()->text, "popup");
  EXPECT_EQ(popup->Root().Get<Headline>()->size, 20);

  Write("Bad.template.json", R"({ "template": "Base", "Headline": { "replaces": "Title" } })");
  Load<Template>("Bad");
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("Bad.template.json: there is no Title")));
}

TEST_F(TemplateTest, TellsClassesOfOneNameApartByTheirNamespace) {
  EXPECT_TRUE(TemplateOf(R"({ "south::Gate": {} })")->Root().Get<south::Gate>());
  // Without a namespace the name fits both classes, so it is reported and neither is picked.
  TemplateOf(R"({ "Gate": {} })");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Gate: there is no such component, or one in each")));
}

class Pointing : public Component {
 public:
  // Templates give a name here, and loading turns it into the object meant.
  Ref<GameObject> at;
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("at", at);
  }
};
ENGINE_COMPONENT(Pointing);

TEST_F(TemplateTest, AReferenceMeansTheNearestOfItsName) {
  // From List, the outer Content is nearer than the one two levels below it. From Inner, its
  // parent and its child are both called Content and both one step away, and the child wins.
  auto list = TemplateOf(R"({ "name": "List", "Pointing": { "at": "Content" }, "children": [
    { "name": "Content", "children": [ { "name": "Inner", "Pointing": { "at": "Content" }, "children": [
      { "name": "Content" } ] } ] } ] })");
  EXPECT_EQ(list->Root().Get<Pointing>()->at, list->Root().Find("Content"));
  EXPECT_EQ(list->Root().Find("Content/Inner")->Get<Pointing>()->at,
            list->Root().Find("Content/Inner/Content"));

  // Two objects called Leaf are equally near, so the name is refused rather than given to the
  // first.
  TemplateOf(R"({ "name": "Twice", "Pointing": { "at": "Leaf" }, "children": [
    { "name": "Leaf" }, { "name": "Leaf" } ] })");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Twice.Pointing.at: there is not exactly one object")));
}

TEST_F(TemplateTest, TakesStylesFromTheSameResources) {
  // The style and the colour name are both looked up in the folder that the test has set. The 99
  // can come only from the style.
  Write("Styles.json", R"({ "colors": { "sky": "#0000FF" }, "Label": { "big": { "size": 99 } } })");
  EXPECT_EQ(TemplateOf(R"({ "Label": { "style": "big", "color": "sky" } })")->Root().Get<Label>()->size, 99);
}

class Spawner : public Component {
 public:
  // Reading this field loads the named template, so one load can set off another before it has
  // ended.
  std::shared_ptr<Template> spawned;
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("spawned", spawned);
  }
};
ENGINE_COMPONENT(Spawner);

TEST_F(TemplateTest, ReportsTemplatesThatNeedEachOther) {
  // Loading Hen reads Egg, which asks for Hen while that is still being read. The inner request
  // fails first, then the field in Egg that wanted it. Hen itself still loads.
  Write("Egg.template.json", R"({ "name": "Egg", "Spawner": { "spawned": "Hen" } })");
  Write("Hen.template.json", R"({ "name": "Hen", "Spawner": { "spawned": "Egg" } })");
  EXPECT_TRUE(Load<Template>("Hen"));
  EXPECT_THAT(TakeErrors(), ElementsAre("Hen can't be read: it needs itself",
                                        HasSubstr("Egg.template.json: Egg.Spawner.spawned: there is no")));
}

TEST_F(TemplateTest, ReportsATemplateThatHoldsItself) {
  // Left closes the circle at once, Right by way of Branch, which builds on Tree. Each is reported
  // under the file in which the circle closes, and the rest of Tree is still built.
  Write("Tree.template.json", R"({ "name": "Tree", "children": [
      { "name": "Left", "template": "Tree" }, { "name": "Right", "template": "Branch" } ] })");
  Write("Branch.template.json", R"({ "template": "Tree" })");
  EXPECT_TRUE(Load<Template>("Tree"));
  EXPECT_THAT(TakeErrors(), ElementsAre("Tree.template.json: templates build on one another in a circle",
                                        "Branch.template.json: templates build on one another in a circle"));
}

TEST_F(TemplateTest, ReportsWhatWouldOtherwiseBeMissing) {
  // Base has a Frame but no Title in it. A path must lead to something that is there, so it is
  // reported and not made into a new child.
  Write("Base.template.json", R"({ "name": "Base", "children": [ { "name": "Frame" } ] })");
  const std::pair<const char*, const char*> cases[] = {
      {R"({ "template": "Base", "children": [ { "name": "Frame/Title" } ] })",
       "no \"Frame/Title\" to change"},
      {R"({ "name": "A", "children": { "name": "B" } })", "A.children: is no list"},
      {R"({ "name": "A", "children": [ "B" ] })", "is no object"},
      {R"({ "name": 5 })", "name: is no text"},
      {"[]", "is no object"},
  };
  for (const auto& [text, error] : cases) {
    TemplateOf(text);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr(error))) << text;
  }
}

TEST_F(TemplateTest, NamesFileObjectAndFieldOfAFault) {
  // One fault does not hide the next: this file alone gives four errors. Unknown keys of objects
  // come first, with the path from the top, then faults in fields, which name only the object, the
  // component and the field.
  Write("Bad.template.json", R"({ "name": "Top", "colour": 1, "children": [
    { "name": "Line", "Label": { "txt": "a", "color": "mauve?" }, "Labell": {} } ] })");
  Write("Odd.json", R"({ "type": "Oddity" })");
  // A key that stands twice in one object is reported and not silently overwritten. Its path
  // leaves out the place in the list.
  Write("Twice.json", R"({ "a": [ { "b": 1, "b": 2 } ] })");
  Write("Worse.template.json", "{ \"name\": }");
  LoadEveryAsset();
  EXPECT_THAT(
      TakeErrors(),
      ElementsAre("Bad.template.json: Top.colour: is nothing that an object has",
                  HasSubstr("Bad.template.json: Top.Line.Labell: there is no such"),
                  "Bad.template.json: Line.Label.color: \"mauve?\" is no colour",
                  "Bad.template.json: Line.Label.txt: is no field here", "Odd.json: there is no class Oddity",
                  "Twice.json: a.b: stands there twice", HasSubstr("Worse.template.json: line 1")));
}

}  // namespace
}  // namespace engine
