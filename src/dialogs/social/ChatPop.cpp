/*
 * Shows the public chat and the system's messages in two lists, with a line on top for a fresh
 * jackpot. Opening fills them from what the chat manager already holds, then subscribes to later
 * messages. Both lists reuse their cells through Fill and scroll down after an update. Typed text
 * passes a word check before it is sent, and a second popup shows the chat's rules until its
 * toggle is ticked.
 */
#include "dialogs/social/ChatPop.h"

#include <algorithm>

#include "data/spec/LanguageManager.h"
#include "dialogs/social/SendChat.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "hud/ChatUIItem.h"
#include "hud/Shown.h"
#include "integrations/PhotonChatManager.h"
#include "network/records/ChatRecords.h"
#include "notices/ToastPop.h"
#include "rules/store/DataManager.h"

namespace {

// The oldest a jackpot may be, in seconds, to be announced; kTopSeconds is how long the
// announcement then stays.
constexpr int kFreshSeconds = 10;
constexpr float kTopSeconds = 30;

}  // namespace

ChatPop* ChatPop::ShowPop() {
  auto* pop = GetInstantiateComponent<ChatPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  pop->systemTopMessage->object->SetActive(false);
  if (std::string(Data().user->lan) == "KR" &&
      Preference::LoadPreference(Pref::CHAT_CONFIRM, 0) == 0)
    ChatConfirmPop::ShowPop();
  auto* chat = PhotonChatManager::Instance();
  // Without a chat manager the popup still opens, with nothing filled in.
  if (!chat) return pop;
  chat->reader = pop;
  pop->UpdatePublicList(chat->GetChannelChat(PhotonChatManager::PublicChannel()));
  pop->UpdateSystemChat(chat->GetChannelChat(PhotonChatManager::SystemChannel()));
  pop->UpdateSystemChat(chat->GetChannelChat(PhotonChatManager::GlobalChannel()));
  chat->OnGetMessage.Add(pop, [pop](PhotonChannel channel, const Lines& lines) {
    if (channel == PhotonChannel::PUBLIC)
      pop->UpdatePublicList(lines);
    else
      pop->UpdateSystemChat(lines);
  });
  return pop;
}

void ChatPop::Fill(Cells& cells, GameObject* parent, const Lines& lines, size_t most) {
  // Only the last lines are kept: 100 lines with a limit of 80 start at index 20.
  const size_t first = lines.size() > most ? lines.size() - most : 0;
  const size_t count = lines.size() - first;
  while (cells.size() < count) cells.push_back(itemPrefab.Instantiate(parent)->Get<ChatUIItem>());
  // Runs over all cells, not just the needed ones, so those left from a longer list are hidden.
  for (size_t i = 0; i < cells.size(); ++i) {
    cells[i]->object->SetActive(i < count);
    if (i < count) cells[i]->SetData(&lines[first + i], false);
  }
}

void ChatPop::UpdatePublicList(const Lines& lines) {
  Fill(publicChatItems, listTransform.get(), lines, PUBLIC_CHAT_MAX);
  StartRoutine(ScrollDown());
}

Routine ChatPop::ScrollDown() {
  // Lines that wrap are as high as their text two frames after they were written.
  for (int frame = 0; frame < 3; ++frame) co_await NextFrame();
  // Zero is the lower end, where Fill puts the last lines. Both lists go there, whichever of them
  // was updated.
  scrollRect->SetVerticalNormalizedPosition(0);
  systemScrollRect->SetVerticalNormalizedPosition(0);
}

void ChatPop::UpdateSystemChat(const Lines& lines) {
  Lines finds;
  const PhotonChatData* newest = nullptr;
  for (const PhotonChatData& line : lines) {
    if (line.message->subType != SubChatType::MineJackpot)
      finds.push_back(line);
    else if (!newest || line.message->sendTime > newest->message->sendTime)
      newest = &line;
  }
  // A batch of nothing but jackpots leaves the list as it was instead of emptying it.
  if (!finds.empty()) {
    Fill(systemChatItems, systemListTransform.get(), finds, SYSTEM_CHAT_MAX);
    StartRoutine(ScrollDown());
  }
  if (!newest) return;
  const double age = double(ServerTime::ServerNowSeconds().value) - newest->message->sendTime;
  // Keeps old jackpots among the stored messages from being announced when the popup opens.
  if (age > kFreshSeconds) return;
  // Ends the earlier countdown. Otherwise a jackpot shown 20 seconds after another would vanish
  // after 10 seconds, when the first one's 30 ran out.
  StopRoutine(showingSystemTopMsg);
  systemTopMessage->object->SetActive(true);
  systemTopMessage->SetData(newest, false);
  showingSystemTopMsg = StartRoutine(HideTopLater());
}

Routine ChatPop::HideTopLater() {
  co_await WaitSeconds(kTopSeconds);
  systemTopMessage->object->SetActive(false);
}

// Joins the path of OnSendMessage, so the button can't bypass the word check.
void ChatPop::OnClickSendMessage() { OnSendMessage(inputField->text); }

void ChatPop::OnSendMessage(const std::string& typed) {
  auto* language = LanguageManager::Instance();
  if (!language || language->CanUseWord(typed))
    return SendChat(inputField, &PhotonChatManager::SendPublicMessage);
  // A refused text is cleared from the field as well, so it has to be typed anew.
  inputField->text.clear();
  ToastPop::ShowPop(LanguageID::MSG_NOT_ALLOWED);
}

ChatConfirmPop* ChatConfirmPop::ShowPop() {
  auto* pop = GetInstantiateComponent<ChatConfirmPop>();
  if (!pop) return nullptr;
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  pop->stopShowToggle->isOn = Preference::LoadPreference(Pref::CHAT_CONFIRM, 0) != 0;
  return pop;
}

void ChatConfirmPop::OnClickClose() {
  PlayClick();
  UEPopup::OnClickClose();
}

void ChatConfirmPop::OnCompleteHide() {
  // Saved once the popup has hidden, with the toggle's last state. A ticked toggle stores 1, and
  // ChatPop::ShowPop opens the rules only on 0.
  Preference::SavePreference(Pref::CHAT_CONFIRM, int(stopShowToggle->isOn));
  UEPopup::OnCompleteHide();
}

UI_CLASS(ChatPop, UEPopup) {
  BIND_FIELDS(inputField, scrollRect, systemScrollRect, listTransform, systemListTransform,
              systemTopMessage, itemPrefab)
  BIND_HANDLERS(OnClickSendMessage, OnSendMessage)
}
UI_CLASS(ChatConfirmPop, UEPopup) { BIND_FIELDS(stopShowToggle) }
