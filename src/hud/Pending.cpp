#include "foundation/core/NotBuilt.h"
#include "hud/GameUI.h"

void DpsUI::Reset() { NotBuilt("empty the damage meter"); }
void DpsUI::AccHeroDamage(const BigInteger&) { NotBuilt("count the hero's damage"); }
void DpsUI::AccHeroesDamage(int, const BigInteger&) { NotBuilt("count a companion's damage"); }
void DpsUI::AccSpiritSpringDamage(const BigInteger&) { NotBuilt("count the spirits' damage"); }
void SkillUI::ShowHpFx() { NotBuilt("flash the hit points"); }
void SkillUI::ShowMpFx() { NotBuilt("flash the mana"); }
void SkillUI::ResetCoolDownBySkillID(int) { NotBuilt("shorten a cooldown"); }
void GameUI::ActionPartyUIParticle(int) { NotBuilt("flash a companion's portrait"); }
void GameUI::ActiveBossAutoBtn(bool) { NotBuilt("set the switch for bosses"); }
void GameUI::UpdateInvenStat() { NotBuilt("show the hero's numbers again"); }
void SkillUI::ShowUseSkillGuide() { NotBuilt("point at the skills"); }
void SkillUI::ShowAutoGuide() { NotBuilt("point at the switch for automatic skills"); }
void GameUI::OnOffPinchZoomGuide(bool) { NotBuilt("show how to zoom"); }
