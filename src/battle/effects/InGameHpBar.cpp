/*
 * Hangs bars above fighters and paints them as flat, round-ended strips that face the viewer.
 * Attach builds the bar as a child of the fighter and stores it in hpBar, while AttachTime leaves
 * the new bar to its caller. Draw reads the share that ChangeHpBar last set and lays the coloured
 * part over a dark one. Both are cut from a single picture of a disc.
 */
#include "battle/effects/InGameHpBar.h"

#include "battle/Character.h"
#include "battle/effects/WorldText.h"
#include "battle/hero/Hero.h"
#include "data/records/MonsterData.h"
#include "data/spec/LanguageManager.h"
#include "engine/render/Shapes.h"
#include "engine/render/View.h"

namespace {

constexpr float kDisc = 0.435f;    // the radius of the picture's disc, in parts of its width
constexpr float kHeading = 0.48f;  // where the heading ends; the picture's middle is 0, its end 1

// The stun effect's place serves as the top of the head; a fighter without one counts as 3 units
// high, which puts his bar at 3.5.
float HeightOf(const Character& fighter) {
  return fighter.stunFx ? fighter.stunFx->LocalPosition().y : 3;
}

}  // namespace

void InGameHpBar::Attach(Character* fighter, bool isBoss) {
  auto* place = GameObject::Create("Hit points", fighter->object);
  place->SetLocalPosition({0, HeightOf(*fighter) + 0.5f, 0});
  if (isBoss) {
    auto* named = place->Add<InGameNamedHpBar>();
    named->size = {4.2f, 0.36f};
    auto* name = GameObject::Create("Name", place);
    name->SetLocalPosition({0, 0.75f, 0});
    named->nameText = name->Add<WorldText>();
    named->nameText->size = 0.8f;
    // Also lifts the bar to the higher drawing order, as Draw takes both from this flag.
    named->isHiddenWhenFull = false;
    fighter->hpBar = named;
  } else {
    fighter->hpBar = place->Add<InGameHpBar>();
  }
  // Comes after the choice above, so a hero's colour and size win over those set there.
  if (dynamic_cast<Hero*>(fighter)) {
    fighter->hpBar->color = Color::Hex(0x59C95A);
    fighter->hpBar->size = {2.0f, 0.26f};
    fighter->hpBar->isHiddenWhenFull = false;
  }
}

// Doesn't touch hpBar; whoever calls this must keep the pointer and feed it through ChangeHpBar.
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
  // Without a key the text is empty, and WorldText then draws nothing.
  if (nameText) nameText->text = data.name_key ? LanguageManager::GetText(data.name_key) : "";
}

void InGameNamedHpBar::Draw(View& view) {
  // At the picture's upper end the name would lie on the heading.
  const glm::vec4 at = view.viewProjection * glm::vec4(object->Position(), 1);
  // Compares with w instead of dividing by it: a y of 5 at a w of 10 is 0.5, above 0.48, so the
  // name goes. The bar itself is still drawn.
  if (nameText) nameText->color.a = at.y > kHeading * at.w ? 0 : 1;
  InGameHpBar::Draw(view);
}

void InGameHpBar::Draw(View& view) {
  const glm::vec3 middle = object->Position();
  if ((isHiddenWhenFull && value >= 1) || !view.Sees(middle, size.x)) return;
  const InFront front(view, middle);
  const glm::vec4 disc = Shapes::Find("disc");
  const glm::vec2 centre((disc.x + disc.z) / 2, (disc.y + disc.w) / 2);
  // Measured in the texture's own coordinates, like centre, as it is used for picture places and
  // not for sizes in the world.
  const float radius = (disc.z - disc.x) * kDisc;
  const auto paint = [](Color c) { return glm::u8vec4(glm::vec4(c.r, c.g, c.b, c.a) * 255.0f); };
  // With round ends; lit from above.
  const auto add = [&](glm::vec2 low, glm::vec2 high, Color top, Color bottom, int order) {
    const float round = std::min(high.y - low.y, high.x - low.x) / 2;
    // Four edges make three pieces: the left half of the disc, its middle column stretched along
    // the bar, and the right half. The caps keep their shape however long the bar is.
    const float x[] = {low.x, low.x + round, high.x - round, high.x};
    const float u[] = {centre.x - radius, centre.x, centre.x, centre.x + radius};
    const auto corner = [&](int i, bool isTop) {
      return QuadVertex{
          front.place + (view.right * x[i] + view.up * (isTop ? high.y : low.y)) * front.scale,
          0,
          {u[i], centre.y + (isTop ? -radius : radius)},
          paint(isTop ? top : bottom)};
    };
    for (int i = 0; i < 3; ++i) {
      const QuadVertex corners[4] = {corner(i, true), corner(i + 1, true), corner(i + 1, false),
                                     corner(i, false)};
      view.AddQuad(corners, Shapes::GetTexture(), order, front.place);
    }
  };
  const glm::vec2 half = size * 0.5f;
  // A quarter of the height, but at most 0.05: a bar 0.14 high gets a rim of 0.035, one 0.26 high
  // gets 0.05.
  const float edge = std::min(0.05f, size.y * 0.25f);
  const int order = isHiddenWhenFull ? 5 : 7;  // the crowd's are behind
  const Color ink = Color::Hex(0x2B2140, 0.85f);
  add(-half - edge, half + edge, ink, ink, order);
  // An empty bar still shows its dark ground.
  if (value <= 0) return;
  // Never shorter than it is high, or the two caps would overlap. At a size of 1 by 0.14 and a
  // value of 0.05 the end would be at -0.45; it is held at -0.36, which leaves a full disc.
  const float right = std::max(glm::mix(-half.x, half.x, value), size.y - half.x);
  add(-half, {right, half.y}, Lerp(color, {1, 1, 1, 1}, 0.3f), color, order + 1);
}
