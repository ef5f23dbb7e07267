/*
 * Declares the opponent dialog and its cells. The dialog hands itself to each cell it fills, and
 * the cell calls back into it with its hero when pressed.
 */
#pragma once

#include <memory>
#include <vector>

#include "foundation/ui/UEPopup.h"

class HeroUI;
class PartyPortrait;
class PvpPop;
class PvpRankingPop;
class SkinUI;
struct PvpMatchData;
struct RemoteHeroData;
struct RemoteHeroDataListResponse;
struct UserRankingData;

// An opponent to choose.
class PvpPopUserItem : public Component {
 public:
  void SetData(PvpPop* parent, const UserRankingData& rankingData,
               std::shared_ptr<RemoteHeroData> data);
  void OnClickBattle();

  Ref<Text> levelText, nameText, rankingText, bpText, attrText;
  Ref<HeroUI> heroUI;
  Ref<SkinUI> skinUI;
  // Filled in the order of the opponent's companions.
  std::vector<Ref<PartyPortrait>> heroesUIs;

 private:
  Ref<PvpPop> parent;
  // Null until the dialog fills the cell.
  std::shared_ptr<RemoteHeroData> data;
};

// Three opponents of about the player's rank.
class PvpPop : public UEPopup {
 public:
  static PvpPop* ShowPop(PvpRankingPop* parent);
  void StartPvp(std::shared_ptr<RemoteHeroData> data);
  void OnClickRefresh();
  void Tick() override;

  std::vector<Ref<PvpPopUserItem>> pvpUserItems;
  Ref<GameObject> refreshBtnObj, waitObj;
  Ref<Text> waitText;

 private:
  void LoadData();
  void ShowOpponents(const RemoteHeroDataListResponse& reply);
  void RefreshBtn();

  // The ranking that opened this dialog; it is hidden too when a duel starts.
  Ref<PvpRankingPop> parent;
  // Entry i belongs to cell i of pvpUserItems. Replaced by each successful match request.
  std::vector<std::shared_ptr<UserRankingData>> pvpRankinData;
};
