/*
 * Sends an input field's text through the given PhotonChatManager method and restores it when
 * sending fails, at once or later.
 */
#include "dialogs/social/SendChat.h"

#include "data/spec/LanguageManager.h"
#include "engine/ui/ui.h"
#include "notices/ToastPop.h"

void SendChat(const Ref<InputField>& field,
              bool (PhotonChatManager::*send)(const std::string&, std::function<void()>)) {
  const std::string line = field->text;
  if (line.empty()) return;
  // Runs late, so the field may be gone, or hold newer text that must not be overwritten.
  const auto giveBack = [field, line] {
    if (!field) return;
    if (field->text.empty()) field->text = line;
    ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
  };
  auto* chat = PhotonChatManager::Instance();
  if (chat && (chat->*send)(line, giveBack))
    field->text.clear();
  else
    giveBack();
}
