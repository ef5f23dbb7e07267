// What reaches the server over the wire.
#include <arpa/inet.h>
#include <httplib.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <fstream>
#include <random>
#include <thread>

#include "ServerTest.h"
#include "engine/app/Log.h"
#include "engine/net/Http.h"
#include "engine/storage/Hash.h"
#include "localserver/Operators.h"

namespace {

using engine::Http;
using engine::HttpReply;

// Slow machines need some seconds, a server that waits for its clients half a minute.
constexpr std::chrono::seconds kSoon(10);

// Adds to the base what needs a real connection: Fetch goes through the HTTP client, while the
// inherited Ask calls the server's Handle directly. Tests that need content call Serve first and
// take server.Url() after it, since the restart may change the port.
class HttpTest : public ServerTest {
 protected:
  void Serve(const std::map<std::string, std::string>& files) {
    // The base constructor has already started the server without a content folder, so it is
    // stopped and started again once the files are there.
    server.Stop();
    for (const auto& [name, text] : files) {
      const auto path = std::filesystem::path(folder) / "baked" / name;
      std::filesystem::create_directories(path.parent_path());
      // The temporary stream is closed at the end of the statement, so the text is written out
      // before Start.
      std::ofstream(path) << text;
    }
    server.Start({0, folder, folder + "/baked"});
  }
  HttpReply Fetch(const std::string& path) {
    HttpReply reply;
    // The callback fills the local reply while PollUntilIdle runs, so the poll has to come before
    // the return.
    Http::Get(server.Url() + path, [&](const HttpReply& r) { reply = r; });
    EXPECT_TRUE(Http::PollUntilIdle(10));
    return reply;
  }
};

TEST_F(HttpTest, TooLargeABodyIsRefused) {
  HttpReply reply;
  // One byte over the limit. The Ask below then shows that the refusal left the server able to
  // answer.
  Http::Post(server.Url() + "time", std::string(LocalServer::kMostBytes + 1, ' '),
             [&](const HttpReply& r) { reply = r; });
  ASSERT_TRUE(Http::PollUntilIdle(10));
  EXPECT_FALSE(reply.Ok());
  EXPECT_EQ(Ask("time", "", "{}")->code, 200);
}

// A connection of its own, for what no client of ours does.
class Wire {
 public:
  explicit Wire(const std::string& url) : socket_(::socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(std::uint16_t(std::stoi(url.substr(url.rfind(':') + 1))));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    EXPECT_EQ(::connect(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
  }
  ~Wire() { ::close(socket_); }
  // The server may have closed the connection already. MSG_NOSIGNAL turns the SIGPIPE that would
  // end the test process into an error, which is ignored here.
  void Send(const std::string& text) { ::send(socket_, text.data(), text.size(), MSG_NOSIGNAL); }
  // Returns when the server closes the connection or recv fails, not at the end of an answer. On a
  // connection that stays open it blocks.
  std::string Read() {
    std::string all, part(65536, 0);
    for (ssize_t got; (got = ::recv(socket_, part.data(), part.size(), 0)) > 0;)
      all.append(part, 0, std::size_t(got));
    return all;
  }

 private:
  int socket_;
};

TEST_F(HttpTest, SlowClientsHoldNobodyUpNorTheEnd) {
  std::vector<std::unique_ptr<Wire>> slow;
  for (int i = 0; i < 300; ++i) {
    slow.push_back(std::make_unique<Wire>(server.Url()));
    // The header never gets its closing empty line, so none of the 300 requests is ever complete.
    slow.back()->Send("POST /time HTTP/1.1\r\nX: ");
  }
  std::atomic<bool> ends = false;
  // One more byte every 20 ms keeps the connections from ever falling silent, so a timeout on
  // silence alone wouldn't free the server. The thread goes on during Stop and uses the vector by
  // reference, so it must be joined before the vector goes.
  std::thread trickle([&] {
    for (; !ends; std::this_thread::sleep_for(std::chrono::milliseconds(20)))
      for (auto& wire : slow) wire->Send("x");
  });
  auto start = std::chrono::steady_clock::now();
  // The 404 is as good as a page here: what counts is that somebody is answered while 300 requests
  // hang.
  EXPECT_EQ(Fetch("gravenmire/pages/").status, 404);
  EXPECT_LT(std::chrono::steady_clock::now() - start, kSoon);
  start = std::chrono::steady_clock::now();
  server.Stop();
  EXPECT_LT(std::chrono::steady_clock::now() - start, kSoon);
  ends = true;
  trickle.join();
}

TEST_F(HttpTest, WhoNeverReadsKeepsNobodyWaiting) {
  // 12 << 20 is 12582912 bytes. Each of the three files asked for below has at least 8 << 20 =
  // 8388608, the size the later checks compare with.
  const std::string bundle(12 << 20, 'x');
  Serve({{"spec.json", R"({"Server":[{"id":3}],"x":")" + std::string(8 << 20, 'x') + "\"}"},
         {"bundles/stages", bundle},
         {"promotions/games.json", R"([{"name":"owl-post"}])"},
         {"promotions/owl-post.ogv", std::string(8 << 20, 'x')}});
  // Copied into a string at once, because raw points into the text of a reply that is gone at the
  // end of this statement.
  const std::string spec((*Ask("version", "", "{}"))["spec_version"].raw);
  // One path for each kind of content: a bundle, whose path holds the first 12 digits of its
  // SHA-256, a document under its version, and a promotion's film.
  for (const std::string& path :
       {"assetbundle/prod/gravenmire/android/" + engine::Sha256(bundle).substr(0, 12) + "/stages",
        "gravenmire/prod/gravenmire-spec-" + spec + ".json",
        std::string("promotions/owl-post.ogv")}) {
    SCOPED_TRACE(path);
    std::vector<std::unique_ptr<Wire>> deaf;
    for (int i = 0; i < 300; ++i) {
      deaf.push_back(std::make_unique<Wire>(server.Url()));
      // The whole request is sent but the answer isn't read, so the server is left with 300 large
      // answers that it can't finish.
      deaf.back()->Send("GET /" + path + " HTTP/1.1\r\n\r\n");
    }
    const auto start = std::chrono::steady_clock::now();
    EXPECT_EQ(Fetch("gravenmire/pages/").status, 404);
    // The same file that the 300 have asked for must still reach a client that reads, and both
    // fetches together have to fit into kSoon.
    EXPECT_GE(Fetch(path).body.size(), std::size_t(8 << 20));
    EXPECT_LT(std::chrono::steady_clock::now() - start, kSoon);
    // Only now does the first of them begin to read, and it must still get the full content: a
    // server that dropped it to serve the others would fail here.
    EXPECT_GE(deaf[0]->Read().size(), std::size_t(8 << 20)) << "sent away for what others hear";
  }
}

TEST_F(HttpTest, OperatorsHearOfReports) {
  std::vector<std::string> heard;
  httplib::Server webhook;
  webhook.Post("/hook", [&](const httplib::Request& request, httplib::Response&) {
    heard.push_back(request.body);
  });
  // Bound before the thread starts, so that the port is known for the variable and connections can
  // already queue.
  const int port = webhook.bind_to_any_port("127.0.0.1");
  std::thread listening([&] { webhook.listen_after_bind(); });
  ::setenv("JANDI_URL", ("http://127.0.0.1:" + std::to_string(port) + "/hook").c_str(), 1);
  const Player ann = Login();
  EXPECT_EQ(Ask("reports", ann, R"("text":"a cheat")")->code, 200);
  localserver::SendNotes();
  // The list of bodies is filled on the webhook's threads and has no lock. Stopping and joining
  // first makes it fit to be read here.
  webhook.stop();
  listening.join();
  ::unsetenv("JANDI_URL");
  ASSERT_EQ(heard.size(), 1u);
  const std::string uid = std::to_string(ann.uid);
  // For uid 1001 the note has to contain "[1001]Hero1001(0)a cheat".
  EXPECT_NE(heard[0].find("[" + uid + "]Hero" + uid + "(0)a cheat"), std::string::npos) << heard[0];
}

TEST_F(HttpTest, NothingGrowsBeyondItsLimit) {
  Serve({{"spec.json", "{\"Server\":[],\"x\":\"" + std::string(100000, 'x') + "\"}"}});
  const std::string spec((*Ask("version", "", "{}"))["spec_version"].raw);
  // Each request gets a connection of its own. Read waits for the end of the connection, so this
  // also relies on the server closing it after the answer.
  const auto ask = [&](const std::string& request) {
    Wire wire(server.Url());
    wire.Send(request);
    return wire.Read();
  };
  const std::string post = "POST /gravenmire/time HTTP/1.1\r\n";
  // The body's length is right and its text is plain JSON; the encoding named in the header alone
  // leads to the 400. The next request is refused likewise for being chunked.
  EXPECT_TRUE(ask(post + "Content-Encoding: gzip\r\nContent-Length: 2\r\n\r\n{}")
                  .starts_with("HTTP/1.1 400"));
  EXPECT_TRUE(ask(post + "Transfer-Encoding: chunked\r\n\r\n2\r\n{}\r\n0\r\n\r\n")
                  .starts_with("HTTP/1.1 400"));
  // Only the header tells how much is to come.
  EXPECT_TRUE(ask(post + "\r\nContent-Length: 99").starts_with("HTTP/1.1 "));
  // 201 ranges that each ask for the whole document, about 20 MB if they were all honoured. The
  // answer has to be a plain 200 with the document once: some 100000 bytes and the headers, below
  // 110000.
  std::string ranges = "0-";
  for (int i = 0; i < 200; ++i) ranges += ",0-";
  const std::string document = ask("GET /gravenmire/prod/gravenmire-spec-" + spec +
                                   ".json HTTP/1.1\r\nRange: bytes=" + ranges + "\r\n\r\n");
  EXPECT_TRUE(document.starts_with("HTTP/1.1 200"));
  EXPECT_LT(document.size(), 110000u);

  const Player ann = Login();
  // 301 entries, all of them the same. Both services must answer with code 400 instead of working
  // through the list.
  std::string many = "1";
  for (int i = 0; i < 300; ++i) many += ",1";
  EXPECT_EQ(Ask("postbox/rewards", ann, "\"post_ids\":[" + many + "]")->code, 400);
  EXPECT_EQ(Ask("users/battle/infos", ann, "\"uids\":[" + many + "]")->code, 400);
}

TEST_F(HttpTest, EachRequestAnswersOnce) {
  int answers = 0;
  std::string error;
  const auto count = [&](const HttpReply& reply) {
    ++answers;
    error = reply.error;
  };
  // Cancelling doesn't silence the callback: it comes once, with the error "cancelled", in the
  // next poll. Callers can therefore rely on one answer for each request, and on none before Get
  // or Cancel has returned.
  Http::Cancel(Http::Get(server.Url(), count));
  EXPECT_EQ(answers, 0);  // never from inside a call
  ASSERT_TRUE(Http::PollUntilIdle(10));
  EXPECT_EQ(answers, 1);
  EXPECT_EQ(error, "cancelled");
  server.Stop();
  // A request that finds nobody listening is answered in the same way, once and with an error
  // text.
  Http::Get("http://127.0.0.1:1/", count);
  ASSERT_TRUE(Http::PollUntilIdle(10));
  EXPECT_EQ(answers, 2);
  EXPECT_FALSE(error.empty());
}

TEST_F(HttpTest, ContentIsServedByItsVersionOnly) {
  Serve({{"spec.json", R"({"Server":[{"id":3}]})"},
         {"texts/EN.json", "[]"},
         {"bundles/raid", "zip"},
         {"secret", "no"}});
  const auto version = Ask("version", "", "{}");
  const std::string spec((*version)["spec_version"].raw), text((*version)["language_version"].raw);
  const std::string documents = "gravenmire/prod/gravenmire-";
  const HttpReply document = Fetch(documents + "spec-" + spec + ".json");
  ASSERT_TRUE(document.Ok());
  EXPECT_EQ(Fetch(documents + "EN-" + text + ".json").body, "[]");
  EXPECT_EQ(Fetch(documents + "JP-" + text + ".json").body, "[]") << "not written yet: English";
  const std::string bundles =
      "assetbundle/prod/gravenmire/android/" + engine::Sha256("zip").substr(0, 12) + "/";
  EXPECT_EQ(Fetch(bundles + "raid").body, "zip");
  // Wrong versions and a wrong hash, steps to the parent folder written plainly and as %2F, an
  // absolute path, and a name outside the content paths: each must end in the same 404.
  for (const std::string& path :
       {documents + "spec-0.json", documents + "EN-0.json",
        documents + "../secret-" + text + ".json", bundles + "../secret", bundles + "..%2Fsecret",
        bundles + "%2Fetc%2Fpasswd",
        std::string("assetbundle/prod/gravenmire/android/000000000000/raid"),
        std::string("server.db")}) {
    EXPECT_EQ(Fetch(path).status, 404) << path;
  }
}

TEST_F(HttpTest, PagesSpeakTheReadersLanguage) {
  Serve({{"texts/EN.json", R"([{"id":1389,"desc":"Forum"},{"id":9655,"desc":"None."}])"},
         {"texts/TC.json", R"([{"id":1389,"desc":"論壇"},{"id":9655,"desc":"沒有"}])"},
         {"resources/texts/TermsOfService_TC.txt", "規則 <1>"}});
  // Without a language the page is English. In a list the first known one wins, so "nn, zh-HK, en"
  // passes over nn and gives TC; nn alone falls back to English. The last case shows that text is
  // escaped before it goes into the page.
  const std::pair<const char*, const char*> cases[] = {{"forum", "<html lang=\"en\">"},
                                                       {"forum?lang=TC", "<h1>論壇</h1>\n<p>沒有"},
                                                       {"forum?lang=nn,%20zh-HK,en", "論壇"},
                                                       {"forum?uid=1&lang=nn", "None."},
                                                       {"terms?lang=TC", "規則 &lt;1&gt;"}};
  for (const auto& [page, text] : cases) {
    const std::string html = Fetch("gravenmire/pages/" + std::string(page)).body;
    EXPECT_NE(html.find(text), html.npos) << page << "\n" << html;
  }
}

// Bodies cut, doubled and stained at random: each gets an answer, nobody's data suffers.
TEST_F(HttpTest, SurvivesMalformedRequests) {
  // The damaged requests carry bob's token. Ann's save is made before them and compared at the
  // end, so a change to it would be damage across players.
  const Player ann = Login("device-ann"), bob = Login("device-bob");
  ASSERT_EQ(Ask("users/data/save", ann, SaveFields(ann, "user", R"({"jewel":5})"))->code, 200);
  const std::string uid = "{\"uid\":" + std::to_string(bob.uid) + ",";
  const std::pair<const char*, std::string> requests[] = {
      {"users/data/save",
       "{" + SaveFields(bob, "user", R"({"a":[1,{"b":"\u00e9"}],"level":3})") + "}"},
      {"rankings/weekly",
       uid + R"("key":"Spring_S16_0_0_16","score":12,"update":1,"week":16,"data":{"lv":1}})"},
      {"rankings/weekly/section_info",
       uid + R"("key":"Forest_S7","week":7,"multiple":true,"section":3})"},
      {"rankings/pvp/result", uid + R"("key":"PVP_S1","is_win":1,"target_uid":3,"data":{}})"},
      {"friends/find", uid + R"("nickname":"Moss"})"},
      {"users/battle/infos", uid + R"("uids":[1,2,1001]})"},
      {"raid/create", uid + R"("raid_index":101,"raid_permit":1,"data":{}})"},
      {"raid/end", uid + R"("target_uid":1002,"damage":3.5,"end_type":1})"},
      {"jackpot/devote", uid + R"("key":"MINE","amount":3})"},
      {"postbox/rewards", uid + R"("post_ids":[1,2],"country":"EN"})"},
      {"auth/login/v2", R"({"auth_id":"1","auth_platform":"x","d":"12345678"})"},
  };
  // A fixed seed, so that a failure comes back in the next run.
  std::mt19937 random(11);
  std::string reply;
  int strange = 0, read = 0;
  for (int i = 0; i < 100000; ++i) {
    // A copy of the pair, so that the damage of one turn doesn't add up in the list.
    auto [path, body] = requests[random() % std::size(requests)];
    // One to three changes. A body cut to nothing ends the loop, as the modulo by its size would
    // divide by zero.
    for (unsigned n = 1 + random() % 3; n > 0 && !body.empty(); --n) {
      const std::size_t at = random() % body.size();
      switch (random() % 5) {
        case 0:
          body.resize(at);
          break;
        case 1:
          body[at] = char(random());
          break;
        case 2:
          // substr makes a copy first, so inserting a body's own part into it is well defined.
          body.insert(at, body.substr(at, random() % 20));
          break;
        case 3:
          // Up to 299 of one character. Runs of opening brackets nest far deeper than real
          // requests do.
          body.insert(at, std::string(random() % 300, "[{\"-9"[random() % 5]));
          break;
        case 4:
          body.erase(at, random() % 8);
          break;
      }
    }
    const int status = server.Handle(path, bob.token, body, reply);
    read += status == 200;
    // Just 200 and 400 are allowed. The shared counter stops the reports after four, or one
    // mistake could print thousands of bodies.
    if (status != 200 && status != 400 && ++strange < 5) ADD_FAILURE() << status << path << body;
    if (!localserver::ParseJson(reply, 1) && ++strange < 5) ADD_FAILURE() << reply << path << body;
  }
  // Without this the test would also pass if every body were turned away at the parser.
  EXPECT_GT(read, 1000);  // some still make sense
  EXPECT_EQ((*Ask("users/lobby", ann))["UserData"]["user"].raw, R"({"jewel":5})");
}

}  // namespace
