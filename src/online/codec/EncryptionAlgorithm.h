#pragma once

#include <cstddef>
#include <iosfwd>
#include <string_view>

#include "engine/data/Bytes.h"

namespace online {

// A cipher that works with a password. Deciphering throws engine::DataError for what is damaged and, nearly
// always, for the wrong password.
class EncryptionAlgorithm {
 public:
  virtual ~EncryptionAlgorithm() = default;

  virtual engine::Bytes Encrypt(engine::ByteView bytes, std::string_view password) const = 0;
  virtual engine::Bytes Decrypt(engine::ByteView bytes, std::string_view password) const = 0;

  // Enciphers all of the input, from its start.
  void Encrypt(std::istream& input, std::ostream& output, std::string_view password,
               std::size_t bufferSize) const;
  // Deciphers the rest of the input; writes nothing if that fails.
  void Decrypt(std::istream& input, std::ostream& output, std::string_view password,
               std::size_t bufferSize) const;

  static void CopyStream(std::istream& input, std::ostream& output, std::size_t bufferSize);
};

// AES-128 in CBC mode. A message begins with its own random initialisation vector, which is also the salt of
// its key.
class AesEncryptionAlgorithm final : public EncryptionAlgorithm {
 public:
  static constexpr std::size_t ivSize = 16;
  static constexpr std::size_t keySize = 16;
  static constexpr int pwIterations = 100;

  using EncryptionAlgorithm::Decrypt;
  using EncryptionAlgorithm::Encrypt;
  engine::Bytes Encrypt(engine::ByteView bytes, std::string_view password) const override;
  engine::Bytes Decrypt(engine::ByteView bytes, std::string_view password) const override;
};

}  // namespace online
