/*
 * Turns text with markup into plain text plus a list of styles. The parser walks the text once,
 * copies what is to be shown, and notes a new style with its first byte whenever a colour or size
 * tag changes something. Opened tags wait on a stack together with the style before them, from
 * which a closing tag puts its colour or size back.
 */
#include "engine/ui/text/RichText.h"

#include <cstdlib>

namespace engine {

namespace {

std::string_view Unquoted(std::string_view text) {
  while (!text.empty() && std::string_view("\"' ").find(text.front()) != text.npos)
    text.remove_prefix(1);
  while (!text.empty() && std::string_view("\"' ").find(text.back()) != text.npos)
    text.remove_suffix(1);
  return text;
}

std::optional<Color> ColorOf(std::string_view name) {
  constexpr std::pair<std::string_view, uint32_t> kNames[] = {
      {"white", 0xFFFFFF}, {"black", 0x000000},  {"red", 0xFF0000},    {"green", 0x008000},
      {"blue", 0x0000FF},  {"yellow", 0xFFEB04}, {"orange", 0xFFA500}, {"grey", 0x808080},
      {"gray", 0x808080},  {"cyan", 0x00FFFF},   {"lime", 0x00FF00},   {"purple", 0x800080}};
  for (auto& [known, rgb] : kNames)
    if (name == known) return Color::Hex(rgb);
  return Color::Parse(name);
}

}  // namespace

RichText ParseRichText(std::string_view text) {
  RichText rich;
  std::vector<std::pair<char, TextStyle>> open;  // the tag's first letter, the style before it
  TextStyle now;
  auto change = [&] {
    now.from = uint32_t(rich.plain.size());
    // Tags side by side begin at the same byte, so the later style replaces the earlier one. The
    // places in the list therefore strictly rise, and the first is 0.
    if (!rich.styles.empty() && rich.styles.back().from == now.from) rich.styles.pop_back();
    rich.styles.push_back(now);
  };
  change();
  for (size_t at = 0; at < text.size();) {
    if (text[at] == '\\' && at + 1 < text.size() && text[at + 1] == 'n') {
      rich.plain += '\n';
      at += 2;
      continue;
    }
    size_t end = text[at] == '<' ? text.find('>', at) : text.npos;
    if (end == text.npos) {
      if (text[at] != '\r') rich.plain += text[at];
      ++at;
      continue;
    }
    std::string_view tag = text.substr(at + 1, end - at - 1);
    bool known = true;
    if (tag.starts_with("color=") || tag.starts_with('#')) {
      auto color = ColorOf(Unquoted(tag.starts_with('#') ? tag : tag.substr(6)));
      known = color.has_value();
      if (known) {
        open.emplace_back('c', now);
        now.color = color;
        change();
      }
    } else if (tag.starts_with("size=")) {
      float size = std::strtof(std::string(Unquoted(tag.substr(5))).c_str(), nullptr);
      known = size > 0;
      if (known) {
        open.emplace_back('s', now);
        now.size = size;
        change();
      }
    } else if (tag == "/color" || tag == "/size") {
      // Closes the innermost tag of its kind, even if another kind was opened after it, and puts
      // back that kind's value alone, so tags may overlap.
      for (size_t i = open.size(); i-- > 0;)
        if (open[i].first == tag[1]) {
          if (tag[1] == 'c')
            now.color = open[i].second.color;
          else
            now.size = open[i].second.size;
          open.erase(open.begin() + long(i));
          change();
          break;
        }
    } else if (tag == "br" || tag == "br/") {
      rich.plain += '\n';
    } else {
      known = tag == "b" || tag == "/b" || tag == "i" || tag == "/i" || tag == "u" || tag == "/u";
    }
    // Only the bracket is written and reading goes on right behind it, since a real tag may still
    // lie before the same '>', as when "a < b" stands before a colour tag.
    if (!known) {
      rich.plain += '<';
      ++at;
    } else {
      at = end + 1;
    }
  }
  return rich;
}

}  // namespace engine
