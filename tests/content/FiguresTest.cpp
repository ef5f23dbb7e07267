/*
 * Checks the figures that are drawn from text: that the tables find theirs, that their clips
 * strike, that faults in the text are reported with their place, and that shapes become one closed
 * skin. The tests of the fixture share one set read from the real folder. The later ones write a
 * small file or build shapes by hand, so they don't depend on it.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <set>

#include "Bake.h"
#include "Figure.h"
#include "RealTables.h"

namespace {

using testing::HasSubstr;
using testing::IsEmpty;

// The set is read once for all tests. Find goes through it by name and returns nullptr if there is
// no such figure; the pointer is good as long as the set lives.
class FiguresTest : public testing::Test {
 protected:
  static void SetUpTestSuite() { set = new FigureSet(ReadFigures(CONTENT "/figures")); }
  static void TearDownTestSuite() { delete set; }

  static const Figure* Find(const std::string& name) {
    for (const Figure& figure : set->figures)
      if (figure.name == name) return &figure;
    return nullptr;
  }

  static inline FigureSet* set;
};

// A row without its figure would be an invisible fighter or a naked hero.
TEST_F(FiguresTest, EveryRowHasItsFigure) {
  const Tables& tables = Real().tables;
  // The prefix and the cell make the figure's name: hero 30001 needs HERO_30001.
  const struct {
    const char *table, *field, *prefix;
  } sources[] = {{"EquipmentNew", "asset_id", ""},
                 {"Skins", "asset_id", ""},
                 {"Heroes", "id", "HERO_"},
                 {"WaveNew", "monster_id", "Mon_"},
                 {"Raid", "monster_id", "Mon_"},
                 {"Forest", "asset_id", "Mon_"},
                 {"Npc", "id", "Npc_"}};
  // Collected instead of failing at the first, so that one run names every figure still to be
  // drawn.
  std::set<std::string> missing;
  for (const auto& source : sources) {
    const Table& table = tables.at(source.table);
    ASSERT_FALSE(table.rows.empty()) << source.table;
    for (const auto& row : table.rows) {
      std::string id = row[table.Field(source.field)];
      // Cells of text carry their quotes, cells of numbers have none. The figure's name must be
      // built without them.
      std::erase(id, '"');
      if (!Find(source.prefix + id)) missing.insert(source.prefix + id);
    }
  }
  EXPECT_THAT(missing, IsEmpty());

  const Table& heroes = tables.at("Heroes");
  for (const auto& row : heroes.rows) {
    const std::string& id = row[heroes.Field("id")];
    const Figure* figure = Find("HERO_" + id);
    // Already reported as missing above.
    if (!figure) continue;
    const auto melee = figure->values.find("melee");
    // A figure that says nothing about melee fights at close range. It must agree with the table,
    // or a hero would strike from afar without a shot.
    const bool near = melee == figure->values.end() || melee->second == "true";
    EXPECT_EQ(near, row[heroes.Field("isMelee")] == "true") << id;
  }
}

TEST_F(FiguresTest, WhoShootsHasSomethingToShoot) {
  for (const Figure& figure : set->figures) {
    const auto melee = figure.values.find("melee");
    if (melee == figure.values.end() || melee->second == "true" || figure.name == "FrozenTower")
      continue;
    // What follows the first underscore. A name without one is kept whole, since npos + 1 wraps
    // round to 0.
    const std::string id = figure.name.substr(figure.name.find('_') + 1);
    EXPECT_TRUE(Find("Projectile_" + id)) << figure.name;
  }
}

// All damage comes from these events: a clip that lacks its own would never hurt anybody.
TEST_F(FiguresTest, BlowsLand) {
  // The events that count as the blow of each clip. ATK4 may use either of its two, but must still
  // have exactly one.
  const std::map<std::string, std::set<std::string>> blows = {
      {"ATK1", {"OnAttack1Trigger"}},
      {"ATK2", {"OnAttack1Trigger"}},
      {"ATK3", {"OnAttack1Trigger"}},
      {"ATK4", {"OnAttack1Trigger", "OnAttackKickTrigger"}},
      {"SPECIAL_ATK", {"OnSpecialAtkTrigger"}},
      {"SKILL", {"OnSkillTrigger"}},
      {"DEAD", {"OnDie"}}};
  const std::set<std::string> loops = {"IDLE", "MOVE", "RUN", "UI_IDLE", "WIN", "LOSE"};
  for (const auto& [kind, skeleton] : set->skeletons) {
    // Things don't fight and need none of the clips below.
    if (kind == "thing") continue;
    std::set<std::string> names;
    for (const Clip& clip : skeleton.clips) {
      names.insert(clip.name);
      EXPECT_TRUE(!loops.count(clip.name) || clip.loop) << kind << " " << clip.name;
      const auto blow = blows.find(clip.name);
      if (blow == blows.end()) continue;
      EXPECT_FALSE(clip.loop) << kind << " " << clip.name << " would strike on and on";
      const auto hits =
          std::count_if(clip.events.begin(), clip.events.end(), [&](const ClipEvent& event) {
            // Only events inside the clip count; one at the very start or end is treated as if it
            // were missing.
            return blow->second.count(event.call) && event.time > 0 && event.time < clip.length;
          });
      EXPECT_EQ(hits, 1) << kind << " " << clip.name;
    }
    // The loop above only judges clips that exist, so a skeleton without ATK3 would pass it. This
    // list makes sure that they are there.
    for (const char* name :
         {"IDLE", "MOVE", "ATK1", "ATK2", "ATK3", "ATK4", "SPECIAL_ATK", "SKILL", "DEAD", "RUN",
          "HIT", "UI_IDLE", "WIN", "LOSE", "TAKE_DAMAGE", "REBIRTH", "HIDE", "SUMMON"})
      EXPECT_TRUE(names.count(name)) << kind << " has no " << name;
  }
}

TEST(FigureText, FaultsAreNamedWithTheirLine) {
  const struct {
    const char *text, *fault;
  } cases[] = {
      {"figure A\n  ball pink Root 0 0 0 1", "no colour pink"},
      {"figure A\n  ball #ffffff Rot 0 0 0 1", "no bone Rot"},
      {"figure A\n  ball #ffffff Root 0 0", "a.txt:4: the line ends too early"},
      {"figure A\n  ball #ffffff Root 0 0 0 1 shiny", "a.txt:4: unknown word shiny"},
      {"figure A : B", "no figure B"},
      {"figure A : A", "inherits from itself"},
      {"figure A\n  ball #ffffff Root 0 0 0 1 own eye paint", "nothing to paint or cut in eye"},
      {"figure A\nfigure A", "A is there twice"},
  };
  const auto folder = std::filesystem::temp_directory_path() / "figure-text-test";
  for (const auto& broken : cases) {
    WriteText(folder / "a.txt",
              std::string("skeleton humanoid\n  joint Root - 0 0 0\n") + broken.text + "\n");
    try {
      ReadFigures(folder.string());
      // Reached only if the broken text was read without complaint.
      ADD_FAILURE() << broken.text;
    } catch (const std::exception& error) {
      EXPECT_THAT(error.what(), HasSubstr(broken.fault));
    }
  }
  std::filesystem::remove_all(folder);
}

// Two balls in one another with a painted spot: one closed skin, facing outwards, in clean colours.
TEST(FigureMesh, IsOneClosedSkin) {
  Shape ball;
  ball.size = glm::vec3(0.2f);
  Shape other = ball;
  other.at.x = 0.2f;
  other.colour = {1, 0, 0};
  Shape spot = ball;
  spot.at.z = 0.2f;
  spot.size = glm::vec3(0.06f);
  spot.colour = {0, 0, 1};
  // The spot only colours the skin where it touches it; it must add no volume of its own.
  spot.paint = true;
  const Mesh fine = MeshShapes({ball, other, spot});
  const Mesh coarse = Simplify(fine, 300, 0.01f);
  EXPECT_LT(coarse.vertices.size(), 450u);
  // Simplifying must not tear the skin, turn it or mix its colours, so both meshes pass the same
  // checks.
  for (const Mesh* mesh : {&fine, &coarse}) {
    // Corners are compared by place and not by index, because one place may have several vertices,
    // for instance where two colours meet.
    const auto key = [&](unsigned i) {
      const glm::vec3 at = mesh->vertices[i].at;
      return std::array<float, 3>{at.x, at.y, at.z};
    };
    std::map<std::pair<std::array<float, 3>, std::array<float, 3>>, int> edges;
    float volume = 0;
    std::set<std::array<float, 3>> colours;
    for (size_t i = 0; i < mesh->indices.size(); i += 3) {
      const unsigned* t = &mesh->indices[i];
      // Counts each edge with its direction. In a closed skin the neighbour runs along the same
      // edge the other way, equally often.
      for (int k = 0; k < 3; ++k) ++edges[{key(t[k]), key(t[(k + 1) % 3])}];
      const auto& v = mesh->vertices;
      // The signed volume of the tetrahedron between the triangle and the origin. The sum is the
      // volume of the body, and it turns negative if the triangles face inwards.
      volume += glm::dot(v[t[0]].at, glm::cross(v[t[1]].at, v[t[2]].at)) / 6;
    }
    for (const Vertex& v : mesh->vertices) colours.insert({v.colour.x, v.colour.y, v.colour.z});
    const auto open = std::count_if(edges.begin(), edges.end(), [&](const auto& edge) {
      const auto back = edges.find({edge.first.second, edge.first.first});
      return back == edges.end() || back->second != edge.second;
    });
    EXPECT_EQ(open, 0);
    // A ball of radius 0.2 holds 0.0335. Two of them with centres 0.2 apart share a lens of
    // 0.0105, which leaves 0.067 - 0.0105 = 0.0565. Inner walls left standing would raise it.
    EXPECT_NEAR(volume, 0.0565f, 0.004f);  // of the two balls together
    // The ball's own colour, red and blue. A blend at a border would be a fourth.
    EXPECT_EQ(colours.size(), 3u);
  }
}

}  // namespace
