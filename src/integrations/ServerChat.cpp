/*
 * Keeps a chat going by asking the game server again and again for news. Each question names the
 * subscribed channels and the last line held of each, and the reply's lines are appended to a
 * cache. A reply isn't applied where it arrives: it is queued, and the next Service hands it to
 * Take, which updates the channels and then calls the listener. Nothing moves on, therefore,
 * unless the owner keeps calling Service. The first good reply makes the connection, and a later
 * one confirms each new channel.
 */
#include <algorithm>
#include <functional>
#include <map>
#include <set>

#include "engine/engine.h"
#include "integrations/ChatService.h"
#include "network/NetworkManager.h"
#include "network/records/ChatRecords.h"
#include "network/records/ProtocolRecords.h"

namespace {

// Between two questions. While nothing comes each wait is twice as long, so that a phone's radio
// sleeps.
constexpr double kShortest = 2, kLongest = 30;
constexpr std::size_t kMostLines = 100;

class ServerChat : public ChatService {
 public:
  explicit ServerChat(ChatListener& listener) : listener_(listener) {}

  void Connect() override {
    if (state_ != State::Off) return;
    state_ = State::Connecting;
    Poll();
  }

  void Disconnect() override {
    state_ = State::Off;
    alive_ = std::make_shared<int>();  // what is under way tells nobody any more
    polling_ = false;
    events_.clear();
    channels_.clear();
  }

  void Service() override {
    // The list is emptied before its events run, so an event may queue another, for the next
    // Service, or call Disconnect without disturbing this loop.
    for (const auto& event : std::exchange(events_, {})) event();
    if (state_ == State::On && !polling_ && !channels_.empty() && Clock::unscaledTime >= nextPoll_)
      Poll();
  }

  void Hurry() override {
    pause_ = kShortest;
    nextPoll_ = std::min(nextPoll_, Clock::unscaledTime + kShortest);
  }

  void Subscribe(const std::string& channel) override {
    if (channels_.try_emplace(channel).second) PollSoon();
  }
  void Unsubscribe(const std::string& channel) override { channels_.erase(channel); }

  void Publish(const std::string& channel, const std::string& message,
               std::function<void()> onRefused) override {
    const auto answer = [onRefused = std::move(onRefused)](NetworkState, bool taken) {
      if (!taken && onRefused) onRefused();
    };
    if (auto* network = NetworkManager::Instance()) network->PublishChat(channel, message, answer);
    PollSoon();  // one's own line should be seen at once, and what others answer
  }

  // The pointer leads into the cache itself. It holds until the channel is unsubscribed or refused
  // or the chat disconnects, while other channels may come and go.
  const std::vector<ChatLine>* Cache(const std::string& channel) const override {
    const auto found = channels_.find(channel);
    return found == channels_.end() ? nullptr : &found->second.lines;
  }

  // Whoever can be befriended here belongs to the server, and is there as long as it is.
  void AddFriend(const std::string& user) override {
    if (friends_.insert(user).second)
      events_.push_back([this, user] { listener_.OnStatusUpdate(user, kOnline, ""); });
  }
  void RemoveFriend(const std::string& user) override { friends_.erase(user); }
  void SetOnlineStatus(int, const std::string&) override {}  // it sees who asks

 private:
  enum class State { Off, Connecting, On };
  struct Channel {
    std::vector<ChatLine> lines;
    bool joined = false;
  };

  void PollSoon() {
    nextPoll_ = 0;
    pause_ = kShortest;
  }

  // The wait counts from the question, not from its reply. Without news the waits are 2, 4, 8, 16
  // and then 30 seconds.
  void Poll() {
    auto* network = NetworkManager::Instance();
    if (!network) return;
    polling_ = true;
    nextPoll_ = Clock::unscaledTime + pause_;
    pause_ = std::min(2 * pause_, kLongest);
    std::map<std::string, std::int64_t> known;
    for (const auto& [name, channel] : channels_)
      known[name] = channel.lines.empty() ? 0 : channel.lines.back().id;
    // `known` travels along, because channels_ may have changed by the time the reply is applied.
    network->PollChat(known, [this, known, alive = std::weak_ptr<int>(alive_)](
                                 NetworkState, std::shared_ptr<DataResponse<ChatNews>> reply) {
      if (alive.expired()) return;
      polling_ = false;
      events_.push_back([this, known, reply] { Take(known, reply); });
    });
  }

  void Take(const std::map<std::string, std::int64_t>& asked,
            const std::shared_ptr<DataResponse<ChatNews>>& reply) {
    if (state_ == State::Off) return;
    // No reply at all ends the connection in either state; a refusal does so only while
    // connecting. Disconnect comes first, because Connect does nothing unless the state is Off,
    // and the listener may want to call it at once.
    if (!reply || (state_ == State::Connecting && reply->code != 200)) {
      Disconnect();
      return listener_.OnDisconnected();
    }
    if (std::exchange(state_, State::On) == State::Connecting) return listener_.OnConnected();
    // The server refuses a request as a whole: what was new in it is at fault.
    const bool good = reply->code == 200;
    // The names are gathered first and told last: a listener that subscribes or unsubscribes would
    // otherwise change channels_ under these loops.
    std::vector<std::string> answered, grown;
    if (good && reply->data) {
      for (const auto& news : reply->data->channels) {
        const auto found = channels_.find(news.name);
        if (found == channels_.end()) continue;
        auto& lines = found->second.lines;
        lines.insert(lines.end(), news.messages.begin(), news.messages.end());
        // With 98 lines held and 5 new ones there are 103, and the oldest 3 go.
        if (lines.size() > kMostLines) lines.erase(lines.begin(), lines.end() - kMostLines);
        grown.push_back(news.name);
      }
    }
    if (!grown.empty()) pause_ = kShortest;
    for (const auto& [name, last] : asked) {
      const auto found = channels_.find(name);
      // Channels that have joined keep their lines when a request is refused; only those still
      // waiting for their first answer are removed.
      if (found == channels_.end() || found->second.joined) continue;
      answered.push_back(name);
      if (good)
        found->second.joined = true;
      else
        channels_.erase(found);
    }
    for (const auto& name : answered) listener_.OnSubscribed(name, good);
    for (const auto& name : grown)
      if (std::find(answered.begin(), answered.end(), name) == answered.end())
        listener_.OnGetMessages(name);
  }

  ChatListener& listener_;
  // Its value is never read. A request holds it weakly, so replacing it, or the end of this
  // object, makes the late reply return before it touches anything here.
  std::shared_ptr<int> alive_ = std::make_shared<int>();
  State state_ = State::Off;
  bool polling_ = false;
  double nextPoll_ = 0, pause_ = kShortest;
  std::map<std::string, Channel> channels_;
  std::set<std::string> friends_;
  std::vector<std::function<void()>> events_;  // for the next Service
};

}  // namespace

std::unique_ptr<ChatService> MakeServerChat(ChatListener& listener) {
  return std::make_unique<ServerChat>(listener);
}
