/*
 * Encrypts and decrypts with AES under a key derived from a password. The stream versions read
 * their input into memory and pass it to the versions for bytes. An encrypted message is the
 * initialisation vector followed by the cipher text, so decrypting needs only the password
 * besides.
 */
#include "online/codec/EncryptionAlgorithm.h"

#include <sstream>

#include "engine/data/Crypto.h"

namespace online {

using namespace engine;

namespace {

std::string RestOf(std::istream& input, std::size_t bufferSize) {
  std::ostringstream rest;
  EncryptionAlgorithm::CopyStream(input, rest, bufferSize);
  return std::move(rest).str();
}

// The vector also salts the key, so each message has a key of its own. Changing the iterations or
// key size makes existing messages unreadable.
AesCipher CipherFor(std::string_view password, ByteView iv) {
  return AesCipher(
      DeriveKey(password, iv, AesEncryptionAlgorithm::pwIterations, AesEncryptionAlgorithm::keySize));
}

}  // namespace

void EncryptionAlgorithm::Encrypt(std::istream& input, std::ostream& output, std::string_view password,
                                  std::size_t bufferSize) const {
  // Clearing comes first, because seekg does nothing on a stream that has failed.
  input.clear();
  input.seekg(0);
  output << ToText(Encrypt(RestOf(input, bufferSize), password));
}

void EncryptionAlgorithm::Decrypt(std::istream& input, std::ostream& output, std::string_view password,
                                  std::size_t bufferSize) const {
  output << ToText(Decrypt(RestOf(input, bufferSize), password));
}

void EncryptionAlgorithm::CopyStream(std::istream& input, std::ostream& output, std::size_t bufferSize) {
  std::string buffer(bufferSize, '\0');
  // The last read may fall short and fail, yet gcount still counts its bytes: 10 bytes with a
  // buffer of 4 are copied as 4, 4 and 2.
  while (input.read(buffer.data(), std::ssize(buffer)).gcount() > 0)
    output.write(buffer.data(), input.gcount());
}

Bytes AesEncryptionAlgorithm::Encrypt(ByteView bytes, std::string_view password) const {
  Bytes message = RandomBytes(ivSize);
  // Here the message is still just the vector; the cipher text may be appended only afterwards.
  Bytes cipher = CipherFor(password, message).Encrypt(bytes, message);
  message.insert(message.end(), cipher.begin(), cipher.end());
  return message;
}

Bytes AesEncryptionAlgorithm::Decrypt(ByteView bytes, std::string_view password) const {
  if (bytes.size() < ivSize) throw DataError("The cipher text is too short");
  ByteView iv(bytes.data(), ivSize);
  return CipherFor(password, iv).Decrypt({iv.end(), bytes.size() - ivSize}, iv);
}

}  // namespace online
