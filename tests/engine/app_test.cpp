// Preferences, web requests and results of other threads.
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/app/app.h"
#include "engine/app/folders.h"
#include "engine/app/frame.h"
#include "engine/app/preferences.h"
#include "engine/web/web.h"

using namespace Tolvaran;
using namespace Tolvaran::Engine;

struct AppTest : testing::Test {
  void SetUp() override { App::start({.screen = Screen::None}); }
  void TearDown() override { App::finish(); }
  // Requests make progress while frames run, so this runs them itself, up to 3000 with a
  // millisecond's sleep after each. It then returns the request even if it isn't done, so a test
  // for failure should look at done as well.
  Ref<WebRequest> fetch(const std::string& url) {
    auto request = Web::get(url);
    for (int i = 0; i < 3000 && !request->done; ++i) {
      App::frame();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return request;
  }
};

TEST_F(AppTest, PreferencesComeBackAsTheyWere) {
  std::string file = Folders::user() + "/preferences.txt";
  Preferences::set("Volume", 0.7f);
  Preferences::set("Level", -3);
  // Tab, line break and backslash have a meaning in a file of tab-separated lines, so key and
  // value both have to come back unchanged. The value also holds a backslash followed by n, which
  // must not turn into a line break.
  Preferences::set("a\tb\\", std::string("两行\n\\n"));
  Preferences::save();
  Preferences::open(file);
  EXPECT_EQ(Preferences::getFloat("Volume"), 0.7f);
  EXPECT_EQ(Preferences::getInt("Level"), -3);
  EXPECT_EQ(Preferences::getText("a\tb\\"), "两行\n\\n");
  // A key that holds a text gives the default when asked for a number.
  EXPECT_EQ(Preferences::getInt("a\tb\\", 9), 9);
  EXPECT_EQ(Preferences::getInt("nothing", 5), 5);
}

TEST_F(AppTest, PreferencesKeepWhatAnotherMachineHasSetMeanwhile) {
  const std::string file = Folders::user() + "/preferences.txt";
  for (auto key : {"Both", "Here", "There", "Dropped"}) Preferences::set(key, 1);
  Preferences::save();
  // Takes the part of the other machine and rewrites the file behind the open preferences. Saving
  // has to merge: what was set or removed here since the last save wins, so Both is 3 and Here is
  // gone, and the rest comes from the file.
  std::ofstream(file) << "Both\t2\nHere\t1\nThere\t2\nNew\t2\n";
  Preferences::set("Both", 3);
  Preferences::remove("Here");
  Preferences::save();
  Preferences::open(file);
  EXPECT_EQ(Preferences::getInt("Both"), 3);
  EXPECT_EQ(Preferences::getInt("There"), 2);
  EXPECT_EQ(Preferences::getInt("New"), 2);
  EXPECT_FALSE(Preferences::has("Here"));
  EXPECT_TRUE(Preferences::has("Dropped")) << "a new machine's file takes the settings away";
}

TEST_F(AppTest, ThousandsOfWebRequestsTakeTheirTurn) {
  constexpr int Count = 20000;  // curl took minutes for as many at once
  int answers = 0;
  Ref<WebRequest> last;
  // No such scheme exists, so the requests fail without any network, yet their callbacks still
  // run.
  for (int i = 0; i < Count; ++i) last = Web::get("nowhere://" + std::to_string(i), [&](auto&) { ++answers; });
  last->cancel();
  for (int i = 0; i < Count && answers < Count - 1; ++i) App::frame();
  // One more frame gives the cancelled request a chance to call back wrongly. Its callback must
  // stay silent, hence Count - 1.
  App::frame();
  EXPECT_EQ(answers, Count - 1);
  EXPECT_TRUE(last->done);
}

TEST_F(AppTest, WebRequestsTellNetworkErrorsFromAnswers) {
  std::string file = Folders::temporary() + "/answer.txt";
  std::ofstream(file) << "hello";
  EXPECT_EQ(fetch("file://" + file)->answer, "hello");
  auto refused = fetch("http://127.0.0.1:1/");
  EXPECT_TRUE(refused->done);
  EXPECT_TRUE(refused->failed());
  EXPECT_NE(refused->networkError, "");
  EXPECT_TRUE(fetch("gopher://127.0.0.1/")->failed());
}

TEST_F(AppTest, OnlyAllowedAddressesAreAsked) {
  const std::string folder = "file://" + Folders::temporary();
  for (auto name : {"/service/a", "/service-beside/a"}) {
    std::filesystem::create_directories(std::filesystem::path(Folders::temporary() + name).parent_path());
    std::ofstream(Folders::temporary() + name) << "answer";
  }
  // The neighbour folder starts with the same letters, so comparing beginnings isn't enough. Steps
  // upwards count too, also when dots or slashes are written as percent codes.
  Web::allow({"", folder + "/service"});
  EXPECT_EQ(fetch(folder + "/service/a")->answer, "answer");
  for (auto outside : {"/service-beside/a", "/service/../service-beside/a", "/service/%2E./service-beside/a",
                       "/service/..%2fservice-beside/a"})
    EXPECT_TRUE(fetch(folder + outside)->failed()) << outside;
}

TEST_F(AppTest, OtherThreadsHandTheirResultsToTheMainOne) {
  std::thread::id where;
  // The thread has ended before the frame runs, so the work handed over has to wait in a queue and
  // run on the thread that calls App::frame.
  std::thread([&] { Frame::hand([&] { where = std::this_thread::get_id(); }); }).join();
  App::frame();
  EXPECT_EQ(where, std::this_thread::get_id());
}
