/*
 * Keeps a list of analytics services and passes each call on to those whose class matches the
 * template argument, in the order of registration. Event calls default to the base class and so
 * reach every service; Initialize has no default, so the caller names the class to start.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/json/JsonValue.h"

namespace Orvelle::Analytics {

// A service that takes events; `args` is an object of names and values.
class IAnalyticsService {
 public:
  virtual ~IAnalyticsService() = default;
  virtual void Initialize() = 0;
  virtual void LogEvent(const std::string& eventName, const engine::JsonValue& args) = 0;
  virtual void LogIAPEvent(const std::string& eventName, const engine::JsonValue& args,
                           const std::string& product, bool isRestored) = 0;
};

// Hands events to every service, or to the one of that class.
class AnalyticsManager {
 public:
  void RegisterService(std::shared_ptr<IAnalyticsService> service) {
    if (service) serviceTable_.push_back(std::move(service));
  }
  template <class T>
  void Initialize() {
    Each<T>([](auto& service) { service.Initialize(); });
  }
  template <class T = IAnalyticsService>
  void LogEvent(const std::string& eventName, const engine::JsonValue& args) {
    Each<T>([&](auto& service) { service.LogEvent(eventName, args); });
  }
  template <class T = IAnalyticsService>
  void LogIAPEvent(const std::string& eventName, const engine::JsonValue& args,
                   const std::string& product, bool isRestored) {
    Each<T>([&](auto& service) { service.LogIAPEvent(eventName, args, product, isRestored); });
  }

 private:
  template <class T, class Call>
  void Each(Call call) {
    // A class that nobody registered matches nothing, and the call passes silently. A service must
    // not register another from inside a call, since push_back can invalidate this loop.
    for (const auto& service : serviceTable_)
      if (auto* wanted = dynamic_cast<T*>(service.get())) call(*wanted);
  }
  std::vector<std::shared_ptr<IAnalyticsService>> serviceTable_;
};

}  // namespace Orvelle::Analytics
