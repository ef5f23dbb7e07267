// Draws baked figures into a picture, to be looked at while writing them.
//   bake sheet OUT.png [--clip NAME PERCENT] [--turn DEGREES] [--columns N] [--size PIXELS]
//              FIGURE...
//
// Fighters in their place:
//   bake sheet OUT.png --map MAP [--mood N] FIGURE...
//
// FIGURE is a name, a beginning of names ending in *, or a figure with the pieces it wears:
// Skin_10001+EQ_H_19301+EQ_B_19201. NAME@CLIP:PERCENT shows it in a moment of a clip.
#include <algorithm>
#include <cstdio>
#include <set>
#include <sstream>

#include "Bake.h"
#include "engine/anim/Animator.h"
#include "engine/render/Camera.h"
#include "engine/render/Gpu.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Model.h"
#include "engine/render/Renderer.h"
#include "engine/render/Rig.h"
#include "engine/scene/World.h"
#include "engine/storage/Files.h"

namespace fs = std::filesystem;
using namespace engine;

namespace {

// time is a share of the clip, not seconds: PERCENT 50 is kept as 0.5. An empty clip stands for
// IDLE.
struct Pose {
  std::string clip;
  float time = 0;
};

// The part before the first + is the figure, each later one a piece it wears. A pose behind @
// replaces the one passed in, so one figure can differ from the rest of the sheet.
GameObject* Dress(std::string words, Pose pose) {
  // From "A+B@RUN:25" this takes the clip RUN and the time 0.25, then cuts the words back to
  // "A+B", so the split at + below never meets the pose.
  if (const size_t at = words.find('@'); at != std::string::npos) {
    const size_t colon = words.find(':', at);
    pose = {words.substr(at + 1, colon - at - 1), std::stof(words.substr(colon + 1)) / 100};
    words.resize(at);
  }
  std::stringstream text(words);
  std::string name;
  std::getline(text, name, '+');
  GameObject* figure = Instantiate("figures/" + name);
  if (!figure) throw std::runtime_error("no figure " + name);
  Rig* rig = figure->Get<Rig>();
  while (std::getline(text, name, '+')) {
    const auto model = Model::Load("figures/" + name);
    if (!model) throw std::runtime_error("no figure " + name);
    // A piece whose model names an anchor hangs from that point of the rig, any other directly
    // from the figure.
    const std::string anchor = model->facts["anchor"].Text();
    GameObject* piece = Instantiate(model, anchor.empty() ? figure : rig->Anchor(anchor));
    std::vector<SkinnedMeshRenderer*> skins;
    piece->CollectInChildren(skins);
    // The piece's skins follow the bones of the wearer, so they take on its pose.
    for (SkinnedMeshRenderer* skin : skins) skin->ChangeBones(rig);
  }
  if (Animator* animator = figure->Get<Animator>()) {
    // Shoot steps the world by 0 seconds, which leaves no time to blend into the clip.
    animator->fade = 0;
    animator->Play(pose.clip.empty() ? "IDLE" : pose.clip, pose.time);
  }
  return figure;
}

// The right factor acts first: tilt, then turn round the upright axis. Swapped, a camera turned
// sideways would lean over. A positive down lowers the view along z.
glm::quat Turned(float down, float round) {
  return glm::angleAxis(glm::radians(round), glm::vec3(0, 1, 0)) *
         glm::angleAxis(glm::radians(down), glm::vec3(1, 0, 0));
}

// Goes row by row because the rows of the target are longer. Nothing is clipped, so the caller has
// to choose a place where the whole picture fits.
void Copy(const Picture& from, Picture& to, int left, int top) {
  for (int y = 0; y < from.height; ++y)
    std::copy_n(&from.pixels[static_cast<size_t>(y) * from.width * 4], from.width * 4,
                reinterpret_cast<std::uint8_t*>(&to.At(left, top + y)));
}

// The new objects have to be in the world before this call. The step of 0 seconds updates them
// without moving the clip on from the moment asked for.
Picture Shoot(Camera* camera, int width, int height) {
  camera->target = std::make_shared<RenderTarget>(width, height);
  World::Step(0);
  Renderer::Draw(camera);
  return camera->target->ReadPixels();
}

Picture DrawFigure(const std::string& words, const Pose& pose, float turn, int size) {
  GameObject* figure = Dress(words, pose);
  const auto model = Model::Load("figures/" + figure->name);
  // Only the first mesh of the bare figure sets the frame; pieces worn don't widen it.
  const Mesh& mesh = *model->parts.at(0).details.at(0);
  // Without a node called "figure" the scale comes from node 0.
  const float scale = model->nodes.at(std::max(0, model->Find("figure"))).rest.scale.x;
  auto* camera = GameObject::Create("camera")->Add<Camera>();
  camera->orthographic = true;
  // Leaves 15 percent around the mesh: radius 2 at scale 0.5 gives 1.15.
  camera->orthographicSize = mesh.radius * scale * 1.15f;
  camera->background = {0.42f, 0.56f, 0.36f, 1};
  // With 180 added the camera looks back along z, so at turn 0 it faces a figure that looks along
  // +z.
  const glm::quat look = Turned(18, 180 + turn);
  camera->object->SetLocalPlace(mesh.centre * scale - look * glm::vec3(0, 0, 60), look,
                                glm::vec3(1));
  Picture picture = Shoot(camera, size, size);
  // Empties the world only after the pixels were read, and before the next figure is dressed,
  // which would otherwise share its picture.
  World::Clear();
  return picture;
}

Picture DrawMap(const std::string& name, int mood, const std::vector<std::string>& who, int width) {
  const auto model = Model::Load("maps/" + name);
  if (!model) throw std::runtime_error("no map " + name);
  GameObject* map = Instantiate(model);
  // Of the parts named mood... only the one with the chosen number stays active; parts with other
  // names are left as they are.
  for (GameObject* part : map->Children())
    if (part->name.rfind("mood", 0) == 0)
      part->SetActive(part->name == "mood" + std::to_string(mood));
  // The mood is shared by all drawing, so it starts afresh for each map. The map's general facts
  // are read before those of the chosen mood, which counts from 1.
  Renderer::mood = Mood();
  Renderer::mood.Read(model->facts["mood"]);
  Renderer::mood.Read(model->facts["moods"][mood - 1]);
  const JsonValue& place = model->facts["hero"];
  const glm::vec3 hero(place[0].Double(), 0, place[2].Double());
  for (size_t i = 0; i < who.size(); ++i) {
    GameObject* figure = Dress(who[i], {});
    // The first figure stands on the hero's place. The others face it in three columns, each
    // further off: the second at side 0 and depth 8, the third at 6 and 11, the fourth at -6 and
    // 14.
    const float side = i == 0 ? 0 : static_cast<float>(i % 3) * 6 - 6;
    figure->SetLocalPosition(hero + glm::vec3(side, 0, i == 0 ? 0 : 5 + 3 * i));
    if (i) figure->SetLocalRotation(Turned(0, 180));
  }
  auto* camera = GameObject::Create("camera")->Add<Camera>();
  camera->fieldOfView = 32;
  const glm::quat look = Turned(48, 0);
  camera->object->SetLocalPlace(hero + glm::vec3(0, 2, 5) - look * glm::vec3(0, 0, 55), look,
                                glm::vec3(1));
  Picture picture = Shoot(camera, width, width * 16 / 9);
  std::printf("%s: %d vertices\n", name.c_str(), Renderer::LastFrame().vertices);
  World::Clear();
  return picture;
}

}  // namespace

// words[0] is the picture to write; options and figures follow in any order. With maps, each one
// shows all the figures, and --clip, --turn and --columns have no effect.
int DrawSheet(const BakeOptions& options, std::vector<std::string> words) {
  Pose pose;
  float turn = 25;
  int columns = 6, size = 200, mood = 1;
  std::vector<std::string> names, maps;
  for (size_t i = 1; i < words.size(); ++i) {
    const std::string& word = words[i];
    if (word == "--clip") {
      pose.clip = words.at(++i);
      pose.time = std::stof(words.at(++i)) / 100;
    } else if (word == "--turn") {
      turn = std::stof(words.at(++i));
    } else if (word == "--columns") {
      columns = std::stoi(words.at(++i));
    } else if (word == "--size") {
      size = std::stoi(words.at(++i));
    } else if (word == "--map") {
      maps.push_back(words.at(++i));
    } else if (word == "--mood") {
      mood = std::stoi(words.at(++i));
    } else if (word.back() == '*') {
      // A directory is listed in no certain order; the set sorts the names, so the sheet looks the
      // same each time.
      std::set<std::string> found;
      for (const auto& entry : fs::directory_iterator(options.out / "figures"))
        if (entry.path().extension() == ".glb" &&
            entry.path().filename().string().rfind(word.substr(0, word.size() - 1), 0) == 0)
          found.insert(entry.path().stem().string());
      names.insert(names.end(), found.begin(), found.end());
    } else {
      names.push_back(word);
    }
  }
  if (names.empty() || !Gpu::Start({.title = "sheet", .width = 64, .height = 64, .hidden = true}))
    return 1;
  Files::Mount(options.out.string());

  std::vector<Picture> pictures;
  for (const std::string& map : maps) pictures.push_back(DrawMap(map, mood, names, size));
  if (maps.empty())
    for (const std::string& name : names) pictures.push_back(DrawFigure(name, pose, turn, size));
  const int count = static_cast<int>(pictures.size());
  // Fewer pictures than columns leave no empty space, and maps stand in a single row.
  columns = maps.empty() ? std::min(columns, count) : count;
  const int w = pictures[0].width, h = pictures[0].height;
  // Rows are rounded up: 7 pictures in 6 columns need (7 + 5) / 6 = 2. All pictures of a run have
  // the same size, so the first one gives the size of a cell.
  Picture sheet(w * columns, h * ((count + columns - 1) / columns), {150, 170, 140, 255});
  for (int i = 0; i < count; ++i) Copy(pictures[i], sheet, i % columns * w, i / columns * h);
  const bool saved = sheet.SavePng(words[0]);
  Renderer::Stop();
  Gpu::Stop();
  return saved ? 0 : 1;
}
