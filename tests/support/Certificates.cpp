/*
 * Makes a new P-256 key and an X.509 certificate for one IP address, and returns both as PEM text
 * in a server's options. The given authority signs it, its own PEM texts being parsed back for
 * that; with none, the new key signs. Signing comes last, as the signature covers what was set
 * before it.
 */
#include "support/Certificates.h"

#include <openssl/pem.h>
#include <openssl/x509v3.h>

namespace {

template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

template <class Write>
std::string ToPem(Write write) {
  Owned<BIO> memory(BIO_new(BIO_s_mem()), BIO_free_all);
  write(memory.get());
  char* text = nullptr;
  // The text belongs to the BIO and has no null at its end, so it is copied by its size before the
  // BIO goes.
  long size = BIO_get_mem_data(memory.get(), &text);
  return std::string(text, size);
}

template <class T, class Read>
Owned<T> FromPem(const std::string& pem, Read read, void (*release)(T*)) {
  Owned<BIO> memory(BIO_new_mem_buf(pem.c_str(), -1), BIO_free_all);
  return {read(memory.get(), nullptr, nullptr, nullptr), release};
}

void Extend(X509* certificate, int kind, const std::string& value) {
  Owned<X509_EXTENSION> extension(X509V3_EXT_conf_nid(nullptr, nullptr, kind, value.c_str()),
                                  X509_EXTENSION_free);
  // This adds a copy, so the extension is still freed here.
  X509_add_ext(certificate, extension.get(), -1);
}

}  // namespace

engine::HttpOptions WithCertificate(const CertificateTraits& traits) {
  Owned<EVP_PKEY> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
  Owned<X509> owned(X509_new(), X509_free);
  X509* certificate = owned.get();
  X509_set_version(certificate, X509_VERSION_3);
  X509_NAME* name = X509_get_subject_name(certificate);
  // With the same name for both, a certificate signed by a self-signed one would look self-signed
  // too.
  const char* subject = traits.authority ? "Server" : "Authority";
  X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>(subject), -1,
                             -1, 0);
  // Both count in seconds from now: hoursAhead 0 gives an hour ago to an hour ahead, and -2 one
  // that ran out an hour ago.
  X509_gmtime_adj(X509_getm_notBefore(certificate), (traits.hoursAhead - 1) * 3600L);
  X509_gmtime_adj(X509_getm_notAfter(certificate), (traits.hoursAhead + 1) * 3600L);
  X509_set_pubkey(certificate, key.get());
  Extend(certificate, NID_subject_alt_name, "IP:" + traits.address);

  if (traits.authority) {
    auto signer = FromPem(traits.authority->certificate, PEM_read_bio_X509, X509_free);
    X509_set_issuer_name(certificate, X509_get_subject_name(signer.get()));
    X509_sign(certificate,
              FromPem(traits.authority->privateKey, PEM_read_bio_PrivateKey, EVP_PKEY_free).get(),
              EVP_sha256());
  } else {
    Extend(certificate, NID_basic_constraints, "CA:TRUE");
    X509_set_issuer_name(certificate, name);
    X509_sign(certificate, key.get(), EVP_sha256());
  }
  return {.certificate = ToPem([&](BIO* to) { PEM_write_bio_X509(to, certificate); }),
          .privateKey = ToPem([&](BIO* to) { PEM_write_bio_PrivateKey(to, key.get(), {}, {}, 0, {}, {}); })};
}
