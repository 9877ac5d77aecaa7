/*
 * Keeps resource packages in memory and gives them to phones as numbered versions. The update
 * order reads a folder, packed() makes a gzipped tar of it and offer() appends that with its MD5
 * sum. A phone names its version at update/version, since() finds the packages it lacks, and the
 * links in the answer lead to update/package, which sends the bytes. A package's index is also its
 * address, and index plus one its version, so packages may only be appended. The list is gone when
 * the process ends.
 */
#include "server/update.h"

#include <fmt/format.h>
#include <zlib.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <numeric>

#include "app/comm/md5.h"
#include "server/serve.h"

namespace fs = std::filesystem;

std::vector<update::Package>& update::packages() {
  static std::vector<Package> all;
  return all;
}

std::vector<size_t> update::since(const std::string& version) {
  // The number after the last dot says how many packages the phone has. Text that is no number
  // counts as 0, and forgets makes every phone start from 0.
  const size_t has = forgets ? 0 : std::strtoul(version.substr(version.rfind('.') + 1).c_str(), nullptr, 10);
  // The smaller value keeps the subtraction from wrapping round when a phone is ahead. With 3
  // packages, version 1 gets indexes 1 and 2, version 5 none.
  std::vector<size_t> newer(packages().size() - std::min(has, packages().size()));
  std::iota(newer.begin(), newer.end(), has);
  return newer;
}

std::string update::packed(const Files& files, char kind) {
  std::string tar;
  for (const auto& [name, content] : files) {
    std::string head(512, 0);
    const auto write = [&](size_t at, const std::string& what) { head.replace(at, what.size(), what); };
    // Cut to 99 bytes, so that a zero still ends the name in its field of 100.
    write(0, name.substr(0, 99));
    write(100, "0000644");
    write(124, fmt::format("{:011o}", content.size()));
    // A tar checksum is taken with its own field filled with spaces. So they are written first,
    // and the sum replaces them after all other fields are set.
    write(148, std::string(8, ' '));
    write(156, std::string(1, kind));
    write(257, "ustar");
    write(148, fmt::format("{:06o}", std::accumulate(head.begin(), head.end(), 0u, [](unsigned sum, char c) { return sum + uint8_t(c); })) + '\0');
    // Content is padded to full blocks of 512: 700 bytes get 324 zeros, and the outer remainder
    // gives 0 for exactly 512.
    tar += head + content + std::string((512 - content.size() % 512) % 512, 0);
  }
  // Two blocks of zeros end a tar.
  tar += std::string(1024, 0);

  // Room for the worst case and the gzip header, so a single call to deflate can finish.
  std::string out(compressBound(uLong(tar.size())) + 64, 0);
  z_stream with{};
  // Adding 16 to the window bits asks zlib for a gzip wrapper.
  deflateInit2(&with, 9, Z_DEFLATED, 15 + 16, 9, Z_DEFAULT_STRATEGY);
  with.next_in = reinterpret_cast<Bytef*>(tar.data());
  with.avail_in = uInt(tar.size());
  with.next_out = reinterpret_cast<Bytef*>(out.data());
  with.avail_out = uInt(out.size());
  deflate(&with, Z_FINISH);
  out.resize(with.total_out);
  deflateEnd(&with);
  return out;
}

void update::offer(std::string bytes) {
  // Summed before the bytes are moved away.
  auto sum = md5(bytes);
  packages().push_back({std::move(bytes), std::move(sum)});
}

ORDER(update, "FOLDER  its files are new resources: a phone fetches them when it logs in") {
  const fs::path folder = order.rest();
  if (!fs::is_directory(folder)) refuse(folder.string() + " is no folder");
  update::Files files;
  for (const auto& entry : fs::recursive_directory_iterator(folder)) {
    if (!entry.is_regular_file()) continue;
    std::ifstream in(entry.path(), std::ios::binary);
    files.emplace_back(fs::relative(entry.path(), folder).string(), std::string(std::istreambuf_iterator(in), {}));
  }
  update::offer(update::packed(files));
  order.reply = fmt::format("version {} has {} files", update::packages().size(), files.size());
}

PAGE(update_version, "update/version") {
  json["code"] = 200;
  json["versions"] = nlohmann::json::array();
  for (const size_t at : update::since(fields.at("version_no"))) {
    const auto& package = update::packages()[at];
    json["versions"].push_back({{"version_no", fmt::format("20180401.{}", at + 1)},
                                {"resource_url", fmt::format("{}/api/v1/update/package?no={}", Server::one().url(), at)},
                                {"resource_md5", package.md5},
                                {"resource_size", package.bytes.size()}});
  }
}

PAGE(update_package, "update/package") { json = update::packages().at(std::strtoul(fields.at("no").c_str(), nullptr, 10)).bytes; }
