// Draws screens as their templates say, without running the game's code:
//
//   preview [--lang KR] [--size 720x1280] NAME...      writes build/preview/NAME.png
//   preview --tight [--lang DE] NAME...                tells labels that have too little room
//   preview [--clip MOVE] figures/Hero_pvp...          four sides of a figure, cut out
//
// Mistakes in the templates are told as in the game.
#include <epoxy/gl.h>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <map>

#include "engine/anim/Animator.h"
#include "engine/engine.h"
#include "engine/json/JsonValue.h"
#include "engine/math/Rotation.h"
#include "engine/render/Camera.h"
#include "engine/render/Gpu.h"
#include "engine/render/Model.h"
#include "engine/render/Renderer.h"
#include "engine/render/Rig.h"
#include "engine/storage/Files.h"
#include "engine/ui/draw/Painter.h"
#include "engine/ui/draw/Sprites.h"
#include "engine/ui/template/Recipe.h"
#include "engine/ui/ui.h"

namespace {

// The baked texts by id.
std::map<std::string, std::string> ReadTexts(const std::string& language) {
  // A file that can't be read counts as an empty list, so the map stays empty and each lookup in
  // main falls back to showing the id.
  std::map<std::string, std::string> texts;
  const std::string file = Files::FindAboveProgram("build/baked/texts/" + language + ".json");
  const JsonValue rows = JsonValue::Parse(Files::Read(file).value_or("[]"));
  // Ids are numbers in the file but strings in the map, as Text::resolve looks them up by string.
  // If an id comes twice, the later row wins.
  for (const JsonValue& row : rows.Items())
    texts[std::to_string(row["id"].Int())] = row["desc"].Text();
  return texts;
}

// Tells which of the game's texts are cut off or much smaller than they should be.
void TellTight(GameObject* screen, const std::string& name) {
  std::vector<Text*> texts;
  screen->CollectInChildren(texts, true);
  // Empty texts are passed over. At a font size of 40 the limit is 26, so a text drawn at 25 is
  // told and one drawn at 26 is not.
  for (auto* text : texts)
    if (!text->text.empty() && (text->IsCut() || text->DrawnSize() < text->fontSize * 0.65f))
      std::printf("%s: \"%s\" %s, %.0f of %.0f\n", name.c_str(), text->text.c_str(),
                  text->IsCut() ? "is cut off" : "is small", double(text->DrawnSize()),
                  double(text->fontSize));
}

// Walks depth first, a node before its children. FillIn pairs by position, so changing this order
// changes which cells land in which list.
void CollectKept(const Recipe::Node& node, std::vector<std::shared_ptr<const Recipe>>& kept) {
  if (node.prefab) kept.push_back(node.prefab);
  for (auto& child : node.children) CollectKept(child, kept);
}

// What the game fills in later: empty texts show their names, empty lists some of their cells.
void FillIn(GameObject* screen, const Recipe& recipe) {
  std::vector<std::shared_ptr<const Recipe>> kept;
  CollectKept(recipe.root, kept);
  std::vector<GameObject*> lists;
  // Scroll contents go in first, so they get the first recipes. A content object that is also a
  // layout group turns up again in the next loop, where the find keeps it from being listed twice.
  for (auto* scroll : World::FindAll<ScrollRect>())
    if (scroll->content && scroll->content->object->Children().empty())
      lists.push_back(scroll->content->object);
  for (auto* layout : World::FindAll<LayoutGroup>())
    if (layout->object->Children().empty() &&
        std::find(lists.begin(), lists.end(), layout->object) == lists.end())
      lists.push_back(layout->object);
  // The first recipe goes to the first empty list, the second to the second, with no check that
  // they belong together. With three recipes and two lists, the third recipe is left out.
  for (size_t i = 0; i < kept.size() && i < lists.size(); ++i) {
    if (!lists[i]->Get<LayoutGroup>()) lists[i]->Add<VerticalLayout>()->stretch = false;
    for (int copy = 0; copy < 4; ++copy) RecipeRun(*kept[i], {}).Make(lists[i]);
  }
  // Collected after the cells are made, so that empty texts inside the new cells get their names
  // too. Objects called plain "Text" stay empty.
  std::vector<Text*> texts;
  screen->CollectInChildren(texts, true);
  for (auto* text : texts)
    if (text->text.empty() && text->object->name != "Text") text->text = text->object->name;
}

// Half a second into the clip, from 45, 135, 225 and 315 degrees.
bool DrawFigure(const std::string& path, const std::string& clip, const std::string& folder) {
  auto* figure = Instantiate(path);
  if (!figure) return false;
  if (auto* animator = figure->Get<Animator>(); animator && !clip.empty()) animator->Play(clip);
  World::Step(0.5f);
  // Without a height in the facts, 1.3 is used, which gives a framed height of 1.95.
  const float height = float(Model::Load(path)->facts["height"].Double(1.3)) * 1.5f;
  auto* camera = GameObject::Create("camera")->Add<Camera>();
  camera->fieldOfView = 20;
  camera->background = {0, 0, 0, 0};
  camera->target = std::make_shared<RenderTarget>(512, 512);
  // 10 degrees is half the field of view set above, so the two must change together. At this
  // distance the view is exactly one framed height tall at the figure: for 1.95, 0.975 / 0.176
  // puts the camera about 5.5 away.
  camera->object->SetLocalPosition(
      {0, height * 0.35f, -height * 0.5f / std::tan(glm::radians(10.0f))});
  for (int angle = 45; angle < 360; angle += 90) {
    figure->SetLocalRotation(Euler(0, float(angle), 0));
    // No World::Step runs between the turns, so the rigs are brought up to date by hand after each
    // new rotation and before the draw.
    for (auto* rig : Rig::All()) rig->UpdateAnchors();
    Renderer::Draw(camera);
    Picture picture = camera->target->ReadPixels();
    // Colours come back multiplied by alpha and are divided by it here: 64 at alpha 128 becomes
    // 127. Pixels with alpha 0 are left alone, which avoids dividing by zero, and the cap keeps a
    // colour above its alpha from wrapping round in eight bits.
    for (size_t p = 0; p < picture.pixels.size(); p += 4)  // files hold colours before covering
      for (size_t c = p; c < p + 3; ++c)
        if (int alpha = picture.pixels[p + 3])
          picture.pixels[c] = uint8_t(std::min(255, picture.pixels[c] * 255 / alpha));
    const std::string file =
        folder + "/" + path.substr(path.rfind('/') + 1) + "_" + std::to_string(angle) + ".png";
    if (!picture.SavePng(file)) return false;
    std::printf("%s\n", file.c_str());
  }
  World::Clear();
  return true;
}

}  // namespace

int main(int count, char** arguments) {
  std::string language = "EN", clip;
  Gpu::Options options{.title = "preview", .hidden = true};
  std::vector<std::string> names;
  bool tight = false;
  // All arguments are read before anything is drawn, so an option holds for every name, even those
  // written before it.
  for (int i = 1; i < count; ++i) {
    if (!std::strcmp(arguments[i], "--lang") && i + 1 < count)
      language = arguments[++i];
    else if (!std::strcmp(arguments[i], "--tight"))
      tight = true;
    else if (!std::strcmp(arguments[i], "--clip") && i + 1 < count)
      clip = arguments[++i];
    else if (!std::strcmp(arguments[i], "--size") && i + 1 < count)
      std::sscanf(arguments[++i], "%dx%d", &options.width, &options.height);
    else
      names.emplace_back(arguments[i]);
  }
  if (names.empty()) {
    std::fprintf(stderr,
                 "usage: preview [--tight] [--lang KR] [--size 720x1280] [--clip MOVE] NAME...\n");
    return 2;
  }
  if (!Gpu::Start(options)) return 1;
  auto texts = ReadTexts(language);
  // Holds texts by reference, so the map has to live as long as texts are resolved. An unknown id
  // such as 1234 shows as "id:1234".
  Text::resolve = [&](const std::string& id) {
    auto found = texts.find(id);
    return found == texts.end() ? "id:" + id : found->second;
  };
  RecipeRun::onlyWidgets = true;
  std::string folder = std::filesystem::path(Files::FindAboveProgram("content")).parent_path();
  std::filesystem::create_directories(folder + "/build/preview");
  int mistakes = 0;
  for (auto& name : names) {
    if (name.starts_with("figures/")) {
      Files::Mount(Files::FindAboveProgram("build/baked"));
      if (!DrawFigure(name, clip, folder + "/build/preview")) return 1;
      continue;
    }
    auto* canvas = Canvas::Create("canvas", 0);
    auto* screen = Template::Instantiate(name, canvas->object);
    if (!screen) return 1;
    if (!tight) FillIn(screen, *Recipe::Find(name));
    // Mistakes don't stop the drawing. They add up over all screens and only turn the exit code to
    // 1 at the end.
    mistakes += int(Template::Check(name).size());
    // Layout runs after the step and before the painting, so each frame is painted with its own
    // places. Every frame clears the one before, and the picture or the tight check is taken after
    // the third.
    for (int frame = 0; frame < 3; ++frame) {
      World::Step(1 / 60.0f);
      LayoutGroup::Pass();
      glClearColor(0.47f, 0.66f, 0.42f, 1);
      glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
      Painter::DrawCanvases();
      World::EndFrame();
    }
    if (tight) {
      TellTight(screen, name);
    } else {
      std::string file = folder + "/build/preview/" + name + ".png";
      Gpu::ReadPixels().SavePng(file);
      std::printf("%s\n", file.c_str());
    }
    // FillIn searches the whole World for lists, so a screen left standing would take cells meant
    // for the next one.
    World::Clear();
  }
  Gpu::Stop();
  return mistakes ? 1 : 0;
}
