/*
 * An entry holds either a shared function or a component with a handler's name, and running it
 * calls the function or looks the name up among the registered UI classes. The static methods work
 * on lists of shared entries: Add avoids equal ones, and Execute runs them in order while allowing
 * them to change the list.
 */
#include "foundation/ui/UEEventDelegate.h"

#include <algorithm>

#include "engine/ui/template/UiClass.h"
#include "foundation/core/ClassName.h"
#include "foundation/core/Debug.h"

namespace {

const UiHandler* FindHandler(const Component* target, std::string_view name) {
  // Every registered class that the target belongs to is tried, so handlers of its base classes
  // are found too. If several know the name, the first in the order of Names() wins.
  for (const std::string_view className : UiClass::Names())
    if (const UiClass* type = UiClass::Find(className); type && type->IsOf(target))
      if (const UiHandler* handler = type->FindHandler(name)) return handler;
  return nullptr;
}

auto Find(const UEEventDelegate::List& list, const UEEventDelegate& entry) {
  return std::find_if(list.begin(), list.end(),
                      [&](const auto& held) { return held && held->Equals(entry); });
}

}  // namespace

void UEEventDelegate::Set(Callback call) {
  // Clear has to come first, since it empties the callback as well. It leaves oneShot alone.
  Clear();
  mCachedCallback = std::move(call);
}

void UEEventDelegate::Set(Component* target, std::string methodName) {
  mTarget = target;
  mMethodName = std::move(methodName);
  mCachedCallback = nullptr;
  parameters.clear();
}

bool UEEventDelegate::Execute() const {
  if (!IsValid()) return false;
  // The copy keeps the function alive if it resets its own entry while running.
  if (const Callback call = mCachedCallback)
    (*call)();
  else if (const UiHandler* handler = FindHandler(mTarget.get(), mMethodName))
    handler->call(mTarget.get(), {});
  return true;
}

std::string UEEventDelegate::ToString() const {
  if (!mTarget) return mCachedCallback ? "[delegate]" : "";
  return ClassName(typeid(*mTarget)) + "/" + (mMethodName.empty() ? "[delegate]" : mMethodName);
}

bool UEEventDelegate::IsValid(const List& list) {
  return std::any_of(list.begin(), list.end(),
                     [](const auto& entry) { return entry && entry->IsValid(); });
}

void UEEventDelegate::Execute(List& list) {
  for (size_t i = 0; i < list.size();) {
    // A shared copy, so the entry survives being removed from the list by its own call.
    const auto entry = list[i];
    if (entry) {
      try {
        entry->Execute();
      } catch (const std::exception& error) {
        // One failing entry doesn't keep the later ones from running, and a one-shot entry that
        // threw is still removed below.
        Debug::LogError(error.what());
      }
      if (i >= list.size()) return;
      if (list[i] != entry) continue;  // it changed the list: what stands here now is next
      if (entry->oneShot) {
        // The next entry moves into place i, so i must not advance.
        list.erase(list.begin() + std::ptrdiff_t(i));
        continue;
      }
    }
    ++i;
  }
}

std::shared_ptr<UEEventDelegate> UEEventDelegate::Set(List& list, Callback call) {
  list = {std::make_shared<UEEventDelegate>(std::move(call))};
  return list.front();
}

std::shared_ptr<UEEventDelegate> UEEventDelegate::Add(List& list, Callback call, bool oneShot) {
  return Add(list, UEEventDelegate(std::move(call)), oneShot);
}

std::shared_ptr<UEEventDelegate> UEEventDelegate::Add(List& list, const UEEventDelegate& entry,
                                                      bool oneShot) {
  // Equality ignores oneShot and parameters: an entry already held keeps its own, whatever is
  // passed here.
  if (const auto held = Find(list, entry); held != list.end()) return *held;
  // The list gets a copy; later changes have to go through the returned pointer.
  list.push_back(std::make_shared<UEEventDelegate>(entry));
  list.back()->oneShot = oneShot;
  return list.back();
}

bool UEEventDelegate::Remove(List& list, const UEEventDelegate& entry) {
  // Takes out the first equal entry only.
  const auto held = Find(list, entry);
  if (held == list.end()) return false;
  list.erase(held);
  return true;
}
