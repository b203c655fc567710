/*
 * Puts texts into an input field that has a filter and checks that letters of several alphabets
 * stay while an emoji, symbols and a Han character are dropped.
 */
#include "engine/canvas/InputField.h"
#include "support/ScreenTest.h"

using TextFilterTest = ScreenTest;

TEST_F(TextFilterTest, KeepsEmojiOutOfNames) {
  Show(R"({"template":"UI/InputField","name":"Name","TextFilter":{}})");
  Frames(1);
  auto& field = The<engine::InputField>("Name");
  // Of the two zero-width characters, U+200C stays and U+200D goes.
  const std::pair<std::string, std::string> cases[] = {{"Zoë Ωμέγα Яна ليلى", "Zoë Ωμέγα Яна ليلى"},
                                                       {"a\U0001F600b☀c€d日", "abcd"},
                                                       {"x\u200Cy\u200Dz", "x\u200Cyz"}};
  for (const auto& [typed, kept] : cases) {
    field.SetText(typed);
    EXPECT_EQ(field.GetText(), kept);
  }
}
