#include <gtest/gtest.h>

#include "foundation/texts/Localization.h"

namespace {

// Every test finds the game's texts in place, in English, as screens do once the game has started.
class Texts : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    game::Localization::CreateInstance(nullptr);
    game::Localization::SetLanguage(game::Language::English);
  }
};
[[maybe_unused]] const bool listens = (testing::UnitTest::GetInstance()->listeners().Append(new Texts), true);

}  // namespace
