/*
 * Lists videos in tabs and pays a reward once for each video that was opened and left open long
 * enough. A click notes the time and opens the page; when the app returns, the item checks the
 * elapsed time, records the video's id and pays. That history of ids, shared through the time
 * data, decides both which items still show a reward and which tabs carry a red dot.
 */
#include "dialogs/shop/VideoPop.h"

#include <algorithm>

#include "data/records/TimeData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/growth/PayRewards.h"
#include "dialogs/shop/YoutubeThumbnailDownloader.h"
#include "engine/app/App.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/ui/UESwitchButton.h"
#include "hud/RewardUI.h"
#include "integrations/AppEventManager.h"
#include "network/NetworkManager.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"

namespace {

// The comparison in OnReturn is strict, so a return after exactly this many seconds counts.
constexpr double kLeastSeconds = 10;

// A video without a host of its own comes from the game's server.
std::string AddressOf(const VideoUrlMetaData& row) {
  const std::string& url =
      LanguageManager::CurrentLanguage() == Language::KR ? row.url : row.url_en;
  return url.starts_with("/") ? NetworkManager::host + url : url;
}

bool WasRewarded(int id) {
  const auto& watched = Data().time->vHistory;
  return std::find(watched.begin(), watched.end(), id) != watched.end();
}

}  // namespace

void VideoPopItem::SetData(const VideoUrlMetaData& row) {
  // Only a pointer is kept, so the row must outlive the item.
  data = &row;
  // A video already paid for gets a null reward, which shows it as having nothing left to give.
  const bool hasReward = row.reward_type != RewardType::NONE && !WasRewarded(row.id);
  rewardUI->SetData(
      hasReward ? std::make_shared<RewardData>(row.reward_type, row.reward_key, row.reward_count)
                : nullptr);
}

void VideoPopItem::OnEnable() {
  // Runs each time the item's tab is shown. A picture that failed to arrive leaves Loaded false,
  // so it is asked for again.
  if (data && !loader->Loaded()) loader->Load(AddressOf(*data));
}

void VideoPopItem::OnClickOpenURL() {
  PlayClick();
  showed = NetworkManager::NowSeconds();
  // Indexed by the number of the video's type, so the order must match that enum and a new type
  // needs an entry here.
  constexpr CommonEvent kEvents[] = {CommonEvent::YOUTUBE_OFFICIAL, CommonEvent::YOUTUBE_STREAMER,
                                     CommonEvent::YOUTUBE_PARTNERSHIP};
  if (auto* events = AppEventManager::Instance())
    events->LogCommonEvent(kEvents[ToInt(data->type)]);
  GameManager::OpenPage(AddressOf(*data));
}

void VideoPopItem::Awake() {
  loader = object->Add<YoutubeThumbnailDownloader>();
  loader->thumbnailImage = thumbnailImage;
  loader->titleText = titleText;
  loader->loadingObj = loadingObj;
  App::onReturn.Add(this, [this] { OnReturn(); });
}

void VideoPopItem::OnReturn() {
  // Every item hears the app's return; those whose video was never opened still hold 0 and drop
  // out here.
  if (showed == 0) return;
  // Time runs from the opening, and showed is kept: a return after 4 seconds only brings the
  // message, while a later one at 12 seconds can still pay.
  if (NetworkManager::NowSeconds() - showed < kLeastSeconds)
    return ToastPop::ShowPop(LanguageID::MSG_VIDEO_REWARD_10SEC);
  if (WasRewarded(data->id)) return;
  // Recorded before the payment, which names DataType::Time alongside User because both records
  // change here.
  DataManager::Instance()->time->vHistory.push_back(data->id);
  RewardList rewards;
  if (rewardUI->Data()) rewards.push_back(rewardUI->Data());
  PayRewards(rewards, CurrencyLocation::WATCH_VIDEO, DataType::User | DataType::Time);
  rewardUI->SetData(nullptr);
  if (auto* pop = object->GetInParents<VideoPop>()) pop->UpdateRedDot();
}

VideoPop* VideoPop::ShowPop() {
  auto* pop = GetInstantiateComponent<VideoPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  auto videos = SpecDataManager::Instance()->GetMyLangaugeVideoList();
  std::reverse(videos.begin(), videos.end());  // the newest first
  for (const auto* row : videos) {
    auto* item = pop->itemPrefab.Instantiate<VideoPopItem>(pop->listScrollRect->content->object);
    // Kept off until OnClickTab enables its type, so items in tabs nobody opens don't load their
    // pictures.
    item->object->SetActive(false);
    item->SetData(*row);
    pop->items.push_back(item);
  }
  pop->OnClickTab(0);
  return pop;
}

void VideoPop::OnClickTab(int type) {
  for (auto& button : tabBtns) button->SetSelected(button->Index() == type);
  LanguageManager::SetText(
      guideText.get(), type == 0 ? LanguageID::MSG_VIDEO_OFFICIAL : LanguageID::MSG_VIDEO_STREAMER);
  // All stay: one of them may be waiting for its player.
  for (auto& item : items) item->object->SetActive(ToInt(item->Data().type) == type);
  // The body is fitted to the items now active before the list is scrolled to its top, which is 1.
  FitBody(*listScrollRect);
  listScrollRect->SetVerticalNormalizedPosition(1);
  UpdateRedDot();
}

void VideoPop::UpdateRedDot() {
  const auto videos = SpecDataManager::Instance()->GetMyLangaugeVideoList();
  for (size_t type = 0; type < redDots.size(); ++type)
    redDots[type]->SetActive(std::any_of(videos.begin(), videos.end(), [type](const auto* row) {
      return ToInt(row->type) == static_cast<int>(type) && !WasRewarded(row->id);
    }));
}

UI_CLASS(VideoPopItem, Component) {
  BIND_FIELDS(thumbnailImage, titleText, rewardUI, loadingObj)
  BIND_HANDLERS(OnClickOpenURL)
}
UI_CLASS(VideoPop, UEPopup) {
  BIND_FIELDS(tabBtns, redDots, guideText, listScrollRect, itemPrefab)
  BIND_HANDLERS(OnClickTab)
}
