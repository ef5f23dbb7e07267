#include "battle/effects/InGameHpBar.h"

#include "battle/Character.h"
#include "battle/effects/WorldText.h"
#include "battle/hero/Hero.h"
#include "data/records/MonsterData.h"
#include "data/spec/LanguageManager.h"
#include "engine/render/Shapes.h"
#include "engine/render/View.h"

namespace {

constexpr float kEdge = 0.06f;     // of the frame
constexpr float kHeading = 0.48f;  // where the heading ends; the picture's middle is 0, its end 1

float HeightOf(const Character& fighter) {
  return fighter.stunFx ? fighter.stunFx->LocalPosition().y : 3;
}

}  // namespace

void InGameHpBar::Attach(Character* fighter, bool isBoss) {
  auto* place = GameObject::Create("Hit points", fighter->object);
  place->SetLocalPosition({0, HeightOf(*fighter) + 0.5f, 0});
  if (isBoss) {
    auto* named = place->Add<InGameNamedHpBar>();
    named->size = {4.4f, 0.42f};
    auto* name = GameObject::Create("Name", place);
    name->SetLocalPosition({0, 0.75f, 0});
    named->nameText = name->Add<WorldText>();
    named->nameText->size = 0.8f;
    named->isHiddenWhenFull = false;
    fighter->hpBar = named;
  } else {
    fighter->hpBar = place->Add<InGameHpBar>();
  }
  if (dynamic_cast<Hero*>(fighter)) {
    fighter->hpBar->color = Color::Hex(0x59C95A);
    fighter->hpBar->size = {2.3f, 0.28f};
    fighter->hpBar->isHiddenWhenFull = false;
  }
}

InGameHpBar* InGameHpBar::AttachTime(Character* fighter) {
  auto* place = GameObject::Create("Time left", fighter->object);
  place->SetLocalPosition({0, HeightOf(*fighter) + 0.5f, 0});
  auto* bar = place->Add<InGameHpBar>();
  bar->color = Color::Hex(0x9A63E6);
  bar->size = {1.8f, 0.22f};
  bar->isHiddenWhenFull = false;
  return bar;
}

void InGameNamedHpBar::SetData(const MonsterData& data) {
  if (nameText) nameText->text = data.name_key ? LanguageManager::GetText(data.name_key) : "";
}

void InGameNamedHpBar::Draw(View& view) {
  // At the picture's upper end the name would lie on the heading.
  const glm::vec4 at = view.viewProjection * glm::vec4(object->Position(), 1);
  if (nameText) nameText->color.a = at.y > kHeading * at.w ? 0 : 1;
  InGameHpBar::Draw(view);
}

void InGameHpBar::Draw(View& view) {
  const glm::vec3 middle = object->Position();
  if ((isHiddenWhenFull && value >= 1) || !view.Sees(middle, size.x)) return;
  const InFront front(view, middle);
  const glm::vec4 disc = Shapes::Find("disc");
  const glm::vec2 white((disc.x + disc.z) / 2, (disc.y + disc.w) / 2);
  const glm::vec2 half = size * 0.5f;
  const auto add = [&](glm::vec2 low, glm::vec2 high, Color c, int order) {
    const glm::u8vec4 colour(glm::vec4(c.r, c.g, c.b, c.a) * 255.0f);
    const auto corner = [&](float x, float y) {
      return QuadVertex{front.place + (view.right * x + view.up * y) * front.scale, 0, white,
                        colour};
    };
    const QuadVertex corners[4] = {corner(low.x, high.y), corner(high.x, high.y),
                                   corner(high.x, low.y), corner(low.x, low.y)};
    view.AddQuad(corners, Shapes::GetTexture(), order, front.place);
  };
  const Color ink = Color::Hex(0x2B2140), light = Lerp(color, {1, 1, 1, 1}, 0.35f);
  const float right = glm::mix(-half.x, half.x, value);
  add(-half - kEdge, half + kEdge, ink, 5);
  add(-half, {right, half.y}, color, 6);
  add({-half.x, half.y * 0.2f}, {right, half.y}, light, 7);
}
