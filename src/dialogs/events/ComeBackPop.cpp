/*
 * Opens the dialogs for returning players and for raised gains. BoostPop::Open fills its rows from
 * an array of three boosts whose index is the kind: experience, coins, stones. ComebackEventUIPop
 * hands it one boost three times over, while ServerEventPop adds up the promotions now running on
 * its server. A share of 0 hides its row.
 */
#include "dialogs/events/ComeBackPop.h"

#include <algorithm>

#include "data/records/progress/ComebackEventData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "integrations/AppEventManager.h"
#include "network/NetworkManager.h"
#include "rules/store/DataManager.h"

ComeBackPop* ComeBackPop::ShowPop() {
  auto* pop = GetInstantiateComponent<ComeBackPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  if (auto* events = AppEventManager::Instance()) events->LogOpenCombackPop();
  return pop;
}

void BoostPop::Open(const Boost (&boosts)[3]) {
  Show(DEFAULT_TWEEN_DURATION, true);
  constexpr float kHead = 188, kRow = 104;
  // The body fits the visible rows: two boosts give 188 + 2 * 104 = 396. There must not be more
  // rows than the three boosts.
  float height = kHead;
  for (size_t i = 0; i < rows.size(); ++i) {
    const Boost& boost = boosts[i];
    if (boost.share > 0) height += kRow;
    rows[i]->SetActive(boost.share > 0);
    valueTexts[i]->text = "+" + StringUtil::Percent(boost.share * 100, "0");
    LanguageManager::SetText(timeTexts[i].get(), LanguageManager::GetLeftTimeString(boost.left));
  }
  popBody->SetHeight(height);
}

std::string BoostPop::BoostEffectName(BoostType type) {
  constexpr LanguageID kNames[] = {LanguageID::COMMON_EXP, LanguageID::COMMON_COIN,
                                   LanguageID::COMMON_STONE};
  // A negative value turns into a huge one here, so a single comparison catches both ends of the
  // range.
  const auto kind = static_cast<size_t>(ToInt(type));
  return kind < std::size(kNames) ? LanguageManager::GetText(kNames[kind]) : std::string();
}

ComebackEventUIPop* ComebackEventUIPop::ShowPop() {
  const auto& event = Data().comebackEvent;
  auto* pop = event && event->metaData ? GetInstantiateComponent<ComebackEventUIPop>() : nullptr;
  if (!pop) return nullptr;
  const Boost boost{event->metaData->buff_multiple, event->GetLeftEventTime()};
  pop->Open({boost, boost, boost});
  return pop;
}

ServerEventPop* ServerEventPop::ShowPop() {
  auto* pop = GetInstantiateComponent<ServerEventPop>();
  if (!pop) return nullptr;
  Boost boosts[3];
  const DateTime now = NetworkManager::UtcNow();
  for (const auto* row :
       SpecDataManager::Instance()->GetPromotionMetaData(NetworkManager::Instance()->Server())) {
    const auto kind = static_cast<size_t>(ToInt(row->boost_type));
    // The end is exclusive: at date_end itself the promotion no longer counts.
    if (kind >= std::size(boosts) || row->state != PromotionState::ON || now < row->date_start ||
        now >= row->date_end)
      continue;
    // Promotions of one kind add up, and the latest end is shown: 0.2 with 100 left and 0.3 with
    // 300 left give 0.5 with 300 left.
    boosts[kind].share += row->boost_multiple;
    boosts[kind].left = std::max(boosts[kind].left, static_cast<int64_t>(row->date_end - now));
  }
  pop->Open(boosts);
  return pop;
}

UI_CLASS(ComeBackPop, UEPopup) {}
UI_CLASS(BoostPop, UEPopup) { BIND_FIELDS(rows, valueTexts, timeTexts) }
UI_CLASS(ComebackEventUIPop, BoostPop) {}
UI_CLASS(ServerEventPop, BoostPop) {}
