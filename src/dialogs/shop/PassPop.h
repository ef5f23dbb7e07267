#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/records/DataType.h"
#include "data/spec/PurchaseProductID.h"
#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEListContainer.h"
#include "foundation/ui/UEPopup.h"
#include "rules/PassGifts.h"

namespace engine {
class ScrollRect;
class Slider;
class Text;
}  // namespace engine
class RewardUI;
enum class CurrencyLocation : int;

// How a pass is sold and paid. A paid row without a product isn't shown.
struct PassKind {
  PurchaseProductID vipProduct{}, vvipProduct{};
  CurrencyLocation claim{}, claimAll{};
  DataType saved = DataType::PassEvent;                  // where its record lies
  std::function<void(PurchaseProductID)> onBought = {};  // beside opening the row
  bool isFirstOnTop = false;
};

// A gift of a step, pressed to take it.
class PassSlot : public Component {
 public:
  enum State { Locked, Ready, Taken };
  void SetData(std::shared_ptr<RewardData> reward, State state);
  void Awake() override;

  std::function<void()> onClaim;
  std::function<void()> onBuy;  // asks whether to buy its row
  Ref<RewardUI> rewardUI;
  Ref<GameObject> onObj, offObj, doneObj;
};

class PassPopItem : public UEListComponent {
 public:
  std::vector<Ref<PassSlot>> slots;  // by PassTrack
  Ref<Text> valueText;
  Ref<GameObject> dimmedLineObj;
  Ref<Slider> progressSlider;  // from the step before
};

// What a paid row holds in all, and its price.
class PassTrackUI : public Component {
 public:
  void OnClickBuy() { onBuy(); }

  std::function<void()> onBuy;
  std::vector<Ref<RewardUI>> totals;
  Ref<Text> nameText, priceText;
  Ref<GameObject> buyBtnObj, doneObj;
};

// Base of the passes: steps with gifts in up to three rows. A pass of its own
// is a class with ShowPop() and a template <PassWindow class="...">:
//
//   ForestPassPop* ForestPassPop::ShowPop(std::shared_ptr<PassEventData> pass, OnRefresh onRefresh)
//   {
//     auto* pop = pass ? GetInstantiateComponent<ForestPassPop>() : nullptr;
//     if (pop) pop->Open({P::gm_forest_pass_vip, P::gm_forest_pass_vvip, CurrencyLocation::FOREST,
//                         CurrencyLocation::EVENT_PASS_FOREST}, std::move(pass),
//                         std::move(onRefresh));
//     return pop;
//   }
//   int64_t ForestPassPop::Progress() const { return Data().AccSprit(); }
class PassPop : public UEPopup {
 public:
  using OnRefresh = std::function<void(bool)>;  // told true when the dialog has gone

  // Points the open dialog at another record: any one with passRewards, vip and vvip.
  template <class Record>
  void Init(std::shared_ptr<Record> record) {
    steps = record->passRewards;
    bought[0] = &record->vip;
    bought[1] = &record->vvip;
    holder = std::move(record);
    InitPass();
  }
  void Refresh();
  void OnClickReceiveAll();
  void OnDestroy() override;

  std::vector<Ref<PassTrackUI>> trackUIs;  // the two paid ones
  Ref<ScrollRect> listScrollRect;
  Ref<UEListContainer> listContainer;
  Prefab itemPrefab;
  Ref<Text> progressText, noteText;
  Ref<GameObject> receiveAllBtn;

 protected:
  template <class Record>
  void Open(const PassKind& passKind, std::shared_ptr<Record> record, OnRefresh callback = {}) {
    kind = passKind;
    onRefresh = std::move(callback);
    Begin();
    Init(std::move(record));
  }

  static std::string TrackName(PassTrack track);
  virtual int64_t Progress() const = 0;
  virtual bool IsReached(const PassRewardData& step) const;
  virtual std::string NameOf(const PassRewardData& step) const;
  // Also for each reached step, taken before or not, when all are taken at once.
  virtual void OnClaimed(const PassRewardData&) {}
  virtual std::string NoteOf(PassTrack) const { return ""; }  // what else a paid row brings
  // Asked when a reached gift of a row that isn't bought is pressed. Empty: it tells what it is.
  virtual std::string QuestionOf(PassTrack) const { return ""; }

 private:
  void Begin();
  void InitPass();
  void FillTotals();
  void FillStep(PassPopItem& item, const std::shared_ptr<PassRewardData>& step);
  bool HasTrack(PassTrack track) const;
  bool IsBought(PassTrack track) const;
  bool CanClaim(PassRewardData& step, PassTrack track) const;
  void Claim(const std::shared_ptr<PassRewardData>& step, PassTrack track);
  void Buy(PassTrack track);
  size_t StepAt(size_t line) const;  // and the line of a step
  void ShowReached();

  PassKind kind;
  std::vector<std::shared_ptr<PassRewardData>> steps;
  bool* bought[2] = {};          // in the record
  std::shared_ptr<void> holder;  // the record
  OnRefresh onRefresh;
};
