#include "engine/app/Driver.h"
#include "engine/canvas/Button.h"
#include "engine/device/Device.h"
#include "engine/device/Settings.h"
#include "engine/files/FileWriter.h"
#include "online/platform/PlatformSheet.h"
#include "online/platform/PlatformText.h"
#include "online/store/EmbeddedStore.h"
#include "support/ScreenTest.h"
#include "support/TestFolder.h"

namespace online {
namespace {

using engine::Device;
using engine::Files;
using engine::Input;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

const std::string kCoins = "test.coinpack2", kBundle = "test.bundlepack1";

class PlatformStoreTest : public ScreenTest, public engine::Trackable, public PlatformStore::Listener {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    engine::Settings::Set("STORE_PACKAGE", "test");
    Device::Instance().isOnline = [this] { return isOnline_; };
    Device::Instance().locale = "en-US";
    Device::Instance().language = "English";
  }
  void TearDown() override {
    driver_.reset();
    ScreenTest::TearDown();
    Device::Instance() = {};
    engine::Settings::Reload();
  }

  void OnReady(PlatformStore&) override { told_.push_back("ready"); }
  void OnUnavailable(StoreFailure reason, const std::string&) override {
    told_.push_back(engine::EnumName(reason));
  }
  void OnPurchased(const Product& product) override {
    told_.push_back(product.id);
    bought_ = product;
  }
  void OnPurchaseFailed(const Product& product, PurchaseFailure reason) override {
    told_.push_back(engine::EnumName(reason));
    EXPECT_EQ(product.orderId, "order of " + product.id);
  }

  static PlatformStore& Store() { return PlatformStore::Instance(); }
  std::vector<std::string> Told() {
    EXPECT_THAT(told_, IsEmpty()) << "nothing is answered inside the call";
    driver_->Frames(3);
    return std::exchange(told_, {});
  }
  // A new run of the game.
  std::vector<std::string> Start(std::vector<std::string> ids = {kCoins, kBundle}) {
    driver_.reset();
    driver_.emplace();
    Store().Initialize(*this, std::move(ids));
    return Told();
  }
  std::vector<std::string> Try(const std::string& id) {
    Store().Purchase(id, "order of " + id);
    return Told();
  }
  std::vector<std::string> Answer(const char* button) {
    driver_->Wait(0.5);
    driver_->Tap(button);
    driver_->Frames(3);
    return std::exchange(told_, {});
  }
  std::vector<std::string> Buy(const std::string& id) {
    EXPECT_THAT(Try(id), IsEmpty());
    return Answer("Buy");
  }

  engine::TestFolder folder_;
  std::string file_ = folder_.Path("persistent/pending-purchases.json");
  std::optional<engine::Driver> driver_;
  bool isOnline_ = true;
  std::vector<std::string> told_;
  Product bought_;
};

TEST_F(PlatformStoreTest, PricesAreInTheCurrencyOfTheDevice) {
  const struct {
    const char *locale, *text, *currency;
    double price;
  } cases[] = {{"en-US", "$4.99", "USD", 4.99},     {"de-DE", "4,99\u00A0€", "EUR", 4.99},
               {"it", "4,99\u00A0€", "EUR", 4.99},  {"pt-BR", "R$\u00A024,90", "BRL", 24.9},
               {"ja-JP", "¥750", "JPY", 750},       {"ar-EG", "$4.99", "USD", 4.99},
               {"no locale!", "$4.99", "USD", 4.99}};
  for (const auto& [locale, text, currency, price] : cases) {
    SCOPED_TRACE(locale);
    Device::Instance().locale = locale;
    ASSERT_THAT(Start({kCoins, "test.unknown", "other.coinpack1", kCoins}), ElementsAre("ready"));
    ASSERT_EQ(Store().Products().size(), 1u);
    const Product& product = *Store().FindProduct(kCoins);
    EXPECT_EQ(product.currency, currency);
    EXPECT_EQ(product.price, price);
    EXPECT_EQ(product.priceText, text);
  }
}

TEST_F(PlatformStoreTest, ADeveloperChoosesHowAPurchaseEnds) {
  Start();
  Store().SetInterface(StoreInterface::Developer);
  for (const char* ending :
       {"PaymentDeclined", "SignatureInvalid", "ProductUnavailable", "PurchasingUnavailable",
        "ExistingPurchasePending", "DuplicateTransaction", "Unknown"}) {
    EXPECT_THAT(Try(kCoins), IsEmpty());
    EXPECT_THAT(Answer(ending), ElementsAre(ending));
  }
  EXPECT_THAT(Try(kCoins), IsEmpty());
  EXPECT_THAT(Answer("Cancel"), ElementsAre("UserCancelled"));
  EXPECT_THAT(Buy(kCoins), ElementsAre(kCoins));
}

TEST_F(PlatformStoreTest, SpeaksTheSpanishOfItsRegion) {
  Device::Instance().language = "Spanish";
  for (const auto& [locale, name] : {std::pair("es-ES", "Pack de vidas"), {"es-MX", "Paquete de vidas"}}) {
    Device::Instance().locale = locale;
    EXPECT_EQ(PlatformText::Get("product.hearts"), name) << locale;
  }
}

TEST_F(PlatformStoreTest, APurchaseComesAgainUntilItIsConfirmed) {
  Device::Instance().language = "German";
  Start();
  EXPECT_THAT(Try(kCoins), IsEmpty());
  EXPECT_EQ(driver_->TextOf("Price"), "$4.99");
  EXPECT_THAT(driver_->TextOf("NoMoney"), HasSubstr("kein Geld"));
  ASSERT_THAT(Answer("Buy"), ElementsAre(kCoins));
  EXPECT_FALSE(driver_->IsShown("StoreSheet"));
  const Product first = bought_;
  EXPECT_THAT(Try(kCoins), ElementsAre("ExistingPurchasePending"));

  // It waits for a run that asks for the product.
  EXPECT_THAT(Start({kBundle}), ElementsAre("ready"));
  Store().FetchProducts({kCoins, kBundle});
  EXPECT_THAT(Told(), ElementsAre(kCoins));
  EXPECT_THAT(Start(), ElementsAre("ready", kCoins));
  EXPECT_EQ(bought_.transactionId, first.transactionId);
  EXPECT_EQ(bought_.orderId, "order of " + kCoins);

  Store().Confirm(bought_);
  ASSERT_THAT(Buy(kCoins), ElementsAre(kCoins));
  EXPECT_NE(bought_.transactionId, first.transactionId);
  Store().Confirm(first);
  EXPECT_THAT(Start(), ElementsAre("ready", kCoins)) << "a late confirmation leaves the next purchase alone";
  Store().Confirm(bought_);
  EXPECT_THAT(Start(), ElementsAre("ready"));

  ASSERT_THAT(Buy(kCoins), ElementsAre(kCoins));
  const std::string pending = Files::ReadText(file_).value();
  Files::Delete(file_);
  ASSERT_TRUE(Files::CreateFolder(file_ + "/in the way"));
  Store().Confirm(bought_);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr(file_)));
  std::filesystem::remove_all(file_);
  ASSERT_TRUE(Files::Write(file_, pending));
  engine::FileWriter::TryAgain();
  EXPECT_THAT(Start(), ElementsAre("ready")) << "the disk has room for the confirmation again";
}

TEST_F(PlatformStoreTest, WhatFailsLeavesNothingPending) {
  EXPECT_THAT(Start({"test.unknown"}), ElementsAre("NoProductsAvailable"));
  EXPECT_THAT(Try(kCoins), ElementsAre("PurchasingUnavailable"));
  isOnline_ = false;
  EXPECT_THAT(Start(), ElementsAre("PurchasingUnavailable"));
  isOnline_ = true;
  Store().Initialize(*this, {kCoins, kBundle});
  EXPECT_THAT(Told(), ElementsAre("ready"));
  EXPECT_THAT(Try("test.coinpack1"), ElementsAre("ProductUnavailable"));

  Try(kCoins);
  EXPECT_THAT(Try(kBundle), ElementsAre("ExistingPurchasePending"));
  EXPECT_THAT(Answer("Cancel"), ElementsAre("UserCancelled"));
  Try(kCoins);
  isOnline_ = false;
  EXPECT_THAT(Answer("Buy"), ElementsAre("PurchasingUnavailable"));
  isOnline_ = true;

  ASSERT_TRUE(Files::CreateFolder(file_));
  EXPECT_THAT(Buy(kCoins), ElementsAre("Unknown")) << "the disk refuses";
  EXPECT_THAT(TakeErrors(), Each(HasSubstr(file_)));
  Files::Delete(file_);
  engine::FileWriter::TryAgain();
  EXPECT_THAT(Try(kCoins), IsEmpty()) << "it asks again, and the game ends meanwhile";
  EXPECT_THAT(Start(), ElementsAre("ready"));
}

TEST_F(PlatformStoreTest, ADamagedFileIsSetAside) {
  ASSERT_TRUE(Files::Write(file_, "{\"test.coinpack2\": \"a1"));
  EXPECT_THAT(Start(), ElementsAre("ready"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr(file_ + ".broken-1")));
  EXPECT_THAT(Buy(kBundle), ElementsAre(kBundle));
  EXPECT_EQ(Files::ReadText(file_ + ".broken-1"), "{\"test.coinpack2\": \"a1");
}

TEST_F(PlatformStoreTest, ATestCanMakeItFailOrStaySilent) {
  StoreFaults faults;
  faults.initialization = StoreFailure::AppNotKnown;
  EXPECT_THAT(Start(), ElementsAre("AppNotKnown"));
  faults.initialization.reset();
  faults.isSilent = true;
  EXPECT_THAT(Start(), IsEmpty());
  faults.isSilent = false;
  EXPECT_THAT(Told(), ElementsAre("ready"));
  faults.purchase = PurchaseFailure::PaymentDeclined;
  EXPECT_THAT(Try(kCoins), ElementsAre("PaymentDeclined"));
  faults.purchase.reset();

  faults.isSilent = true;
  EXPECT_THAT(Buy(kCoins), IsEmpty());
  faults.isSilent = false;
  EXPECT_THAT(Told(), ElementsAre(kCoins));
  faults.isSilent = true;
  EXPECT_THAT(Buy(kBundle), IsEmpty());
  faults.isSilent = false;
  EXPECT_THAT(Start(), ElementsAre("ready", kCoins, kBundle))
      << "what was paid for and never told comes, too";
}

// Reads the input by itself, as the launcher and the popups do.
class InputWatcher : public engine::Component {
 public:
  int sightings = 0;

 protected:
  void OnUpdate() override {
    sightings += Input::AnythingPressed() || Input::IsHeld() || Input::WasReleased() ||
                 Input::WasReleased(engine::Key::Escape);
  }
};

class PlatformSheetTest : public ScreenTest {};

TEST_F(PlatformSheetTest, TakesAllInputUntilItIsAnswered) {
  engine::Driver driver;
  Show(R"({"name":"Menu","Rect":{"anchor":"stretch"},"Image":{},"Button":{}})");
  engine::Canvas::Raise(At("Menu"), engine::Canvas::kAboveAll + 1);
  int clicks = 0;
  The<engine::Button>("Menu").Clicked.Add([&] { ++clicks; });
  driver.Press({270, 900});

  const auto lower = PlatformSheet::Show("Platform/StoreSheet")->Answer();
  const auto upper = PlatformSheet::Show("Platform/Cover")->Answer();
  const auto& game = engine::NewObject<InputWatcher>("Game");
  driver.Release();
  driver.TapAt({270, 900});
  EXPECT_THROW(driver.Tap("Buy"), engine::DriverError);
  driver.Back();
  driver.Frames(2);
  ASSERT_TRUE(upper.IsDone());
  EXPECT_EQ(upper.Result(), "");
  driver.Tap("Buy");  // Too soon to be meant for the sheet.
  driver.Frames(2);
  EXPECT_FALSE(lower.IsDone());
  driver.Wait(0.5);
  driver.Tap("Buy");
  driver.Frames(2);
  ASSERT_TRUE(lower.IsDone());
  EXPECT_EQ(lower.Result(), "Buy");
  EXPECT_EQ(game.sightings + clicks, 0);

  driver.TapAt({270, 900});
  EXPECT_EQ(clicks, 1);
  EXPECT_GT(game.sightings, 0);
}

}  // namespace
}  // namespace online
