#pragma once

#include <memory>
#include <vector>

#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
class Text;
class Toggle;
}  // namespace engine
class HeroUI;
class PartyPortrait;
class SkinUI;
struct EquipmentNewMetaData;
struct RemoteHeroData;
struct UserRankingData;

// What another player wears in one place.
class UserInfoPopItem : public Component {
 public:
  void SetData(const EquipmentNewMetaData* item);  // null: nothing
  void OnClickInfo();

  Ref<GameObject> onObj;
  Ref<Image> iconImage, bgImage;

 private:
  const EquipmentNewMetaData* data = nullptr;
};

// Another player: his hero, equipment and companions.
class UserInfoPop : public UEPopup {
 public:
  static inline Ref<UserInfoPop> Instance;  // one is open at a time
  static UserInfoPop* ShowPop(std::shared_ptr<UserRankingData> data);
  static UserInfoPop* ShowPop(const RemoteHeroData& data);
  // Asks the server for the player.
  static void ShowPopOf(int uid);

  // What he has learned in a mode that is ranked: an icon and a level each.
  void ShowLevels(const std::vector<std::pair<const char*, int>>& levels);

  void OnClickRequestFriend();
  void OnClickDeclaration();
  void SendDeclaration(int reason, const std::string& custom);  // 0: the custom one
  void OnClickChatBan();

  Ref<GameObject> addFriendBtn, declarationBtn, banBtn;
  Ref<Toggle> banToggle;  // on: he may chat
  Ref<Text> nameText, lvText, attrText;
  Ref<SkinUI> skinUI;
  Ref<HeroUI> heroUI;
  Ref<UserInfoPopItem> headItem, bodyItem, glovesItem, shoesItem, weaponItem, subItem, acc1Item,
      acc2Item;
  std::vector<Ref<PartyPortrait>> heroesItems;
  std::vector<Ref<Image>> levelIcons;
  std::vector<Ref<Text>> levelTexts;

 private:
  void Init();
  void UpdateButtons();

  std::shared_ptr<UserRankingData> data;
  bool canFriend = false;
};
