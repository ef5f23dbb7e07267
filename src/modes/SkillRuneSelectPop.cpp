/*
 * Lets the player pick presets before a mode and runs a callback when he joins. A choice goes
 * straight into the hero's current slots, is saved, and reaches the running game and the screen.
 * The callback also owns the presets put on for the mode, so dropping it ends that hold.
 */
#include "modes/SkillRuneSelectPop.h"

#include "data/records/HeroInfoData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "engine/ui/ui.h"
#include "foundation/text/StringUtil.h"
#include "hud/GameUI.h"
#include "ingame/InGameManager.h"
#include "rules/Loadout.h"
#include "rules/store/DataManager.h"

SkillRuneSelectPop* SkillRuneSelectPop::ShowPop(const std::string& title,
                                                std::function<void(bool)> onJoin) {
  if (instance) return instance.get();
  instance = GetInstantiateComponent<SkillRuneSelectPop>();
  if (!instance) return nullptr;
  auto& pop = *instance;
  pop.onJoin = std::move(onJoin);
  pop.tipText->text =
      StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_SELECT_SETS), title);
  pop.Open(Data().hero->sSlot, Data().hero->rSlot, Data().hero->hSlot,
           Data().user->GetCheckBestStage() >= NumberConst::PARTY_CONTENT_UNLOCK_STAGE);
  return &pop;
}

void SkillRuneSelectPop::ShowPop(const std::string& title, const Loadout& loadout,
                                 std::function<void()> onJoin) {
  if (instance) return;
  // The lambda is built before the dialog opens, so PutOn has run by the time Open reads the
  // hero's slots. Its result lives in the capture as long as the callback does.
  ShowPop(title, [loadout, presets = loadout.PutOn(), onJoin = std::move(onJoin)](bool) {
    loadout.Remember();
    onJoin();
  });
}

void SkillRuneSelectPop::OnChosen() {
  Data().hero->sSlot = skillSlot;
  Data().hero->rSlot = runeSlot;
  Data().hero->hSlot = heroesSlot;
  Data().SaveData(DataType::Hero);
  if (auto* game = InGameManager::Instance()) game->UpdateHeroData();
  if (auto* ui = GameUI::Instance()) ui->Refresh();
}

void SkillRuneSelectPop::OnClickJoin() {
  if (!showing) return;
  // The member is emptied before the call, so the callback can't run twice. The local copy keeps
  // the presets until it returns.
  if (const auto join = std::exchange(onJoin, {})) join(true);
  Hide();
}

void SkillRuneSelectPop::Hide(float tweenDuration, bool usingScaleAnim) {
  onJoin = nullptr;  // and with it the presets, unless the mode has them by now
  UEPopup::Hide(tweenDuration, usingScaleAnim);
}

UI_CLASS(SkillRuneSelectPop, LoadoutPop) {
  BIND_FIELDS(tipText)
  BIND_HANDLERS(OnClickJoin)
}
