/*
 * Packs assets into a zip archive in memory and reads them back from a file or from a part of one.
 * bundleOf writes the index as entry 0, then one entry per asset in the order of the index. The
 * constructor of Bundle relies on that order when it fills its tables, so the asset at position i
 * is entry i + 1. After that, find looks up a name, and bytes unpacks an asset when it is asked
 * for.
 */
#include "engine/io/bundle.h"

#include <sys/stat.h>
#include <zip.h>

#include <algorithm>
#include <fstream>
#include <map>
#include <mutex>
#include <stdexcept>

#include "engine/core/text.h"
#include "engine/io/hash.h"

std::string md5OfFile(const std::string& path, uint64_t offset, uint64_t size) {
  static std::mutex lock;
  static std::map<std::string, std::string> known;  // by the file's inode and time of change, among others, to notice a replaced file
  struct stat about;
  std::ifstream file(path, std::ios::binary);
  file.seekg(std::streamoff(offset));
  if (!file || ::stat(path.c_str(), &about) != 0) throw std::runtime_error(path + " can't be read");
  // The path isn't part of the key, so a file reached by two paths is summed once. The offset and
  // size are, because each part of a file has its own sum.
  const std::string which = format("{0} {1} {2} {3} {4} {5} {6}", int64_t(about.st_dev), int64_t(about.st_ino), about.st_size,
                                   about.st_ctim.tv_sec, about.st_ctim.tv_nsec, int64_t(offset), int64_t(size));
  {
    const std::lock_guard held(lock);
    if (const auto found = known.find(which); found != known.end()) return found->second;
  }
  std::string block(1 << 18, '\0');
  Md5 sum;
  // A size of 0 reads to the end of the file. The last, short read makes the stream fail, but
  // gcount still tells its bytes: 600000 bytes come as 262144, 262144 and 75712.
  for (uint64_t left = size ? size : UINT64_MAX; left && file;) {
    file.read(block.data(), std::streamsize(std::min<uint64_t>(left, block.size())));
    sum.add(std::string_view(block).substr(0, size_t(file.gcount())));
    left -= uint64_t(file.gcount());
  }
  const std::lock_guard held(lock);
  return known[which] = sum.sum();
}

Bundle::Bundle(const std::string& path, const std::string& md5, uint64_t offset, uint64_t size) {
  if (!md5.empty() && md5OfFile(path, offset, size) != md5) throw std::runtime_error(path + " is damaged: its sum differs");
  zip_error_t error;
  zip_error_init(&error);
  zip_source_t* source = zip_source_file_create(path.c_str(), offset, size ? zip_int64_t(size) : -1, &error);
  archive = source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr;
  if (!archive) {
    // The reason is copied before zip_error_fini releases its text. The source is freed here
    // because libzip takes it over only when opening succeeds.
    const std::string reason = zip_error_strerror(&error);
    zip_error_fini(&error);
    zip_source_free(source);
    throw std::runtime_error(path + " is no bundle: " + reason);
  }
  try {
    // bytes() derives the entry from the asset's position in this vector, so the index has to
    // stand in it until it is read.
    all.push_back({"index.json", {}, {}});
    const Json index = Json::parse(bytes(all[0]));
    all.clear();
    for (const Json& asset : index.items()) {
      places.emplace_back(lower(asset["name"].str()), all.size());
      all.push_back({asset["name"].str(), asset["type"].str(), asset["about"]});
    }
    if (zip_get_num_entries(archive, 0) != zip_int64_t(all.size()) + 1) throw std::runtime_error("its index doesn't fit its content");
    std::ranges::sort(places);
  } catch (const std::exception& problem) {
    // The destructor doesn't run when a constructor throws, so the archive is released here.
    zip_discard(archive);
    throw std::runtime_error(path + " is no bundle: " + problem.what());
  }
}

Bundle::~Bundle() { zip_discard(archive); }

const BundleAsset* Bundle::find(std::string_view name, std::string_view type) const {
  const std::string key = lower(name);
  // Names that differ only in case share a key and lie side by side, so the loop goes on until the
  // type fits too.
  for (auto at = std::ranges::lower_bound(places, key, {}, &std::pair<std::string, size_t>::first); at != places.end() && at->first == key;
       ++at)
    if (type.empty() || all[at->second].type == type) return &all[at->second];
  return nullptr;
}

std::string Bundle::bytes(const BundleAsset& asset) const {
  // The asset must be an element of this bundle's own vector; a copy would give a meaningless
  // position.
  const auto entry = zip_uint64_t(&asset - all.data()) + (asset.name == "index.json" ? 0 : 1);
  zip_stat_t about;
  constexpr zip_uint64_t most = 1 << 30;
  zip_file_t* file = zip_stat_index(archive, entry, 0, &about) || about.size > most ? nullptr : zip_fopen_index(archive, entry, 0);
  std::string bytes;
  for (zip_int64_t got = 1; file && got > 0 && bytes.size() < about.size;) {  // in steps, as a broken file may claim to be huge
    const size_t had = bytes.size();
    // An entry of 5 MiB gets room for 1, then 4, then 5 MiB.
    bytes.resize(std::min<size_t>(about.size, std::max<size_t>(had * 4, 1 << 20)));
    got = zip_fread(file, bytes.data() + had, bytes.size() - had);
    bytes.resize(had + size_t(std::max<zip_int64_t>(got, 0)));
  }
  char none;
  const bool whole = file && bytes.size() == about.size && zip_fread(file, &none, 1) == 0;  // reading to the end verifies the checksum
  // zip_fclose stands before the test of whole, so the file is closed even if its content is
  // incomplete.
  if (file && zip_fclose(file) == 0 && whole) return bytes;
  throw std::runtime_error(asset.name + " can't be read from its bundle");
}

std::string bundleOf(std::span<const NewAsset> assets) {
  Json index = Json::list();
  for (const NewAsset& asset : assets) {
    Json entry{{"name", asset.name}, {"type", asset.type}};
    if (!asset.about.isNull()) entry.set("about", asset.about);
    index.add(entry);
  }
  const std::string list = index.dump();
  zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, nullptr);
  zip_t* archive = zip_open_from_source(target, ZIP_TRUNCATE, nullptr);
  // zip_close gives up the archive's hold on the target; this extra one keeps the finished bytes
  // readable until zip_source_free below.
  zip_source_keep(target);
  // libzip gets only a pointer to the bytes and reads them in zip_close, so they must stay
  // unchanged until then.
  const auto add = [&](const std::string& name, const std::string& bytes, bool packed) {
    const zip_int64_t entry =
        zip_file_add(archive, name.c_str(), zip_source_buffer(archive, bytes.data(), bytes.size(), 0), ZIP_FL_ENC_UTF_8);
    if (entry < 0) throw std::runtime_error(name + " can't be added to a bundle: " + zip_strerror(archive));
    zip_set_file_compression(archive, zip_uint64_t(entry), packed ? ZIP_CM_STORE : ZIP_CM_DEFLATE, 6);
    // A fixed time, so that the bytes are always the same: 18:48:32 on 5 January 1987. A time in seconds would depend on the packer's time
    // zone.
    zip_file_set_dostime(archive, zip_uint64_t(entry), 18 << 11 | 48 << 5 | 16, 7 << 9 | 1 << 5 | 5, 0);
  };
  add("index.json", list, false);
  // The number in front keeps entry names distinct, as libzip refuses a second entry of the same
  // name.
  for (size_t i = 0; i < assets.size(); ++i)
    add(text(i) + " " + assets[i].name, assets[i].bytes, assets[i].type == "picture" || assets[i].type == "sound");
  if (zip_close(archive)) throw std::runtime_error(std::string("a bundle can't be made: ") + zip_strerror(archive));
  zip_stat_t about;
  zip_source_stat(target, &about);
  std::string bytes(about.size, '\0');
  zip_source_open(target);
  zip_source_read(target, bytes.data(), about.size);
  zip_source_close(target);
  zip_source_free(target);
  return bytes;
}
