#pragma once

#include <memory>
#include <vector>

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEListContainer.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
class ScrollRect;
class Text;
}  // namespace engine
class RewardUI;
struct PostBoxData;
struct RewardData;

class MailBoxItem : public UEListComponent {
 public:
  void SetData(const std::shared_ptr<PostBoxData>& mail);
  void OnClickGet() { onGet(); }

  std::function<void()> onGet;
  Ref<RewardUI> rewardUI;
  Ref<Text> titleText, contentText, senderText, timeText;
  Ref<GameObject> iapBackground;
  Ref<Image> iapIcon;  // in place of the reward

 private:
  void SetPurchase(const PostBoxData& mail);
};

// What was sent to the player: gifts, and what was bought.
class MailBoxPop : public UEPopup {
 public:
  using Mails = std::vector<std::shared_ptr<PostBoxData>>;
  static MailBoxPop* ShowPop();  // the open one, if there is
  void OnClickAll();

  Ref<ScrollRect> listScrollRect;
  Ref<UEListContainer> listContainer;
  Prefab itemPrefab;
  Ref<GameObject> emptyObj, allBtn;

 private:
  void SetData();
  void GetReward(const std::shared_ptr<PostBoxData>& mail);
  Mails shown;  // the player's list may be renewed meanwhile
  static inline Ref<MailBoxPop> instance;
};
