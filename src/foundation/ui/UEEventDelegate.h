#pragma once

#include <any>
#include <functional>
#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/engine.h"

// An entry of a list of callbacks: a function, or a component and the name of one of its handlers.
// Lists run in order, and entries may leave them after one run.
class UEEventDelegate {
 public:
  // Equal when they share the function.
  using Callback = std::shared_ptr<const std::function<void()>>;
  using List = std::vector<std::shared_ptr<UEEventDelegate>>;

  // Goes with an entry for whoever asks; the handler doesn't get it.
  struct Parameter {
    Ref<Object> obj;
    std::string field;
    std::any mValue;
    std::any Value() const { return mValue.has_value() ? mValue : std::any(obj); }
    const std::type_info& Type() const { return mValue.type(); }  // void when there is none
  };

  UEEventDelegate() = default;
  explicit UEEventDelegate(Callback call) { Set(std::move(call)); }
  UEEventDelegate(Component* target, std::string methodName) { Set(target, std::move(methodName)); }

  void Set(Callback call);
  void Set(Component* target, std::string methodName);
  void Clear() { Set(nullptr, ""); }

  Component* Target() const { return mTarget.get(); }
  const std::string& MethodName() const { return mMethodName; }
  bool IsValid() const { return mCachedCallback || (mTarget && !mMethodName.empty()); }
  bool IsEnabled() const { return mCachedCallback || (mTarget && mTarget->Enabled()); }
  // False when there is nothing to call. A name that the target doesn't know does nothing.
  bool Execute() const;

  bool Equals(const Callback& call) const { return call ? call == mCachedCallback : !IsValid(); }
  bool Equals(const UEEventDelegate& other) const {
    return mTarget == other.mTarget && mMethodName == other.mMethodName &&
           mCachedCallback == other.mCachedCallback;
  }
  std::string ToString() const;

  std::vector<Parameter> parameters;
  bool oneShot = false;

  static bool IsValid(const List& list);
  static void Execute(List& list);
  static std::shared_ptr<UEEventDelegate> Set(List& list, Callback call);
  static void Set(List& list, std::shared_ptr<UEEventDelegate> entry) { list = {std::move(entry)}; }
  // An equal entry stays as it is.
  static std::shared_ptr<UEEventDelegate> Add(List& list, Callback call, bool oneShot = false);
  static std::shared_ptr<UEEventDelegate> Add(List& list, const UEEventDelegate& entry) {
    return Add(list, entry, entry.oneShot);
  }
  static std::shared_ptr<UEEventDelegate> Add(List& list, const UEEventDelegate& entry,
                                              bool oneShot);
  static bool Remove(List& list, const Callback& call) {
    return Remove(list, UEEventDelegate(call));
  }
  static bool Remove(List& list, const UEEventDelegate& entry);

 private:
  Ref<Component> mTarget;
  std::string mMethodName;
  Callback mCachedCallback;
};
