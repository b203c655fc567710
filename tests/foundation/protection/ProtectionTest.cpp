/*
 * Checks encryption of text and bytes, compression, and preferences stored in encrypted form.
 * Encrypted data is Base64 text whose first 16 bytes are the initialization vector, followed by
 * whole cipher blocks. A constant value with a known vector ties the code to a fixed format, so
 * data stored earlier stays readable. Damaged input has to end in a DataError, except in
 * decompression, which logs the problem and returns no value.
 */
#include <gmock/gmock.h>

#include "engine/data/Crypto.h"
#include "engine/files/Preferences.h"
#include "foundation/protection/Encryption.h"
#include "foundation/protection/SecurePlayerPrefs.h"
#include "foundation/protection/StringCompression.h"
#include "support/CapturedLog.h"
#include "support/TestFolder.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::StartsWith;

// Written by another program, with the bytes 0 to 15 as its vector.
const std::string kKept =
    "AAECAwQFBgcICQoLDA0ODyjKc1r9yshFytpqF63M/ZFrsPW1YtX0mX2shVHS3N8mLDZF/"
    "1H+ybDJqXhBoVxoDFdzaNSGEajrKRPir5e9J6o=";
// These 50 bytes are padded to 64, which together with the vector makes the 80 bytes of the kept
// value.
constexpr const char* kKeptText = R"({"version":"2.14","coins":[{"id":1,"amount":500}]})";

TEST(EncryptionTest, GivesBackWhatItProtects) {
  for (const std::string& text : {std::string(), std::string("Vuvaved ♥"), std::string(1000, 'x')}) {
    std::string encrypted = Encryption::Encrypt(text);
    EXPECT_EQ(Encryption::Decrypt(encrypted), text);
    // A new vector is used for each call, so equal texts give different results.
    EXPECT_NE(Encryption::Encrypt(text), encrypted);
  }
  // An empty text still gets a full block of padding. With the vector that makes 32 bytes, which
  // Base64 writes as 44 characters.
  EXPECT_EQ(Encryption::Encrypt("").size(), 44u);
  const engine::Bytes zipped = StringCompression::Zip("Vuvaved");
  EXPECT_EQ(Encryption::DecryptStringToBytes(Encryption::EncryptBytesToString(zipped)), zipped);
  // The text and byte variants share one format, so what one of them writes another can read.
  EXPECT_EQ(Encryption::Decrypt(Encryption::Encrypt(zipped)), zipped);
  EXPECT_EQ(Encryption::DecryptBytesToString(Encryption::EncryptStringToBytes("Vuvaved ♥")), "Vuvaved ♥");
}

TEST(EncryptionTest, RefusesWhatItDidNotWrite) {
  // The cases are text that is not Base64, nothing at all, a vector without any block after it,
  // and a length that is not a whole number of blocks.
  for (const std::string& text : {std::string("no Base64!"), std::string(),
                                  engine::ToBase64(engine::Bytes(16)), engine::ToBase64(engine::Bytes(17))})
    EXPECT_THROW(Encryption::Decrypt(text), engine::DataError) << text;
}

TEST(EncryptionTest, ReadsWhatWasWrittenLongAgoAndTellsOfAChangedByte) {
  EXPECT_EQ(Encryption::Decrypt(kKept), kKeptText);
  // Starts behind the vector and flips one bit in each of the 64 encrypted bytes in turn, always
  // from a fresh copy.
  for (std::size_t at = engine::AesCipher::kIvSize; at < 80; ++at) {
    engine::Bytes damaged = engine::FromBase64(kKept);
    damaged[at] ^= 1;
    EXPECT_THROW(Encryption::Decrypt(engine::ToBase64(damaged)), engine::DataError) << at;
  }
}

TEST(StringCompressionTest, UnzipsOrTellsWhyNot) {
  CapturedLog log;
  EXPECT_EQ(StringCompression::Unzip(StringCompression::Zip("a text")), "a text");
  EXPECT_THAT(log.lines, ElementsAre());
  EXPECT_EQ(StringCompression::Unzip("a text"), std::nullopt);
  EXPECT_THAT(log.lines, ElementsAre(StartsWith("error: Compression: Received exception DataError: ")));
}

class SecurePlayerPrefsTest : public testing::Test {
  // Lives as long as one test. The last test takes the first stored key for that of "bag", so it
  // needs to begin without any keys.
  engine::TestFolder folder_;
};

TEST_F(SecurePlayerPrefsTest, KeepsValuesOverARestartWithoutShowingThem) {
  SecurePlayerPrefs::SetInt("bag", -12);
  SecurePlayerPrefs::SetString("sku", "coinpack1");
  SecurePlayerPrefs::SetString("empty", "");
  SecurePlayerPrefs::Save();
  // Reloading makes the following reads depend on what Save has written.
  engine::Preferences::Reload();
  EXPECT_EQ(SecurePlayerPrefs::GetInt("bag"), -12);
  EXPECT_EQ(SecurePlayerPrefs::GetString("sku"), "coinpack1");
  // A stored empty text is a value and must not be replaced by the default.
  EXPECT_EQ(SecurePlayerPrefs::GetString("empty", "default"), "");
  for (const std::string& key : engine::Preferences::Keys()) {
    // Names of three and five letters both become 88 characters, the Base64 length of 64 bytes.
    EXPECT_EQ(key.size(), 88u);
    EXPECT_NE(engine::Preferences::GetText(key), "coinpack1");
  }
  SecurePlayerPrefs::DeleteKey("sku");
  EXPECT_FALSE(SecurePlayerPrefs::HasKey("sku"));
}

TEST_F(SecurePlayerPrefsTest, GivesTheDefaultForWhatIsNotThere) {
  SecurePlayerPrefs::SetString("text", "many");
  SecurePlayerPrefs::SetString("empty", "");
  SecurePlayerPrefs::SetInt("", 3);
  // In turn: a text that is no number, an empty text, an empty name that gives the default even
  // after SetInt, and a name never stored.
  for (const char* key : {"text", "empty", "", "unknown"})
    EXPECT_EQ(SecurePlayerPrefs::GetInt(key, 7), 7) << key;
  EXPECT_EQ(SecurePlayerPrefs::GetString("unknown", "default"), "default");
}

TEST_F(SecurePlayerPrefsTest, ReadsAValueWithAnyVectorAndReportsADamagedOne) {
  SecurePlayerPrefs::SetInt("bag", 1);
  const std::string key = engine::Preferences::Keys()[0];
  // The vector is read from the front of the value, so one that was encrypted elsewhere can be put
  // under the key.
  engine::Preferences::SetText(key, kKept);
  EXPECT_EQ(SecurePlayerPrefs::GetString("bag"), kKeptText);
  // 64 characters are 48 bytes, the vector and two whole blocks, so the length looks right and the
  // damage shows only in decryption. It must throw and not fall back to a default.
  engine::Preferences::SetText(key, kKept.substr(0, 64));
  EXPECT_THROW(SecurePlayerPrefs::GetInt("bag"), engine::DataError);
}

}  // namespace
}  // namespace game
