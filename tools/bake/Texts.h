#pragma once

#include <filesystem>
#include <map>
#include <string>

struct Text {
  std::string english, korean;
  // File and line, for messages.
  std::string place;
};

// Every text of content/texts by its id.
std::map<int, Text> LoadTexts(const std::filesystem::path& content);
