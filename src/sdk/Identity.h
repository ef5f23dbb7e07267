#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "sdk/Manager.h"

// Who plays, and on what device.

namespace Orvelle::UserId {

class IUserInformation {
 public:
  virtual ~IUserInformation() = default;
  virtual const std::string& UserId() const = 0;  // of the game's account; may be empty
  virtual void SetUserId(std::string id) = 0;
  virtual const std::string& PUserId() const = 0;  // of the device
  virtual void SetPUserId(std::string id) = 0;
  bool IsUserIdValid() const { return !UserId().empty(); }
  bool IsPUserIdValid() const { return !PUserId().empty(); }
};

class UserInformation : public IUserInformation {
 public:
  explicit UserInformation(std::string userId = "", std::string pUserId = "")
      : userId_(std::move(userId)), pUserId_(std::move(pUserId)) {}
  const std::string& UserId() const override { return userId_; }
  void SetUserId(std::string id) override { userId_ = std::move(id); }
  const std::string& PUserId() const override { return pUserId_; }
  void SetPUserId(std::string id) override { pUserId_ = std::move(id); }

 private:
  std::string userId_, pUserId_;
};

// Both are the device's.
class DefaultUserInformation : public UserInformation {
 public:
  DefaultUserInformation();
};

}  // namespace Orvelle::UserId

namespace Orvelle::Language {

class ILanguageCode {
 public:
  virtual ~ILanguageCode() = default;
  virtual std::string GetLanguageCode() const = 0;            // en
  virtual std::string GetCountryCode() const = 0;             // US
  virtual std::string GetLanguageAndCountryCode() const = 0;  // en-US
};

class DefaultLanguageCode : public ILanguageCode {
 public:
  std::string GetLanguageCode() const override;
  std::string GetCountryCode() const override;
  std::string GetLanguageAndCountryCode() const override;
};

}  // namespace Orvelle::Language

namespace Orvelle {

// The flag differs from device to device, and nobody reads it.
using AdIdCallback = std::function<void(const std::string& adId, bool flag)>;

class IAdvertisementIdentifier {
 public:
  virtual ~IAdvertisementIdentifier() = default;
  virtual void GetAdId(const AdIdCallback& callback) = 0;
};

class DefaultAdvertisementIdentifier : public IAdvertisementIdentifier {
 public:
  void GetAdId(const AdIdCallback& callback) override;
};

struct AdId {
  static void GetAdId(const AdIdCallback& callback) {
    DefaultAdvertisementIdentifier().GetAdId(callback);
  }
};

}  // namespace Orvelle

namespace Orvelle::ATT {

// The system's question whether the player may be followed across programs.
class IAppTrackingTransparencyManager : public ITick {
 public:
  virtual ~IAppTrackingTransparencyManager() = default;
  virtual void RefreshStatus() = 0;
  virtual void Initialize(const std::function<void()>& callback) = 0;
  virtual bool IsDetermined() const = 0;
  virtual bool IsEnabled() const = 0;
  virtual bool IsDenied() const = 0;
  virtual bool CountUpToRequest() = 0;
  virtual void Request(const std::function<void()>& callback) = 0;
};

// For systems that ask nothing.
class MockUpAppTrackingTransparencyManager : public IAppTrackingTransparencyManager {
 public:
  void Tick() override {}
  void RefreshStatus() override {}
  void Initialize(const std::function<void()>& callback) override;
  bool IsDetermined() const override { return false; }
  bool IsEnabled() const override { return false; }
  bool IsDenied() const override { return false; }
  bool CountUpToRequest() override { return true; }
  void Request(const std::function<void()>& callback) override;
};

// The number under which the maker lists this program; empty when it isn't the maker's.
struct AppIndexByBundleName {
  static std::string GetAppIndex();
  static std::string_view BundleName(int index);  // from 1 to 7
};

}  // namespace Orvelle::ATT
