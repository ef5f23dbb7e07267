#include "localserver/Players.h"

namespace localserver {

std::string SignedBy(Call& call, const Json& profile, const char* nameField) {
  if (!profile.IsObject()) return "null";
  auto row = call.db.Run("SELECT nickname FROM players WHERE uid=?", call.caller.uid);
  row.Next();
  JsonObject text;
  text.Add("uid", call.caller.uid).Add("server", call.caller.server);
  if (*nameField) text.Add(nameField, row.Text(0));
  for (const auto& [name, value] : profile.members) {
    if (name != "uid" && name != "server" && name != nameField) text.Raw(name, value.raw);
  }
  return text.Text();
}

}  // namespace localserver
