#include <gtest/gtest.h>

#include "foundation/texts/Localization.h"

namespace {

// Every test finds the game's texts in place, in English, as screens do once the game has started.
class Texts : public testing::Environment {
  void SetUp() override {
    game::Localization::CreateInstance(nullptr);
    game::Localization::SetLanguage(game::Language::English);
  }
};
[[maybe_unused]] const auto* const texts = testing::AddGlobalTestEnvironment(new Texts);

}  // namespace
