#include "localserver/Content.h"

#include <algorithm>
#include <filesystem>
#include <map>

#include "engine/app/Calendar.h"
#include "engine/app/Log.h"
#include "engine/storage/Files.h"

namespace localserver {
namespace {

using namespace engine;

// A version that changes with the content, so that devices keep what they have while it is right.
int VersionOf(std::string_view content) {
  std::uint32_t hash = 2166136261u;
  for (unsigned char c : content) hash = (hash ^ c) * 16777619u;
  return int(hash % 999999) + 1;
}

struct Rounds {
  const char* table;
  const char* start;  // may be empty
  const char* end;
  const char* group;  // rows of one group take turns: their round lasts as long as all of them
  int days;           // length of the round, 0: as long as the group
};
constexpr Rounds kRounds[] = {
    {"PassEvent", "start", "end", "type", 0},
    {"ComebackEvent", "start", "end", "", 0},
    {"Promotion", "date_start", "date_end", "", 7},
    {"Season", "", "period", "", 28},
};

std::string MoveDates(const Json& table, const Rounds& rounds, std::int64_t now) {
  const auto time = [](const Json& row, const char* field) {
    return *field ? ParseDate(row[field].text) : 0;
  };
  std::map<std::string_view, std::pair<std::int64_t, std::int64_t>> spans;
  for (const Json& row : table.items) {
    const auto start = time(row, rounds.start), end = time(row, rounds.end);
    auto& span = spans.try_emplace(row[rounds.group].raw, start, end).first->second;
    span = {std::min(span.first, start), std::max(span.second, end)};
  }
  std::vector<std::string> rows;
  for (const Json& row : table.items) {
    const auto& span = spans[row[rounds.group].raw];
    const std::int64_t round = rounds.days ? rounds.days * kDay : span.second - span.first;
    const std::int64_t end = time(row, rounds.end);
    std::int64_t shift = 0;
    if (round > 0 && end > 0) {
      const std::int64_t late = now - end;
      shift = (late >= 0 ? late / round + 1 : -((-late - 1) / round)) * round;
    }
    JsonObject moved;
    for (const auto& [name, value] : row.members) {
      const std::int64_t date =
          name == rounds.start || name == rounds.end ? ParseDate(value.text) : 0;
      if (date) {
        moved.Add(name, DateText(date + shift));
      } else {
        moved.Raw(name, value.raw);
      }
    }
    rows.push_back(moved.Text());
  }
  return JsonList(rows);
}

}  // namespace

Content::Content(std::string bakedFolder) : folder_(std::move(bakedFolder)) {
  if (folder_.empty()) return;
  source_ = Files::Read(folder_ + "/spec.json").value_or("");
  if (auto parsed = ParseJson(source_, 3)) {
    tables_ = std::move(*parsed);
  } else {
    engine::LogError("server: no spec document in %s", folder_.c_str());
  }
  std::string texts;
  for (const std::string& name : Files::List(folder_ + "/texts")) {
    texts += Files::Read(folder_ + "/texts/" + name).value_or("");
  }
  textVersion_ = VersionOf(texts);
}

const std::vector<Json>& Content::Table(const std::string& name) const {
  return tables_[name].items;
}

bool Content::HasServer(int number) const {
  const auto& servers = Table("Server");
  if (servers.empty()) return number >= 1 && number <= 10;
  return std::any_of(servers.begin(), servers.end(),
                     [&](const Json& row) { return row["id"].Int() == number; });
}

std::string Content::MakeSpec(std::int64_t now) const {
  JsonObject spec;
  for (const auto& [name, table] : tables_.members) {
    const auto rounds = std::find_if(std::begin(kRounds), std::end(kRounds),
                                     [&](const Rounds& r) { return name == r.table; });
    spec.Raw(name,
             rounds == std::end(kRounds) ? std::string(table.raw) : MoveDates(table, *rounds, now));
  }
  return spec.Text();
}

const std::string& Content::Spec(std::int64_t now) const {
  if (specDay_ != now / kDay) {
    spec_ = MakeSpec(now);
    specVersion_ = VersionOf(spec_);
    specDay_ = now / kDay;
  }
  return spec_;
}

int Content::SpecVersion(std::int64_t now) const {
  std::lock_guard lock(mutex_);
  Spec(now);
  return specVersion_;
}

std::optional<std::string> Content::Listed(const std::string& folder, std::string_view name) const {
  const auto names = Files::List(folder_ + "/" + folder);
  const auto found = std::find(names.begin(), names.end(), name);
  if (found == names.end()) return std::nullopt;
  return Files::Read(folder_ + "/" + folder + "/" + *found);
}

std::optional<std::string> Content::Get(std::string_view path, std::int64_t now) const {
  if (folder_.empty()) return std::nullopt;
  const auto after = [&](std::string_view start) {
    const bool fits = path.starts_with(start);
    if (fits) path.remove_prefix(start.size());
    return fits;
  };
  if (after("/gravenmire/prod/gravenmire-")) {
    const std::size_t dash = path.find('-');
    if (dash == path.npos || !path.ends_with(".json")) return std::nullopt;
    const std::string_view what = path.substr(0, dash);
    const std::string_view version = path.substr(dash + 1, path.size() - dash - 6);
    if (what == "spec") {
      std::lock_guard lock(mutex_);
      const std::string& spec = Spec(now);
      if (version != std::to_string(specVersion_)) return std::nullopt;
      return spec;
    }
    if (version != std::to_string(textVersion_)) return std::nullopt;
    return Listed("texts", std::string(what) + ".json");
  }
  if (after("/assetbundle/prod/gravenmire/android/")) {
    const std::size_t slash = path.find('/');
    if (slash == path.npos) return std::nullopt;
    return Listed("bundles", path.substr(slash + 1));
  }
  return std::nullopt;
}

}  // namespace localserver
