// Owners of the crypto library's objects.
#pragma once

#include <openssl/evp.h>
#include <openssl/pem.h>

#include <QByteArray>

#include <memory>

template <auto release>
struct OpenSslRelease {
  template <class T>
  void operator()(T* object) const {
    release(object);
  }
};
using OpenSslKey = std::unique_ptr<EVP_PKEY, OpenSslRelease<EVP_PKEY_free>>;
using OpenSslMemory = std::unique_ptr<BIO, OpenSslRelease<BIO_free_all>>;

// What `write` puts into the memory that it is given; empty when it fails.
template <class Write>
QByteArray openSslText(Write write) {
  const OpenSslMemory memory(BIO_new(BIO_s_mem()));
  if (!memory || write(memory.get()) <= 0) return {};
  char* text = nullptr;
  const long length = BIO_get_mem_data(memory.get(), &text);
  return {text, qsizetype(length)};
}
