/*
 * Checks the rules that the game's tables and texts have to keep, and answers a line of text for
 * each breach it reports. Run calls one group of checks after another; they share a list of faults
 * and go on after a find, so that one bake shows many faults at once. The groups read cells
 * through View and leave common rules to Chain, Consecutive and NeedIds. An empty list is what
 * lets BakeTables go on to write.
 */
#include "Check.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <set>
#include <utility>

namespace {

using Rows = std::vector<std::size_t>;

// Made for a single Run, which moves the faults out. Tables and texts are held by reference and
// must outlive it.
class Checker {
 public:
  Checker(const Tables& tables, const Texts& texts) : tables(tables), texts(texts) {}

  std::vector<std::string> Run() {
    References();
    Stages();
    Curves();
    Equipment();
    Draws();
    Companions();
    SkillsAndMasteries();
    Quests();
    Seasons();
    Modes();
    return std::move(faults);
  }

 private:
  // One table with short ways to its cells.
  struct View {
    // A copy, because Of is mostly called with a literal, whose temporary string is gone when the
    // view is used. The table itself isn't copied.
    const std::string name;
    const Table& table;

    std::size_t Count() const { return table.rows.size(); }
    double Num(std::size_t row, const std::string& field) const { return table.Num(row, field); }
    std::string Text(std::size_t row, const std::string& field) const {
      return table.Text(row, field);
    }
    // A kind that is missing from a row counts as its first member, which nobody writes out.
    Rows Where(const std::function<bool(std::size_t)>& wanted) const {
      // Rows keep the order of the table, which Chain and the checks of neighbouring seasons build
      // on.
      Rows rows;
      for (std::size_t row = 0; row < Count(); ++row)
        if (wanted(row)) rows.push_back(row);
      return rows;
    }
    // Compares the text of the cell, not its number, so ids are passed to it as strings.
    Rows Where(const std::string& field, const std::string& text) const {
      return Where([&](std::size_t row) { return Text(row, field) == text; });
    }
    bool HasId(double id) const {
      return !Where([&](std::size_t row) { return Num(row, "id") == id; }).empty();
    }
  };

  View Of(const std::string& name) const { return {name, tables.at(name)}; }

  // Gives lines such as "Skill 10001: a level teaches only one skill". Where no single row is to
  // blame, `row` holds another hint or nothing.
  void Fault(const std::string& table, const std::string& row, const std::string& rule) {
    faults.push_back(table + " " + row + ": " + rule);
  }
  void Fault(const View& view, std::size_t row, const std::string& rule) {
    Fault(view.name, view.Text(row, "id"), rule);
  }
  // For ids that the game names itself. If one is gone, no other table need notice, so they are
  // listed by hand.
  void NeedIds(const std::string& table, std::initializer_list<int> ids) {
    for (const int id : ids)
      if (!Of(table).HasId(id)) Fault(table, std::to_string(id), "the game asks for this row");
  }
  // Rows whose ranges [from, to) follow each other from `first` on.
  void Chain(const std::string& table, const Rows& rows, const std::string& from,
             const std::string& to, double first) {
    // `first` moves on to the end of each row, even after a fault, so that one gap is reported
    // once: of 0-10, 12-20 and 20-30 only the second row is named.
    const View view = Of(table);
    if (rows.empty()) return Fault(table, "", "has no rows for " + from);
    for (const std::size_t row : rows) {
      if (view.Num(row, from) != first)
        Fault(view, row,
              from + " must be " + std::to_string(static_cast<long long>(first)) +
                  ", where the row before ends");
      if (view.Num(row, to) <= view.Num(row, from))
        Fault(view, row, to + " must lie above " + from);
      first = view.Num(row, to);
    }
  }
  void Chain(const std::string& table, const std::string& from, const std::string& to,
             double first) {
    // Takes the whole table, in its own order.
    Chain(table, Of(table).Where([](std::size_t) { return true; }), from, to, first);
  }
  // Ids or levels that count up by one from `first`.
  void Consecutive(const std::string& table, const std::string& field, double first) {
    // Stops at the first wrong row, since behind a gap the later ones would be off as well: of 1,
    // 2, 4, 5 only the 4 is reported.
    const View view = Of(table);
    for (std::size_t row = 0; row < view.Count(); ++row)
      if (view.Num(row, field) != first + row)
        return Fault(view, row, field + " must count up by 1");
  }

  // Looks through all tables for what can be checked without knowing their meaning: ids that stand
  // twice, texts that don't exist and rewards that point nowhere.
  void References() {
    // Fields are known by name alone, so a new field for a text has to be added here to be
    // checked.
    static const std::set<std::string> textFields = {
        "name_key",     "desc_key",     "skill_name_key", "skill_desc_key", "col_name_key",
        "col_desc_key", "dialogue_key", "bonus_name_key", "talk_01",        "talk_02",
        "talk_03",      "talk_04",      "talk_05"};
    for (const auto& [name, table] : tables) {
      const View view{name, table};
      std::set<double> ids;
      for (std::size_t row = 0; row < view.Count(); ++row) {
        // `insert` answers false in `second` if the id was there before, so the later row is the
        // one that is named.
        if (!ids.insert(view.Num(row, "id")).second) Fault(view, row, "the id stands twice");
        // A value of 0 or below stands for no text and passes.
        for (const std::string& field : table.fields)
          if (textFields.count(field) && view.Num(row, field) > 0 &&
              !texts.count(static_cast<int>(view.Num(row, field))))
            Fault(view, row, field + " names a text that isn't there: " + view.Text(row, field));
      }
      static const std::pair<const char*, const char*> rewards[] = {
          {"reward_type", "reward_key"},     {"n_reward_type", "n_reward_key"},
          {"v_reward_type", "v_reward_key"}, {"vv_reward_type", "vv_reward_key"},
          {"reward_type1", "reward_key1"},   {"reward_type2", "reward_key2"},
          {"reward_type3", "reward_key3"}};
      // Shop rows name their kind for the icon only.
      if (name == "Shop") continue;
      // Only pairs with both fields in the table are looked at, so most tables skip most of them.
      for (const auto& [type, key] : rewards) {
        if (!std::count(table.fields.begin(), table.fields.end(), type) ||
            !std::count(table.fields.begin(), table.fields.end(), key))
          continue;
        for (std::size_t row = 0; row < view.Count(); ++row) {
          const std::string kind = view.Text(row, type);
          // Other kinds, such as the graded EQUIP_4, leave `home` null, and their key isn't looked
          // up.
          const char* home = kind == "RUNE"         ? "Rune"
                             : kind == "CHEST"      ? "Chest"
                             : kind == "SKIN_PIECE" ? "Skins"
                             : kind == "EQUIP"      ? "EquipmentNew"
                                                    : nullptr;
          if (home && !Of(home).HasId(view.Num(row, key)))
            Fault(view, row, std::string(key) + " names no row of " + home);
        }
      }
    }
  }

  // Checks the ranges of the tables first, then walks the road stage by stage to see that
  // monsters, a boss and drops cover each one.
  void Stages() {
    Chain("Stage", "stage_min", "stage_max", 0);
    const View stages = Of("Stage"), waves = Of("WaveNew"), drops = Of("StageDrop");
    for (std::size_t row = 0; row < stages.Count(); ++row)
      if (stages.Num(row, "target_spawn_cnt") < 1)
        Fault(stages, row, "a stage needs kills to clear it, or a rebirth never ends");
    for (std::size_t row = 0; row < waves.Count(); ++row)
      if (waves.Num(row, "stage_max") == 0 || waves.Num(row, "maxHp") < 1)
        Fault(waves, row, "needs an end and hit points");
    if (!stages.Count()) return;
    // The road ends two stages below that.
    const int last = static_cast<int>(stages.Num(stages.Count() - 1, "stage_max")) - 2;
    // The range is half open, as in Chain: a stage equal to "stage_max" belongs to the next row.
    const auto covers = [](const View& view, std::size_t row, const char* type, int stage) {
      return view.Text(row, "cType") == type && view.Num(row, "stage_min") <= stage &&
             stage < view.Num(row, "stage_max");
    };
    for (int stage = 0; stage <= last; ++stage) {
      const std::string name = "of stage " + std::to_string(stage);
      const Rows normal =
          waves.Where([&](std::size_t row) { return covers(waves, row, "NORMAL", stage); });
      // Each kind of monster gets an equal share in whole numbers, times its rate. Four kinds get
      // 7 each, so at a rate of 1 they make 28 and fail, while three make 30. Without any kind the
      // loop doesn't run and the pool stays 0.
      double pool = 0;
      for (const std::size_t row : normal)
        pool += 30 / normal.size() * waves.Num(row, "spawn_rate");
      if (pool < 30) Fault("WaveNew", name, "the normal monsters don't fill a wave of 30");
      if (waves.Where([&](std::size_t row) { return covers(waves, row, "BOSS", stage); }).empty())
        Fault("WaveNew", name, "has no boss");
      for (const char* type : {"NORMAL", "BOSS"})
        if (drops.Where([&](std::size_t row) { return covers(drops, row, type, stage); }).empty())
          Fault("StageDrop", name, std::string("has no row for ") + type);
    }
  }

  // Checks the tables that are looked up by an amount or a level: a gap would leave values without
  // a row, an overlap would give them two.
  void Curves() {
    Chain("LevelExp", "last", "exp", 0);
    Consecutive("LevelExp", "lv", 1);
    Chain("RaidLevelExp", "last", "exp", 0);
    Chain("CharGrowth", "lv_min", "lv_max", 0);
    Chain("Membership", "vp_last", "vpoint", 0);
    Consecutive("Membership", "lv", 0);
    Chain("Mimic", "last", "exp", 0);
    // Levels start at 0 here, so a row's position equals its level. The model in Balance.cpp uses
    // one for the other.
    Consecutive("Mimic", "lv", 0);
    Chain("EquipExp", "last", "exp", 0);
    // Level and id both have to be the row's position plus 1, so they agree with each other too.
    Consecutive("EquipExp", "lv", 1);
    Consecutive("EquipExp", "id", 1);
    const View exp = Of("EquipExp");
    for (std::size_t row = 0; row < exp.Count(); ++row)
      if (exp.Num(row, "value") < 1 || exp.Num(row, "odds") <= 0)
        Fault(exp, row, "value and odds must be above 0");
    const View config = Of("GameConfig");
    std::set<std::string> keys;
    for (std::size_t row = 0; row < config.Count(); ++row) {
      if (!keys.insert(config.Text(row, "key")).second) Fault(config, row, "the key stands twice");
      // The value is read as a number for this key alone; other settings may hold any text.
      if (config.Text(row, "key") == "challenge_stone_value" &&
          std::stod(config.Text(row, "value")) <= 1)
        Fault(config, row, "must be above 1, or every hit fills all chests");
    }
    for (const char* key : {"guest_login_on", "mastery_reset_max", "challenge_stone_value"})
      if (!keys.count(key)) Fault("GameConfig", key, "the game can't do without it");
  }

  // Most of these rules see to it that a draw finds at least one piece, whatever grade, place or
  // mimic level comes up; the others keep the sets whole.
  void Equipment() {
    const View items = Of("EquipmentNew"), mimic = Of("Mimic");
    const auto visible = [&](std::size_t row) { return items.Text(row, "visible") == "Y"; };
    // These four places must have something to wear from the start; the remaining ones may be
    // empty.
    for (const char* type : {"BODY", "GLOVE", "SHOE", "WEAPON"})
      if (items
              .Where([&](std::size_t row) {
                return items.Num(row, "grade") == 1 && items.Text(row, "type") == type;
              })
              .empty())
        Fault("EquipmentNew", type, "a new player needs one of grade 1");
    // Each weight is a way of drawing with its own column, so all twenty pairs of grade and weight
    // need a visible piece.
    for (int grade = 1; grade <= 5; ++grade)
      for (const char* weight : {"rarity", "vip", "backstreet", "raidshop"})
        if (items
                .Where([&](std::size_t row) {
                  return visible(row) && items.Num(row, "grade") == grade &&
                         items.Num(row, weight) >= 1;
                })
                .empty())
          Fault("EquipmentNew", "grade " + std::to_string(grade),
                std::string("nothing to draw by ") + weight);
    const View sets = Of("EquipmentSet"), book = Of("EquipCollection");
    // The two tables are matched by row number below, so a difference in length is a fault of its
    // own.
    if (sets.Count() != book.Count())
      Fault("EquipCollection", "", "needs one row a set, in the sets' order");
    for (std::size_t row = 0; row < sets.Count(); ++row) {
      const double set = sets.Num(row, "set_id");
      // The number follows from the position: the row at index 8 must be 10009, the last set of
      // grade 4.
      if (set != 10001 + row) Fault(sets, row, "sets count up from 10001");
      if (row < book.Count() && book.Num(row, "set_id") != set)
        Fault(book, row, "stands in another order than the sets");
      // Pairs of type and index, so that two pieces for the same place count once and can't hide a
      // missing one.
      std::set<std::pair<std::string, double>> places;
      for (const std::size_t item :
           items.Where([&](std::size_t i) { return items.Num(i, "set_id") == set; })) {
        places.emplace(items.Text(item, "type"), items.Num(item, "index"));
        if (items.Num(item, "grade") != (set < 10010 ? 4 : 5))
          Fault(items, item, "grade 4 ends with set 10009, grade 5 starts with 10010");
        if (!visible(item) || items.Num(item, "rarity") < 1)
          Fault(items, item, "a piece of a set must come out of the mimic");
      }
      if (places.size() != 8) Fault(sets, row, "needs eight pieces, two of them accessories");
    }
    // Grades 1 to 3 are drawn by mimic level, so each level needs a piece whose range holds it,
    // both ends included.
    for (std::size_t row = 0; row < mimic.Count(); ++row) {
      const double level = mimic.Num(row, "lv");
      for (int grade = 1; grade <= 3; ++grade)
        if (items
                .Where([&](std::size_t i) {
                  return visible(i) && items.Num(i, "grade") == grade &&
                         items.Num(i, "rarity") >= 1 && items.Num(i, "mimic_min_lv") <= level &&
                         level <= items.Num(i, "mimic_lv");
                })
                .empty())
          Fault(mimic, row, "nothing to draw of grade " + std::to_string(grade));
      // Both ends belong to the range: 10003 to 10006 is a difference of 3 and uses all four
      // weights.
      const double first = mimic.Num(row, "min_set_id"), last = mimic.Num(row, "set_id");
      if (last - first > 3) Fault(mimic, row, "has weights for four sets only");
      for (double set = first; set <= last; ++set)
        if (sets.Where([&](std::size_t i) { return sets.Num(i, "set_id") == set; }).empty())
          Fault(mimic, row, "may give a set that isn't there");
    }
    const View options = Of("EquipAdditional");
    // Each place has its own column, where 1 marks the options it may get. A weight of 0 would
    // keep such an option from being drawn.
    for (const char* slot : {"w", "sw", "h", "b", "g", "s", "a"})
      if (options
              .Where([&](std::size_t row) {
                return options.Num(row, slot) == 1 && options.Num(row, "weight") > 0;
              })
              .empty())
        Fault("EquipAdditional", slot, "a reroll finds nothing for this place");
    // Divided by less than 1, the value would grow instead of shrink.
    for (const std::size_t row : options.Where("option_type", "HP_TO_ATK"))
      if (options.Num(row, "value") < 1) Fault(options, row, "is a divisor: at least 1");
    NeedIds("EquipmentNew", {11001, 12002, 12102, 12202, 12302, 12402, 12502, 12602, 13003, 13103,
                             13203, 13303, 13403, 13503});
    NeedIds("Skins", {10001});
  }

  // Looks for draws that have nothing to give, above all those that are repeated until something
  // fits.
  void Draws() {
    NeedIds("Chest", {80004, 80101, 80102, 80103, 80201, 80401});
    const View chests = Of("Chest"), rewards = Of("ChestReward");
    for (std::size_t row = 0; row < chests.Count(); ++row) {
      // `fixed` adds up the pieces whose grade is set, `other` the weights for the rest. A chest
      // of 10 with 4 fixed ones still draws 6 and needs a weight besides EQUIP_4.
      double fixed = 0, other = 0;
      for (const char* grade : {"equip_1", "equip_2", "equip_3", "equip_4", "equip_5"})
        fixed += chests.Num(row, grade);
      for (const std::size_t r : rewards.Where("chest_id", chests.Text(row, "id")))
        if (rewards.Text(r, "reward_type") != "EQUIP_4") other += rewards.Num(r, "weight");
      if (chests.Num(row, "equip_count") > fixed && other <= 0)
        Fault(chests, row, "draws equipment, but no grade but the fourth has a weight");
    }
    // The sure companion has to be of grade 2 or higher, so at least one of these grades needs a
    // weight.
    double high = 0;
    for (const std::size_t row : rewards.Where("chest_id", "90001")) {
      const std::string type = rewards.Text(row, "reward_type");
      if (type == "HEROES") Fault(rewards, row, "a companion's draw needs a grade");
      if (type == "HEROES_2" || type == "HEROES_3" || type == "HEROES_4")
        high += rewards.Num(row, "weight");
    }
    if (high <= 0) Fault("ChestReward", "90001", "the sure companion is drawn for ever");

    // Every difficulty needs an offer for each price that isn't equipment; rows with EQUIP don't
    // count, nor do those without weight.
    const View rebirth = Of("RebirthShop");
    for (const char* difficulty : {"Normal", "Hard", "VeryHard", "Hell", "INFERNO", "CHAOS",
                                   "ABYSS", "VOID", "ANOTHERWORLD", "DEVILDOM"})
      for (const char* price : {"FREE", "STONE", "JEWEL"})
        if (rebirth
                .Where([&](std::size_t row) {
                  return rebirth.Text(row, "difficulty") == difficulty &&
                         rebirth.Text(row, "price_type") == price &&
                         rebirth.Num(row, "weight") > 0 &&
                         !rebirth.Text(row, "reward_type").starts_with("EQUIP");
                })
                .empty())
          Fault("RebirthShop", difficulty, std::string("the shop looks for ever for ") + price);

    const View jackpot = Of("Jackpot");
    const Rows mine = jackpot.Where("key", "MINE");
    // The place in the list must match the rank, so three rows in the wrong order fail too. Ends
    // at the first fault, as the later ranks would mostly repeat it.
    for (std::size_t i = 0; i < 3; ++i)
      if (i >= mine.size() || jackpot.Num(mine[i], "rank") != i + 1)
        return Fault("Jackpot", "MINE", "needs the ranks 1, 2 and 3 in order");
  }

  void Companions() {
    const View heroes = Of("Heroes"), upgrade = Of("HeroesUpgrade"), maze = Of("HeroesMaze");
    for (std::size_t row = 0; row < heroes.Count(); ++row) {
      const double grade = heroes.Num(row, "grade");
      // Dividing by 10000 leaves the first digit: 20010 gives 2 and must have grade 2.
      if (grade > 4 || std::floor(heroes.Num(row, "id") / 10000) != grade)
        Fault(heroes, row, "the id starts with the grade, 1 to 4");
    }
    // Each grade needs someone who is shown and has a weight, and a row for each star from 0 to 5,
    // which makes 24 rows of upgrades.
    for (int grade = 1; grade <= 4; ++grade) {
      const std::string name = "grade " + std::to_string(grade);
      if (heroes
              .Where([&](std::size_t row) {
                return heroes.Num(row, "grade") == grade && heroes.Text(row, "show") == "true" &&
                       heroes.Num(row, "rarity") > 0;
              })
              .empty())
        Fault("Heroes", name, "nobody to call");
      for (int star = 0; star <= 5; ++star)
        if (upgrade
                .Where([&](std::size_t row) {
                  return upgrade.Num(row, "grade") == grade && upgrade.Num(row, "enhance") == star;
                })
                .empty())
          Fault("HeroesUpgrade", name, "no row for star " + std::to_string(star));
    }
    NeedIds("Heroes", {10005, 20010, 30001, 30004, 40003, 40004, 40005, 40007});
    // A 0 marks an empty place in the maze and is fine; any other id must exist.
    for (std::size_t row = 0; row < maze.Count(); ++row)
      for (const char* field : {"h_1_id", "h_2_id", "h_3_id", "h_4_id", "h_5_id"})
        if (maze.Num(row, field) > 0 && !heroes.HasId(maze.Num(row, field)))
          Fault(maze, row, std::string(field) + " names nobody");
  }

  void SkillsAndMasteries() {
    const View skills = Of("Skill"), masteries = Of("Mastery");
    // Two skills at the same level are a fault, named at the later row.
    std::set<double> levels;
    for (std::size_t row = 0; row < skills.Count(); ++row)
      if (!levels.insert(skills.Num(row, "unlock_lv")).second)
        Fault(skills, row, "a level teaches only one skill");
    NeedIds("Skill", {10001, 10002, 10003, 10004, 10101, 10102, 10103, 10104, 10201, 10202, 10203,
                      10204, 10301, 10302, 10303, 10304});
    const View runes = Of("Rune");
    // Ids are built from kind and number: kind 2 with number 3 is 20001 + 200 + 2 = 20203.
    for (int kind = 0; kind < 5; ++kind)
      for (int number = 1; number <= 5; ++number)
        NeedIds("Rune", {20001 + kind * 100 + number - 1});
    if (runes.Where("grade", "2").empty()) Fault("Rune", "grade 2", "nothing to trade pieces for");
    // The number of masteries in one tier, tree by tree; both tiers of a tree have the same. Tree
    // 3, tier 2, stat 7 is 30207.
    const int sizes[] = {6, 6, 7, 7, 7};
    for (int tree = 1; tree <= 5; ++tree) {
      for (int tier = 1; tier <= 2; ++tier)
        for (int stat = 1; stat <= sizes[tree - 1]; ++stat)
          NeedIds("Mastery", {tree * 10000 + tier * 100 + stat});
      // The third tier has a single mastery, such as 30301.
      NeedIds("Mastery", {tree * 10000 + 301});
    }
    // Discounts and cooldowns that reach 100 % would make things free, or refund.
    for (const int id : {30102, 30103, 40104, 40105, 40106}) {
      // Adds the effect at the highest level over both tiers, whose ids lie 100 apart. A base of
      // 0.05 and nine increments of 0.01 make 0.14, and two such tiers 0.28. The limit of 0.95
      // keeps a rest.
      double sum = 0;
      for (std::size_t row = 0; row < masteries.Count(); ++row)
        if (masteries.Num(row, "id") == id || masteries.Num(row, "id") == id + 100)
          sum += masteries.Num(row, "base_rate") +
                 masteries.Num(row, "inc_rate") * (masteries.Num(row, "max_level") - 1);
      if (sum >= 0.95)
        Fault("Mastery", std::to_string(id), "with its second tier it takes off too much");
    }
    for (std::size_t row = 0; row < masteries.Count(); ++row)
      if (masteries.Num(row, "next_level") > 10)
        Fault(masteries, row, "asks for more than an earlier node can reach");
  }

  // Covers targets that can be reached, milestones the screen expects, missions that open parts of
  // the game, and the days of the calendar.
  void Quests() {
    const View quests = Of("Quest"), achievements = Of("Achievement"), guide = Of("GuideMission");
    for (const View& view : {quests, achievements})
      for (std::size_t row = 0; row < view.Count(); ++row)
        if (view.Num(row, "value") < 1) Fault(view, row, "a target is at least 1");
    // The quests of this set must run once, without a term that starts them over.
    for (const std::size_t row : quests.Where("set_id", "1004"))
      if (quests.Text(row, "term") != "ONCE") Fault(quests, row, "would be reset at every login");
    NeedIds("Achievement", {10501, 10502, 10503});
    for (const char* qid : {"QUEST_DAILY_DONE_1", "QUEST_DAILY_DONE_2", "QUEST_DAILY_DONE_3",
                            "QUEST_WEEKLY_DONE_1", "QUEST_WEEKLY_DONE_2", "QUEST_WEEKLY_DONE_3"})
      if (quests.Where("qid", qid).empty()) Fault("Quest", qid, "a milestone of the screen");

    // Missions follow each other by id, so there may be no gap from 10001 on.
    Consecutive("GuideMission", "id", 10001);
    for (std::size_t row = 0; row < guide.Count(); ++row) {
      const std::string type = guide.Text(row, "type");
      if (type == "NONE") Fault(guide, row, "nothing reports this mission");
    }
    // Finishing these missions opens something in the game, so the guide must hold each type at
    // least once.
    for (const char* gate : {"LEVELUP_EQUIPMENT",
                             "USE_AUTO_SKILL",
                             "GET_COIN_BONUS",
                             "UPGRADE_MASTERY",
                             "CLEAR_COIN_DUNGEON",
                             "CLEAR_EQUIP_DUNGEON",
                             "CLEAR_EXP_DUNGEON",
                             "GET_QUEST_REWARD",
                             "OPEN_CHEST",
                             "UPGRADE_STATS_STONE",
                             "TRY_CHALLENGE_TREASURE",
                             "TRY_CHALLENGE_TOWER",
                             "TRY_CHALLENGE_BOSS",
                             "TAMPERING_EQUIP",
                             "CHECK_COLLECTION",
                             "CHECK_SHOP_TICKET",
                             "KILL_MINIONS",
                             "AUTO_EQUIP",
                             "UPGRADE_SKILL",
                             "EQUIP_RUNE"})
      if (guide.Where("type", gate).empty())
        Fault("GuideMission", gate, "what this mission opens would stay shut");

    const View days = Of("Attendance");
    // Holds the last day seen for each set. A new entry starts at 0, so the first row of a set
    // must be day 1, and rows of different sets may be mixed.
    std::map<double, double> last;
    for (std::size_t row = 0; row < days.Count(); ++row) {
      double& day = last[days.Num(row, "set_id")];
      if (days.Num(row, "day") != ++day) Fault(days, row, "days count up from 1");
    }
    // After the loop the map holds the length of each set. A set that is missing is created here
    // with 0 and fails as well.
    if (last[1001] != 7 || last[1002] != 3) Fault("Attendance", "", "the events last 7 and 3 days");
    // Set 0 is the calendar that the events are measured against.
    for (const auto& [set, day] : last)
      if (day > last[0]) Fault("Attendance", "", "no event may outlast the calendar");
  }

  // Checks what runs by date or rank: passes without gaps, rewards that rise step by step, the
  // comeback journey and the ranking groups.
  void Seasons() {
    const View passes = Of("PassEvent"), steps = Of("PassReward"), comeback = Of("ComebackEvent");
    // The kinds by their numbers: stage, seven days, maze, forest, frozen, spring, raid.
    for (const char* type : {"1", "2002", "3002", "4001", "4002", "4003", "4004"}) {
      // Dates are compared as text, which follows time as long as they are written year first with
      // two digits for month and day. Rows must stand in the order of time, since the first and
      // last are taken as the ends.
      const Rows rows = passes.Where("type", type);
      if (rows.empty() || passes.Text(rows.front(), "start") > "2026-01-01" ||
          passes.Text(rows.back(), "end") < "2036-01-01")
        Fault("PassEvent", std::string("type ") + type, "doesn't last from 2026 to 2036");
      for (std::size_t i = 0; i < rows.size(); ++i) {
        // The first season has none before it. Later ones must start on the very day the last one
        // ends, as the texts are compared for equality.
        if (i && passes.Text(rows[i], "start") != passes.Text(rows[i - 1], "end"))
          Fault(passes, rows[i], "leaves a gap after the season before");
        if (steps.Where("set_id", passes.Text(rows[i], "set_id")).empty())
          Fault(passes, rows[i], "has no rewards");
      }
    }
    // Does what Chain does, but for many sets in one table: each set keeps its own end, starting
    // at 0.
    std::map<double, double> value;
    for (std::size_t row = 0; row < steps.Count(); ++row) {
      double& before = value[steps.Num(row, "set_id")];
      if (steps.Num(row, "last") != before || steps.Num(row, "value") <= before)
        Fault(steps, row, "steps rise, each from where the last ends");
      before = steps.Num(row, "value");
    }
    for (std::size_t row = 0; row < comeback.Count(); ++row) {
      // The quests of the journey and the rewards of its pass are matched by number, so the two
      // lists must be of the same length.
      const Rows journey = Of("Quest").Where("set_id", comeback.Text(row, "quest_set_id"));
      const Rows track = steps.Where("set_id", comeback.Text(row, "pass_set_id"));
      if (journey.empty() || journey.size() != track.size())
        Fault(comeback, row, "needs one reward for each step of the journey");
    }

    const View groups = Of("RankingGroup"), prizes = Of("RankingReward");
    for (const char* mode : {"1001", "1002", "1003", "10001", "20001", "20002", "20003"}) {
      const Rows rows = groups.Where("mode_id", mode);
      // Ranks start at 1, and the upper end isn't part of the group.
      Chain("RankingGroup", rows, "ranking_min", "ranking_max", 1);
      // The last group must reach a million, so that late ranks find a group too. An empty list is
      // left to Chain, which has reported it.
      if (!rows.empty() && groups.Num(rows.back(), "ranking_max") < 1e6)
        Fault("RankingGroup", mode, "a player of low rank could never go on");
      // The prize must fit both the mode and the group, since group numbers alone may repeat
      // between modes.
      for (const std::size_t row : rows)
        if (prizes
                .Where([&](std::size_t r) {
                  return prizes.Text(r, "mode_id") == mode &&
                         prizes.Num(r, "group_key") == groups.Num(row, "ranking_group");
                })
                .empty())
          Fault(groups, row, "has no reward");
    }
    for (const char* content : {"RAID_S2", "MAZE_S2"})
      if (Of("Season").Where("content_type", content).empty())
        Fault("Season", content, "the mode would never open");
  }

  // Checks that each mode has a field, a dragon or a keeper's line for every level and kind it
  // offers.
  void Modes() {
    for (const char* table : {"Forest", "Frozen", "Spring", "HeroesMaze"})
      Consecutive(table, "id", 1);
    const View dungeon = Of("Dungeon");
    for (const char* type : {"COIN", "EQUIP", "EXP"})
      for (int level = 1; level <= 35; ++level) {
        // A level may be spread over several rows, so their counts are added up: rows of 2 and 3
        // monsters are enough.
        double count = 0;
        for (const std::size_t row : dungeon.Where("dType", type))
          if (dungeon.Num(row, "lv") == level) count += dungeon.Num(row, "count");
        if (count < 5)
          Fault("Dungeon", std::string(type) + " " + std::to_string(level),
                "needs five monsters for its recommended power");
      }
    const View raid = Of("Raid");
    for (const char* type : {"RED", "GREEN", "BLUE", "GOLD"})
      for (int level = 1; level <= 30; ++level) {
        const Rows rows = raid.Where([&](std::size_t row) {
          return raid.Text(row, "raid_type") == type && raid.Num(row, "lv") == level;
        });
        // The reward is looked up under the id of the first row that fits; further rows for the
        // same dragon and level aren't looked at.
        if (rows.empty() || !Of("RaidReward").HasId(raid.Num(rows[0], "id")))
          Fault("Raid", std::string(type) + " " + std::to_string(level), "no dragon, or no reward");
      }
    const View waves = Of("ChallengeWave");
    // Both wave 0 and wave 1 must have a row in each of the three modes.
    for (const char* mode : {"1001", "1002", "1003"})
      for (const int wave : {0, 1})
        if (waves
                .Where([&](std::size_t row) {
                  return waves.Text(row, "mode_id") == mode && waves.Num(row, "wave") == wave;
                })
                .empty())
          Fault("ChallengeWave", mode, "starts with an empty field");
    NeedIds("Shop", {90001, 90005, 90101, 90201, 90204, 90401, 90901, 91001, 91204, 91301, 93001,
                     93002, 93003, 93004});
    for (const char* type : {"MIMIC_EQUIP", "MIMIC_HEROES", "BACKSTREET", "RAIDSHOP"})
      if (Of("Dialogue").Where("type", type).size() < 2)
        Fault("Dialogue", type, "a keeper needs more than one line");
  }

  const Tables& tables;
  const Texts& texts;
  // In the order in which the checks in Run find them, which is also the order BakeTables prints.
  std::vector<std::string> faults;
};

}  // namespace

std::vector<std::string> CheckContent(const Tables& tables, const Texts& texts) {
  return Checker(tables, texts).Run();
}
