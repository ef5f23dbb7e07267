/*
 * Checks the tables and texts from loading to display. The spec store sorts and indexes the JSON
 * tables when they are installed, then answers lookups and derived questions. LanguageManager and
 * the text helpers build on its language rows and on the chosen language, so the text tests set a
 * language before they compare. Time-based cases are written relative to the current server time.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "TestStores.h"
#include "data/spec/LanguageManager.h"
#include "data/text/DecimalExtension.h"
#include "data/text/StatText.h"
#include "foundation/core/ServerTime.h"
#include "foundation/text/StringUtil.h"

namespace {

TEST(Spec, InstallsTheDocument) {
  TestStores stores(R"({
      "Skins":[{"id":1,"display_order":2,"adjust_1":1,"option_1":1,"value_1":0.5},
               {"id":2,"display_order":1},{"id":3,"display_order":1}],
      "Mimic":[{"id":1,"eq_rate_1":4,"eq_rate_4":1}],
      "Stage":[{"id":1,"region":1,"stage_min":10,"stage_max":20},
               {"id":2,"region":1,"stage_min":1,"stage_max":10},
               {"id":3,"region":4,"stage_min":20,"stage_max":30}],
      "GameConfig":[{"id":1,"key":"a","value":"5"}],
      "Quest":[{"id":7,"value":1},{"id":7,"value":2}]})");
  const SpecDataManager& spec = *stores.spec;
  EXPECT_TRUE(spec.IsDataLoaded());
  // A table absent from the document is simply empty and does not stop the load.
  EXPECT_TRUE(spec.Dungeons().empty());
  ASSERT_EQ(spec.Skins().size(), 3u);
  // Skins are sorted by display_order, and equal values keep the order of the document: 2, 3, then
  // 1.
  EXPECT_EQ(spec.Skins()[0].id, 2);
  EXPECT_EQ(spec.Skins()[1].id, 3);
  // Numbered columns are gathered into one list, with zeros where the row has no value.
  EXPECT_THAT(spec.GetSkinMetaData(1)->valueList, testing::ElementsAre(0.5f, 0, 0));
  EXPECT_THAT(spec.Mimics()[0].eq_rate, testing::ElementsAre(4, 0, 0, 1));
  // The stages of a region are sorted by stage_min, so id 2 comes before id 1.
  EXPECT_EQ(spec.GetRegionMetaData(1)[0]->id, 2);
  // Region 3 is a gap below the highest region and 9 lies beyond it, and both give an empty list.
  EXPECT_TRUE(spec.GetRegionMetaData(3).empty());
  EXPECT_TRUE(spec.GetRegionMetaData(9).empty());
  EXPECT_EQ(spec.GetRegionMax(), 4);
  EXPECT_EQ(spec.GetGameConfig("a")->value, "5");
  EXPECT_EQ(spec.GetGameConfig("b"), nullptr);
  // With a duplicate id the first row wins.
  EXPECT_EQ(spec.GetQuestData(7)->value, 1);
  // stage_min is included and stage_max is not: 20 belongs to the row from 20 to 30, and 30 to
  // none.
  EXPECT_EQ(spec.GetStageMetaDataByStage(20)->id, 3);
  EXPECT_EQ(spec.GetStageMetaDataByStage(30), nullptr);
}

TEST(Spec, AnswersDerivedQuestions) {
  const DateTime now = ServerTime::UtcNow();
  TestStores stores(R"({
      "HeroesUpgrade":[{"grade":3,"enhance":5,"exp":50},{"grade":3,"enhance":0},{"grade":2,"enhance":9}],
      "Raid":[{"id":2,"maxHp":1001}],
      "Rune":[{"id":20001,"desc_key":1,"base_rate":0.125,"inc_rate":0.1,"value_type":"PERCENT"}],
      "ComebackEvent":[{"id":1,"start":")" +
                        now.AddDays(1).Text() + R"(","end":")" + now.AddDays(2).Text() + R"("},
                       {"id":2,"start":")" +
                        now.AddDays(-1).Text() + R"(","end":")" + now.AddDays(2).Text() + R"("}],
      "VideoUrl":[{"id":1,"url":"x"},{"id":2,"url_en":"y"}]})",
                    R"([{"id":1,"desc":"{0}"}])");
  // Grade 3 has no row for enhance 9, so its highest one, enhance 5, is used. The enhance 9 of
  // grade 2 must not be picked.
  EXPECT_EQ(stores.spec->GetHeroUpgradeMeta(3, 9)->exp, 50);
  EXPECT_EQ(stores.spec->GetHeroUpgradeMeta(4, 0), nullptr);
  // 50 percent of 1001 is 500.5, and the fraction is dropped.
  EXPECT_EQ(stores.spec->GetRaidMonsterHp(2, 50), 500);
  EXPECT_EQ(stores.spec->GetRuneDesc(RuneID::skill_normal_damage, 0), "12.5");
  // Event 1 starts tomorrow, so only event 2 is running.
  EXPECT_EQ(stores.spec->GetCurrentComebackEventData()->id, 2);
  // Row 2 is the one with url_en, so it heads the list even though row 1 comes first in the table.
  EXPECT_EQ(stores.spec->GetMyLangaugeVideoList().at(0)->id, 2);
}

TEST(Texts, FollowTheLanguage) {
  TestStores stores(
      "{}",
      R"([{"id":3239,"desc":"{0} LEFT"},{"id":1138,"desc":"Platz {0}"},{"id":1001,"desc":"OK"},{"id":2001,"desc":"Attack"},
                              {"id":1017,"desc":"Coin"}])");
  auto* texts = stores.object->Add<LanguageManager>();
  texts->SetLanguage(Language::EN);
  EXPECT_EQ(LanguageManager::GetText(LanguageID::COMMON_CONFIRM), "OK");
  EXPECT_EQ(LanguageManager::GetText(5), "");
  // Only the two largest units are shown, so the remaining 30 minutes are dropped.
  EXPECT_EQ(LanguageManager::GetLeftTimeString(86400 + 5 * 3600 + 1800), "01d 05h");
  EXPECT_EQ(LanguageManager::GetLeftTimeString(100 * 86400), "100d 00h");
  EXPECT_EQ(LanguageManager::GetLeftTimeString(59), "59s");
  EXPECT_EQ(LanguageManager::GetLeftTimeString(3700, true), "01h 01m LEFT");
  // Whole days are taken off: 90000 - 86400 leaves 3600 seconds.
  EXPECT_EQ(LanguageManager::GetTime(90000), "01:00:00");
  // 12 and 112 take "th" despite ending in 2, so the last two digits matter and not just the last
  // one.
  const std::pair<int, const char*> ranks[] = {
      {1, "1st"}, {12, "12th"}, {21, "21st"}, {112, "112th"}, {103, "103rd"}};
  for (auto [rank, text] : ranks) EXPECT_EQ(LanguageManager::GetRankingText(rank), text);
  EXPECT_EQ(StringUtil::StatKeyToText(StatKey::atk, ValueType::PERCENT, 0.1234f), "Attack : 12.3%");
  // A stat without a text row leaves its name empty. Plain numbers get a plus sign, percentages do
  // not.
  EXPECT_EQ(StringUtil::StatKeyToText(StatKey::grind, ValueType::NUMBER, 3), " : +3");
  EXPECT_EQ(StringUtil::GetRewardName(RewardType::COIN), "Coin");
  EXPECT_EQ(StringUtil::GetRewardName(RewardType::EXP), "");

  texts->SetLanguage(Language::KR);
  EXPECT_EQ(LanguageManager::GetRankingText(112), "112위");
  // Korean answers with its own word here, although text row 1001 says "OK".
  EXPECT_EQ(LanguageManager::GetConfirmText(), "확인");
  texts->SetLanguage(Language::DE);
  EXPECT_EQ(LanguageManager::GetRankingText(1), "Platz 1");
  EXPECT_EQ(StringUtil::Number(1234567.5, "#,##0.0"), "1.234.567,5");
  texts->SetLanguage(Language::RU);
  // The thousands are parted by a no-break space, which looks like a plain space but does not
  // compare equal to one.
  EXPECT_EQ(StringUtil::BigIntToShortString(12345), "12\u00A0345");
  EXPECT_EQ(LanguageManager::GetLeftTimeString(3700), "01ч 01м");
  texts->SetLanguage(Language::EN);
}

TEST(Texts, AmountsFollowTheLanguage) {
  TestStores stores;
  auto* texts = stores.object->Add<LanguageManager>();
  struct {
    double value;
    const char *korean, *other;
  } cases[] = {{-5, "0", "0"},
               {0.5, "0", "0"},
               {999.9, "999", "999"},
               {1500, "1500", "1.5K"},
               {10000, "1만", "10K"},
               {123456789, "1억 2345만", "123.46M"},
               {100010000, "1억 1만", "100.01M"},
               {1e90, "0", "0"}};
  for (auto& test : cases) {
    texts->SetLanguage(Language::KR);
    EXPECT_EQ(DecimalExtension::ToCurrencyString(test.value), test.korean);
    texts->SetLanguage(Language::EN);
    EXPECT_EQ(DecimalExtension::ToCurrencyString(test.value), test.other);
  }
  texts->SetLanguage(Language::KR);
  // A size turns the gap between the two units into a space of that size.
  EXPECT_EQ(DecimalExtension::ToCurrencyString(12345000, 8), "1234만<size=8> </size>5000");
  EXPECT_EQ(DecimalExtension::ToDamageString(9999), "9999");
  EXPECT_EQ(DecimalExtension::ToPriceString(1234567.4), "1,234,567");
}

TEST(Texts, RefuseForbiddenWords) {
  TestStores stores;
  // The lists are read when it wakes.
  stores.object->SetActive(false);
  auto* texts = stores.object->Add<LanguageManager>();
  // The first line is a heading and the blank line ends the list, so "words" and "never" stay
  // allowed. The carriage return after foo must be stripped or foo would not match.
  texts->badEnAsset = "words\nfoo\r\nÄrger\n\nnever";
  texts->badKrAsset = "words\n바보";
  stores.object->SetActive(true);
  // Latin words match whole and without regard to case, and a digit beside them does not hide
  // them, so "foo1" is refused but "food" passes. Korean words match anywhere inside a longer one.
  for (const char* bad : {"foo", "A FOO!", "foo1", "so ärger", "큰바보들"})
    EXPECT_FALSE(texts->CanUseWord(bad)) << bad;
  for (const char* good : {"food", "fo", "never", "words", "Ärgern", ""})
    EXPECT_TRUE(texts->CanUseWord(good)) << good;
}

}  // namespace
