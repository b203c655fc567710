/*
 * Converts the store's tables between rows in memory and enciphered JSON files. One Fields method
 * per row type names the JSON keys and serves reading and writing alike, so the two can't drift
 * apart. The tables share the templates Read, Load and Save, which take the row type as their
 * parameter. ReadIAPSKUs starts from text that is already deciphered, while the Load methods start
 * from a path.
 */
#include "store/catalogue/StoreItemDatabase.h"

#include "content/tables/ContentTable.h"
#include "engine/files/Files.h"
#include "foundation/protection/Encryption.h"

namespace game {
namespace {

template <class Row>
struct JsonDataPadder {
  std::vector<Row> data;

  void Fields(engine::Fields& f) { f("data", data); }
};

template <class Row>
void Read(std::string_view json, std::vector<Row>& rows) {
  // The rows are replaced only once the whole text has parsed; when parsing throws, the old ones
  // stay.
  rows = ContentTable<JsonDataPadder<Row>>::ParseJson(json, ContentFile::Origin::Downloaded).data;
}

template <class Row>
bool Load(const std::string& path, std::vector<Row>& rows) {
  ContentFile file({.fileName = path}, [&](std::string_view json, ContentFile::Origin) { Read(json, rows); });
  return file.LoadFromFile(path);
}

template <class Row>
bool Save(const std::string& path, const std::vector<Row>& rows) {
  // The rows are copied into the padder, whose Fields can't work on const ones.
  return engine::Files::Write(path, Encryption::Encrypt(engine::ToJson(JsonDataPadder<Row>{rows}).Write()));
}

}  // namespace

void NewIAPSKUsData::Fields(engine::Fields& f) {
  f("sku", sku);
}

void IAPBundlePacksData::Fields(engine::Fields& f) {
  // Needs a pair for each element of boosterRewards: the loop below indexes both, so a longer
  // array without more names would read past the end.
  constexpr const char* kBoosterNames[][2] = {{"boosterReward1", "boosterReward1Quantity"},
                                              {"boosterReward2", "boosterReward2Quantity"},
                                              {"boosterReward3", "boosterReward3Quantity"},
                                              {"boosterReward4", "boosterReward4Quantity"},
                                              {"boosterReward5", "boosterReward5Quantity"}};
  f("cohort", cohort);
  f("sku", sku);
  f("id", id);
  f("bundleNameKey", bundleNameKey);
  f("saleBanner", saleBanner);
  f("coinValue", coinValue);
  f("wumpleberryValue", wumpleberryValue);
  f("wumpleId", wumpleId);
  f("decorationId", decorationId);
  // The nested rewards are flattened: kind and quantity become two keys of the row itself.
  f("heartReward", heartReward.kind);
  f("heartRewardQuantity", heartReward.quantity);
  // Counts from 0 where the keys count from 1: boosterRewards[0] goes with boosterReward1 and
  // boosterReward1Quantity.
  for (std::size_t i = 0; i < boosterRewards.size(); ++i) {
    f(kBoosterNames[i][0], boosterRewards[i].kind);
    f(kBoosterNames[i][1], boosterRewards[i].quantity);
  }
}

void IAPCoinPacksData::Fields(engine::Fields& f) {
  f("cohort", cohort);
  f("sku", sku);
  f("id", id);
  f("coinValue", coinValue);
}

void CoinToWumpleberryConverterData::Fields(engine::Fields& f) {
  f("cohort", cohort);
  f("id", id);
  f("coinValue", coinValue);
  f("wumpleberryValue", wumpleberryValue);
}

std::vector<std::string> StoreItemDatabase::GetSkuList() const {
  std::vector<std::string> skus;
  // In the order of the table, duplicates included; an empty table gives an empty list.
  for (const NewIAPSKUsData& row : SkuList) skus.push_back(row.sku);
  return skus;
}

void StoreItemDatabase::ReadIAPSKUs(std::string_view json) {
  Read(json, SkuList);
}

bool StoreItemDatabase::LoadIAPSKUsFromJson(const std::string& path) {
  return Load(path, SkuList);
}
bool StoreItemDatabase::LoadIAPBundlePacksFromJson(const std::string& path) {
  return Load(path, BundlePacksDataList);
}
bool StoreItemDatabase::LoadIAPCoinPacksFromJson(const std::string& path) {
  return Load(path, CoinPacksDataList);
}
bool StoreItemDatabase::LoadCoinToWumpleberryConverterFromJson(const std::string& path) {
  return Load(path, CoinConversionDataList);
}

bool StoreItemDatabase::SaveIAPSKUsToJson(const std::string& path) const {
  return Save(path, SkuList);
}
bool StoreItemDatabase::SaveIAPBundlePacksToJson(const std::string& path) const {
  return Save(path, BundlePacksDataList);
}
bool StoreItemDatabase::SaveIAPCoinPacksToJson(const std::string& path) const {
  return Save(path, CoinPacksDataList);
}
bool StoreItemDatabase::SaveCoinToWumpleberryConverterToJson(const std::string& path) const {
  return Save(path, CoinConversionDataList);
}

}  // namespace game
