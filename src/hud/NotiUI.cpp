/*
 * Turns completed records and new mail into lines of text and shows them in turn. Each Show puts a
 * finished line at the end of notiList, and Tick takes the front one when enScaleY is at rest. The
 * record itself isn't kept, so it may change or go afterwards.
 */
#include "hud/NotiUI.h"

#include "data/records/progress/AchievementData.h"
#include "data/records/progress/GuideMissionData.h"
#include "data/records/progress/QuestData.h"
#include "data/spec/LanguageManager.h"
#include "engine/ui/ui.h"
#include "foundation/text/StringUtil.h"
#include "foundation/tween/STweens.h"
#include "hud/ButtonUI.h"
#include "network/records/MailRecords.h"

namespace {

std::string Line(LanguageID pattern, const std::string& name) {
  return StringUtil::Format(LanguageManager::GetText(pattern), name);
}

}  // namespace

void NotiUI::Show(const GuideMissionData& mission) {
  notiList.push_back(Line(LanguageID::MSG_DONE_MISSION, mission.metaData->GetName()));
}

// The others only once the player knows where to look.
void NotiUI::Show(const QuestData& quest) {
  const auto* buttons = ButtonUI::Instance();
  // A notice that comes too early is dropped and not shown later.
  if (!buttons || !buttons->IsQuestUI()) return;
  // The quest's name is itself a pattern: its value goes in first, with grouped digits, and the
  // result then goes into the notice.
  notiList.push_back(Line(
      LanguageID::MSG_DONE_QUEST,
      StringUtil::Format(quest.metaData->GetName(), StringUtil::Grouped(quest.metaData->value))));
}

void NotiUI::Show(const AchievementData& achievement) {
  const auto* buttons = ButtonUI::Instance();
  if (!buttons || !buttons->IsAchieveUI()) return;
  notiList.push_back(Line(LanguageID::MSG_DONE_ACHEIVEMENT, achievement.metaData->GetName()));
}

void NotiUI::Show(const PostBoxData& mail) {
  const auto* buttons = ButtonUI::Instance();
  if (!buttons || !buttons->IsAchieveUI()) return;
  notiList.push_back(Line(LanguageID::MSG_NOTI_MAIL, mail.sender_nickname));
}

void NotiUI::Tick() {
  // One line per run of the tween, so a burst of notices waits its turn.
  if (notiList.empty() || enScaleY->IsPlaying()) return;
  // The text is moved out first, because pop_front destroys the string.
  notiText->text = std::move(notiList.front());
  notiList.pop_front();
  enScaleY->Begin();
}

UI_CLASS(NotiUI, Component) { BIND_FIELDS(enScaleY, notiText) }
