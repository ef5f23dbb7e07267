/*
 * Shows what the player's runs did to the dragon after a fight, then leads back to the lobby. Init
 * turns the percentages from the server into hit points through the raid's row, fills in the texts
 * and loads the picture in the background. When the dialog closes by itself, OnCompleteHide opens
 * RaidPop; when all dialogs are being closed, it doesn't.
 */
#include "modes/raid/RaidResultPop.h"

#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/services/ImageCache.h"
#include "foundation/text/StringUtil.h"
#include "integrations/AppEventManager.h"
#include "modes/raid/RaidPop.h"
#include "network/NetworkManager.h"
#include "network/records/RaidRecords.h"
#include "rules/RaidRules.h"
#include "rules/store/DataManager.h"

namespace {

// Fills the arguments into the translated text of the id and sets it on the label.
template <class... Args>
void Say(const Ref<Text>& text, LanguageID id, const Args&... args) {
  LanguageManager::SetText(text.get(), StringUtil::Format(LanguageManager::GetText(id), args...));
}

}  // namespace

RaidResultPop* RaidResultPop::ShowPop(std::shared_ptr<RaidEndInfoData> data) {
  auto* pop = GetInstantiateComponent<RaidResultPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  pop->Init(*data);
  return pop;
}

void RaidResultPop::Init(const RaidEndInfoData& raid) {
  const RaidMetaData& row = RaidRules::Row(raid.raid_index);
  const auto hp = [&raid](float percent) { return RaidRules::HpLeft(raid.raid_index, percent); };
  // Judged by the hit points left rather than by the raw percentage, as in the reward dialog.
  const bool isDead = hp(raid.boss_hp) <= 0;
  const std::string name = LanguageManager::GetText(RaidRules::Name(row.raid_type));
  clearObj->SetActive(isDead);
  failObj->SetActive(!isDead);
  bossNameText->object->SetActive(!isDead);
  bossKillText->object->SetActive(isDead);
  LanguageManager::SetText(bossNameText.get(), name);
  Say(bossKillText, LanguageID::COMMON_RAID_DEFEAT_DRAGON, name);

  const auto entry = RaidRules::OwnEntry(raid);
  // The damage of each run is a percentage too. A player without an entry has no runs, so the
  // lines are all dimmed and the total is 0.
  const std::vector<float> runs = entry ? entry->damage : std::vector<float>();
  Say(tryCountText, LanguageID::COMMON_RAID_TRY, runs.size());
  BigInteger total = 0;
  // With two runs and three lines, the first two show their damage, and the third keeps just its
  // number at 0.4 opacity. The total adds up only runs that have a line, so tryTextList needs as
  // many lines as there can be runs.
  for (size_t i = 0; i < tryTextList.size(); ++i) {
    Text& line = *tryTextList[i];
    Say(tryTextList[i], LanguageID::COMMON_TRY_COUNT, i + 1);
    line.color.a = i < runs.size() ? 1 : 0.4f;
    if (i >= runs.size()) continue;
    const BigInteger damage = hp(runs[i]);
    total += damage;
    line.text += " : " + StringUtil::BigIntToShortString(damage);
  }
  Say(totalDamageText, LanguageID::COMMON_TOTAL_DAMAGE, StringUtil::BigIntToShortString(total));
  bossHp->text = "<color=#F08A12>" + StringUtil::BigIntToShortString(hp(raid.boss_hp)) +
                 "</color> / " + StringUtil::BigIntToShortString(hp(raid.boss_hp_max));

  // The loading sign stands in until the picture arrives. If none comes, the sign goes and the
  // image stays hidden.
  titleIamge->object->SetActive(false);
  loadingObj->SetActive(true);
  // The tables name the pictures by their place on the game's server.
  const std::string url =
      row.img_url.starts_with("/") ? NetworkManager::host + row.img_url : row.img_url;
  ImageCache::LoadSprite(ImageType::COMMON, url, Guard(this, [this](auto picture, const auto&) {
                           loadingObj->SetActive(false);
                           titleIamge->object->SetActive(picture != nullptr);
                           titleIamge->picture = std::move(picture);
                         }));

  // A reference, so that setting it to 0 after the log clears the stored count and the same tokens
  // aren't logged again.
  auto& tokens = Data().AccRaidTokenTemp;
  AppEventManager::Instance()->LogRaidCurrencyGetEvent(CurrencyType::RaidToken,
                                                       CurrencyLocation::Raid, tokens);
  tokens = 0;
}

void RaidResultPop::Hide(float tweenDuration, bool usingScaleAnim) {
  // Noted before the base begins to hide, because OnCompleteHide reads it at the end.
  opensLobby = !HidingAll();
  UEPopup::Hide(tweenDuration, usingScaleAnim);
}

void RaidResultPop::OnCompleteHide() {
  UEPopup::OnCompleteHide();
  if (opensLobby) RaidPop::ShowPop();
}

UI_CLASS(RaidResultPop, UEPopup) {
  BIND_FIELDS(clearObj, failObj, loadingObj, tryTextList, totalDamageText, bossHp, bossNameText,
              bossKillText, tryCountText, titleIamge)
}
