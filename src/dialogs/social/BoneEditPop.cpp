/*
 * Runs a puzzle in which bones are dragged and turned until they cover the marked places of a
 * board. Pointer events on a bone go to the popup, which selects it, recounts what lies over each
 * place, and on release either snaps the bone into place or sends it home. The slots hold those
 * counts and derive their lights from them, so a bone that moves needs a recount before the slots
 * are read. Choosing a board resets slots, bones and selection together.
 */
#include "dialogs/social/BoneEditPop.h"

#include <algorithm>
#include <string_view>

#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/tween/STweens.h"

namespace {

// Three rows of four; the bones together fill each of them.
constexpr std::string_view kBoards[] = {"###..######.", "####.###..##", ".######.##.#"};

}  // namespace

void BoneSlotItem::Init(bool isPartOfBoard) {
  isOn = isPartOfBoard;
  enableObj->SetActive(isOn);
  SetBones(0);
}

void BoneSlotItem::SetBones(int count) {
  bones = count;
  // One bone on a marked place lights it. Two on the same place, or one on an unmarked place, show
  // the refusal instead.
  fxObj->SetActive(IsFilled());
  failObj->SetActive(IsBlocked());
}

void BoneMoveItem::OnPointerDown(const PointerEvent&) { parent->SetSelectedItem(this); }
void BoneMoveItem::OnDrag(const PointerEvent& event) {
  Move(event.delta);
  parent->Follow();
}
void BoneMoveItem::OnEndDrag(const PointerEvent&) { parent->Drop(*this); }

void BoneMoveItem::Move(glm::vec2 way) {
  auto* rect = RectTransform::Of(object);
  // Converting the origin too and subtracting it leaves only the change in the parent's units,
  // without the parent's own offset.
  rect->anchoredPosition += rect->Parent()->ToLocal(way) - rect->Parent()->ToLocal({0, 0});
}

void BoneMoveItem::DoRotate() {
  quarters = (quarters + 1) % 4;
  // The angle is worked out from the count of quarters, so turns add up no rounding error, and the
  // fourth brings it back to 0.
  object->SetLocalRotation(glm::quat(glm::vec3(0, 0, glm::radians(90.0f * float(quarters)))));
}

bool BoneMoveItem::Covers(const BoneSlotItem& slot) const {
  // Only the middle of the place counts, so a bone needn't lie exactly over it.
  return RectTransform::Of(object)->Contains(slot.Center());
}

// Exact comparison holds because GoHome copies this very value back.
bool BoneMoveItem::IsHome() const { return RectTransform::Of(object)->anchoredPosition == home; }

void BoneItem::SetData(BoneEditPop* board, BoneMoveItem* shown) {
  parent = board;
  bone = shown;
  bg->sprite = board->Selected() == shown ? "row_on" : "row";
  icon->color.a = shown->IsHome() ? 1 : 0.3f;  // the others lie on the board
  text->text = std::to_string(shown->length);
}

void BoneItem::OnClick() {
  PlayClick();
  parent->SetSelectedItem(bone.get());
}

BoneEditPop* BoneEditPop::ShowPop() {
  auto* pop = GetInstantiateComponent<BoneEditPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  // The slot count comes from the first board, and ShowBoard reads the others by the same index,
  // so all boards need the same length, 12 here.
  for (size_t i = 0; i < kBoards[0].size(); ++i)
    pop->boneSlotList.push_back(pop->slotPrefab.Instantiate<BoneSlotItem>(pop->slotRoot.get()));
  for (auto& bone : pop->boneMoveItemList) {
    bone->parent = pop;
    // Must be read before ShowBoard below, which sends each bone to its home.
    bone->home = RectTransform::Of(bone->object)->anchoredPosition;
  }
  pop->listContainer->InitListData(
      pop->itemPrefab, static_cast<int>(pop->boneMoveItemList.size()), 4, 0,
      pop->listScrollRect.get(), [pop](int index, UEListComponent* cell) {
        static_cast<BoneItem*>(cell)->SetData(pop, pop->boneMoveItemList[size_t(index)].get());
      });
  pop->ShowBoard(1);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  return pop;
}

void BoneEditPop::ShowBoard(int order) {
  order = std::clamp(order, 1, static_cast<int>(std::size(kBoards)));
  // At either end the clamped order equals the current one, so pressing left on board 1 keeps the
  // bones where they lie.
  if (order == boardOrder) return;
  boardOrder = order;
  const std::string_view board = kBoards[order - 1];
  for (size_t i = 0; i < boneSlotList.size(); ++i) boneSlotList[i]->Init(board[i] == '#');
  for (auto& bone : boneMoveItemList) bone->GoHome();
  pageText->text = std::to_string(order) + "/" + std::to_string(std::size(kBoards));
  CompleteObj->SetActive(false);
  SetSelectedItem(nullptr);
}

void BoneEditPop::SetSelectedItem(BoneMoveItem* bone) {
  const bool isOther = bone != selectedBoneItem.get();
  selectedBoneItem = bone;
  boneDropPlace->SetActive(bone != nullptr);
  rotateBtn->SetActive(bone != nullptr);
  listContainer->RefreshAll();
  if (!bone) return;
  // The bone goes to the end of its siblings to be drawn over the others, then the button after
  // it, so that it stays on top.
  bone->object->MakeLast();
  rotateBtn->MakeLast();
  // Pressing the chosen bone again doesn't restart the button's animation.
  if (isOther) rotateBtn->Get<STweenScale>()->Begin();
}

void BoneEditPop::Tick() {
  UEPopup::Tick();
  // Done every tick, so the button keeps below the bone while it is dragged, snapped or sent home.
  if (selectedBoneItem)
    RectTransform::Of(rotateBtn.get())->anchoredPosition =
        RectTransform::Of(selectedBoneItem->object)->anchoredPosition - glm::vec2(0, rotatePosDiff);
}

void BoneEditPop::OnRotateBody() {
  PlayClick();
  if (!selectedBoneItem) return;
  selectedBoneItem->DoRotate();
  // A turn changes which places the bone covers, so it is judged like a release and may send the
  // bone home.
  Drop(*selectedBoneItem);
}

void BoneEditPop::Follow() {
  // All bones are counted, not just the moving one, since an overlap depends on the others too.
  for (auto& slot : boneSlotList)
    slot->SetBones(
        static_cast<int>(std::count_if(boneMoveItemList.begin(), boneMoveItemList.end(),
                                       [&slot](const auto& bone) { return bone->Covers(*slot); })));
  const auto* drop = RectTransform::Of(boneDropPlace.get());
  dropFxObj->SetActive(
      selectedBoneItem &&
      drop->Contains(RectTransform::Of(selectedBoneItem->object)->WorldRect().Center()));
}

void BoneEditPop::Drop(BoneMoveItem& bone) {
  Follow();
  int filled = 0;
  // IsFilled demands a single bone, so shared places don't count: a bone of length 3 with one
  // place already taken reaches 2 and goes home.
  for (const auto& slot : boneSlotList) filled += slot->IsFilled() && bone.Covers(*slot);
  const glm::vec2 center = RectTransform::Of(bone.boneCenterObj.get())->WorldRect().Center();
  const auto place =
      std::min_element(boneSlotList.begin(), boneSlotList.end(), [center](auto& a, auto& b) {
        return glm::distance(a->Center(), center) < glm::distance(b->Center(), center);
      });
  // The whole bone shifts by the gap between boneCenterObj and the nearest place, which lines up
  // its other places as well.
  if (filled == bone.length)
    bone.Move((*place)->Center() - center);
  else
    bone.GoHome();
  // The bone has moved since the first count, and the check for a finished board needs the new
  // one.
  Follow();
  listContainer->RefreshAll();
  const bool isDone = std::all_of(boneSlotList.begin(), boneSlotList.end(), [](const auto& slot) {
    return slot->IsOn() ? slot->IsFilled() : !slot->IsBlocked();
  });
  // Asked before CompleteObj changes, so the sound comes only when the board turns from unfinished
  // to finished.
  if (isDone && !CompleteObj->ActiveSelf()) PlaySound(SoundFX::sfx_reward);
  CompleteObj->SetActive(isDone);
}

UI_CLASS(BoneSlotItem, Component) { BIND_FIELDS(enableObj, fxObj, failObj) }
UI_CLASS(BoneMoveItem, Component) { BIND_FIELDS(boneCenterObj, length) }
UI_CLASS(BoneItem, UEListComponent) {
  BIND_FIELDS(bg, icon, text)
  BIND_HANDLERS(OnClick)
}
UI_CLASS(BoneEditPop, UEPopup) {
  BIND_FIELDS(boneMoveItemList, slotRoot, boneDropPlace, dropFxObj, rotateBtn, CompleteObj,
              slotPrefab, itemPrefab, listScrollRect, listContainer, pageText, rotatePosDiff)
  BIND_HANDLERS(OnClickLeftBoard, OnClickRightBoard, OnRotateBody)
}
