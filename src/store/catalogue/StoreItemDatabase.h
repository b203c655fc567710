#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Fields;
}

namespace game {

struct NewIAPSKUsData {
  // A whole product id.
  std::string sku;

  void Fields(engine::Fields& f);
};

struct IAPBundlePacksData {
  struct Reward {
    std::string kind;
    int quantity = 0;
  };

  std::string cohort, sku, id, bundleNameKey, saleBanner;
  int coinValue = 0;
  int wumpleberryValue = 0;
  std::string wumpleId, decorationId;
  Reward heartReward;
  std::array<Reward, 5> boosterRewards;

  void Fields(engine::Fields& f);
};

struct IAPCoinPacksData {
  std::string cohort, sku, id;
  int coinValue = 0;

  void Fields(engine::Fields& f);
};

struct CoinToWumpleberryConverterData {
  std::string cohort, id;
  int coinValue = 0;
  int wumpleberryValue = 0;

  void Fields(engine::Fields& f);
};

// The catalogue's tables in the form of the content server: {"data": [rows]}, enciphered. The game itself
// reads only the product list. A file that can't be read is logged and leaves its table as it was.
class StoreItemDatabase {
 public:
  std::vector<NewIAPSKUsData> SkuList;
  std::vector<IAPBundlePacksData> BundlePacksDataList;
  std::vector<IAPCoinPacksData> CoinPacksDataList;
  std::vector<CoinToWumpleberryConverterData> CoinConversionDataList;

  std::vector<std::string> GetSkuList() const;
  // From the deciphered text; throws engine::DataError.
  void ReadIAPSKUs(std::string_view json);

  bool LoadIAPSKUsFromJson(const std::string& path);
  bool LoadIAPBundlePacksFromJson(const std::string& path);
  bool LoadIAPCoinPacksFromJson(const std::string& path);
  bool LoadCoinToWumpleberryConverterFromJson(const std::string& path);
  bool SaveIAPSKUsToJson(const std::string& path) const;
  bool SaveIAPBundlePacksToJson(const std::string& path) const;
  bool SaveIAPCoinPacksToJson(const std::string& path) const;
  bool SaveCoinToWumpleberryConverterToJson(const std::string& path) const;
};

}  // namespace game
