#include "localserver/Pages.h"

#include "engine/storage/Files.h"

namespace localserver {
namespace {

struct PageText {
  std::string_view name, title, text;
};

constexpr PageText kPages[] = {
    {"store", "Gravenmire",
     "You have the newest version: this server and the game come as one program.\n"
     "The shop in the game is a trial. Everything in it can be had, and nothing is charged."},
    {"community", "Community",
     "This game runs on your own machine, and its players are you and two hundred invented "
     "rivals.\nMeet them in the chat, the arena and the raids."},
    {"forum", "Forum",
     "There is no forum for a server of one.\nThe patch notes are in the game, under Settings."},
    {"chat", "Chat", "The chat is in the game: tap the two lines above the battle's buttons."},
    {"partner", "The other game",
     "Here stands the game that your code is for. This server has no partner yet: keep the code."},
    {"privacy", "Privacy",
     "All that the game knows of you is in its data folder on this machine: your save game, your "
     "settings and a list of what happened.\n"
     "Nothing leaves this machine unless you play on another server.\n"
     "Deleting your account in the settings deletes what the server keeps; deleting the data "
     "folder deletes the rest."},
    {"terms", "Terms of service", "The terms are in the game, on its start screen."},
    {"delete-account", "Delete your account",
     "Open the settings in the game, choose Delete account, and confirm.\n"
     "Your heroes, friends, mail and rankings on this server are deleted at once and can't be "
     "brought back."},
    {"support", "Support",
     "Nobody but you looks after this server, so you are its support.\n"
     "Help is in the game: Settings, then Help. The terms are open there now."},
    {"present", "A real present",
     "Parcels are sent by servers with a post office. This one runs on your own machine and asks "
     "for no address.\nThe steward thanks you all the same, and knocks the dust off your chair."},
};

std::string Escaped(std::string_view text) {
  std::string html;
  for (char c : text) {
    switch (c) {
      case '<':
        html += "&lt;";
        break;
      case '>':
        html += "&gt;";
        break;
      case '&':
        html += "&amp;";
        break;
      case '\n':
        html += "</p>\n<p>";
        break;
      default:
        html += c;
    }
  }
  return html;
}

std::string Html(std::string_view title, std::string_view text) {
  return "<!doctype html>\n<meta charset=\"utf-8\">\n"
         "<meta name=\"viewport\" content=\"width=device-width\">\n<title>" +
         Escaped(title) +
         "</title>\n<style>body{max-width:38em;margin:3em auto;padding:0 1em;font:18px/1.5 "
         "sans-serif;background:#fff6e3;color:#2b2140}</style>\n<h1>" +
         Escaped(title) + "</h1>\n<p>" + Escaped(text) + "</p>\n";
}

}  // namespace

std::optional<std::string> Page(std::string_view name, const std::string& bakedFolder) {
  if (name == "terms") {
    const auto terms = engine::Files::Read(bakedFolder + "/resources/texts/TermsOfService_EN.txt");
    if (terms) return Html("Terms of service", *terms);
  }
  for (const PageText& page : kPages)
    if (page.name == name) return Html(page.title, page.text);
  return std::nullopt;
}

}  // namespace localserver
