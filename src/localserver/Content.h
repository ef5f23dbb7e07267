#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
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

  // The file behind the path of a request, or null: all who are being sent one share it. Only names
  // that the bake's own folders hold are looked at, so no path reaches beyond them. Pages for a
  // browser are in the first of the languages that there is.
  using File = std::shared_ptr<const std::string>;
  File Get(std::string_view path, std::string_view languages = "") const;

 private:
  const Json& Opened(const std::string& table) const;
  // With a `hash`, only a file whose own starts so.
  File Listed(const std::string& folder, std::string_view name, std::string_view hash = "") const;

  struct Known {
    std::filesystem::file_time_type written;
    std::weak_ptr<const std::string> bytes;
    std::string hash;  // to reckon it takes longer than to send the file
  };

  std::string folder_;
  File source_;
  Json tables_;  // most are only passed on: the text of each
  mutable std::mutex opening_;
  mutable std::map<std::string, Json> opened_;
  mutable std::map<std::pair<std::string, int>, std::vector<std::string>> texts_;
  mutable std::mutex reading_;
  mutable std::map<std::string, Known> files_;
  int specVersion_ = 0;
  int textVersion_ = 0;
};

}  // namespace localserver
