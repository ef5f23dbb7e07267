/*
 * Shows figures inside the interface: the hero in given items, a camp helper, or a skin. Each view
 * ends in ShowFigure, which replaces the body and starts its animation; the hero's views then put
 * the parts on that fresh body. ShowPlayer picks between the hero's view and the skin's and fills
 * only the one that is seen. A figure may fail to appear, so body is tested before it is used.
 */
#include "hud/company/HeroUI.h"

#include <algorithm>

#include "battle/AnimState.h"
#include "battle/CharacterPartsController.h"
#include "battle/Fighters.h"
#include "data/records/RemoteHeroData.h"
#include "data/spec/SpecDataManager.h"
#include "engine/anim/Animator.h"
#include "engine/render/Model.h"
#include "engine/ui/template/UiClass.h"
#include "foundation/services/AssetBundleManager.h"
#include "network/records/RankingRecords.h"

namespace {

constexpr int kNoSkin = 10001;  // the hero himself

// Both 0 and the hero's own number count as no skin, so either leads to the dressed hero.
bool WearsSkin(int skinId) { return skinId != 0 && skinId != kNoSkin; }

// Answers whether the skin is what is to be seen.
bool Choose(const Ref<HeroUI>& heroUI, const Ref<SkinUI>& skinUI, int skinId) {
  const bool isSkin = WearsSkin(skinId);
  if (heroUI) heroUI->object->SetActive(!isSkin);
  if (skinUI) skinUI->object->SetActive(isSkin);
  if (isSkin && skinUI) skinUI->InitWithId(skinId, AnimState::IDLE);
  return isSkin;
}

}  // namespace

void FigureUI::ShowFigure(const std::string& figure, AnimState state) {
  Clear();
  body = CreateFigure(figure, Stage());
  auto* animator = body ? body->Get<Animator>() : nullptr;
  if (!animator) return;
  animator->unscaledTime = true;
  animator->defaultState = EnumName(state);  // also when the view is seen again
  animator->SetTrigger(EnumName(state));
}

// Each way of dressing starts from a new base figure, so nothing of the former outfit is left on
// it. Null when the figure could not be made.
CharacterPartsController* HeroUI::Undressed(AnimState state) {
  ShowFigure("Skin_10001", state);
  return body ? body->GetOrAdd<CharacterPartsController>() : nullptr;
}

void HeroUI::InitWithData(int head, int weapon, int sub, int bodyItem, int glove, int shoe) {
  auto* parts = Undressed(AnimState::UI_IDLE);
  if (!parts) return;
  parts->UpdateHeadPart(head);
  parts->UpdateWeaponPart(weapon);
  parts->UpdateSubPart(sub);
  parts->UpdateBodyPart(bodyItem);
  parts->UpdateGlovesPart(glove);
  parts->UpdateShoesPart(shoe);
}

void HeroUI::InitWithSetData(int setId) {
  auto* parts = Undressed(AnimState::UI_IDLE);
  if (!parts) return;
  const auto& rows = SpecDataManager::Instance()->EquipmentNews();
  using enum EquipmentType;
  for (const auto type : {HEAD, WEAPON, SUB_WEAPON, BODY, GLOVE, SHOE}) {
    const auto row = std::find_if(rows.begin(), rows.end(), [&](const auto& r) {
      return r.set_id == setId && r.type == type;
    });
    // A type that the set lacks is still passed on, as null, rather than skipped.
    parts->SetPartWithColor(type, row == rows.end() ? nullptr : &*row, {});
  }
}

// Takes whatever record has the fields h, w, s, b, g and ss, which lets ranking and remote data
// share it.
template <class Profile>
void HeroUI::Dress(const Profile& profile, AnimState state) {
  auto* parts = Undressed(state);
  if (!parts) return;
  using enum EquipmentType;
  const std::pair<EquipmentType, int> worn[] = {{HEAD, profile.h},       {WEAPON, profile.w},
                                                {SUB_WEAPON, profile.s}, {BODY, profile.b},
                                                {GLOVE, profile.g},      {SHOE, profile.ss}};
  for (const auto& [type, id] : worn)
    parts->SetPartWithColor(type, SpecDataManager::Instance()->GetEquipmentMetaData(id), {});
}

void HeroUI::InitWithRankData(const UserRankingData& data) {
  // Without data the view keeps what it showed before.
  if (data.data) Dress(*data.data, AnimState::UI_IDLE);
}
void HeroUI::InitWithRemoteData(const RemoteHeroData& data, AnimState state) { Dress(data, state); }

void NpcUI::InitWithType(NpcType type, NPCState state) {
  // The enum's value is added to the first number: a type of value 2 is Npc_10003.
  const std::string figure = "Npc_" + std::to_string(10001 + ToInt(type));
  // Figure and state are captured by value, because the callback below can run after this method
  // has returned.
  const auto show = [this, figure, state] {
    ShowFigure(figure, AnimState::IDLE);
    UpdateNpcState(state);
  };
  auto* bundles = AssetBundleManager::Instance();
  if (!bundles || bundles->HasBundle(AssetBundleType::NPC)) return show();
  bundles->LoadAsset(AssetBundleType::NPC, Guard(this, [show](bool isThere) {
                       if (isThere) show();
                     }));
}

void NpcUI::UpdateNpcState(NPCState state) {
  // Indexed by NPCState, so the order must follow that enum: TALK is 2 and takes the third.
  constexpr const char* kTriggers[] = {"IDLE", "WORK", "TALK"};
  if (auto* animator = body ? body->Get<Animator>() : nullptr)
    animator->SetTrigger(kTriggers[static_cast<int>(state)]);
}

void SkinUI::InitWithId(int id, AnimState state) {
  // The same skin again changes nothing, not even the state.
  if (id == skinId) return;
  const auto* row = SpecDataManager::Instance()->GetSkinMetaData(id);
  if (!row) return LogError("there is no skin " + std::to_string(id));
  // Set only once the row is found, so an unknown id leaves the former skin and its number in
  // place.
  skinId = id;
  ShowFigure(row->asset_id, state);
  if (!body) return;
  // Hats, ears and antlers stay in the picture.
  const auto model = Model::Load("figures/" + row->asset_id);
  // A tenth of air above the figure, but never less than 4.5: a height of 5 gives 5.5, a height of
  // 4 would give 4.4 and is raised.
  viewHeight = std::max(4.5f, float(model->facts["height"].Double()) * 1.1f);
}

void ShowPlayer(const Ref<HeroUI>& heroUI, const Ref<SkinUI>& skinUI, const UserRankingData& data) {
  // Missing data counts as skin 0, so the hero's view is switched on but not dressed anew.
  if (!Choose(heroUI, skinUI, data.data ? data.data->skinId : 0) && heroUI)
    heroUI->InitWithRankData(data);
}

void ShowPlayer(const Ref<HeroUI>& heroUI, const Ref<SkinUI>& skinUI, const RemoteHeroData& data,
                AnimState state) {
  if (!Choose(heroUI, skinUI, data.skinId) && heroUI) heroUI->InitWithRemoteData(data, state);
}

UI_WIDGET(FigureUI, ModelView) {}
UI_WIDGET(HeroUI, FigureUI) {}
UI_WIDGET(NpcUI, FigureUI) {}
UI_WIDGET(SkinUI, FigureUI) {}
