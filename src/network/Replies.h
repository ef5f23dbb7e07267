#pragma once

#include "engine/json/Json.h"
#include "network/NetworkManager.h"
#include "network/RESTfulApi.h"
#include "network/records/ProtocolRecords.h"

// How requests are written and replies read, for the files that hold the requests by topic.

template <class T>
using Result = NetworkManager::Result<T>;

inline JsonValue Request(int uid) { return JsonValue::Parse(ToJson(RequestBase(uid))); }

template <class T>
JsonValue Record(const std::shared_ptr<T>& record) {
  return JsonValue::Parse(ToJson(record));
}

// The answer as a record, or null when it can't be read: then it counts as none.
template <class T>
std::shared_ptr<T> Read(const std::string& text) {
  auto reply = std::make_shared<T>();
  if (const JsonError error = FromJson(text, *reply)) {
    LogError("reply of the server: " + error.Text());
    return nullptr;
  }
  return reply;
}

// What callers get. They differ in what a code other than 200 means to them.
// The payload, null unless all went well. With `alsoRefused` a refusal's goes along as well.
template <class T>
RESTfulApi::Callback Payload(Result<T> onResult, bool alsoRefused = false) {
  return [onResult = std::move(onResult), alsoRefused](bool sent, const std::string& text) {
    const auto reply = sent ? Read<DataResponse<T>>(text) : nullptr;
    if (!onResult) return;
    if (reply && reply->code == 200 && reply->data) {
      onResult(NetworkState::NORMAL, reply->data);
    } else {
      onResult(NetworkState::ERROR, reply && alsoRefused ? reply->data : nullptr);
    }
  };
}

// The payload whatever the code: on the road through the login it tells itself what came of it.
template <class T>
RESTfulApi::Callback AnyPayload(Result<T> onResult) {
  return [onResult = std::move(onResult)](bool sent, const std::string& text) {
    const auto reply = sent ? Read<DataResponse<T>>(text) : nullptr;
    const auto data = reply ? reply->data : nullptr;
    if (onResult) onResult(data ? NetworkState::NORMAL : NetworkState::ERROR, data);
  };
}

// The whole reply, also with the server's refusal in its code; null when there was none.
template <class T>
RESTfulApi::Callback Whole(Result<T> onResult) {
  return [onResult = std::move(onResult)](bool sent, const std::string& text) {
    const auto reply = sent ? Read<T>(text) : nullptr;
    const bool good = reply && reply->code == 200;
    if (onResult) onResult(good ? NetworkState::NORMAL : NetworkState::ERROR, reply);
  };
}

template <class T>
RESTfulApi::Callback WholeOrNone(Result<T> onResult) {
  return Whole<T>([onResult = std::move(onResult)](NetworkState state, std::shared_ptr<T> reply) {
    if (onResult) onResult(state, state == NetworkState::NORMAL ? reply : nullptr);
  });
}

// Yes or no. With `refusalIsAnswer` a refusal is told apart from a failed exchange.
inline RESTfulApi::Callback YesOrNo(NetworkManager::Answer onResult, bool refusalIsAnswer) {
  return [onResult = std::move(onResult), refusalIsAnswer](bool sent, const std::string& text) {
    const auto reply = sent ? Read<ResponseBase>(text) : nullptr;
    const bool yes = reply && reply->code == 200;
    const bool answered = yes || (reply && refusalIsAnswer);
    if (onResult) onResult(answered ? NetworkState::NORMAL : NetworkState::ERROR, yes);
  };
}

inline RESTfulApi::Callback Raw(NetworkManager::Text onResult) {
  return [onResult = std::move(onResult)](bool sent, const std::string& text) {
    if (onResult) onResult(sent ? NetworkState::NORMAL : NetworkState::ERROR, sent ? text : "");
  };
}
