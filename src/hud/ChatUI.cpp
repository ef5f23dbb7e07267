/*
 * Shows the newest chat lines beside the battle and keeps the chat connection in step with the
 * player's switch. Start hides the body and hands over to a routine that waits for the player
 * data, because both the setting and the ranking depend on it. From then on arriving messages go
 * through Show, while each game refresh and each tap on the switch go through Refresh. Show also
 * stamps shownAt, from which Tick works out how faded the lines are.
 */
#include "hud/ChatUI.h"

#include <algorithm>

#include "battle/Battle.h"
#include "dialogs/social/ChatPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/ui/UESwitchButton.h"
#include "hud/ChatUIItem.h"
#include "hud/Shown.h"
#include "integrations/PhotonChatManager.h"
#include "network/NetworkManager.h"
#include "network/records/ChatRecords.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"

namespace {

// The choice is kept per server and counts as on until the player has switched it.
bool IsOn() {
  return Preference::LoadPreference(Pref::SHOW_CHAT, 1, NetworkManager::Instance()->Server()) != 0;
}

}  // namespace

void ChatUI::Start() {
  SetShown(bodyObj, false);
  StartRoutine(StartUp());
}

Routine ChatUI::StartUp() {
  const auto ready = [] { return DataManager::Instance() && Data().IsDataLoaded(); };
  co_await WaitUntil(ready);
  if (!Data().myRanking) Data().UpdateStageRanking();
  if (auto* chat = PhotonChatManager::Instance()) {
    chat->OnGetMessage.Add(this, [this](PhotonChannel channel, const auto& lines) {
      Show(lines, channel == PhotonChannel::PUBLIC);
    });
    Show(chat->GetChannelChat(PhotonChatManager::PublicChannel()), true);
  }
  GameManager::Refreshed.Add(this, [this] { Refresh(); });
  Refresh();
}

// Read by then, the lines let the fight behind them through.
void ChatUI::Tick() {
  const float since = float(Clock::time - shownAt);
  // Opaque for the first 8 seconds, then down to half within another half second: at 8.3 seconds
  // alpha is 0.7, from 8.5 on it stays 0.5.
  if (auto* group = bodyObj->Get<CanvasGroup>()) group->alpha = std::clamp(9 - since, 0.5f, 1.0f);
}

void ChatUI::Refresh() {
  const bool on = IsOn();
  chatOnBtn->SetSelected(on);
  // Without lines too: it is the way to write the first one. A side mode needs the room.
  SetShown(bodyObj, on && Battle::Mode().isHome);
  auto* chat = PhotonChatManager::Instance();
  if (!chat) return;
  if (on)
    chat->ReConnect();
  else
    chat->Disconnect();
}

void ChatUI::OnClickOnOff(int) {
  Preference::SavePreference(Pref::SHOW_CHAT, IsOn() ? 0 : 1, NetworkManager::Instance()->Server());
  Refresh();
}

void ChatUI::OnClickChat() {
  PlayClick();
  ChatPop::ShowPop();
}

void ChatUI::Show(const std::vector<PhotonChatData>& lines, bool isPublic) {
  if (lines.empty()) return;
  shownAt = Clock::time;
  if (!isPublic) return systemChatItem->SetData(&lines.back(), true);
  for (size_t i = 0; i < publicItems.size(); ++i)
    publicItems[i]->SetData(i < lines.size() ? &lines[lines.size() - 1 - i] : nullptr, false);
}

UI_CLASS(ChatUI, Component) {
  BIND_FIELDS(systemChatItem, publicItems, chatOnBtn, bodyObj)
  BIND_HANDLERS(OnClickChat, OnClickOnOff)
}
