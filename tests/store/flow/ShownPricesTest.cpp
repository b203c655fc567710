/*
 * Checks that a price already on the screen is the price charged, even if the remote configuration
 * raises it before the tap. Each test opens offers in the village or around a level and hands them
 * to one helper, which reads the shown price, lets dearer values come into force and compares the
 * coins that leave the record. The changes add up within a test, because each one starts from the
 * values that GameConstants holds at that moment.
 */
#include "account/backend/RemoteConfigController.h"
#include "engine/canvas/InputField.h"
#include "level/play/UnplayedGoodsTest.h"
#include "online/GameServices.h"

namespace game {
namespace {

// Whoever stands before a price while others come into force.
class ShownPricesTest : public UnplayedGoodsTest {
 protected:
  // A remote configuration that was late arrives: all is dearer, and there is less of it.
  void ChangeOffers() {
    engine::Json values = online::GameServices::Instance().Configuration();
    for (const auto& [key, value] : GameConstants::ints) {
      const bool isPrice = key.starts_with("BOOSTERPRICE_") || key.find("_COST") != std::string::npos;
      const bool isAmount = key.ends_with("_BUBBLES_GIVEN") || key == "MORE_BUBBLES_IN_GAME_QUANTITY";
      // A price of 900 becomes 1000 and an amount of 10 becomes 9, so a view that reads the
      // constants again would show another number.
      if (isPrice || isAmount) values.Set(key, value + (isPrice ? 100 : -1));
    }
    Serve("RemoteConfig/production.json", values.Write());
    // Has to be read before the new values are loaded: the wait below takes a higher refill cost
    // as the sign that they are in force.
    const int lives = GameConstants::GetInt(GameConstantsKeys::RefillHeartsCost);
    engine::StartRoutine(RemoteConfigController::Instance()->Init());
    Play().WaitUntil("the new prices",
                     [&] { return GameConstants::GetInt(GameConstantsKeys::RefillHeartsCost) > lives; });
  }
  // Joins all digits of the label, so "2,000 COINS" gives 2000. A text without digits gives 0,
  // which the check for a price above zero catches.
  int NumberOn(const std::string& label) {
    std::string digits;
    for (const char c : Play().TextOf(label))
      if (std::isdigit(c)) digits += c;
    return std::atoi(digits.c_str());
  }
  void ExpectToPayWhatIsShown(const std::string& goods, const std::string& button = "BuyRow/Buy") {
    SCOPED_TRACE(goods);
    Play().Wait(1);
    const int before = Record().GetCoins(), price = NumberOn(button + "/Price");
    EXPECT_GT(price, 0);
    ChangeOffers();
    EXPECT_EQ(NumberOn(button + "/Price"), price);
    Play().Tap(button);
    Play().Frames(2);
    EXPECT_EQ(before - Record().GetCoins(), price);
  }
};

TEST_F(ShownPricesTest, ArePaidInTheVillageThoughOthersAreInForce) {
  StartInVillage(60, [this] {
    Record().AddCoins(20000);
    Record().hearts = 3;
    Record().heartReplenishStartTime = Now();
  });
  Press("HeartCounter/PlusButton");
  ExpectToPayWhatIsShown("a refill");
  Answer("PurchaseSuccessPopup", "Take");
  Play().Wait(1);

  // The first refill was bought with three hearts left; now the same button is tried with none.
  Record().hearts = 0;
  Play().Frames();
  Press("HeartCounter/PlusButton");
  ExpectToPayWhatIsShown("lives for who has none");
  Answer("PurchaseSuccessPopup", "Take");
  Play().Wait(1);

  Press("TeamTab");
  Press("CreateClanTab");
  for (const char* field : {"NameField", "DescriptionField"})
    Play().Find(field).Get<engine::InputField>()->SetText("Night Owls");
  ExpectToPayWhatIsShown("a team", "Found");
}

TEST_F(ShownPricesTest, ArePaidInALevelThoughOthersAreInForce) {
  StartToPlay();
  Load(kLong, 60);
  Record().AddCoins(20000);
  Await("LevelInfoPopup");
  Press("Boosters/StarShower");
  ExpectToPayWhatIsShown("a booster before the level");

  BeginLevel({20000, {}}, {}, 1);
  for (const char* offer : {"Boosters/RainbowBubble", "SuperMeter"}) {
    Press(offer);
    ExpectToPayWhatIsShown(offer);
    AwaitTurn();
  }
  const int shots = Shots();
  Press("MoreBubbles/Offer");
  // Read before the configuration lowers the amounts by one, so the shots that arrive are held
  // against the number the player saw.
  const int more = NumberOn("ExtraShots");
  ExpectToPayWhatIsShown("more bubbles");
  AwaitTurn();
  Play().WaitUntil("the shots", [&] { return Shots() == shots + more; });

  WasteShots();
  Await("SecondChancePopup");
  const int given = NumberOn("ExtraShots");
  ExpectToPayWhatIsShown("a second chance");
  AwaitTurn();
  // Compares with the shown number alone, not with a sum, so it counts on no shots being left
  // over.
  EXPECT_EQ(Shots(), given);

  WasteShots();
  Answer("SecondChancePopup", "CloseButton");
  Answer("VuvavedLosePopup", "Play");
  Await("NoHeartsPopup");
  ExpectToPayWhatIsShown("lives for a replay");
}

}  // namespace
}  // namespace game
