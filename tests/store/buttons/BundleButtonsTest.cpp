/*
 * Builds store buttons from templates, fills them with made-up bundles and checks which slots,
 * texts and boxes appear. Show puts one button at a time on a canvas that all cases of a test
 * share, and TextsOf turns its shelf into one line of text that can be compared. Bundle makes the
 * goods, where zero coins or berries take no slot. Bundles that a button cannot lay out must hide
 * it and log an error, which the tests collect with TakeErrors.
 */
#include "content/records/StoreItemData.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Text.h"
#include "store/buttons/CoinStoreButton.h"
#include "store/contents/BundleLayouts.h"
#include "store/contents/CoinStoreButtonBundleItem.h"
#include "support/CoinStoreTest.h"

namespace game {
namespace {

using enum BoosterType;
using engine::GameObject;
using testing::HasSubstr;

class BundleButtonsTest : public CoinStoreTest {
 protected:
  // The game has to run before the canvas is made, since the templates and objects belong to its
  // world. The pointer does not own the canvas.
  BundleButtonsTest() {
    StartIn();
    screen_ = &engine::NewObject<engine::Canvas>("Screen").Object();
  }

  // In place of the last one.
  GameObject& Show(const std::string& look, StoreItemData item) {
    while (!screen_->Children().empty()) engine::DestroyNow(screen_->Children().back());
    GameObject& object =
        engine::Instantiate(engine::Load<engine::Template>("Store/Buttons/" + look), screen_);
    item.storeItemNameKey = "Bundle_Starter";
    // The product comes first, then the data, then the check that can hide the button. The frame
    // played after that lets the layout settle before a test measures it.
    object.Get<CoinStoreButton>()->SetSKU(ProductIdOf("bundlepack1"));
    // The button gets a copy, so a test can go on changing its own item and show it again.
    object.Get<CoinStoreButton>()->SetData(std::make_shared<StoreItemData>(item));
    object.Get<CoinStoreButton>()->ValidateData(false);
    Play().Frames();
    return object;
  }
  static std::string TextsOf(const GameObject& button) {
    std::string texts;
    // A bar follows each text, the last one too, so "x1|1,000|" stands for two texts.
    for (engine::Text* text : button.Find("Card/Shelf")->GetAllInChildren<engine::Text>())
      texts += text->GetText() + "|";
    return texts;
  }
  static StoreItemData Bundle(int coins, int berries, engine::OrderedMap<BoosterType, int> boosters,
                              std::vector<std::string> characters = {}) {
    StoreItemData item(StoreItemData::DataType::BUNDLE);
    item.coinValue = coins;
    item.wumpleberryValue = berries;
    item.boosterQuantityData = std::move(boosters);
    item.wumpleIdList = std::move(characters);
    return item;
  }

  GameObject* screen_;
};

TEST_F(BundleButtonsTest, EveryNumberOfGoodsFillsItsBlockOrHidesTheButton) {
  const std::vector<std::string> characters{"NettleWumple", "GoldenCupDecor", "HazelWumple", "BalloonDecor",
                                            "CloveWumple"};
  const BoosterType kinds[] = {SuperFill,     UnlimitedHearts, CoinsSingle,
                               RainbowBubble, ColorClear,      StarShower};
  // By characters, the numbers of resources.
  const std::string supported[] = {"13456", "0234", "0234", "0123", "0", "0123456"};
  for (int n = 0; n <= 5; ++n) {
    for (int r = 0; r <= 6; ++r) {
      SCOPED_TRACE(testing::Message() << n << " characters, " << r << " resources");
      StoreItemData item = Bundle(0, 0, {}, {characters.begin(), characters.begin() + n});
      // CoinsSingle stands for a sum of coins, so it gets a long number to fit into its slot, the
      // others 12.
      for (int i = 0; i < r; ++i) item.boosterQuantityData[kinds[i]] = kinds[i] == CoinsSingle ? 25'000 : 12;
      const GameObject& button = Show("Bundle", item);
      // The count is looked up as a digit: one character allows "0234", so with one resource
      // beside it the button must hide, and with two it must show.
      if (supported[n].find(static_cast<char>('0' + r)) == std::string::npos) {
        EXPECT_FALSE(button.IsActiveSelf());
        EXPECT_THAT(TakeErrors(), testing::Contains(HasSubstr("layout not supported!")));
        continue;
      }
      const auto slots = button.GetAllInChildren<CoinStoreButtonBundleItem>();
      // With five characters the resources get no slots of this type, so 5 is expected for any r;
      // otherwise each of the goods has one.
      EXPECT_EQ(std::ssize(slots), n == 5 ? 5 : n + r);
      const engine::Rect shelf = engine::RectTransform::Of(*button.Find("Card/Shelf")).OnScreen();
      for (auto* slot : slots) {
        const engine::Rect place = engine::RectTransform::Of(slot->Object()).OnScreen();
        // Compares the left and right edges only; the height of a slot is not checked.
        EXPECT_TRUE(place.x >= shelf.x && place.x + place.width <= shelf.x + shelf.width);
      }
    }
  }
}

TEST_F(BundleButtonsTest, GoodsStandInTheirOrderAndOneAloneIsNamed) {
  // The boosters are given in another order than they are shown in: SuperFill moves to the front,
  // and both kinds of hearts go behind coins and berries.
  EXPECT_EQ(
      TextsOf(Show("Bundle", Bundle(2000, 500, {{UnlimitedHearts, 2}, {ExtraHearts, 5}, {SuperFill, 3}}))),
      "x3|2,000|500|x5|2h|");
  EXPECT_EQ(TextsOf(Show("Bundle", Bundle(0, 0, {{CoinsSingle, 5000}}))), "x5,000 Coins|");
  Picture("bundle-one");
  StoreItemData dressed = Bundle(0, 0, {}, {"GoldenCupDecor", "NettleWumple"});
  dressed.costumesIdList = {"zinnet_sunhat"};
  // Nettle is named second and comes out first. The middle text may be anything that is not empty,
  // and x1 ends the row.
  EXPECT_THAT(TextsOf(Show("Bundle", dressed)), testing::MatchesRegex("Nettle\\|[^|]+\\|x1\\|"));
  Picture("bundle-costume");

  // An id without assets hides the whole button, so no bundle is offered with a gap in it.
  EXPECT_FALSE(Show("Bundle", Bundle(0, 0, {}, {"UnknownDecor"})).IsActiveSelf());
  EXPECT_THAT(TakeErrors(), testing::Contains(HasSubstr("has missing assets!")));
}

TEST_F(BundleButtonsTest, TheOlderButtonChoosesItsBoxesByTheKindsOfGoods) {
  const struct {
    StoreItemData item;
    const char* shown;
    const char* texts;
  } cases[] = {
      {Bundle(1000, 50, {}), "Whole3", "1,000|50|"},
      {Bundle(1000, 0, {{SuperFill, 1}}), "Left3/Slot1", "x1|1,000|"},
      {Bundle(1000, 0, {{SuperFill, 1}, {ColorClear, 2}, {StarShower, 3}, {MoreBubbles, 4}}), "Left6/Slot5",
       "x1|x2|x3|x4|1,000|"},
      {Bundle(1000, 0, {}, {"GoldenCupDecor"}), "Right1/Single", "1,000|"},
      {Bundle(1000, 50, {{SuperFill, 1}}, {"GoldenCupDecor", "NettleWumple"}), "Right1/Decoration",
       "1,000|50|x1|"},
  };
  // Each case is copied, because the table is const and the banner is set on the item.
  for (auto it : cases) {
    it.item.saleBanner = "BestValue";
    // This button writes no text for the characters: the last two cases list just coins, berries
    // and boosters.
    EXPECT_EQ(TextsOf(Show("BoxedBundle", it.item)), it.texts);
    EXPECT_TRUE(Play().IsShown(it.shown) && Play().IsShown("BESTVALUE")) << it.shown;
    Picture(std::string("boxed-") + it.texts);
  }
}

TEST_F(BundleButtonsTest, ARowOfGroupsGetsCloserFromTheFourthOfItsGoodsOn) {
  auto& row = engine::NewObject<CoinStoreBundleLayout>("Row", screen_);
  engine::FieldReader reader(engine::FieldReader::Source::Stored);
  engine::ReadFields(row, engine::Json::Parse(R"({"m_minSpacing": 20, "m_maxSpacing": 60})"), reader);
  for (int group = 0; group < 2; ++group) {
    GameObject& made = engine::NewObject("Group", &row.Object());
    engine::RectTransform::Of(made).SetAnchors({});
    engine::RectTransform::Of(made).SetSize({100, 100});
    for (int i = 0; i < 2; ++i) engine::NewObject("Goods", &made);
  }
  Play().Frames(2);
  // Two groups of 100 leave 50 for the gap between them. With four goods in the row it is thus
  // already below the 60 that it may be at most, and above the least, 20.
  EXPECT_FLOAT_EQ(engine::RectTransform::Of(row.Object()).Width(), 250);
}

}  // namespace
}  // namespace game
