#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

// The game, content and chat server for this machine only, in threads of its own.
class LocalServer {
 public:
  struct Options {
    int port = 0;                       // 0: any free one
    std::string dataFolder;             // for server.db
    std::string bakedFolder;            // what the bake left; without it no content is served
    std::string address = "127.0.0.1";  // of this machine; 0.0.0.0: all it has
    // Of the disk, for those who play: new heroes find no place there.
    std::uint64_t keptFree = 0;
  };

  LocalServer();
  ~LocalServer();  // stops
  LocalServer(const LocalServer&) = delete;

  // Answers the port; throws std::runtime_error when it can't run.
  int Start(const Options& options);
  void Stop();
  // False also when the system had no means left for a new connection: nobody gets in any more.
  bool IsListening() const;
  std::string Url() const;  // http://127.0.0.1:PORT/

  void AdvanceClock(std::int64_t seconds);
  std::int64_t Now() const;  // seconds since 1970
  // When the save games were found damaged at the start: of what time the copy is that replaced
  // them, in seconds since 1970.
  std::optional<std::int64_t> CopyUsed() const;

  // One request without the network, for tests. Answers the status.
  int Handle(const std::string& path, const std::string& token, const std::string& body,
             std::string& reply);

  // The one that was started last and still runs, or null.
  static LocalServer* Running();

  static constexpr std::size_t kMostBytes = 8 << 20;  // of a request

 private:
  struct Parts;
  std::unique_ptr<Parts> parts_;
};

// Serves until the process is told to end (SIGINT or SIGTERM). Answers the exit status.
int ServeForever(int port, const std::string& dataFolder, const std::string& bakedFolder = "",
                 const std::string& address = "127.0.0.1");
