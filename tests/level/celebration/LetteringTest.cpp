/*
 * Checks that Lettering can spell the praise in every active language. A word is shown either by
 * Lettering or, when a letter is missing, by its plain TextMesh, and never by both.
 */
#include "engine/render/TextMesh.h"
#include "foundation/texts/Localization.h"
#include "level/celebration/Lettering.h"
#include "support/WorldTest.h"

namespace game {
namespace {

class LetteringTest : public WorldTest {
 protected:
  static bool HasLettersFor(const std::string& text) {
    engine::GameObject& word =
        engine::Instantiate(TemplateOf(R"({"name": "Word", "TextMesh": {}, "Lettering": {"text": "."}})"));
    // Lettering takes its word from the TextMesh beside it, and gets a frame to do so.
    word.Get<engine::TextMesh>()->text = text;
    Frames(1);
    const bool isComplete = word.Get<Lettering>()->IsComplete();
    EXPECT_NE(word.Get<engine::TextMesh>()->IsEnabled(), isComplete) << "one of the two is seen: " << text;
    return isComplete;
  }
};

TEST_F(LetteringTest, EveryLanguagesPraiseHasItsLetters) {
  Localization::CreateInstance(nullptr);
  for (const std::string& language : Localization::GetActiveLanguages())
    for (const char* praise :
         {"Level_Won", "Level_Won_LastShot", "Praise_Good", "Praise_Great", "Praise_Superb"}) {
      const std::string text = Localization::GetText(praise, language);
      EXPECT_TRUE(HasLettersFor(text)) << text << ": run art/draw/draw.py lettering";
    }
  // Cyrillic has no letters here, which proves that the check can fail.
  EXPECT_FALSE(HasLettersFor("Жарко!"));
}

}  // namespace
}  // namespace game
