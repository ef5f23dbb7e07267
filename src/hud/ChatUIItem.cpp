/*
 * Turns one chat record into a line of rich text, with a medal or a written rank before the name.
 * SetData handles what players write and passes system news to SetSystemMessage, which words
 * equipment finds and jackpots. Both put typed text through Typed before adding colour tags of
 * their own. The sender's id is kept from SetData for a later tap.
 */
#include "hud/ChatUIItem.h"

#include "data/records/RewardData.h"
#include "data/spec/LanguageManager.h"
#include "data/text/StatText.h"
#include "dialogs/social/UserInfoPop.h"
#include "engine/json/Json.h"
#include "engine/ui/ui.h"
#include "foundation/text/ColorUtil.h"
#include "foundation/text/StringUtil.h"
#include "hud/Shown.h"
#include "network/records/ChatRecords.h"
#include "rules/store/DataManager.h"

namespace {

constexpr const char *kWhite = "#FFFFFF", *kOwn = "#00FF00", *kEpic = "#cc5fff",
                     *kLegend = "#fdb53e";

std::string Colored(const std::string& text, const std::string& color) {
  return "<color=" + color + ">" + text + "</color>";
}

}  // namespace

std::string Typed(std::string text) {
  // The search resumes at the spot just replaced. That is fine, since the substitute contains no
  // '<' and the loop moves on.
  for (size_t at = 0; (at = text.find('<', at)) != text.npos;) text.replace(at, 1, "‹");
  return text;
}

std::string ChatUIItem::ShowRank(int rank) {
  // Every medal is set on each call, so a reused line loses the one it had; rank 2 lights index 1,
  // rank 0 lights none.
  for (size_t i = 0; i < rankingSymbol.size(); ++i) SetShown(rankingSymbol[i], rank == int(i) + 1);
  if (rank <= 0) return "";
  if (rank <= int(rankingSymbol.size())) return "      ";  // there stands the medal
  return Colored("[" + LanguageManager::GetRankingText(rank) + "]",
                 ColorUtil::GetRankingColorString(rank)) +
         " ";
}

void ChatUIItem::SetData(const PhotonChatData* data, bool isShort) {
  // Zero for an empty line, which makes OnClickChat ignore taps on it.
  sender = data ? data->message->uid : 0;
  if (!data) {
    ShowRank(0);
    LanguageManager::SetText(messageText.get(), std::string());
    return;
  }
  const PhotonChatMessage& message = *data->message;
  if (message.type == PhotonChatDataType::SYSTEM) return SetSystemMessage(message, isShort);
  const bool own = data->sender == std::to_string(Data().user->uid);
  const std::string rank =
      message.type == PhotonChatDataType::PUBLIC ? ShowRank(message.sRank) : std::string();
  // Name and message are cleaned before Colored wraps them. The other way round, the tags added
  // here would be broken too.
  LanguageManager::SetText(
      messageText.get(),
      Colored(rank + Typed(message.nick), own ? kOwn : kWhite) + " : " + Typed(message.msg));
}

void ChatUIItem::SetSystemMessage(const PhotonChatMessage& message, bool isShort) {
  const std::string nick = Typed(message.nick);
  if (message.subType == SubChatType::GetEquipment && message.equip) {
    // Has to come before metaData is read, as the name and grade below are taken from that row.
    message.equip->UpdateSpecData();
    const auto* row = message.equip->metaData;
    if (!row) return;
    const std::string item = Colored("[" + row->GetName() + "]", row->grade >= 4 ? kLegend : kEpic);
    // Zero picks the wording without an enhancement level; the number is passed either way.
    const int enhanced = message.equip->e;
    const std::string news =
        StringUtil::Format(LanguageManager::GetText(enhanced ? LanguageID::CHAT_MSG_EQUIP_ENHANCE
                                                             : LanguageID::CHAT_MSG_EQUIP),
                           Colored(ShowRank(message.sRank) + nick, kEpic), item, enhanced);
    LanguageManager::SetText(messageText.get(), news);
  } else if (message.subType == SubChatType::MineJackpot) {
    RewardData won;
    // A true result from FromJson ends it here just like a reward without a type, and the text
    // stays untouched.
    if (FromJson(message.systemMsgJson, won) || won.reward_type == RewardType::NONE) return;
    ShowRank(0);
    LanguageManager::SetText(
        messageText.get(),
        StringUtil::Format(
            LanguageManager::GetText(isShort ? LanguageID::CHAT_MGS_WIN_JACKPOT_MAIN_SCREEN
                                             : LanguageID::CHAT_MGS_WIN_JACKPOT),
            Colored(nick, kWhite), StringUtil::GetRewardName(won.reward_type), won.reward_amount));
  }
}

void ChatUIItem::OnClickChat() {
  if (sender > 0) UserInfoPop::ShowPopOf(sender);
}

UI_CLASS(ChatUIItem, UEListComponent) {
  BIND_FIELDS(messageText, rankingSymbol)
  BIND_HANDLERS(OnClickChat)
}
