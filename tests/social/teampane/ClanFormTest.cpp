/*
 * Founds and edits teams through the form on the screen, then compares the outcome with the coins,
 * the game's copy of the team and the statistics the server keeps. The rules for names and
 * descriptions are checked first, without a screen. The fixture sets the coins to an exact sum and
 * works the form and its logo picker. Where an answer is to fail or stay away, Spoil comes before
 * the tap that asks for it.
 */
#include "account/statistics/PfProgressions.h"
#include "foundation/texts/Localization.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "social/teampane/ClanForm.h"
#include "support/SocialScreensTest.h"

namespace game {
namespace {

TEST(CheckClanResultTest, TellsTheFirstFault) {
  const auto text = [](std::size_t length) { return std::string(length, 'a'); };
  // Rows with two faults fix the order of the checks: an empty name comes before an empty
  // description, and a four-letter name before a description of 150. Four umlauts fail although
  // they take eight bytes, while three letters and an emoji pass with seven, so bytes can't be the
  // measure; in UTF-16 units the two are 4 and 5.
  const struct {
    std::string name, description, message;
  } cases[] = {{"", "", "ClanNameEmpty_text"},
               {text(4), "", "ClanDescriptionEmpty_text"},
               {text(4), text(150), "ClanNameCharacter_text"},
               {"äöüß", "a", "ClanNameCharacter_text"},
               {"abc🌱", "a", ""},
               {text(19), text(149), ""},
               {text(20), text(150), "ClanNameLong_text"},
               {text(5), text(150), "ClanDescriptionLong_text"}};
  for (const auto& [name, description, message] : cases)
    EXPECT_EQ(CheckClanResult::Of(name, description).MessageId(), message) << name;
}

class ClanFormTest : public SocialScreensTest {
 protected:
  static constexpr int kCost = 3000;

  static int Coins() { return WumpleInventory::CoinCount(); }
  static void KeepCoins(int coins) {
    WumpleInventory::RemoveCoins(Coins(), CoinEffector::BUYCLAN);
    WumpleInventory::AddCoins(coins, CoinEffector::REFUNDCLAN);
  }
  static const ClanData& Team() { return **PfUserDataClass::ClanData; }
  void FillIn(const std::string& name) {
    Tap("CreateClanTab");
    Type("NameField", name);
    Type("DescriptionField",
         "We pop a few bubbles every evening and always send lives. Everybody is welcome!");
  }
  void PickLogo(std::initializer_list<const char*> buttons, const std::string& answer) {
    Tap("EditLogo");
    for (const char* button : buttons) {
      Play().ScrollTo(button);
      Play().Tap(button);
    }
    Picture("logo-picker");
    Tap(answer);
  }
  // What the rankings have of the team.
  online::EntityStatisticValue GroupLevel() {
    // The answer comes in a callback that writes to this local, so the wait below has to end
    // before the method returns.
    std::optional<GetStatisticsResult> read;
    PfModule::Get<PfProgressions>().GetStatistics({Team().clanId, "group"},
                                                  [&](const auto& it) { read = it; });
    Play().WaitUntil("the statistics are read", [&] { return read.has_value(); });
    return read->Statistics["GroupLevel"];
  }
};

TEST_F(ClanFormTest, ATeamIsFoundedForItsPriceOnce) {
  AddTeam({.name = "Foxes"});
  StartInVillage(kLevel);
  Tap("TeamTab");
  KeepCoins(kCost - 1);
  FillIn("Owls");
  Tap("Found");
  EXPECT_EQ(Play().TextOf("Error/Words"), Localization::GetText("ClanNameCharacter_text"));
  Picture("form-error");
  Type("NameField", "Foxes");
  Tap("Found");
  EXPECT_TRUE(Play().IsShown("CoinStoreV2Popup(Clone)"));
  EXPECT_EQ(Coins(), kCost - 1);
  Play().Back();
  Settle();

  KeepCoins(kCost);
  Tap("Found");
  Picture("form-failed");
  Dismiss("CreateClanErrorPopup");
  EXPECT_EQ(Coins(), kCost);
  EXPECT_TRUE(Play().IsShown("SearchTeams") && !PfUserDataClass::HasClan());

  // Twice the price makes a second charge visible: 6000 - 3000 leaves 3000, where paying for both
  // clicks below would leave 0.
  KeepCoins(2 * kCost);
  FillIn("Night Owls");
  PickLogo({"Icons23"}, "CancelLogo");
  Tap("EditLogo");
  Play().Back();
  Settle();
  PickLogo({"Frames42", "Shields3"}, "SaveLogo");
  for (const char* button : {"Level/Less", "Level/More", "Level/More", "Type/More"}) Play().Tap(button);
  Picture("form");
  for (int press = 0; press < 2; ++press) Play().Find("Found").Get<engine::Button>()->Click();
  Settle();
  Picture("founded");
  EXPECT_EQ(Coins(), kCost);
  EXPECT_EQ(Play().TextOf("TeamName"), "Night Owls");
  const LogoValues logo{.ProfileIndex = 11, .BackgroundIndex = 3, .FrameIndex = 42};
  EXPECT_EQ(LogoValues::Of(Team()), logo);
  EXPECT_EQ(Team().playerMinimumLevel, 100);
  EXPECT_FALSE(Team().isOpen);
  EXPECT_EQ(LogoValues::FromMetadata(GroupLevel().metadata), logo);
  EXPECT_THAT(GroupLevel().scores, testing::ElementsAre(std::to_string(PfUserDataClass::GetPlayerLevel())));
}

TEST_F(ClanFormTest, TheCoinsStayWhenTheGameEndsBeforeTheServerAnswers) {
  StartInVillage(kLevel);
  Tap("TeamTab");
  KeepCoins(kCost);
  FillIn("Night Owls");
  // The founding is still unanswered when the game restarts, so a price taken off at the tap would
  // be missing afterwards.
  Spoil(Fault::Stall);
  Play().Tap("Found");
  Restart();
  EXPECT_EQ(Coins(), kCost);
}

TEST_F(ClanFormTest, AnEditCountsOnlyWhenItIsSaved) {
  StartIn(AddTeam({.name = "Foxes", .minimumLevel = 500}), 1);
  Tap("TeamTab");
  const ClanData before = Team();
  Tap("EditTeam");
  // Saving in the picker only hands the logo to the form; cancelling the form drops it.
  PickLogo({"Icons23"}, "SaveLogo");
  Tap("Answers/Cancel");
  EXPECT_EQ(Team(), before);

  Tap("EditTeam");
  PickLogo({"Shields5"}, "SaveLogo");
  Play().Tap("Level/More");
  Type("DescriptionField", "Foxes only");
  Picture("form-edit");
  Spoil(Fault::Refuse);
  Tap("Answers/Save");
  Mend();
  Dismiss("FbNoInternetPopup");
  EXPECT_EQ(Team(), before);

  // Nothing is typed again: the refused form has kept its entries. The restart then makes the game
  // read the team anew, so the values below can't be leftovers of the form.
  Tap("Answers/Save");
  EXPECT_TRUE(Play().IsShown("EditTeam"));
  Restart();
  ReachPlay();
  Play().WaitUntil("the team is read", PfUserDataClass::HasClan);
  EXPECT_EQ(Team().clanDescription, "Foxes only");
  EXPECT_EQ(Team().playerMinimumLevel, 600);
  EXPECT_EQ(Team().clanBackground, 5);
  EXPECT_NE(Team().clanIcon, 23);
}

}  // namespace
}  // namespace game
