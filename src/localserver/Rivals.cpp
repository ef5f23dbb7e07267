#include "localserver/Rivals.h"

#include <algorithm>
#include <cmath>
#include <random>
#include <vector>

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
  std::vector<const Json*> rows;
  for (const Json& row : content.Table(table)) {
    if (fits(row)) rows.push_back(&row);
  }
  return rows;
}

struct Company {
  int ids[6] = {};
  std::vector<std::string> records;
};

// Draws what a rival owns, the same for each start of his own seed.
struct Dresser {
  const Content& content;
  std::mt19937 random;

  int Pick(const std::vector<const Json*>& rows) {
    return rows.empty() ? 0 : int((*rows[random() % rows.size()])["id"].Int());
  }
  // An item for this place, of the highest grade up to `grade` that has one.
  int Item(const char* type, int grade) {
    for (; grade > 0; --grade) {
      const auto rows = Rows(content, "EquipmentNew", [&](const Json& row) {
        return row["type"].text == type && row["grade"].Int() == grade &&
               row["visible"].text == "Y";
      });
      if (!rows.empty()) return Pick(rows);
    }
    return 0;
  }
  // What growing a stat to this level has added.
  double Growth(const char* stat, int level) {
    double sum = 0;
    for (const Json& row : content.Table("CharGrowth")) {
      const double least = row["lv_min"].Real(), most = row["lv_max"].Real();
      const bool last = level < most;
      sum += row[stat].Real() * ((last ? level : most) - least);
      if (last) break;
    }
    return sum;
  }

  // Records as a player's snapshot holds them.
  std::vector<std::string> Skills(int level, double strength) {
    std::vector<std::string> skills;
    auto known =
        Rows(content, "Skill", [&](const Json& row) { return row["unlock_lv"].Int() <= level; });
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
      return (row["show"].raw == "true" || row["show"].Int() == 1) && g <= grade && g >= grade - 1;
    });
    std::shuffle(party.begin(), party.end(), random);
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

void Dress(engine::Database& db, const Content& content, int uid, int server) {
  const double strength = RivalStrength(uid);
  Dresser dresser{content, std::mt19937(unsigned(uid))};
  auto& random = dresser.random;
  const int level = 5 + int(240 * std::pow(strength, 1.3));
  const int grade = 1 + int(strength * 3.99);
  const int growth = 10 + RivalStage(uid) * 3;

  const double gear = std::pow(1.6, grade);
  const auto stat = [&](const char* name, double least) {
    return std::floor((least + dresser.Growth(name, growth)) * gear);
  };
  const double atk = stat("atk", 10), def = stat("dp", 5), hp = stat("hp", 100),
               heal = stat("hp_gen", 5);
  const double speed = 1 + 0.8 * strength, power = 1.5 + strength, rate = 0.1 + 0.5 * strength;
  const double attr = std::floor(atk * speed * 5 * power * rate + def * 5 + hp / 10 + heal * 3);

  int worn[8];
  const char* places[] = {"HEAD", "WEAPON", "SUB_WEAPON", "BODY", "GLOVE", "SHOE", "ACC", "ACC"};
  for (int i = 0; i < 8; ++i) worn[i] = dresser.Item(places[i], grade);
  const auto& skins = content.Table("Skins");
  const bool dressedUp = !skins.empty() && random() % 3 == 0;
  const int skin = dressedUp ? int(skins[random() % skins.size()]["id"].Int()) : 10001;

  const auto skills = dresser.Skills(level, strength), runes = dresser.Runes(level);
  const auto party = dresser.Party(grade, strength);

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
  const auto whole = [](double value) { return std::int64_t(std::min(value, 9e18)); };
  JsonObject snapshot;
  snapshot.Add("uid", uid).Add("nick", name).Add("lv", level).Add("attr", whole(attr));
  snapshot.Add("server", server);
  const char* short1[] = {"h", "w", "s", "b", "g", "ss", "a1", "a2"};
  for (int i = 0; i < 8; ++i) snapshot.Add(short1[i], worn[i]);
  snapshot.Raw("skills", JsonList(skills))
      .Raw("runes", JsonList(runes))
      .Raw("heroesList", JsonList(party.records))
      .Add("atk", whole(atk))
      .Add("def", whole(def))
      .Add("hp", whole(hp))
      .Add("heal", whole(heal))
      .Add("mana", 100 + level)
      .Add("manaHeal", 15)
      .Add("aSpeed", speed)
      .Add("speed", 18)
      .Add("criPower", power)
      .Add("criRate", rate)
      .Add("superCriRate", 0)
      .Add("ultraCriRate", 0)
      .Add("hyperCriRate", 0)
      .Add("bossAtkRate", 0)
      .Add("avoidHitRate", 0)
      .Add("dr", 0.3 * strength)
      .Add("skinId", skin)
      .Raw("msst", mastery);

  JsonObject info;
  info.Add("uid", uid).Add("server", server).Add("lv", level).Add("attr", whole(attr));
  for (int i : {1, 2, 0, 3, 4, 5, 6, 7}) info.Add(short1[i], worn[i]);
  for (int i = 0; i < 6; ++i) info.Add("h" + std::to_string(i + 1), party.ids[i]);
  info.Add("wRate", 0).Add("skinId", skin);
  for (const char* season : {"f_a", "f_m", "f_s", "fz_a", "fz_s", "fz_d", "s_a", "s_t", "s_s"}) {
    info.Add(season, 1 + int(strength * 100));
  }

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

int RivalStage(int uid) { return 5 + int(600 * std::pow(RivalStrength(uid), 1.7)); }

void MakeRivals(engine::Database& db, const Content& content, std::int64_t now) {
  const int version = content.SpecVersion();
  {
    auto row = db.Run("SELECT value FROM meta WHERE key='rivals'");
    if (row.Next() && row.Int(0) == version) return;
  }
  std::vector<int> servers;
  for (const Json& row : content.Table("Server")) servers.push_back(int(row["id"].Int()));
  if (servers.empty()) servers = {1};
  db.Transaction([&] {
    for (int uid = 1; uid <= kRivals; ++uid) {
      Dress(db, content, uid, servers[std::size_t(uid) % servers.size()]);
    }
    db.Execute("UPDATE players SET updated=? WHERE uid<=?", now, kRivals);
    db.Execute("INSERT OR REPLACE INTO meta VALUES('rivals',?)", version);
  });
}

}  // namespace localserver
