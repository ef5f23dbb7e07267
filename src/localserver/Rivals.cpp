/*
 * Fills the lowest uids of the players table, up to kRivals, with made-up opponents. Strength,
 * from 0 to 1, follows from the uid alone, and level, grade, stats and equipment follow from
 * strength and a generator seeded with the uid. MakeRivals compares the best of them with the
 * strongest recent real player, and if the content or that lead has changed enough, it has Dress
 * write them all anew in one transaction. The version kept in meta makes further calls cheap until
 * then.
 */
#include "localserver/Rivals.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <random>
#include <vector>

#include "engine/app/Calendar.h"
#include "localserver/Content.h"
#include "localserver/Json.h"

namespace localserver {
namespace {

constexpr const char* kFirst[] = {"Moss",   "Grim",    "Ash",     "Bramble", "Cinder",
                                  "Dusk",   "Ember",   "Fen",     "Gale",    "Hollow",
                                  "Ivy",    "Juniper", "Kestrel", "Lark",    "Mire",
                                  "Nettle", "Oak",     "Pepper",  "Quill",   "Rook"};
constexpr const char* kSecond[] = {"foot",  "wick", "heart", "song",  "tooth",
                                   "cloak", "brew", "bane",  "light", "mantle"};
constexpr const char* kCountries[] = {"KR", "US", "DE", "JP", "FR", "BR", "GB", "TW", "ES", "VN"};

// A table's rows that fit, in table order.
template <class Fits>
std::vector<const Json*> Rows(const Content& content, const char* table, Fits fits) {
  // Holds pointers to the table's own rows, not copies, so they are good only while the table
  // stays in place.
  std::vector<const Json*> rows;
  for (const Json& row : content.Table(table)) {
    if (fits(row)) rows.push_back(&row);
  }
  return rows;
}

// What growing a stat to this level has added.
double Growth(const Content& content, const char* stat, int level) {
  // Adds each range's rate times the levels covered in it, which needs the rows in rising order.
  // With 2 for levels 1 to 10 and 3 for 10 to 20, level 15 gives 2 * 9 + 3 * 5 = 33. Above the
  // last range nothing more is added.
  double sum = 0;
  for (const Json& row : content.Table("CharGrowth")) {
    const double least = row["lv_min"].Real(), most = row["lv_max"].Real();
    const bool last = level < most;
    sum += row[stat].Real() * ((last ? level : most) - least);
    if (last) break;
  }
  return sum;
}

struct Company {
  // Places without a hero stay 0. Party fills at most five.
  int ids[6] = {};
  std::vector<std::string> records;
};

// Draws what a rival owns, the same for each start of his own seed.
struct Dresser {
  // Each draw moves the one generator on, so adding, dropping or reordering draws in Dress changes
  // whatever a rival gets after that point.
  const Content& content;
  std::mt19937 random;

  int Pick(const std::vector<const Json*>& rows) {
    return rows.empty() ? 0 : int((*rows[random() % rows.size()])["id"].Int());
  }
  // An item for this place, of the highest grade up to `grade` that has one.
  int Item(const char* type, int grade) {
    // If nothing visible of this type has grade 3, grades 2 and 1 are tried. 0 means that no item
    // was found, as it does in Pick.
    for (; grade > 0; --grade) {
      const auto rows = Rows(content, "EquipmentNew", [&](const Json& row) {
        return row["type"].text == type && row["grade"].Int() == grade &&
               row["visible"].text == "Y";
      });
      if (!rows.empty()) return Pick(rows);
    }
    return 0;
  }

  // Records as a player's snapshot holds them.
  std::vector<std::string> Skills(int level, double strength) {
    std::vector<std::string> skills;
    auto known =
        Rows(content, "Skill", [&](const Json& row) { return row["unlock_lv"].Int() <= level; });
    // Shuffling and then taking from the front gives up to six different skills, where repeated
    // picks could give the same one twice.
    std::shuffle(known.begin(), known.end(), random);
    for (const Json* row : known) {
      if (skills.size() == 6) break;
      skills.push_back(JsonObject()
                           .Raw("id", (*row)["id"].raw)
                           .Add("lv", 1 + level / 20)
                           .Add("exp", 0)
                           .Add("cool", (*row)["cool"].Real())
                           .Add("typeDRate", 1.0 + strength)
                           .Add("isCollectionSkill", false)
                           .Text());
    }
    return skills;
  }
  std::vector<std::string> Runes(int level) {
    std::vector<std::string> runes;
    auto owned = Rows(content, "Rune", [&](const Json& row) {
      return row["grade"].Int() == 1 && row["unlock_lv"].Int() <= level;
    });
    std::shuffle(owned.begin(), owned.end(), random);
    for (std::size_t i = 0; i < std::min<std::size_t>(owned.size(), 3); ++i) {
      runes.push_back(JsonObject()
                          .Raw("id", (*owned[i])["id"].raw)
                          .Add("lv", std::min(15, 1 + level / 20))
                          .Add("exp", 0)
                          .Text());
    }
    return runes;
  }
  Company Party(int grade, double strength) {
    Company company;
    auto party = Rows(content, "Heroes", [&](const Json& row) {
      const auto g = row["grade"].Int();
      // The flag is accepted both as true and as 1. Heroes come from the rival's grade and the one
      // below, so grade 3 draws from 2 and 3.
      return (row["show"].raw == "true" || row["show"].Int() == 1) && g <= grade && g >= grade - 1;
    });
    std::shuffle(party.begin(), party.end(), random);
    // Strength 0 gives two heroes and strength 1 gives 2 + int(3.99) = 5, which fits in the six
    // ids.
    const std::size_t size = std::min<std::size_t>(party.size(), 2 + std::size_t(strength * 3.99));
    for (std::size_t i = 0; i < size; ++i) {
      company.ids[i] = int((*party[i])["id"].Int());
      company.records.push_back(JsonObject()
                                    .Add("id", company.ids[i])
                                    .Add("enhance", 1 + int(strength * 4))
                                    .Add("leaderLevel", 1 + int(strength * 9))
                                    .Add("exp", 0)
                                    .Text());
    }
    return company;
  }
};

struct Stats {
  double attr = 0, atk = 0, def = 0, hp = 0, heal = 0;
};

// The factor stays just under 4 so that strength 1 ends at grade 4 and not 5; strength 0.5 gives 1
// + int(1.995) = 2.
int Grade(double strength) { return 1 + int(strength * 3.99); }
double AttackSpeed(double strength) { return 1 + 0.8 * strength; }
double CriticalPower(double strength) { return 1.5 + strength; }
double CriticalRate(double strength) { return 0.1 + 0.5 * strength; }

// What a rival has before any real player is considered. The level for Growth comes from the
// stage, so it runs from 25 to 1825 and isn't the level that Dress shows. Each grade multiplies
// the stats by 1.6, which makes 2.56 at grade 2.
Stats OwnStats(const Content& content, int uid) {
  const double strength = RivalStrength(uid), gear = std::pow(1.6, Grade(strength));
  const auto stat = [&](const char* name, double least) {
    return std::floor((least + Growth(content, name, 10 + RivalStage(uid) * 3)) * gear);
  };
  Stats own{0, stat("atk", 10), stat("dp", 5), stat("hp", 100), stat("hp_gen", 5)};
  // The attack part weighs 1 * 5 * 1.5 * 0.1 = 0.75 times atk at strength 0, and 1.8 * 5 * 2.5 *
  // 0.6 = 13.5 times at strength 1.
  own.attr = std::floor(own.atk * AttackSpeed(strength) * 5 * CriticalPower(strength) *
                            CriticalRate(strength) +
                        own.def * 5 + own.hp / 10 + own.heal * 3);
  return own;
}

// The strongest player who was here lately.
Stats Strongest(engine::Database& db, std::int64_t now) {
  // Only uids above kRivals count, or the rivals would chase themselves. json_valid keeps broken
  // snapshots away from json_extract, and the cast sorts attr as a number even where it was stored
  // as text.
  auto row = db.Run(
      "SELECT snapshot FROM players WHERE uid>? AND updated>? AND json_valid(snapshot)"
      " ORDER BY CAST(json_extract(snapshot,'$.attr') AS REAL) DESC LIMIT 1",
      kRivals, now - 30 * engine::kDay);
  const std::string snapshot = row.Next() ? row.Text(0) : "null";
  const auto hero = ParseJson(snapshot, 1);
  // All zeros make ahead 0 in MakeRivals, so nobody is raised.
  if (!hero) return {};
  constexpr double kMost = 1e60;  // nobody gets there, but some may say so
  const auto stat = [&](const char* name) { return std::clamp((*hero)[name].Real(), 0.0, kMost); };
  return {stat("attr"), stat("atk"), stat("def"), stat("hp"), stat("heal")};
}

void Dress(engine::Database& db, const Content& content, int uid, int server,
           const Stats& strongest, double ahead) {
  const double strength = RivalStrength(uid);
  Dresser dresser{content, std::mt19937(unsigned(uid))};
  // A reference, since a copy would repeat the draws that dresser makes.
  auto& random = dresser.random;
  // Runs from 5 to 245, slowly at first: strength 0.5 gives 5 + int(97.47) = 102.
  const int level = 5 + int(240 * std::pow(strength, 1.3));
  const int grade = Grade(strength);

  Stats stats = OwnStats(content, uid);
  constexpr double kLead = 2;
  if (const double pace = RivalPace(uid, ahead, kLead); pace > 1) {
    // As the player's own are to each other, so that it is a duel. Nobody gets weaker by it,
    // whatever a game says of its hero.
    const double share = stats.attr * pace / strongest.attr;
    for (double Stats::*stat : {&Stats::attr, &Stats::atk, &Stats::def, &Stats::hp, &Stats::heal})
      stats.*stat = std::max(stats.*stat, strongest.*stat * share);
  }

  int worn[8];
  const char* places[] = {"HEAD", "WEAPON", "SUB_WEAPON", "BODY", "GLOVE", "SHOE", "ACC", "ACC"};
  for (int i = 0; i < 8; ++i) worn[i] = dresser.Item(places[i], grade);
  const auto& skins = content.Table("Skins");
  // About one in three wears a skin from the table; without skins nothing is drawn.
  const bool dressedUp = !skins.empty() && random() % 3 == 0;
  const int skin = dressedUp ? int(skins[random() % skins.size()]["id"].Int()) : 10001;

  const auto skills = dresser.Skills(level, strength), runes = dresser.Runes(level);
  const auto party = dresser.Party(grade, strength);

  // The first part changes with each uid and the second after every 20: 1 is Mossfoot, 20 is
  // Rookfoot, 21 is Mosswick. The pairs are unique and last up to uid 200, so kRivals can't exceed
  // that without more words.
  std::string name = std::string(kFirst[(uid - 1) % 20]) + kSecond[(uid - 1) / 20];
  const std::string mastery = JsonObject()
                                  .Add("atk", 0.2 * strength)
                                  .Add("atkSpeed", 0)
                                  .Add("atkRange", 0)
                                  .Add("mvSpeed", 0)
                                  .Add("atkBoss", 0)
                                  .Add("atkSkill", 0)
                                  .Add("rdcCT", 0)
                                  .Add("extSlot", 0)
                                  .Text();
  const auto whole = [](double value) {
    // Plain digits without an exponent. A raised stat is at most twice the player's, which
    // Strongest caps at 1e60, so its 61 digits fit.
    char digits[80];
    std::snprintf(digits, sizeof digits, "%.0f", std::floor(value));
    return std::string(digits);
  };
  JsonObject snapshot;
  snapshot.Add("uid", uid).Add("nick", name).Add("lv", level).Raw("attr", whole(stats.attr));
  snapshot.Add("server", server);
  const char* short1[] = {"h", "w", "s", "b", "g", "ss", "a1", "a2"};
  for (int i = 0; i < 8; ++i) snapshot.Add(short1[i], worn[i]);
  snapshot.Raw("skills", JsonList(skills))
      .Raw("runes", JsonList(runes))
      .Raw("heroesList", JsonList(party.records))
      .Raw("atk", whole(stats.atk))
      .Raw("def", whole(stats.def))
      .Raw("hp", whole(stats.hp))
      .Raw("heal", whole(stats.heal))
      .Add("mana", 100 + level)
      .Add("manaHeal", 15)
      .Add("aSpeed", AttackSpeed(strength))
      .Add("speed", 18)
      .Add("criPower", CriticalPower(strength))
      .Add("criRate", CriticalRate(strength))
      .Add("superCriRate", 0)
      .Add("ultraCriRate", 0)
      .Add("hyperCriRate", 0)
      .Add("bossAtkRate", 0)
      .Add("avoidHitRate", 0)
      .Add("dr", 0.3 * strength)
      .Add("skinId", skin)
      .Raw("msst", mastery);

  JsonObject info;
  info.Add("uid", uid).Add("server", server).Add("lv", level).Raw("attr", whole(stats.attr));
  for (int i : {1, 2, 0, 3, 4, 5, 6, 7}) info.Add(short1[i], worn[i]);
  for (int i = 0; i < 6; ++i) info.Add("h" + std::to_string(i + 1), party.ids[i]);
  info.Add("wRate", 0).Add("skinId", skin);
  for (const char* season : {"f_a", "f_m", "f_s", "fz_a", "fz_s", "fz_d", "s_a", "s_t", "s_s"}) {
    info.Add(season, 1 + int(strength * 100));
  }

  // A rival already in the table keeps nickname, named and country from the first insert; only the
  // listed columns are renewed. As 7 and 10 share no factor, ten uids in a row get ten different
  // countries.
  db.Execute(
      "INSERT INTO players(uid,server,nickname,named,country,level,info,snapshot)"
      " VALUES(?,?,?,1,?,?,?,?) ON CONFLICT(uid) DO UPDATE SET server=excluded.server,"
      " level=excluded.level, info=excluded.info, snapshot=excluded.snapshot",
      uid, server, name, kCountries[uid * 7 % 10], level, info.Text(), snapshot.Text());
}

}  // namespace

double RivalStrength(int uid) {
  // Each strength once, in no visible order.
  return double(uid * 73 % kRivals) / (kRivals - 1);
}

// From 5 to 605, with most rivals low: strength 0.5 gives 5 + int(184.67) = 189.
int RivalStage(int uid) { return 5 + int(600 * std::pow(RivalStrength(uid), 1.7)); }

double RivalPower(const Content& content, int uid) { return OwnStats(content, uid).attr; }

// The factor by which a rival's attr is raised, 1 for no change. Only strengths above 0.85 follow
// a player who is ahead. The strongest gets the full ahead * lead, and it falls off smoothly
// below: with ahead * lead = 4, strength 0.925 has behind = 0.5 and gets 4 to the power 0.875,
// about 3.36.
double RivalPace(int uid, double ahead, double lead) {
  constexpr double kFollowers = 0.15;
  const double behind = (1 - RivalStrength(uid)) / kFollowers;
  return ahead <= 1 || behind >= 1 ? 1 : std::pow(ahead * lead, 1 - std::pow(behind, 3));
}

void MakeRivals(engine::Database& db, const Content& content, std::int64_t now) {
  double best = 0;
  for (int uid = 1; uid <= kRivals; ++uid) best = std::max(best, RivalPower(content, uid));
  const Stats strongest = Strongest(db, now);
  const double ahead = strongest.attr / best;
  // They follow in steps of a tenth.
  const int step = ahead > 1 ? 1 + int(std::log(ahead) / std::log(1.1)) : 0;
  const std::int64_t version = content.SpecVersion() * 10000LL + step;
  {
    auto row = db.Run("SELECT value FROM meta WHERE key='rivals'");
    if (row.Next() && row.Int(0) == version) return;
  }
  std::vector<int> servers;
  for (const Json& row : content.Table("Server")) servers.push_back(int(row["id"].Int()));
  if (servers.empty()) servers = {1};
  db.Transaction([&] {
    for (int uid = 1; uid <= kRivals; ++uid) {
      Dress(db, content, uid, servers[std::size_t(uid) % servers.size()], strongest, ahead);
    }
    // The insert in Dress doesn't set updated, so it is done here for all at once.
    db.Execute("UPDATE players SET updated=? WHERE uid<=?", now, kRivals);
    // Stored in the same transaction, so that the version never stands for rivals that weren't
    // written.
    db.Execute("INSERT OR REPLACE INTO meta VALUES('rivals',?)", version);
  });
}

}  // namespace localserver
