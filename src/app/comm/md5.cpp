/*
 * Wraps an OpenSSL digest context that is set up when made, fed in pieces and read out once. Texts
 * go in whole, files in chunks of 64 KiB, so that a large file needs no more memory than a small
 * one.
 */
#include "app/comm/md5.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <fstream>
#include <memory>
#include <vector>

namespace {

class Digest {
 public:
  void add(std::string_view bytes) { EVP_DigestUpdate(sum_.get(), bytes.data(), bytes.size()); }
  // This ends the sum: add nothing and don't ask again afterwards, as the context is not set up
  // anew.
  std::string hex() {
    unsigned char bytes[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_DigestFinal_ex(sum_.get(), bytes, &size);
    std::string hex;
    for (unsigned i = 0; i < size; ++i) hex += fmt::format("{:02x}", bytes[i]);
    return hex;
  }
  Digest() { EVP_DigestInit_ex(sum_.get(), EVP_md5(), nullptr); }

 private:
  std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> sum_{EVP_MD_CTX_new(), EVP_MD_CTX_free};
};

}  // namespace

std::string md5(std::string_view text) {
  Digest digest;
  digest.add(text);
  return digest.hex();
}

std::string md5File(const std::string& path) {
  Digest digest;
  std::ifstream in(path, std::ios::binary);
  std::vector<char> chunk(1 << 16);
  // A file that does not open skips the loop and gives the digest of no bytes.
  while (in) {
    in.read(chunk.data(), std::streamsize(chunk.size()));
    // The last read mostly falls short of the chunk; gcount() keeps old bytes behind it out of the
    // sum.
    digest.add({chunk.data(), size_t(in.gcount())});
  }
  return digest.hex();
}
