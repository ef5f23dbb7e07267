#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "localserver/Json.h"

namespace localserver {

// What the bake left, as the content server hands it out.
class Content {
 public:
  explicit Content(std::string bakedFolder);

  int SpecVersion() const { return specVersion_; }
  int TextVersion() const { return textVersion_; }
  bool HasServer(int number) const;
  // Rows of a table of the spec document; empty without one.
  const std::vector<Json>& Table(const std::string& name) const;

  // The game's texts with the ids `first` to `last`, in the language with this short name.
  const std::vector<std::string>& Texts(std::string_view language, int first, int last) const;

  // The file behind the path of a request. Only names that the bake's own folders hold are looked
  // at, so no path reaches beyond them.
  std::optional<std::string> Get(std::string_view path) const;
  // The same for the bundles, which are large: all who are being sent one share it.
  std::shared_ptr<const std::string> Bundle(std::string_view path) const;

 private:
  const Json& Opened(const std::string& table) const;
  std::optional<std::string> Listed(const std::string& folder, std::string_view name) const;

  struct Known {
    std::filesystem::file_time_type written;
    std::string hash;  // to reckon it takes longer than to send the file
    std::weak_ptr<const std::string> bytes;
  };

  std::string folder_;
  std::string source_;
  Json tables_;  // most are only passed on: the text of each
  mutable std::mutex opening_;
  mutable std::map<std::string, Json> opened_;
  mutable std::map<std::pair<std::string, int>, std::vector<std::string>> texts_;
  mutable std::mutex reading_;
  mutable std::map<std::string, Known, std::less<>> bundles_;
  int specVersion_ = 0;
  int textVersion_ = 0;
};

}  // namespace localserver
