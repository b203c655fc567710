/*
 * Packs and unpacks empty, tiny, repetitive and random data, and checks that damaged or oversized
 * input throws DataError instead of giving a partial result.
 */
#include <gtest/gtest.h>

#include "engine/data/Compression.h"
#include "engine/data/Crypto.h"

namespace engine {
namespace {

TEST(CompressionTest, GivesBackWhatWasPacked) {
  for (const std::string& text :
       {std::string(), std::string("a"), std::string(3'000'000, 'x'), ToText(RandomBytes(100'000))}) {
    EXPECT_EQ(ToText(Inflate(Deflate(text))), text);
    EXPECT_EQ(ToText(Gunzip(Gzip(text))), text);
  }
  // Written by another program.
  EXPECT_EQ(ToText(Gunzip(FromBase64("H4sIAAAAAAACA8tIzcnJBwCGphA2BQAAAA=="))), "hello");
}

TEST(CompressionTest, RefusesDamageAndBombs) {
  std::string text = "some text that is long enough to be cut";
  Bytes packed = Gzip(text);
  // A gzip trailer has eight bytes, so cutting nine also takes the last byte of the packed data.
  Bytes cut(packed.begin(), packed.end() - 9), changed = packed, longer = packed;
  changed[12] ^= 0x55;
  longer.push_back(0);
  for (const Bytes& damaged : {cut, changed, longer, Bytes{}, Bytes{1, 2, 3}})
    EXPECT_THROW(Gunzip(damaged), DataError);
  // The gzip wrapping is not accepted by Inflate, which reads what Deflate writes.
  EXPECT_THROW(Inflate(packed), DataError);

  Bytes bomb = Deflate(std::string(1'000'000, '\0'));
  // The limit is inclusive: exactly 1,000,000 bytes pass, one byte less of room throws.
  EXPECT_EQ(Inflate(bomb, 1'000'000).size(), 1'000'000u);
  EXPECT_THROW(Inflate(bomb, 999'999), DataError);
}

}  // namespace
}  // namespace engine
