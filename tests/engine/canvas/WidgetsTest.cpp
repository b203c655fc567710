/*
 * Builds small widget trees from JSON, drives them with simulated taps, swipes and key strokes,
 * and checks the events and state that follow. Show puts a tree on the screen, The fetches a
 * component by the name of its object, and listeners write into local variables, so that a missing
 * call and a surplus one both fail. Typed input is followed by a few frames before its effect is
 * read. Steps within a test build on the state the earlier ones left, so their order matters.
 */
#include "engine/canvas/Button.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Dropdown.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/Slider.h"
#include "engine/canvas/Toggle.h"
#include "engine/device/Device.h"
#include "support/ScreenTest.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The target of "Popup.Quit" in the button's JSON. Methods registers Quit under its name, which
// lets a click reach it without a listener in C++.
class Popup : public Component {
 public:
  int quits = 0;
  void Quit() { ++quits; }
  void Methods(engine::Methods& m) override { m("Quit", &Popup::Quit); }
};
ENGINE_COMPONENT(Popup);

class WidgetsTest : public ScreenTest {};

TEST_F(WidgetsTest, ButtonsReactWhileTheyAndTheirGroupsAreInteractable) {
  Show(R"({"name":"popup","Popup":{},"CanvasGroup":{},"children":[
      {"name":"quit","Rect":{"size":100},"HitArea":{},"Button":{"click":"Popup.Quit"}}]})");
  Button& button = The<Button>("quit");
  int clicks = 0;
  EventToken token = button.Clicked.Add([&] { ++clicks; });
  // Of the three taps only this one counts: the second meets a disabled button, the third an
  // enabled button inside a disabled group.
  Tap("quit");
  button.SetInteractable(false);
  Tap("quit");
  button.SetInteractable(true);
  The<CanvasGroup>("popup").SetInteractable(false);
  Tap("quit");
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(The<Popup>("popup").quits, 1);

  // With the listener gone, Click still reaches the method named in the JSON, so quits alone rises
  // to 2. The group is still not interactable here: that stops taps, not a call from code.
  button.Clicked.Remove(token);
  button.Click();
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(The<Popup>("popup").quits, 2);
}

TEST_F(WidgetsTest, TogglesTellOfChangesOnly) {
  Show(R"({"name":"tabs","ToggleGroup":{},"children":[
      {"name":"a","Rect":{"size":100},"HitArea":{},"Toggle":{"on":true,"group":"tabs","check":"."}},
      {"name":"b","Rect":{"size":100,"offset":[200,0]},"HitArea":{},"Toggle":{"group":"tabs","check":"."}}]},
      {"name":"alone","Rect":{"size":100,"offset":[0,200]},"HitArea":{},"Toggle":{}})");
  std::vector<std::string> changes;
  // The name is captured by value because the loop variable is gone when the listeners run.
  for (const char* name : {"a", "b", "alone"})
    The<Toggle>(name).ValueChanged.Add(
        [&, name](bool on) { changes.push_back(name + std::string(on ? "+" : "-")); });
  // Hands over the changes collected so far and leaves the list empty, so each check sees only
  // what came since the one before.
  auto take = [&] { return std::exchange(changes, {}); };

  At("tabs").SetActive(false);
  // The object sits below an inactive parent, so the search has to include inactive ones. The
  // group must still switch "a" off, although neither toggle is active at this moment.
  FindObject("b", Inactive::Include)->Get<Toggle>()->SetOn(true);
  At("Screen(Clone)").Find("tabs")->SetActive(true);
  EXPECT_THAT(take(), ElementsAre("a-", "b+")) << "chosen before the page is shown";
  Tap("a");
  EXPECT_THAT(take(), ElementsAre("b-", "a+"));

  Tap("b");
  EXPECT_THAT(take(), ElementsAre("a-", "b+"));
  EXPECT_EQ(The<ToggleGroup>("tabs").Active(), &The<Toggle>("b"));
  // The check "." makes the toggle's own graphic its mark, which is fully transparent while the
  // toggle is off.
  EXPECT_EQ(The<Graphic>("a").Tint().a, 0);
  // The chosen toggle of a group can be switched off neither by a tap nor by SetOn(false), and
  // switching it on again changes nothing, so all three calls stay silent.
  Tap("b");
  The<Toggle>("b").SetOn(false);
  The<Toggle>("b").SetOn(true);
  EXPECT_THAT(take(), IsEmpty());
  The<Toggle>("a").SetOn(true);
  EXPECT_THAT(take(), ElementsAre("b-", "a+"));
  // Without a group a second tap switches off. The SetOn(false) after it repeats the present state
  // and tells nobody.
  Tap("alone");
  Tap("alone");
  The<Toggle>("alone").SetOn(false);
  EXPECT_THAT(take(), ElementsAre("alone+", "alone-"));
}

TEST_F(WidgetsTest, SlidersFollowTheFingerToTheirEnds) {
  Show(
      R"({"name":"volume","Rect":{"size":[400,100]},"HitArea":{},"Slider":{"handle":"knob"},
      "children":[{"name":"knob","Rect":{"anchor":"left","pivot":[0.5,0.5],"size":50}}]})");
  Slider& slider = The<Slider>("volume");
  std::vector<float> values;
  slider.ValueChanged.Add([&](float value) { values.push_back(value); });
  Vec2 middle = PlaceOf("volume");
  // The slider is 400 wide, so 100 left of its middle is 100 / 400 = 0.25. The swipe ends 300
  // beyond the right edge, which is held to 1.
  Swipe(middle - Vec2{100, 0}, middle + Vec2{500, 0}, 2);
  EXPECT_THAT(values, ElementsAre(testing::FloatNear(0.25f, 1e-3f), 1));
  EXPECT_EQ(PlaceOf("knob").x, middle.x + 200);
  // 7 is cut to 1, the value it already has, so the last check finds no third entry in the list.
  slider.SetValue(7);
  EXPECT_EQ(slider.Value(), 1);
  slider.SetInteractable(false);
  // The middle would stand for 0.5, but a slider that is not interactable reports neither the
  // release nor the tap.
  Release(middle);
  Tap(middle);
  EXPECT_THAT(values, ElementsAre(testing::FloatNear(0.25f, 1e-3f), 1));
}

TEST_F(WidgetsTest, AFieldTakesWhatIsTypedUntilItIsLeft) {
  Show(R"({"name":"field","Rect":{"size":[400,100]},"HitArea":{},
      "InputField":{"label":"label","placeholder":"hint","limit":6},
      "children":[{"name":"hint"},{"name":"label","Text":{"rich":false,"wrap":false,"align":"left"}}]},
      {"name":"send","Rect":{"size":100,"offset":[0,300]},"HitArea":{},"Button":{}})");
  InputField& field = The<InputField>("field");
  std::vector<std::string> texts, ends;
  // Setting the text from within its own event must not raise the event again, or this listener
  // would call itself without end.
  field.TextChanged.Add([&](const std::string& text) {
    texts.push_back(text);
    field.SetText(text);
  });
  field.EditEnded.Add([&](const std::string& text) { ends.push_back(text); });
  auto type = [](Key key) {
    Input::KeyDown(key);
    Input::KeyUp(key);
    Frames(2);
  };

  // No field is being edited yet, so this text reaches nobody and is missing from the list below.
  Input::Type("lost");
  Frames(1);
  Tap("field");
  Input::Type("Zoé!");
  Frames(1);
  // The caret moves before "!", and Backspace takes the whole "é" although it is two bytes in
  // UTF-8, giving "Zo!". Of "<b>e" only "<b>" fits into the limit of 6 characters, and the "e" is
  // dropped.
  type(Key::Left);
  type(Key::Backspace);
  Input::Type("<b>e");
  Frames(1);
  EXPECT_THAT(texts, ElementsAre("Zoé!", "Zo!", "Zo<b>!"));
  EXPECT_EQ(The<Text>("label").GetText(), "Zo<b>!");
  EXPECT_FALSE(FindObject("hint"));

  // Everything but the first letter, by shift and the arrow.
  type(Key::Home);
  // The caret now stands behind "Z". With shift held, End stretches the selection from there to
  // the end, and Delete removes "o<b>!" in one go.
  type(Key::Right);
  Input::KeyDown(Key::LeftShift);
  type(Key::End);
  Input::KeyUp(Key::LeftShift);
  type(Key::Delete);
  EXPECT_EQ(field.GetText(), "Z");

  // A tap on another object ends the edit, reports the final text once and gives the keyboard
  // back.
  Tap("send");
  EXPECT_FALSE(field.IsEditing() || Input::IsKeyboardTaken());
  EXPECT_THAT(ends, ElementsAre("Z"));
  Input::Type("lost");
  Frames(1);
  texts.clear();
  field.SetText("Z");
  EXPECT_THAT(texts, IsEmpty());

  field.BeginEdit();
  // Escape ends the edit as well and reports "Z" a second time, though nothing was typed.
  type(Key::Escape);
  EXPECT_FALSE(Input::WasReleased(Key::Escape));
  EXPECT_THAT(ends, ElementsAre("Z", "Z"));

  field.BeginEdit();
  // Deactivating the field in the middle of an edit must free the keyboard too, or it would stay
  // taken by a field nobody can see.
  At("field").SetActive(false);
  EXPECT_FALSE(Input::IsKeyboardTaken());
}

TEST_F(WidgetsTest, PartsOfAFieldAreSelectedCutAndPasted) {
  std::string clipboard;
  // Copy and paste go to a local string. Both lambdas refer to it, so the device has to be reset
  // before the test returns.
  Device::Instance().copy = [&](const std::string& text) { clipboard = text; };
  Device::Instance().paste = [&] { return clipboard; };
  Show(R"({"name":"field","Rect":{"size":[800,100]},"HitArea":{},
      "InputField":{"label":"label","menu":"menu","text":"Élan d’or, twice"},"children":[
        {"name":"window","children":[
          {"name":"label","Text":{"rich":false,"wrap":false,"align":"left","size":80}}]},
        {"name":"menu","active":false,"Rect":{"anchor":"top","pivot":[0.5,0],"size":100},"children":[
          {"name":"Paste","HitArea":{},"Button":{"click":"InputField.Paste"}}, {"name":"Cut"}]}]})");
  InputField& field = The<InputField>("field");
  // Holds the second key down around the first, as for a shortcut, then lets some frames pass.
  auto press = [](Key key, Key with = Key::None) {
    if (with != Key::None) Input::KeyDown(with);
    Input::KeyDown(key);
    Input::KeyUp(key);
    if (with != Key::None) Input::KeyUp(with);
    Frames(3);
  };
  // Points 10 inside the left and right edge of the field, which is 800 wide.
  const Vec2 first = PlaceOf("field") - Vec2{390, 0}, last = PlaceOf("field") + Vec2{390, 0};

  // A tap puts the caret there, two select a word, three all.
  Tap(first);
  Input::Type("*");
  Frames(1);
  EXPECT_EQ(field.GetText(), "*Élan d’or, twice");
  press(Key::Backspace);
  // The pause keeps the next two taps from being counted together with the earlier one.
  Frames(60);
  Tap(first + Vec2{40, 0});
  Tap(first + Vec2{40, 0});
  press(Key::X, Key::LeftControl);
  EXPECT_EQ(clipboard, "Élan");
  EXPECT_EQ(field.GetText(), " d’or, twice");
  // Control with Backspace deletes back to the start of "twice" and keeps the space before it, so
  // the pasted word lands right behind that space.
  press(Key::End);
  press(Key::Backspace, Key::LeftControl);
  press(Key::V, Key::LeftControl);
  EXPECT_EQ(field.GetText(), " d’or, Élan");
  Frames(60);
  for (int i = 0; i < 3; ++i) Tap(last);
  // Copying the whole text also fills the clipboard for the paste from the menu further down. Left
  // then drops the selection and puts the caret at its start, so "1" goes in front instead of
  // replacing everything.
  press(Key::C, Key::LeftControl);
  press(Key::Left);
  Input::Type("1");
  Frames(1);
  EXPECT_EQ(field.GetText(), "1 d’or, Élan");

  // A long press opens the menu, even where nothing was written before.
  field.EndEdit();
  field.SetText("");
  Press(first);
  Frames(40);
  Release(first);
  EXPECT_TRUE(field.IsEditing());
  // The menu is open, but with an empty field there is nothing to cut, so that entry stays hidden
  // while Paste can be tapped.
  EXPECT_FALSE(FindObject("Cut"));
  Tap("Paste");
  EXPECT_EQ(field.GetText(), " d’or, Élan");
  EXPECT_FALSE(FindObject("menu"));
  EXPECT_TRUE(field.IsEditing());
  Device::Instance() = {};
}

TEST_F(WidgetsTest, ANumberFieldLeavesOutEverythingElse) {
  Show(R"({"name":"age","HitArea":{},"InputField":{"kind":"Digits","limit":3}})");
  // Other characters are dropped before the limit of 3 is applied. The other way round "1a2" would
  // be left, and then only "12".
  The<InputField>("age").SetText("1a2 345");
  EXPECT_EQ(The<InputField>("age").GetText(), "123");
}

TEST_F(WidgetsTest, ADropdownClosesWithOrWithoutAChoice) {
  Show(R"({"name":"language","Rect":{"size":[300,100]},"HitArea":{},
      "Dropdown":{"options":["One","Two","Three"],"caption":"caption","list":"list","item":"item"},
      "children":[{"name":"caption","Text":{}},
        {"name":"list","active":false,"Rect":{"anchor":"stretch-bottom","pivot":[0.5,1],"size":[0,300]},
         "HitArea":{},"VerticalLayout":{"width":"Fill"},"children":[
           {"name":"item","Rect":{"size":100},"HitArea":{},"Button":{},"children":[{"name":"text","Text":{}}]}]}]},
      {"name":"behind","Rect":{"size":[300,500],"offset":[0,-300]},"HitArea":{},"Button":{}})");
  Dropdown& dropdown = The<Dropdown>("language");
  std::vector<int> values;
  dropdown.ValueChanged.Add([&](int value) { values.push_back(value); });
  int behind = 0;
  The<Button>("behind").Clicked.Add([&] { ++behind; });

  Tap("language");
  EXPECT_TRUE(dropdown.IsOpen());
  // The field reaches 50 below its middle and each item is 100 high, so 200 below the middle lies
  // in the second item, from 150 to 250.
  Tap(PlaceOf("language") - Vec2{0, 200});
  EXPECT_FALSE(dropdown.IsOpen());
  EXPECT_EQ(The<Text>("caption").GetText(), "Two");

  Tap("language");
  // This point is 500 below the middle, past the end of the list at 350 but still on the button
  // behind. The tap closes the list and must not reach that button, as the count of 0 at the end
  // shows.
  Tap(PlaceOf("behind") - Vec2{0, 200});
  EXPECT_FALSE(dropdown.IsOpen());
  // A list that would reach beyond the screen moves up, until it is closed.
  RectTransform& place = The<RectTransform>("language");
  place.SetAnchoredPosition({0, -850});
  Tap("language");
  EXPECT_FLOAT_EQ(The<RectTransform>("list").OnScreen().y, 0);
  dropdown.Close();
  place.SetAnchoredPosition({});
  Tap("language");
  // Back in its old place, the list hangs from the lower edge of the field again, so the shift
  // upwards was not kept.
  EXPECT_FLOAT_EQ(The<RectTransform>("list").OnScreen().Max().y, place.OnScreen().y);
  dropdown.Close();

  // The value is 1 already, so this is silent. With a single option left, 1 is out of range and
  // falls back to 0, which is reported.
  dropdown.SetValue(1);
  dropdown.SetOptions({"Only"});
  EXPECT_THAT(values, ElementsAre(1, 0));
  EXPECT_EQ(The<Text>("caption").GetText(), "Only");
  EXPECT_EQ(behind, 0);
}

}  // namespace
}  // namespace engine
