/*
 * Compares digests, key derivation, Base64 and the block cipher with fixed expected values, then
 * feeds them damaged input, which has to throw DataError.
 */
#include <gtest/gtest.h>

#include "engine/base/Fields.h"
#include "engine/data/Crypto.h"

namespace engine {
namespace {

TEST(CryptoTest, DigestsAndKeysMatchPublishedValues) {
  EXPECT_EQ(ToHex(Md5("abc")), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(ToUpperHex(Md5("")), "D41D8CD98F00B204E9800998ECF8427E");
  EXPECT_EQ(ToHex(Sha256("abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
  EXPECT_EQ(ToBase64(Sha512("abc")),
            "3a81oZNherrMQXNJriBBMRLm+k6JqX6iCp7u5ktV05ohkpkqJ0/BqDa6PCOj/uu9RU1EI2Q86A4qmslPpUyknw==");
  EXPECT_EQ(ToHex(DeriveKey("password", "salt", 2, 20)), "ea600e44311f192490414fa62d3027f05da0c066");
}

TEST(CryptoTest, Base64GivesBackEveryLengthAndRefusesDamage) {
  // The lengths cover each remainder of a division by three, and so two, one and no padding signs.
  const char* const kTexts[][2] = {
      {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xff\xfe?>", "//4/Pg=="}};
  for (auto [plain, coded] : kTexts) {
    EXPECT_EQ(ToBase64(plain), coded);
    EXPECT_EQ(ToText(FromBase64(coded)), plain);
  }
  // White space is skipped wherever it stands, even between groups of four.
  EXPECT_EQ(ToText(FromBase64(" Zm9v\r\nYmFy ")), "foobar");
  EXPECT_EQ(ToJson(Bytes{1, 2}).Write(), "\"AQI=\"");
  EXPECT_EQ(FromJson<Bytes>(Json("AQI=")), (Bytes{1, 2}));
  // Covers missing, short and surplus padding, text after the padding, a foreign character and a
  // single character left over, which carries 6 bits and so no whole byte.
  for (const char* damaged : {"Zg", "Zg=", "Z===", "Zg==Zg==", "Zm9*", "====", "Zm9vY"})
    EXPECT_THROW(FromBase64(damaged), DataError) << damaged;
}

TEST(CryptoTest, CipherMatchesPublishedValuesAndTellsOfDamage) {
  Bytes iv;
  for (std::uint8_t i = 0; i < AesCipher::kIvSize; ++i) iv.push_back(i);
  Bytes key = FromBase64("K34VFiiu0qar9xWICc9PPA==");
  Bytes plain = FromBase64("a8G+4i5An5bpPX4Rc5MXKg==");
  AesCipher small(key);
  // The text fills one block exactly and padding adds another, so only the first 16 bytes, 32 hex
  // digits, are compared.
  EXPECT_EQ(ToHex(small.Encrypt(plain, iv)).substr(0, 32), "7649abac8119b246cee98e9b12e9197d");

  AesCipher large(Sha256("key"));
  for (std::size_t size : {0, 1, 15, 16, 17, 1000}) {
    std::string text(size, 'x');
    Bytes cipher = large.Encrypt(text, iv);
    // Padding always adds 1 to 16 bytes: 15 bytes become 16, but 16 become 32.
    EXPECT_EQ(cipher.size(), size / 16 * 16 + 16);
    EXPECT_EQ(ToText(large.Decrypt(cipher, iv)), text);
    cipher.pop_back();
    EXPECT_THROW(large.Decrypt(cipher, iv), DataError);
  }
  // Even an empty text encrypts to one block, so empty cipher data cannot be genuine.
  EXPECT_THROW(large.Decrypt(Bytes(), iv), DataError);
  EXPECT_THROW(large.Encrypt("text", "short"), DataError);
  EXPECT_THROW(AesCipher("seventeen letters"), DataError);
}

}  // namespace
}  // namespace engine
