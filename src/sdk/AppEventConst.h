/*
 * Gives fixed names to the texts used for analytics events and their parameters, so that callers
 * share one spelling. Everything is a compile-time constant, and static constexpr members are
 * implicitly inline, so the header can be included widely without a separate definition. A
 * constant can be passed wherever a std::string is taken, as with the event name in
 * AnalyticsManager::LogEvent.
 */
#pragma once

namespace Orvelle::Analytics {

// The events and parameters that the maker's games share.
struct AppEventConst {
  using Name = const char*;

  // Name carries the pointer for each constant in the list; with const char* spelled out here, the
  // star would bind to the first alone. The list mixes events with parameters, and Level and
  // LevelIdParamName are both "level". An identifier can differ from its text, as
  // InGameItemUsedEventName does with "ingame_booster_used", so search for both.
  static constexpr Name SessionStart = "session_start", Register = "registered",
                        RegisterInGame = "registered_ingame", LevelStart = "level_start",
                        LevelClear = "level_clear", LevelFail = "level_fail", Purchase = "purchase",
                        Level = "level", Price = "price", PurchaseInitiated = "purchase_initiated",
                        DailyBonusEventName = "daily_bonus", LevelIdParamName = "level",
                        ProgressParamName = "progress", OutOfMovesEventName = "out_of_moves",
                        LevelQuitEventName = "level_quit", LevelRetry = "level_retry",
                        InGameItemUsedEventName = "ingame_booster_used",
                        RewardedAdImpressionEventName = "reward_ads_impression",
                        RewardedAdFinishedEventName = "reward_ads_finished",
                        RewardedAdCanceledEventName = "reward_ads_canceled",
                        InterstitialAdImpressionEventName = "interstitial_ads_impression",
                        DailySpinEventName = "daily_spin",
                        HardCurrencySpentEventName = "hard_currency_spent",
                        HardCurrencyEarnedEventName = "hard_currency_earned",
                        SoftCurrencySpentEventName = "soft_currency_spent",
                        SoftCurrencyEarnedEventName = "soft_currency_earned",
                        CrossPromotionLandedEventName = "cross_promo_landed",
                        CrossPromoImpressionEventName = "cross_promo_impression",
                        PlayerMoveDetailEventName = "player_move_detail";

  // Some texts repeat: PriceParamName equals Price above, and SpinSourceParamName equals
  // SourceParamName. The two of such a pair name the same entry in an event's arguments, so they
  // cannot carry separate values there.
  static constexpr Name PriceParamName = "price", CurrencyParamName = "currency",
                        SkuParamName = "sku", InternalSkuParamName = "internal_sku",
                        SessionIdParamName = "session_id", WasClearedParamName = "was_cleared",
                        Booster1UsageParamName = "booster_1_usage",
                        Booster2UsageParamName = "booster_2_usage",
                        Booster3UsageParamName = "booster_3_usage",
                        Booster4UsageParamName = "booster_4_usage", StarsParamName = "stars",
                        LeftMovesParamName = "left_moves",
                        IsFinaleSkippedParamName = "is_finale_skipped",
                        PurposeParamName = "purpose", ItemIdParamName = "item_id",
                        QuantityParamName = "quantity", SourceCategoryParamName = "source_category",
                        SourceIdParamName = "source_id", IsPaidSpinParamName = "is_paid_spin",
                        SpinSourceParamName = "source", SpinSourceFree = "normal",
                        SpinSourcePaid = "purchased", SourceParamName = "source",
                        CrossPromoFromParamName = "from",
                        CrossPromoDestinationParamName = "destination";
};

}  // namespace Orvelle::Analytics
