/*
 * Answers requests for the baked files in one folder and gives the server's own code parsed tables
 * and texts from them. The constructor reads the spec document and derives both versions; Get then
 * matches a request's path against known starts and finds most files through Listed, while Table
 * and HasServer go through Opened. Parsed rows stay for the life of the object, file bytes only
 * while somebody holds them. One mutex guards the parsed data and another the file records, and
 * the two are not held together.
 */
#include "localserver/Content.h"

#include <algorithm>
#include <cctype>
#include <filesystem>

#include "engine/app/Calendar.h"
#include "engine/app/Log.h"
#include "engine/math/DateTime.h"
#include "engine/storage/Files.h"
#include "engine/storage/Hash.h"
#include "localserver/Pages.h"

namespace localserver {
namespace {

using namespace engine;

// A version that changes with the content, so that devices keep what they have while it is right.
int VersionOf(std::string_view content) {
  // FNV-1a over the bytes, brought into the range 1 to 999999. So 0 is left to a Content without a
  // folder.
  std::uint32_t hash = 2166136261u;
  for (unsigned char c : content) hash = (hash ^ c) * 16777619u;
  return int(hash % 999999) + 1;
}

}  // namespace

Content::Content(std::string bakedFolder) : folder_(std::move(bakedFolder)) {
  if (folder_.empty()) return;
  source_ = std::make_shared<const std::string>(Files::Read(folder_ + "/spec.json").value_or(""));
  specVersion_ = VersionOf(*source_);
  // Only the outermost level is opened here: each table stays raw text until Opened is asked for
  // it.
  if (auto parsed = ParseJson(*source_, 1)) {
    tables_ = std::move(*parsed);
  } else {
    engine::LogError("server: no spec document in %s", folder_.c_str());
  }
  std::string texts;
  for (const std::string& name : Files::List(folder_ + "/texts")) {
    texts += Files::Read(folder_ + "/texts/" + name).value_or("");
  }
  // All languages share one version, so a change to one text file gives every language a new one.
  textVersion_ = VersionOf(texts);
}

// Parses a table at its first use and keeps the result, even an empty one. Entries are not erased
// and a std::map does not move its nodes, so the reference stays valid after the lock is gone.
const Json& Content::Opened(const std::string& name) const {
  std::lock_guard lock(opening_);
  auto [table, isNew] = opened_.try_emplace(name);  // stays where it is
  if (isNew) table->second = ParseJson(tables_[name].raw, 2).value_or(Json());
  return table->second;
}

const std::vector<Json>& Content::Table(const std::string& name) const {
  return Opened(name).items;
}

const std::vector<std::string>& Content::Texts(std::string_view language, int first,
                                               int last) const {
  // The file is read once for each key, and an empty result is kept too. The key holds the
  // language and `first` but not `last`, so a `first` must go with one `last`: Chat's ranges start
  // at 9620, 9621 and 9631.
  std::lock_guard lock(opening_);
  auto [texts, isNew] = texts_.try_emplace({std::string(language), first});
  if (!isNew || folder_.empty()) return texts->second;
  const std::string document =
      Files::Read(folder_ + "/texts/" + std::string(language) + ".json").value_or("");
  if (const auto rows = ParseJson(document, 2))
    for (const Json& row : rows->items)
      if (const auto id = row["id"].Int(); id >= first && id <= last)
        texts->second.push_back(row["desc"].text);
  return texts->second;
}

bool Content::HasServer(int number) const {
  const auto& servers = Table("Server");
  // Without a Server table, 1 to 10 count as servers.
  if (servers.empty()) return number >= 1 && number <= 10;
  return std::any_of(servers.begin(), servers.end(),
                     [&](const Json& row) { return row["id"].Int() == number; });
}

Content::File Content::Listed(const std::string& folder, std::string_view name,
                              std::string_view hash) const {
  const auto names = Files::List(folder_ + "/" + folder);
  const auto found = std::find(names.begin(), names.end(), name);
  if (found == names.end()) return nullptr;
  const std::string path = folder_ + "/" + folder + "/" + *found;

  // Held while reading and hashing, so requests that come together for one file read it once and
  // share the bytes.
  std::lock_guard lock(reading_);
  std::error_code error;
  const auto written = std::filesystem::last_write_time(path, error);
  Known& known = files_[path];
  // A new write time drops bytes and hash together, or the hash would describe older content.
  // Whoever still holds the old bytes keeps them.
  if (known.written != written) known = {written, {}, {}};
  // The record doesn't keep the bytes alive: they go with their last holder, while the hash stays
  // for the next request.
  File bytes = known.bytes.lock();
  if (!bytes) {
    auto read = Files::Read(path);
    if (!read) return nullptr;
    known.bytes = bytes = std::make_shared<const std::string>(std::move(*read));
  }
  if (hash.empty()) return bytes;
  if (known.hash.empty()) known.hash = Sha256(*bytes);
  return known.hash.starts_with(hash) ? bytes : nullptr;
}

Content::File Content::Get(std::string_view path, std::string_view languages) const {
  // Cuts `start` off the path only if it fits, so after a miss the next test sees the whole path.
  const auto after = [&](std::string_view start) {
    const bool fits = path.starts_with(start);
    if (fits) path.remove_prefix(start.size());
    return fits;
  };
  if (after("/gravenmire/pages/")) {
    auto page = Page(path, languages, *this, folder_);
    return page ? std::make_shared<const std::string>(std::move(*page)) : nullptr;
  }
  if (folder_.empty()) return nullptr;
  if (after("/gravenmire/prod/gravenmire-")) {
    const std::size_t dash = path.find('-');
    if (dash == path.npos || !path.ends_with(".json")) return nullptr;
    const std::string_view what = path.substr(0, dash);
    // The 6 is the dash and ".json": "spec-123.json" has 13 characters and its dash at 4, which
    // leaves 3 for "123".
    const std::string_view version = path.substr(dash + 1, path.size() - dash - 6);
    if (what == "spec") return version == std::to_string(specVersion_) ? source_ : nullptr;
    if (version != std::to_string(textVersion_)) return nullptr;
    // Languages that nobody has written yet read English.
    File texts = Listed("texts", std::string(what) + ".json");
    // Only a name of letters and underscores falls back to English; anything else that isn't
    // listed gets null.
    const bool language = std::all_of(what.begin(), what.end(),
                                      [](unsigned char c) { return std::isalpha(c) || c == '_'; });
    return texts || !language ? texts : Listed("texts", "EN.json");
  }
  if (after("/assetbundle/prod/gravenmire/android/")) {
    // The version is the start of the file's hash: another one asks for what isn't there any more.
    const std::size_t slash = path.find('/');
    // An empty hash would make Listed skip the comparison, so at least 8 characters are asked for.
    if (slash == path.npos || slash < 8) return nullptr;
    return Listed("bundles", path.substr(slash + 1), path.substr(0, slash));
  }
  if (after("/videos/")) return Listed("films", std::string(path) + ".svg");
  if (path == "/images/gravenmire/intro.wav") return Listed("sounds", "sfx_intro.ogg");
  if (after("/raid/")) return Listed("raid", path);  // the dragons' pictures
  if (after("/promotions/")) return Listed("promotions", path);
  return nullptr;
}

}  // namespace localserver
