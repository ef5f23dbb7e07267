#pragma once

#include <string>

// Short notes to the game's operators, to the webhooks that the environment names in JANDI_URL and
// JANDI_URL_VIP, where it does. A server elsewhere hears of them as well and has webhooks of its
// own.
class LogToJandi {
 public:
  static void SendMessage(const std::string& msg);     // a player reports another
  static void SendVIPMessage(const std::string& msg);  // a line of the VIP chat
};
