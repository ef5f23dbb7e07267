/*
 * Holds the real tables and texts to their rules and tries the tools that read them. The fixture's
 * tests take the tables from Real(), check them as they are, send them through the game's records
 * and back, and then break single cells to see that the checks speak up. The translation and
 * formula tests after them need no tables and bring small inputs of their own.
 */
#include <gmock/gmock.h>

#include "Bake.h"
#include "Check.h"
#include "Formula.h"
#include "RealTables.h"
#include "data/spec/PurchaseProductID.h"
#include "data/spec/ServerSpecData.h"
#include "engine/json/Json.h"
#include "localserver/Json.h"

namespace {

using testing::HasSubstr;
using testing::IsEmpty;

// The texts are loaded once for the whole suite and the tables belong to Real(), so tests share
// both. A test that wants to change a cell has to work on a copy.
class ContentTest : public testing::Test {
 protected:
  static void SetUpTestSuite() { texts = new Texts(LoadTexts(CONTENT)); }
  static void TearDownTestSuite() { delete texts; }

  const Tables* tables = &Real().tables;
  const std::vector<std::string>& order = Real().order;
  static inline Texts* texts;
};

TEST_F(ContentTest, KeepsItsRules) {
  EXPECT_THAT(CheckContent(*tables, *texts), IsEmpty());
  EXPECT_THAT(CheckTexts(*texts, LoadTranslations(CONTENT)), IsEmpty());
}

TEST_F(ContentTest, PlayersGrowAsPromised) { EXPECT_EQ(ShowBalance(*tables), 0); }

// Every cell arrives in the game's own records, and none is lost on a field of another name.
TEST_F(ContentTest, TheGameReadsEveryCell) {
  // The tables go out as text, into the records and out again. A field the records don't know is
  // lost on the way and shows up as a missing value.
  ServerSpecData data;
  const engine::JsonError error = engine::FromJson(SpecText(*tables, order), data);
  ASSERT_FALSE(error) << error.Text();
  const std::string written = engine::ToJson(data);
  const auto read = localserver::ParseJson(written, 4);
  ASSERT_TRUE(read);
  for (const auto& [name, table] : *tables) {
    const auto& rows = (*read)[name].items;
    ASSERT_EQ(rows.size(), table.rows.size()) << name;
    for (std::size_t r = 0; r < rows.size(); ++r)
      for (std::size_t f = 0; f < table.fields.size(); ++f) {
        const std::string& cell = table.rows[r][f];
        const std::string got(rows[r][table.fields[f]].raw);
        // An empty cell may come back as whatever the record holds by default, and a whole number
        // may gain a \".0\", as 5 becomes 5.0.
        if (cell.empty() || got == cell || got == cell + ".0") continue;
        // Only a number may be written in another way.
        ASSERT_TRUE(std::isdigit(got[0]) && std::stod(got) == std::stod(cell))
            << name << ' ' << table.rows[r][0] << ' ' << table.fields[f] << ": " << cell
            << " became " << got;
      }
  }
}

TEST_F(ContentTest, ProductsAreCalledAsTheGameKnowsThem) {
  // The id is the number of the enum and pid its name. Both must agree, or one product would be
  // sold under the name of another.
  const Table& shop = tables->at("Shop");
  for (std::size_t row = 0; row < shop.rows.size(); ++row)
    EXPECT_EQ(shop.Text(row, "pid"),
              engine::EnumName(static_cast<PurchaseProductID>(shop.Num(row, "id"))));
}

// Each case breaks one cell of the real tables.
TEST_F(ContentTest, BrokenCellsAreNamed) {
  // The value is written as the raw cell, so text brings its own quotes. An empty fault marks a
  // change that has to be accepted.
  const struct {
    const char *table, *id, *field, *value, *fault;
  } cases[] = {
      {"Stage", "7", "target_spawn_cnt", "0", "Stage 7: a stage needs kills"},
      {"Stage", "7", "stage_min", "61", "Stage 7: stage_min must be 60"},
      {"WaveNew", "4", "spawn_rate", "0", "WaveNew of stage 10: the normal monsters don't fill"},
      {"WaveNew", "1003", "cType", "\"NORMAL\"", "WaveNew of stage 20: has no boss"},
      {"StageDrop", "1100", "cType", "\"NORMAL\"", "StageDrop of stage 999: has no row for BOSS"},
      {"LevelExp", "9", "exp", "1", "LevelExp 9: exp must lie above last"},
      {"EquipmentNew", "14101", "set_id", "10002", "EquipmentSet 10001: needs eight pieces"},
      {"Mimic", "1", "set_id", "10099", "Mimic 1: has weights for four sets only"},
      {"RebirthShop", "104", "price_type", "\"COIN\"", ""},
      {"Quest", "10001", "name_key", "5", "Quest 10001: name_key names a text that isn't there"},
      {"Quest", "10501", "term", "\"EVENT\"", "Quest 10501: would be reset at every login"},
      {"GuideMission", "10011", "type", "\"NONE\"", "GuideMission 10011: nothing reports"},
      {"Mastery", "40105", "inc_rate", "0.1", "Mastery 40105: with its second tier it takes off"},
      {"Skill", "10101", "unlock_lv", "1", "a level teaches only one skill"},
      {"Heroes", "30001", "id", "30099", "Heroes 30001: the game asks for this row"},
      {"PassReward", "3", "value", "1", "PassReward 3: steps rise"},
      {"RankingGroup", "40", "ranking_max", "6000", "RankingGroup 10001: a player of low rank"},
      {"GuideMission", "10019", "reward_key", "1", "reward_key names no row of Rune"},
  };
  for (const auto& broken : cases) {
    // A fresh copy for each case, so that faults don't add up and the shared tables stay whole.
    Tables changed = *tables;
    Table& table = changed.at(broken.table);
    bool found = false;
    for (auto& row : table.rows)
      if (row[table.Field("id")] == broken.id) {
        row[table.Field(broken.field)] = broken.value;
        found = true;
      }
    // If the row is gone from the tables, the case would break nothing and prove nothing.
    ASSERT_TRUE(found) << broken.table << ' ' << broken.id;
    const std::vector<std::string> faults = CheckContent(changed, *texts);
    if (*broken.fault)
      EXPECT_THAT(faults, testing::Contains(HasSubstr(broken.fault)));
    else
      EXPECT_THAT(faults, IsEmpty()) << "one of several offers may go";
  }
}

TEST(TranslationTest, KeepsPlacesAndMarkup) {
  // Places may change their order but none may be lost or added. Plural forms go by the language:
  // Russian needs three, Japanese may do without.
  const struct {
    const char *language, *english, *text, *fault;
  } cases[] = {
      {"DE", "{0} of {1}", "{1}: {0}", ""},
      {"DE", "{0} of {1}", "{0}", "{1} is missing"},
      {"DE", "Be kind", "{0} lieb", "{0} is too much"},
      {"RU", "{0} {0|hour|hours}", "{0} {0|час|часа|часов}", ""},
      {"RU", "{0} hours", "{0} {0|час|часов}", "needs 3 forms"},
      {"JP", "{0} {0|hour|hours}", "{0}時間", ""},
      {"DE", "<b>{0}</b>!", "<b>{0}!", "has other <markup>"},
      {"DE", "{0} left", "noch {0", "a brace stands alone"},
  };
  for (const auto& wanted : cases) {
    const std::string fault = TranslationFault(wanted.language, wanted.english, wanted.text);
    EXPECT_THAT(fault, HasSubstr(wanted.fault)) << wanted.text;
    // Every text contains the empty string, so the check above can't fail for a good translation;
    // this one decides there.
    EXPECT_EQ(fault.empty(), !*wanted.fault) << wanted.text << ": " << fault;
  }
}

TEST(TranslationTest, EqualTextsShareARow) {
  Texts texts;
  texts[1] = {"Open", "", "verb"};
  texts[2] = {"Open", "", "verb"};
  texts[3] = {"Open", "", "adjective"};
  texts[4] = {"Close", "", ""};
  // Rows 1 and 2 have the same English and the same note, so the translation of 2 serves both. Row
  // 3 has another note and stays English. Row 4 was translated from \"Shut\", which now reads
  // \"Close\".
  const auto german = Translate(texts, {{2, {"Öffnen", "Open"}}, {4, {"Schließen", "Shut"}}});
  EXPECT_EQ(german.at(1).text, "Öffnen");
  EXPECT_EQ(german.at(3).text, "Open");
  EXPECT_TRUE(german.at(3).missing);
  EXPECT_EQ(german.at(4).text, "Schließen") << "an old translation is better than none";
  EXPECT_EQ(german.at(4).before, "Shut");
}

TEST(FormulaTest, Evaluates) {
  Formulas formulas;
  formulas.Define("# a remark\ntwice(x) = 2 * x\n");
  // Evaluates with i = 7 as the only known name. Any other gets nullptr, which has to end in an
  // exception.
  const auto text = [&](const char* expression) {
    const Value value = formulas.Evaluate(expression, [](const std::string& name) -> const Value* {
      // Static, because its address is handed out and used after this lookup has returned.
      static const Value i = Number(7);
      return name == "i" ? &i : nullptr;
    });
    return std::holds_alternative<Number>(value) ? WholeText(std::get<Number>(value))
                                                 : std::get<std::string>(value);
  };
  // 151 digits, far more than a double could keep, so whole numbers have to be exact.
  EXPECT_EQ(text("10^150 + 1"), "1" + std::string(149, '0') + "1");
  // The power binds before the sign: -(2^2) + (7 % 4) * 10 = -4 + 30 = 26.
  EXPECT_EQ(text("-2^2 + i % 4 * 10"), "26");
  // 2 * 7 - floor(3.5) = 14 - 3 = 11.
  EXPECT_EQ(text("twice(i) - floor(i / 2)"), "11");
  EXPECT_EQ(text("sig(987654, 2)"), "990000");
  EXPECT_EQ(text("if(i >= 7, \"EQ_\" + text(i), 0)"), "EQ_7");
  // 7 % 3 = 1 picks the second choice, as they are counted from 0.
  EXPECT_EQ(text("pick(i % 3, \"a\", \"b\")"), "b");
  // 2024 is a leap year: two days after the 28th come the 29th and then March.
  EXPECT_EQ(text("date(\"2024-02-28\", 2)"), "2024-03-01T00:00:00Z");
  EXPECT_THROW(text("unheard + 1"), std::runtime_error);
  EXPECT_THROW(text("1 / (i - 7)"), std::runtime_error);
}

}  // namespace
