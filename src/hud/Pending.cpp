/*
 * Supplies bodies for methods of the main screen's classes that do no drawing of their own: each
 * hands a short text to NotBuilt and leaves its arguments and its object untouched. Where a result
 * is due, an empty value follows the call: an empty string, a zero vector or a null pointer. No
 * state is shared between the methods and they may be called in any order. Callers elsewhere in
 * the program already use some of them, so the signatures have to stay in step with the class
 * declarations.
 */
#include "data/records/TimePackage.h"
#include "foundation/core/NotBuilt.h"
#include "hud/GameUI.h"
#include "hud/MainScreen.h"
#include "hud/UserUI.h"

void DpsUI::Reset() { NotBuilt("reset"); }
// Parameters without names keep the declared signature while making plain that the values are not
// read.
void DpsUI::Accumulate(int, const BigInteger&) { NotBuilt("accumulate"); }
void UserUI::Refresh() { NotBuilt("refresh"); }
void DpsUI::PlayDpsCheck(bool) { NotBuilt("play dps check"); }
void SkillUI::ShowHpFx() { NotBuilt("show hp fx"); }
void SkillUI::ShowMpFx() { NotBuilt("show mp fx"); }
void SkillUI::ResetCoolDownBySkillID(int) { NotBuilt("reset cool down by skill id"); }
void GameUI::Refresh() { NotBuilt("refresh"); }
void GameUI::SetButtonUIActive(bool) { NotBuilt("set button the screenactive"); }
void GameUI::ShowBlackOut(bool) { NotBuilt("show black out"); }
// SafeUI calls this with false when the power-saving screen opens and with true when it closes;
// both calls do the same here, as the flag is ignored.
void GameUI::OnOffCams(bool) { NotBuilt("on off cams"); }
void GameUI::OnOffPinchZoomGuide(bool) { NotBuilt("on off pinch zoom guide"); }
void GameUI::ActiveBossBtn(bool) { NotBuilt("active boss btn"); }
void GameUI::ActiveBossAutoBtn(bool) { NotBuilt("active boss auto btn"); }
void GameUI::ChangeFillColor(int) { NotBuilt("change fill color"); }
void GameUI::SetChestUI(int) { NotBuilt("set chest the screen"); }
void GameUI::PlayChestFx(int) { NotBuilt("play chest fx"); }
void GameUI::ChangeChestCount(int) { NotBuilt("change chest count"); }
void GameUI::SetDungeonItemUI(int) { NotBuilt("set dungeon item the screen"); }
void GameUI::PlayDungeonGetFx() { NotBuilt("play dungeon get fx"); }
void GameUI::ChangeDungeonCount(const BigInteger&) { NotBuilt("change dungeon count"); }
void GameUI::ChangeCountDownText(int) { NotBuilt("change count down text"); }
// SafeUI::DrawState copies this result into its stage label, which is therefore blank after each
// drawing.
std::string GameUI::GetStageName() const {
  NotBuilt("get stage name");
  return {};
}
void GameUI::ActionPartyUIParticle(int) { NotBuilt("action party the screenparticle"); }
void GameUI::UpdateInvenStat() { NotBuilt("update inven stat"); }
void GameUI::UpdateSpringCharacter(const std::vector<Ref<Character>>&) {
  NotBuilt("update spring character");
}
void GameUI::CloseAllTab() { NotBuilt("close all tab"); }
// Empty braces value-initialise the vector, so the answer is (0, 0, 0) and tells nothing about
// where the coin counter sits. The other position getters below answer in the same way.
glm::vec3 GameUI::CoinPosition() const {
  NotBuilt("coin position");
  return {};
}
glm::vec3 GameUI::JewelPosition() const {
  NotBuilt("jewel position");
  return {};
}
glm::vec3 GameUI::StonePosition() const {
  NotBuilt("stone position");
  return {};
}
glm::vec3 GameUI::EquipPosition() const {
  NotBuilt("equip position");
  return {};
}
glm::vec3 GameUI::ForestPosition() const {
  NotBuilt("forest position");
  return {};
}
glm::vec3 GameUI::FrozenPosition() const {
  NotBuilt("frozen position");
  return {};
}
glm::vec3 GameUI::SpringPosition() const {
  NotBuilt("spring position");
  return {};
}
glm::vec3 GameUI::TimePosition() const {
  NotBuilt("time position");
  return {};
}
glm::vec3 GameUI::DungeonItemPosition() const {
  NotBuilt("dungeon item position");
  return {};
}
// Neither of the two points, nor the number or the flag, has any effect on the result.
void GameUI::ShowCoinAddFx(const glm::vec3&, const glm::vec3&, int, bool) {
  NotBuilt("show coin add fx");
}
void GameUI::ShowUICoinAddFx(const glm::vec3&, const glm::vec3&, int) {
  NotBuilt("show the screencoin add fx");
}
void GameUI::ShowStoneAddFx(const glm::vec3&, const glm::vec3&, int, bool) {
  NotBuilt("show stone add fx");
}
void GameUI::ShowUIStoneAddFx(const glm::vec3&, const glm::vec3&, int) {
  NotBuilt("show the screenstone add fx");
}
void GameUI::ShowJewelAddFx(int, const glm::vec3&, bool) { NotBuilt("show jewel add fx"); }
void GameUI::ShowEquipmentGetFx(int, const glm::vec3&, const glm::vec3&) {
  NotBuilt("show equipment get fx");
}
void GameUI::ShowSpiritGetFx(int, const glm::vec3&, const glm::vec3&) {
  NotBuilt("show spirit get fx");
}
void GameUI::ShowFrozenSpiritGetFx(int, const glm::vec3&, const glm::vec3&) {
  NotBuilt("show frozen spirit get fx");
}
void GameUI::ShowSpringSpiritGetFx(int, const glm::vec3&, const glm::vec3&) {
  NotBuilt("show spring spirit get fx");
}
void GameUI::ShowKillCountAddFx(const glm::vec3&, int) { NotBuilt("show kill count add fx"); }
void SkillUI::ShowUseSkillGuide() { NotBuilt("point at the skills"); }
void SkillUI::ShowAutoGuide() { NotBuilt("point at the switch for automatic skills"); }
// A free function, not a method. Its result is null, so whoever calls it has to test the pointer
// before using it.
GameUI* BuildMainScreen() {
  NotBuilt("builds the main screen");
  return nullptr;
}
