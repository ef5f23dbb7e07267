#pragma once

#include <memory>
#include <vector>

#include "engine/engine.h"
#include "engine/ui/template/Prefab.h"

namespace engine {
class ScrollRect;
class Text;
}  // namespace engine
class HeroesItem;
class PartyDetailHeroes;
class UEListContainer;
class UETabButton;
struct HeroesData;

// Which companions come along, in five presets.
class PartyTabHeroes : public Component {
 public:
  static constexpr int kPlaces = 6;
  static std::shared_ptr<HeroesData> Find(int id);  // null: nobody

  void Init();
  void Refresh();
  void OnDisable() override;
  void Tick() override;
  void SetSelectedItem(const std::shared_ptr<HeroesData>& companion);
  void OnClickSlot(int preset);  // from 1
  void OnClickEquip();           // into the place that is pressed next
  void OnClickUnEquip();
  void OnClickGetHeroes();
  void OnClickDetail();

  Ref<HeroesItem> selectedItem;
  Ref<Text> nameText, leaderDescText, leaderDescDetailText, atkText, leaderNameText, skillLv,
      skillCoolText;
  Ref<GameObject> equipBtn, unEquipBtn, getBtn, getDimmedBtn, detailBtn, slotSelectObj;
  std::vector<Ref<UETabButton>> slotBtnList;
  std::vector<Ref<HeroesItem>> slotSelectItemList;
  Ref<ScrollRect> listScrollRect;
  Ref<UEListContainer> listContainer;
  Prefab itemPrefab;
  Ref<PartyDetailHeroes> detailHeroes;

 private:
  void UpdateData();
  void UpdateSlots();
  void OnSelectPlace(int place);
  void Place(int place);
  void Apply();

  std::vector<std::shared_ptr<HeroesData>> heroes;
  std::shared_ptr<HeroesData> selectedData;
  bool isChange = false;  // the next place that is pressed gets the selected one
};
