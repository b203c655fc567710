/*
 * Checks that encoded saves and team data survive a round trip, and what happens to text that does
 * not decode. Cloud saves report bad input with a DataError, while team data tries several forms
 * and ends with a default object. Further tests bound the cost of hugely inflating input and run
 * the cipher over streams.
 */
#include <gtest/gtest.h>

#include <sstream>

#include "engine/data/Crypto.h"
#include "online/codec/EncryptionAlgorithm.h"
#include "online/codec/PayloadCodec.h"
#include "support/ProcessorTime.h"

namespace online {
namespace {

using namespace engine;

// The default name tells the tests that loading gave up, as no encoded team is called "new".
struct Team {
  std::string name = "new";
  int members = 0;

  void Fields(engine::Fields& f) {
    f("name", name);
    f("members", members);
  }
};

// Made by another program, so that a change of the format cannot go unseen.
TEST(PayloadCodec, ReadsWhatOthersWrote) {
  EXPECT_EQ(PayloadCodec("abc123")
                .Decode("AAECAwQFBgcICQoLDA0ODznU00zcoFGx/fTQ9BS10rgfaUgkCPccvxP23vIinwHX")
                .Write(),
            R"({"name":"Füchse"})");
}

TEST(PayloadCodec, CloudSavesComeBackOrThrow) {
  const Bytes bytes{0, 255, 7};
  std::string text = CompressionTool::SaveData(bytes);
  // Saving the same bytes twice gives different texts, so only the round trip can be compared.
  EXPECT_NE(text, CompressionTool::SaveData(bytes));
  EXPECT_EQ(CompressionTool::LoadData<Bytes>(text), bytes);
  // Read as a string, the bytes arrive as base64: 0, 255, 7 becomes "AP8H".
  EXPECT_EQ(CompressionTool::LoadData<std::string>(text), "AP8H");

  PayloadCodec codec = PayloadCodec::ForCloudSaves();
  for (const std::string& bad : {std::string("no base64!"), std::string("AAAA"), text.substr(0, 32),
                                 PlayFabDataModule::PrepareSaveData(bytes),
                                 ToBase64(codec.EncryptBytes("not deflated")), codec.Encode(12)})
    EXPECT_THROW(CompressionTool::LoadData<Bytes>(bad), DataError) << bad;
}

TEST(PayloadCodec, TeamDataFallsBackStepByStep) {
  const Team team{"Foxes", 3};
  const std::string plain = ToJson(team).Write();
  // Encoded objects, encoded JSON text, plain JSON and JSON quoted within JSON all load. In the
  // last case one bad field discards the name that was readable too.
  const std::pair<std::string, std::string> cases[] = {
      {PlayFabDataModule::PrepareSaveData(team), "Foxes"},
      {PlayFabDataModule::PrepareSaveData(plain), "Foxes"},
      {plain, "Foxes"},
      {Json(plain).Write(), "Foxes"},
      {"", "new"},
      {CompressionTool::SaveData(team), "new"},
      {R"({"name": "Half", "members": "three"})", "new"},
  };
  for (const auto& [text, name] : cases)
    EXPECT_EQ(PlayFabDataModule::LoadData<Team>(text).name, name) << text;
}

TEST(PayloadCodec, WhatGrowsBeyondAnySaveIsNotUnpacked) {
  // Written out, this is at least 6,000,001 characters: three million zeros, the commas between
  // them and two brackets. Such repetition packs very small.
  const Json zeros = Json::MakeArray(Json::Array(3'000'000, 0));
  const std::string save = CompressionTool::SaveData(zeros), team = PayloadCodec::ForTeams().Encode(zeros);
  const double before = game::ProcessorSeconds();
  EXPECT_THROW(CompressionTool::LoadData<Bytes>(save), DataError);
  EXPECT_EQ(PlayFabDataModule::LoadData<Team>(team).name, "new");
  EXPECT_LT(game::ProcessorSeconds() - before, 1) << "a friend's game stands still meanwhile";
}

TEST(AesEncryptionAlgorithm, EnciphersAWholeStreamThroughASmallBuffer) {
  AesEncryptionAlgorithm aes;
  // Seventeen characters are one more than an AES block, and a buffer of 5 divides neither 16 nor
  // 17. The four skipped characters must come back too, so encryption starts at the beginning of
  // the stream.
  std::stringstream plain("Seventeen letters"), cipher, back;
  plain.ignore(4);
  aes.Encrypt(plain, cipher, "secret", 5);
  aes.Decrypt(cipher, back, "secret", 5);
  EXPECT_EQ(back.str(), "Seventeen letters");
}

}  // namespace
}  // namespace online
