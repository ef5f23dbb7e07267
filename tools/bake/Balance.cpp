// How a player who spends sensibly grows: a rough model of the fight, run over the real tables.
// It leaves out runes, options, collections and friendships, so people do a little better.
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <random>

#include "Bake.h"
#include "Tables.h"

namespace {

// The defaults describe an empty place: it adds nothing to the sums, and a piece with any attack
// or health beats it.
struct Item {
  double attack = 0, speed = 0, health = 0, critical = 0;
  int grade = 1, set = 0, place = 0, minimum = 0, maximum = 0;
};

// The state of one player and the rules that move it. Minute, Away and Daily bring something in
// and let Spend use it up; the fighting values are worked out afresh from that state whenever they
// are asked for. The tables are held by reference and must outlive the player.
class Player {
 public:
  explicit Player(const Tables& tables) : tables(tables) {
    const Table& growth = tables.at("CharGrowth");
    for (std::size_t row = 0; row < growth.rows.size(); ++row)
      bands.push_back({growth.Num(row, "lv_min"), growth.Num(row, "lv_max"), growth.Num(row, "atk"),
                       growth.Num(row, "hp")});
    const Table& equipment = tables.at("EquipmentNew");
    static const char* types[] = {"WEAPON", "SUB_WEAPON", "BODY", "HEAD", "GLOVE", "SHOE", "ACC"};
    for (std::size_t row = 0; row < equipment.rows.size(); ++row) {
      const std::string type = equipment.Text(row, "type");
      // The place is an index into `wearing`. Accessories start at 6, so their indexes 0 and 1
      // fill the places 6 and 7.
      const int place = static_cast<int>(std::find(types, types + 7, type) - types) +
                        static_cast<int>(equipment.Num(row, "index"));
      items.push_back({equipment.Num(row, "atk"), equipment.Num(row, "atk_speed"),
                       equipment.Num(row, "hp"), equipment.Num(row, "cri_power"),
                       static_cast<int>(equipment.Num(row, "grade")),
                       static_cast<int>(equipment.Num(row, "set_id")), place,
                       static_cast<int>(equipment.Num(row, "mimic_min_lv")),
                       static_cast<int>(equipment.Num(row, "mimic_lv"))});
    }
  }

  // `worn` starts at 1, so a player without gear keeps the grown attack. Talent stops at 0.72,
  // reached with 180 mastery points, and counts twice: 1.72 * 1.72 is about 2.96.
  double Attack() const {
    double worn = 1;
    for (const Item& item : wearing) worn += item.attack * Strength(item);
    const double talent = 0.012 * std::min(60.0, masteryPoints / 3);
    return (Grown(coinLevel[0], 0) + 2 * Grown(stoneLevel, 0)) * worn * (1 + talent) * (1 + talent);
  }
  double Health() const {
    double worn = 1;
    for (const Item& item : wearing) worn += item.health * Strength(item);
    return Grown(coinLevel[1], 1) * worn;
  }
  double Speed() const {
    double speed = 1;
    for (const Item& item : wearing) speed += item.speed * Strength(item);
    return std::min(10.0, speed);
  }
  // Whole numbers divide here: at level 20 there are min(4, 1 + 3) skills, each 1.2 strong, which
  // makes 5 * 4 * 1.2 = 24. The party joins at stage index 89 and on day 30 adds 5 * 0.35 = 1.75.
  double Damage() const {
    double critical = 0.5 + 0.003 * coinLevel[2];
    for (const Item& item : wearing) critical += item.critical * Strength(item);
    const double skills = 5 * std::min(4, 1 + level / 6) * (1 + std::min(10, level / 10) * 0.1);
    const double party = best < 89 ? 0 : std::min(5.0, 1 + day / 5) * (0.15 + day / 150);
    return Attack() * (1 + 0.15 * critical) * (Speed() + skills + party);
  }

  // One minute of play; answers the coins earned.
  void Minute() {
    const Wave wave = At(stage);
    const double damage = Damage();
    // Kills are bound by speed as well as by damage: at speed 1 no more than 2 a second, or 120 a
    // minute, however strong the player is.
    const double kills = 60 * std::min(1.2 * Speed() + 0.8, damage / wave.health);
    Earn(kills, wave);
    Spend();
    // The kills of a stage, the boss and the way to the next one.
    double seconds = 60;
    // The last climb may overrun the minute. At finds the bosses from row 300 on, behind three
    // rows for each of a hundred worlds, so 999 is the last stage it can look up.
    while (seconds > 0 && stage < 999) {
      const Wave now = At(stage);
      // The boss must fall within 30 seconds and hits every 1.5 seconds: a fight of 15 seconds
      // costs ten of its attacks, which health has to cover.
      const double bossTime = now.bossHealth / Damage();
      const double taken = now.bossAttack * bossTime / 1.5;
      if (bossTime > 30 || taken > Health()) break;
      // Time for the kills, the boss and 6 seconds on the way: 30 kills at 2 a second and a boss
      // of 9 seconds take 30.
      seconds -= now.target / std::min(1.2 * Speed() + 0.8, Damage() / now.health) + bossTime + 6;
      ++stage;
      best = std::max(best, stage);
    }
  }

  // The night, or a day at work: up to eight hours at the idle rate.
  void Away(double perMinute) {
    Earn(480 * perMinute, At(stage));
    Spend();
  }

  // Quests, attendance and the like of a day.
  void Daily() {
    // With the 300 jewels of the start, the first day has 1200: two draws at 500 each, and 200 are
    // kept.
    jewels += 900;
    keys += 4;
    Spend();
  }

  // `stage` and `best` count from 0. `earned` is a running total that spending doesn't lower.
  int stage = 0, best = 0, level = 1;
  double day = 0, earned = 0, coins = 0, stones = 0;
  // Attack, health and critical come first. The last two cost coins like the others but don't
  // enter the fighting values.
  std::array<double, 5> coinLevel{1, 1, 1, 1, 1};
  // `essence` is a running total too: ItemLevel works out the level from it instead of paying for
  // levels.
  double stoneLevel = 0, essence = 0;
  int steps = 0;

 private:
  struct BandRow {
    double from, to, attack, health;
  };
  struct Wave {
    double health, bossHealth, bossAttack, coin, experience, stone, essence, target;
  };

  // Adds up the growth of each level below `at`. With 2 a level from 0 to 10 and 5 from 10 to 20,
  // level 12 gives 20 + 10 = 30. Bands must follow each other from 0; past the last one the sum
  // stays as it is.
  double Grown(double at, int kind) const {
    double sum = 0;
    for (const BandRow& band : bands) {
      const double amount = kind ? band.health : band.attack;
      if (at < band.to) return sum + amount * (at - band.from);
      sum += amount * (band.to - band.from);
    }
    return sum;
  }

  // Turns a price of 12 * grade * level^2.1 around, with the essence shared by seven pieces. A
  // piece of grade 1 reaches level 10 at about 10,575 essence.
  double ItemLevel(const Item& item) const {
    return std::clamp(std::pow(essence / 7 / item.grade / 12, 1 / 2.1), 1.0, 200.0);
  }
  // Steps count for all places alike, a new piece included. Ten steps and level 10 give 3 * 2 = 6.
  double Strength(const Item& item) const {
    return (1 + 0.2 * steps) * (1 + 0.1 * ItemLevel(item));
  }

  // Finds its rows by position, so the order of the tables matters. Stage 25 lies in world 2 with
  // d = 5: normal row 7, boss row 302, and values grown by five increments.
  Wave At(int s) const {
    const Table& waves = tables.at("WaveNew");
    const Table& drops = tables.at("StageDrop");
    const std::size_t world = s / 10, normal = world * 3 + 1, boss = 300 + world;
    const double d = s % 10;
    const auto grown = [&](const Table& table, std::size_t row, const char* value,
                           const char* growth) {
      return table.Num(row, value) * (1 + table.Num(row, growth) * d);
    };
    return {grown(waves, normal, "maxHp", "maxHp_inc"),
            grown(waves, boss, "maxHp", "maxHp_inc"),
            grown(waves, boss, "atk", "atk_inc"),
            grown(drops, world, "coin", "coin_inc"),
            grown(drops, world, "exp", "exp_inc"),
            drops.Num(world, "stone_drop") * (drops.Num(world, "stone") + 3),
            drops.Num(world, "essence_drop") * 25 * 1.85,
            tables.at("Stage").Num(world, "target_spawn_cnt")};
  }

  void Earn(double kills, const Wave& wave) {
    coins += kills * wave.coin;
    earned += kills * wave.coin;
    stones += kills * wave.stone;
    essence += kills * wave.essence;
    experience += kills * wave.experience;
    const Table& levels = tables.at("LevelExp");
    // Experience isn't used up, so "exp" is compared as a total. Levels 2 to 9 give a mastery
    // point each and level 10 gives five, 13 together.
    while (level < static_cast<int>(levels.rows.size()) &&
           experience >= levels.Num(level - 1, "exp")) {
      ++level;
      jewels += 50;
      masteryPoints += level % 10 ? 1 : 5;
    }
  }

  void Spend() {
    // Growth: attack first, health close behind, then the rest.
    static constexpr double taste[] = {1, 1.15, 1.5, 2, 2};
    // Raises the stat with the lowest level times taste, the earlier one on a tie. With attack at
    // 10 and health at 9, health counts 10.35, so attack is next for 1000 coins. If that is too
    // dear, the coins are saved, even if another stat would be cheaper.
    for (;;) {
      int next = 0;
      for (int i = 1; i < 5; ++i)
        if (coinLevel[i] * taste[i] < coinLevel[next] * taste[next]) next = i;
      const double price = 10 * coinLevel[next] * coinLevel[next];
      if (price > coins) break;
      coins -= price;
      ++coinLevel[next];
    }
    const Table& enhancing = tables.at("EquipExp");
    for (;;) {
      // The weapon's grade stands for the whole set of gear.
      const double grade = wearing[0].grade * (wearing[0].grade > 3 ? 2 : 1);
      // Eight pieces, and the tries that fail.
      const double step = 8 * grade * enhancing.Num(std::min(steps, 198), "cost") /
                          std::max(0.2, enhancing.Num(std::min(steps, 198), "odds"));
      // A stone level costs its own number and may take a quarter of the stones at most: level 25
      // needs 100 in hand. Otherwise the stones go into a step.
      if (stoneLevel + 1 <= stones / 4) {
        stones -= ++stoneLevel;
      } else if (step <= stones) {
        stones -= step;
        ++steps;
      } else {
        break;
      }
    }
    for (; jewels >= 500; jewels -= 500) Open(6);
    for (; keys >= 1; --keys) Open(10);
  }

  void Open(int count) {
    const Table& mimic = tables.at("Mimic");
    std::size_t row = 0;
    while (row + 1 < mimic.rows.size() && mimic.Num(row, "exp") <= fed) ++row;
    // Counted after the row is found, so this opening still draws at the old level. An opening
    // counts once, whether it gives six pieces or ten.
    ++fed;
    const Table& grades = tables.at("MimicEquipmentReward");
    for (int i = 0; i < count; ++i) {
      // The last character of "reward_type" is the grade and serves as index, so it must be a
      // digit from 0 to 5.
      std::vector<double> weights(6);
      for (std::size_t r = 0; r < grades.rows.size(); ++r)
        if (grades.Num(r, "mimic_level") == row)
          weights[grades.Text(r, "reward_type").back() - '0'] = grades.Num(r, "weight");
      const int grade = std::discrete_distribution<int>(weights.begin(), weights.end())(random);
      int set = 0;
      if (grade > 3) {
        const double sets[] = {mimic.Num(row, "eq_rate_1"), mimic.Num(row, "eq_rate_2"),
                               mimic.Num(row, "eq_rate_3"), mimic.Num(row, "eq_rate_4")};
        // The number of sets beyond the first, 3 at most because there are four weights. From
        // 10001 to 10003 it is 2, and three weights take part.
        const int last = static_cast<int>(mimic.Num(row, "set_id") - mimic.Num(row, "min_set_id"));
        set = static_cast<int>(mimic.Num(row, "min_set_id")) +
              std::discrete_distribution<int>(sets, sets + last + 1)(random);
      }
      std::vector<const Item*> choice;
      for (const Item& item : items)
        if (set ? item.set == set
                : item.grade == grade && item.minimum <= static_cast<int>(row) &&
                      static_cast<int>(row) <= item.maximum)
          choice.push_back(&item);
      // `choice` mustn't be empty here. Checker::Equipment demands a piece for each mimic level
      // and grade from 1 to 3, and eight for each set.
      const Item& got = *choice[random() % choice.size()];
      Item& worn = wearing[got.place];
      // Only attack and health decide; speed and critical are left out of the comparison. A piece
      // that is replaced brings no coins.
      if (got.attack + got.health > worn.attack + worn.health)
        worn = got;
      else if (got.grade < 4)
        coins += 5000 * got.grade;  // sold
    }
  }

  const Tables& tables;
  std::vector<BandRow> bands;
  std::vector<Item> items;
  std::array<Item, 8> wearing;
  // The fixed seed makes runs over the same tables comparable. The distributions may still draw
  // differently with another standard library.
  std::mt19937 random{1};
  double experience = 0, jewels = 300, keys = 3, fed = 0, masteryPoints = 0;
};

}  // namespace

int ShowBalance(const BakeOptions& options) { return ShowBalance(LoadTables(options.content)); }

// Plays a year, prints the milestones and answers 0 if the pace of the game holds, otherwise 1, so
// that a script can tell.
int ShowBalance(const Tables& tables) {
  Player player(tables);
  const Table& config = tables.at("GameConfig");
  double idle = 1;
  for (std::size_t row = 0; row < config.rows.size(); ++row)
    if (config.Text(row, "key") == "rst_mon_per_min") idle = std::stod(config.Text(row, "value"));

  std::printf("  day  played  stage  level   attack  growth  steps  coins earned\n");
  const auto show = [&](double played) {
    std::printf("%5.0f %6.1fh %6d %6d %8.2e %7.0f %6d %13.2e\n", player.day, played,
                player.stage + 1, player.level, player.Attack(), player.coinLevel[0], player.steps,
                player.earned);
  };
  // Three hours a day with the game in view, and two long absences.
  constexpr int minutes = 180, days = 365;
  int wall = 0, longest = 0, before = 0, firstDay = 0;
  for (int day = 1; day <= days; ++day) {
    // Must be set before anything is played, because the party's share of the damage grows with
    // the day.
    player.day = day;
    player.Daily();
    for (int minute = 1; minute <= minutes; ++minute) {
      player.Minute();
      // The first day is shown closely: minutes 1 to 5, then every tenth up to 60, then 120 and
      // 180.
      if (day == 1 && (minute <= 60 ? minute % 10 == 0 || minute <= 5 : minute % 60 == 0))
        show(minute / 60.0);
    }
    player.Away(idle);
    player.Away(idle);
    if (day <= 7 || (day <= 30 && day % 5 == 0) || day % 30 == 0) show(day * minutes / 60.0);
    // Stages count from 0, so a value of 99 means the hundredth.
    if (day == 1) firstDay = player.best;
    // Counts the days in a row that end without a new best stage; one new stage sets it back to 0.
    wall = player.best == before ? wall + 1 : 0;
    if (day <= 30) longest = std::max(longest, wall);
    before = player.best;
  }
  std::printf("longest wall of the first month: %d days\n", longest);
  // What the game promises: a hundred stages on the first day, and no day without a new one.
  return firstDay >= 99 && longest <= 1 ? 0 : 1;
}
