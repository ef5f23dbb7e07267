#pragma once

#include <string>

// Short notes to the game's operators, to the webhooks that the environment names in JANDI_URL and
// JANDI_URL_VIP, where it does. The game server hears of reports in any case. Nobody waits for an
// answer.
class LogToJandi {
 public:
  static void SendMessage(const std::string& msg);     // a player reports another
  static void SendVIPMessage(const std::string& msg);  // a line of the VIP chat

 private:
  static void Post(const char* variable, const std::string& body);
  static inline std::string lastSend;
};
