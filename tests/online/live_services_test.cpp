// The game's side and the services' program speak with each other.
#include <filesystem>
#include <thread>

#include "core/crypto/comment_keys.h"
#include "core/crypto/key_settings.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/text/string_util.h"
#include "engine/app/frame.h"
#include "engine/web/web.h"
#include "game/enums/game_mode.h"
#include "game/g_env.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "online/account/bs_client.h"
#include "online/account/platform_account.h"
#include "online/comments/comment_http_web_request.h"
#include "online/comments/p_invoke.h"
#include "online/dwy_notice_mgr.h"
#include "online/net/dwy_net_helper.h"
#include "online/net/dwy_net_message_helper.h"
#include "online/player_data_mgr.h"
#include "online/storage/cosxml_tasks.h"
#include "save/cloud/cloud_save_google.h"
#include "save/save_map_helper.h"
#include "save/save_mgr.h"

using namespace Tolvaran;

// Starts the services program once for the suite, signs a player in, and lets the game's request
// classes talk to it over the network layer. Nothing advances by itself here: runUntil turns the
// web layer, the game clock and the task scheduler by hand, and run uses it to wait for one
// coroutine. The tests share the signed-in player and whatever the service has stored, so what one
// leaves behind can count against the limits that a later one checks. Tests that change a key, an
// address or a global object put it back or clear it before they end.
struct LiveServices : testing::Test {
  static void SetUpTestSuite() {
    // Copied before the service's settings are read, so that TearDownTestSuite can give later
    // suites the keys they had.
    keys = KeySettings::current();
    std::string folder = GFileUtil::LocateFile("services"), settings = GFileUtil::LocateFile("Settings");
    // With exec the service takes the shell's place, so pclose waits for the service itself. Mode
    // "w" ties its input to this pipe; pclose closes the pipe first, and the suite ends only when
    // the service then exits.
    process = popen(("exec ./services '" + folder + "' 0 --guarded >/dev/null").c_str(), "w");
    // Waits up to 200 × 50 ms, about ten seconds, for the service to write its settings. Without
    // them an empty file is copied below and the sign-in has no service to reach.
    for (int i = 0; i < 200 && !readFile(folder + "/genv.txt"); ++i)
      std::this_thread::sleep_for(std::chrono::milliseconds(50));
    std::filesystem::create_directories(settings);
    writeFile(settings + "/genv.txt", readFile(folder + "/genv.txt").value_or(""));
    GEnv::ReadEnv();
    // The settings folder exists just for this one ReadEnv, so the ReadEnv in TearDownTestSuite
    // runs without the service's file.
    std::filesystem::remove_all(settings);
    // A failed sign-in leaves player empty, so the wait below runs to its end and reports the
    // failure.
    PlatformAccount::LoginWithCallback(
        [](bool success, const Str& id, const Str&) { player = success ? id.str() : ""; });
    runUntil([] { return !player.empty(); });
  }
  static void TearDownTestSuite() {
    pclose(process);
    GEnv::ReadEnv();
    KeySettings::current() = keys;
  }

  // Gives up after 5000 turns, which is 10 seconds of game time and at least 5 real ones. A
  // timeout is recorded with EXPECT, so the calling test goes on. The condition is evaluated once
  // more after the loop, so it must give the same answer when asked twice.
  static void runUntil(const std::function<bool()>& done) {
    for (int i = 0; i < 5000 && !done(); ++i) {
      Engine::Web::advance();
      GameWatch::Instance()->timeSinceStartUnScale += 0.002;
      Engine::tasks().beginFrame(0.002, 0.002);
      Engine::tasks().frame();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_TRUE(done());
  }
  static void run(Task<> task) {
    auto routine = Engine::tasks().start(std::move(task));
    runUntil([&] { return routine->ended(); });
  }

  static inline KeySettings keys;
  static inline FILE* process = nullptr;
  static inline std::string player;
};

// The value "X &" comes back whole only if the ampersand is escaped on the way, both in a posted
// body and in a query. The other field adds text outside ASCII.
TEST_F(LiveServices, SignedWordsAreEchoed) {
  for (bool post : {true, false}) {
    Ref echo = make<DwyNetHelper>("/echo", NetForm{{"b", "X &"}, {"a", "中"}}, true);
    run(post ? echo->Post() : echo->Get());
    EXPECT_EQ(echo->get_State(), g_emRequestState::Sussess);
    EXPECT_TRUE(echo->get_Result() && echo->get_Result()->find(R"("b":"X &")") != std::string::npos);
  }
  // The wrong secret has to stay in place until run returns. It is put back before the
  // expectations, because the later tests sign with the same settings.
  std::string shared = std::exchange(KeySettings::current().ServiceShared, "another");
  Ref refused = make<DwyNetHelper>("/echo", NetForm{{"a", "1"}}, true);
  run(refused->Post());
  KeySettings::current().ServiceShared = shared;
  EXPECT_EQ(refused->get_State(), g_emRequestState::NetErr);
  EXPECT_EQ(refused->get_Code(), 400);
}

TEST_F(LiveServices, RetriesAndExpiredSignInsEndARequest) {
  // Nothing is expected to listen at the first address, so the request uses up its limit of 2
  // retries and ends in NetErr.
  Ref away = make<NetHelper>("http://127.0.0.1:9", NetForm{}, true, 2);
  run(away->Get());
  EXPECT_EQ(away->State, g_emRequestState::NetErr);
  EXPECT_EQ(away->CurRetryWhenNetErr, 2);
  bool dealtWith = false;
  Ref special = make<NetHelper>(GEnv::AccountAddress.str() + "/echo", NetForm{{"a", "1"}}, true, 2);
  special->CodePropertyName = "statusCode";
  // A handler registered for a status takes over from the usual error handling: the state ends as
  // None, not NetErr, although the service answered 400. It refers to a local variable, which run
  // keeps valid by waiting for the request to end.
  special->CustomDealHttpErrCode[400] = [&]() -> Task<> {
    dealtWith = true;
    co_return;
  };
  run(special->PostJson());
  EXPECT_TRUE(dealtWith);
  EXPECT_EQ(special->State, g_emRequestState::None);
}

// Stands for the player at the dialog.
struct Retrying : Stage {
  bool get_Silent() const override { return false; }
  void Changed(const Str& what, const Value& value) override {
    // The third element of the list is the dialog's answer callback. Calling it with true chooses
    // the retry, which ShowError then reports as WaitRetry.
    if (what == "service failed") value.to<List<Value>>()[2].to<Action<bool>>()(true);
  }
};

TEST_F(LiveServices, PlayersMayTryAgain) {
  Stage::Set(new Retrying);
  Ref message = make<DwyNetMessageHelper>();
  run(message->ShowError("", true));
  EXPECT_EQ(message->State, g_emDwyNetMessageSelectState::None);  // silent
  run(message->ShowError("", true, false));
  EXPECT_EQ(message->State, g_emDwyNetMessageSelectState::WaitRetry);
  Stage::Set(nullptr);
}

TEST_F(LiveServices, PlayersStoreWhatIsTheirs) {
  std::string own = "Comment/Suggestion/" + player + "_google_a&b.txt";
  // The service goes by the player id at the start of the file name: the same folder with 9999 in
  // that place is refused.
  auto upload = [](const std::string& key) {
    Ref task = make<COSXMLByteUploadTask>(key, "文字", true);
    run(task->Begin());
    return int(task->State);
  };
  // A key that doesn't exist still ends as Completed, but with no Result, which becomes "none"
  // here. The check after the deletion relies on this.
  auto download = [](const std::string& key) {
    Ref task = make<COSXMLByteDownloadTask>(key, true);
    run(task->Begin());
    EXPECT_EQ(task->State, COSXMLTask::Completed);
    return task->Result ? task->Result->DecryptContent : "none";
  };
  EXPECT_EQ(upload("Comment/Suggestion/9999_google_x.txt"), COSXMLTask::Failed);
  EXPECT_EQ(upload(own), COSXMLTask::Completed);
  auto rate = [](const char* tally) {
    Ref task = make<COSXMLByteUploadTask>("Comment/Star.txt", tally, false);
    run(task->Begin());
    return task->State == COSXMLTask::Completed;
  };
  // A rating may add one star to the stored tally. {"Start5":2} adds two at once, and
  // {"Start5":2,"Start1":-1} is refused although its sum is one.
  for (auto tally : {"nonsense", R"({"Start5":2})", R"({"Start5":2,"Start1":-1})"}) EXPECT_FALSE(rate(tally)) << tally;
  EXPECT_TRUE(rate(R"({"Start5":1})"));
  EXPECT_FALSE(rate(R"({"Start5":2})"));  // the same player again
  EXPECT_EQ(download(own), "文字");
  // The player already holds the file named by own. Numbers 1 to 99 fill the room up to 100 files,
  // number 100 is refused, and so the loop stops with kept at 100.
  int kept = 1;  // nobody fills the disk on which others have their games
  while (kept < 200 && upload("Comment/Suggestion/" + player + "_" + std::to_string(kept)) == COSXMLTask::Completed)
    ++kept;
  EXPECT_EQ(kept, 100);
  EXPECT_EQ(upload(own), COSXMLTask::Completed);  // in the place of the former
  // A key that isn't there doesn't make the deletion fail. Removing own also leaves one free
  // place, which FilesTravelBothWays needs for its upload, as the 99 numbered files stay.
  Ref deletion = make<COSXMLDeleteTask>(std::vector<std::string>{own, "missing"});
  run(deletion->Begin());
  EXPECT_EQ(deletion->State, COSXMLTask::Completed);
  EXPECT_EQ(download(own), "none");
}

// What the service answers to a message, or nothing if it refuses.
static std::string answerTo(const Str& data, CommentHttpWebRequest::Fields fields,
                            const CommentHttpWebRequest::Fields& files = {}) {
  Ref request = make<CommentHttpWebRequest>();
  std::optional<std::string> answer;
  fields.emplace_back("data", data.str());
  // The reply reaches the local answer through this callback, so the function must not return
  // while the request can still call it.
  request->postParts("Well", fields, files, [&](auto& reply) { answer = reply.msg; });
  constexpr float Ever = 1e9;
  // The limit of 1e9 lies far beyond the game time that runUntil allows, so timedOut can be true
  // here only because the request ended without a reply. An empty reply and a refusal both come
  // back as "".
  LiveServices::runUntil([&] { return answer || request->timedOut(Ever); });
  return answer.value_or("");
}

// Anybody can make up players for a message.
TEST_F(LiveServices, WhoHasSignedInComesFirstAndHasRoomOfHisOwn) {
  const auto madeUp = [](int i) { return PInvoke::GenCommentPlayerNetworkID("x", "made up " + std::to_string(i)); };
  const Str own = PInvoke::GenCommentPlayerNetworkID("Mei", PlatformAccount::commentKey());
  const auto send = [](const Str& owner, const Str& name, const std::string& power) {
    return answerTo(PInvoke::GenCommentNetworkUriFormatForUploadNpc(owner, "upload", name, "", "", 1, 1, "now"),
                    {{"fightpower", power}}, {{"testfile", "x"}});
  };
  const auto isKept = [](const std::string& uploaded) {  // "48,KEY"
    // For "48,KEY" the first character is dropped and stoi reads 8 up to the comma. 8 + 10000 =
    // 10008 is sent as the hexadecimal share id 2718. An empty answer would make substr throw, so
    // this needs an upload that was accepted.
    const int record = std::stoi(uploaded.substr(1)), firstCode = 10000;
    return !answerTo(PInvoke::GenCommentNetworkUriFormatForUploadNpc("x|y", "getdata"),
                     {{"shareid", formatText("{0:X}", record + firstCode)}})
                .empty();
  };
  const std::string hers = send(own, "Lan", "9000"), first = send(madeUp(0), "Stranger", "10");
  EXPECT_TRUE(isKept(hers) && isKept(first));
  // Together with the first stranger these are 51 invented players. They share one limited room,
  // so the oldest of them is pushed out while the signed-in player's record stays.
  for (int i = 1; i <= 50; ++i) EXPECT_NE(send(madeUp(i), "Stranger", "10"), "");
  EXPECT_TRUE(isKept(hers));
  EXPECT_FALSE(isKept(first)) << "each player that somebody makes up has room of his own";
  // Asked ten times, so that one lucky draw isn't enough. The power of 10 matches the strangers
  // and not Lan's 9000, so she can't be there for being the closest match.
  for (int i = 0; i < 10; ++i)
    ASSERT_THAT(answerTo(PInvoke::GenCommentNetworkUriFormatForUploadNpc("x|y", "getrdata"), {{"power", "10"}}),
                testing::HasSubstr("Lan"));

  const auto say = [](const Str& writer, const char* words) {
    const auto added = PInvoke::GenCommentNetworkUriFormatForAdd(writer, "Rice", "", 0, words, "now");
    EXPECT_NE(answerTo(added.data, {{"msg_id", added.id.str()}, {"msg", words}}), "");
    return added.id.str();
  };
  say(own, "Cook it");
  const std::string rubbish = say(madeUp(0), "Rubbish");
  // "Rubbish" is the later comment and now has three likes, so it would lead in either order if
  // the signed-in writer didn't come first.
  for (int i = 1; i < 4; ++i)
    EXPECT_NE(answerTo(PInvoke::GenCommentNetworkUriFormatForLike(madeUp(i), "Rice", 1, 0), {{"msg_id", rubbish}}), "");
  for (auto mode : {"Like", "Time"}) {
    const std::string list = answerTo(PInvoke::GenCommentNetworkUriFormatForGet("x|y", "Rice", 1, 5, mode, ""), {});
    // A missing "Cook it" gives npos, the largest position, and fails the comparison.
    EXPECT_LT(list.find("Cook it"), list.find("Rubbish")) << mode << list;
  }
}

TEST_F(LiveServices, OnlyWhoHoldsTheAccountTakesItsCommentsBack) {
  auto ask = [](const Str& data, const Str& id) {
    return !answerTo(data, {{"msg_id", id.str()}, {"msg", "Fresh"}}).empty();
  };
  const std::string secret = PlatformAccount::commentKey();
  // Both ids carry the same name; the second is built from the form of the key that others get to
  // see. It is tried first, because once the owner has hidden the comment nothing would be left to
  // refuse.
  const Str own = PInvoke::GenCommentPlayerNetworkID("Mei", secret),
            seen = PInvoke::GenCommentPlayerNetworkID("Mei", CommentKeys::shown(secret));
  const auto added = PInvoke::GenCommentNetworkUriFormatForAdd(own, "Well", "", 0, "Fresh", "now");
  EXPECT_TRUE(ask(added.data, added.id));
  EXPECT_FALSE(ask(PInvoke::GenCommentNetworkUriFormatForHide(seen), added.id));
  EXPECT_TRUE(ask(PInvoke::GenCommentNetworkUriFormatForHide(own), added.id));
}

TEST_F(LiveServices, FilesTravelBothWays) {
  std::string folder = GFileUtil::LocateFile("travel"), key = "Comment/Suggestion/" + player + "_file";
  std::filesystem::create_directories(folder);
  // The length is given because the text begins with a zero byte, at which a plain C string would
  // end. The bytes 0xFF and newline show that nothing is converted as text.
  std::string bytes("\0a\xff\n", 4);
  writeFile(folder + "/here", bytes);
  Ref there = make<COSXMLFileUploadTask>(key, folder + "/here");
  run(there->Begin());
  Ref back = make<COSXMLFileDownloadTask>(key, folder, "back");
  run(back->Begin());
  EXPECT_EQ(readFile(folder + "/back"), bytes);
}

TEST_F(LiveServices, AnnouncementsAreNewUntilTheyAreRead) {
  DwyDataMgrCenter::Create();
  PlayerDataMgr::Instance()->Load();
  auto notices = DwyNoticeMgr::Instance();
  run(notices->FetchAnnouncement());
  EXPECT_EQ(notices->Version, 1);
  EXPECT_FALSE(notices->Content.empty());
  // The same question is asked before and after DoAnnouncementRead, with no new fetch between, so
  // only the reading can change the answer.
  EXPECT_TRUE(notices->CheckAnnouncementIsNew());
  notices->DoAnnouncementRead();
  EXPECT_FALSE(notices->CheckAnnouncementIsNew());
  PlayerDataMgr::Instance()->writeAll();
}

TEST_F(LiveServices, NoSingleQuestionTakesAllMemory) {
  const auto ask = [](const char* method, const char* path, const char* header) {
    Ref question = make<Engine::WebRequest>();
    question->url = GEnv::AccountAddress + path;
    question->method = method;
    question->headers = {header};
    Engine::Web::send(question);
    runUntil([&] { return question->done; });
    return question->status;
  };
  // Three overlapping ranges would ask for the whole file three times in one reply. Status 200
  // instead of 206 shows that the header is ignored and the file is sent once.
  EXPECT_EQ(ask("GET", "/functionList.txt", "Range: bytes=0-,0-,0-"), 200);
  EXPECT_EQ(ask("POST", "/echo", "Transfer-Encoding: chunked"), 411);  // it doesn't say how long it is
}

TEST_F(LiveServices, SavedGamesHaveLimits) {
  using Status = SavedGameStatus;
  std::optional<Status> last;
  // Takes the answer out of last, so that the next wait can't mistake an old status for its own.
  // This works for one outstanding call at a time.
  auto wait = [&] {
    runUntil([&] { return last.has_value(); });
    return *std::exchange(last, {});
  };
  SavedGameMetadata game{"12~a~b~5"};
  auto keep = [&](Status status) { last = status; };
  SavedGames::CommitUpdate(game, 1, "x", keep);
  EXPECT_EQ(wait(), Status::BadInputError);  // nobody has opened it
  SavedGames::Open(game.Filename, [&](Status status, auto) { last = status; });
  EXPECT_EQ(wait(), Status::Success);
  // The limit itself is still accepted and one byte more is refused. The size read back shows that
  // the refused update left the former data in place.
  SavedGames::CommitUpdate(game, 1, std::string(SavedGames::LargestGame, 'x'), keep);
  EXPECT_EQ(wait(), Status::Success);
  SavedGames::CommitUpdate(game, 1, std::string(SavedGames::LargestGame + 1, 'x'), keep);
  EXPECT_EQ(wait(), Status::BadInputError);
  size_t size = 0;
  SavedGames::ReadBinaryData(game, [&](Status status, std::string data) {
    last = status;
    size = data.size();
  });
  EXPECT_EQ(wait(), Status::Success);
  EXPECT_EQ(size, SavedGames::LargestGame);

  // The game opened above takes the first of 50 places. "more 1" to "more 49" take the rest and
  // the open of number 50 fails, so kept ends at 50. The count holds only if the player has no
  // other saved games yet.
  int kept = 1;
  const auto open = [&](int number) {
    SavedGames::Open("more " + std::to_string(number), [&](Status status, auto) { last = status; });
    return wait() == Status::Success;
  };
  while (kept < 100 && open(kept)) ++kept;
  EXPECT_EQ(kept, 50);
  while (--kept > 0) SavedGames::Delete({"more " + std::to_string(kept)});
  // Delete is called without a callback, so the test keeps opening "more 1" until that succeeds.
  // Each try waits in a nested runUntil, and opening the same name again does no harm.
  runUntil([&] { return open(1); });
  SavedGames::Delete({"more 1"});
}

TEST_F(LiveServices, TheNewestWholeCopyOfASlotCounts) {
  int answers = 0;
  auto count = [&](auto...) { ++answers; };
  // The names read as slot, name and time of change. Slot 7 gets three copies, of which "7~a~20"
  // is opened but never filled, so 9 is the newest that counts.
  for (auto name : {"7~a~5", "7~a~9", "7~a~20", "8~b~1"}) SavedGames::Open(name, count);
  runUntil([&] { return answers == 4; });
  for (auto name : {"7~a~5", "7~a~9", "8~b~1"}) SavedGames::CommitUpdate({name}, 1, "x", count);
  runUntil([&] { return answers == 7; });  // the connection broke before the data of "7~a~20" came

  auto copies = [] {
    auto found = Dict<int64_t, Ref<CloudSlotHead>>::make();
    run(make<CloudSaveFetcher_Google>(found)->FetchAllSavedGames());
    return found;
  };
  auto before = copies();
  ASSERT_TRUE(before.ContainsKey(7));
  EXPECT_EQ(before[7]->LastModifier, 9);
  Ref deletion = make<CloudSaveDelete_Google>();
  // The head names the copy from 9, yet "7~a~5" has to go as well, or the older copy would turn up
  // as slot 7 again. Slot 8 must stay.
  run(deletion->Delete(before[7]));
  EXPECT_TRUE(deletion->State);
  auto after = copies();
  EXPECT_FALSE(after.ContainsKey(7));
  EXPECT_TRUE(after.ContainsKey(8));
}

TEST_F(LiveServices, UploadsReplaceOnlyWhatIsOlder) {
  SaveMgr::Instance = new SaveMgr;
  SaveMgr::Instance->Save("{}", true, "first", 0, g_emGameMode::Normal);
  int64_t id = std::exchange(GameWatch::Instance()->LoadFileID, 0);
  // The two stamps lie on either side of the local save's own time: 5 is older than any real save
  // and INT64_MAX is later. The upload should delete the first and leave the second.
  std::string older = std::to_string(id) + "~first~5",
              newer = std::to_string(id) + "~first~" + std::to_string(INT64_MAX);
  int answers = 0;
  auto count = [&](auto...) { ++answers; };
  for (auto& name : {older, newer}) SavedGames::Open(name, count);
  runUntil([&] { return answers == 2; });

  Ref upload = make<CloudSaveUpload_Google>();
  run(upload->Upload(id, SaveMgr::slotFolder(id).str(), SaveMapHelper::ReadSlot(id), {}));
  EXPECT_TRUE(upload->State);
  std::vector<SavedGameMetadata> left;
  // Right after the upload there may still be three copies, so the list is fetched until two
  // remain. Games of other slots, left by earlier tests, are filtered out by the id.
  for (int i = 0; i < 50 && left.size() != 2; ++i) {  // the old one is deleted meanwhile
    bool isListed = false;
    SavedGames::FetchAllSavedGames([&](auto, auto games) {
      left = games;
      isListed = true;
    });
    runUntil([&] { return isListed; });
    std::erase_if(left, [&](auto& game) { return !game.Filename.starts_with(std::to_string(id)); });
  }
  ASSERT_EQ(left.size(), 2u);
  EXPECT_EQ(left[0].Filename, newer);
  EXPECT_NE(left[1].LastModifiedTimestamp, 0);

  // Nobody waits for what takes longer than he may have to.
  Ref late = make<CloudSaveUpload_Google>();
  // A deadline of 0 has passed before the upload begins. The task must still end, with State
  // false, or run would report a timeout.
  late->latest = 0;
  run(late->Upload(id, SaveMgr::slotFolder(id).str(), SaveMapHelper::ReadSlot(id), {}));
  EXPECT_FALSE(late->State);
  SaveMgr::Instance = nullptr;
  GameWatch::Instance()->LoadFile = "";
}

TEST_F(LiveServices, AChosenNameStaysWithTheAccount) {
  std::optional<bool> taken;
  PlatformAccount::SetName("云鹤", [&](bool success) { taken = success; });
  runUntil([&] { return taken.has_value(); });
  EXPECT_TRUE(*taken);
  std::optional<std::string> name;
  // The name is taken from a new sign-in, so it has to come back from the service and not from the
  // call that set it.
  PlatformAccount::LoginWithCallback([&](bool, const Str&, const Str& its) { name = its.str(); });
  runUntil([&] { return name.has_value(); });
  EXPECT_EQ(*name, "云鹤");
}

TEST_F(LiveServices, AnotherAccountNeverGetsTheFirstOnesSaves) {
  std::string file = GFileUtil::LocateFile("account.key"), own = readFile(file).value();
  // Marks the first account as the one the local saves belong to. A sign-in with a different id
  // then succeeds, but its requests for saves carry no headers, which is what isSignedIn looks at.
  BSClient::lastUid = player;
  auto signIn = [] {
    std::optional<std::string> id;
    PlatformAccount::LoginWithCallback([&](bool success, const Str& it, const Str&) { id = success ? it.str() : ""; });
    runUntil([&] { return id.has_value(); });
    return *id;
  };
  auto isSignedIn = [] { return !PlatformAccount::request("GET", "/saves")->headers.empty(); };
  writeFile(file, std::string(64, 'a'));
  std::string another = signIn();
  EXPECT_TRUE(!another.empty() && another != player);
  EXPECT_FALSE(isSignedIn());

  std::filesystem::remove(file);
  // A key file that exists but can't be read must make the sign-in fail. Creating a new key
  // instead would cut the player off from his account.
  std::filesystem::create_directory(file);  // there, but it can't be read
  EXPECT_EQ(signIn(), "");
  std::filesystem::remove(file);
  writeFile(file, own.substr(0, own.find('\n')));  // as an earlier version has written it
  EXPECT_EQ(signIn(), player);
  EXPECT_TRUE(isSignedIn());

  // Whoever runs another service learns nothing with which he could sign in as the player.
  const Str service = std::exchange(GEnv::AccountAddress, GEnv::AccountAddress + "/another");
  EXPECT_EQ(signIn(), "");
  const std::string both = readFile(file).value();
  const auto lines = splitText(both, "\n");  // each account has two
  ASSERT_EQ(lines.size(), 5);
  EXPECT_TRUE(own.starts_with(lines[0]) && lines[0].substr(0, 64) != lines[2].substr(0, 64));
  // Back at the first address, the sign-in must find the first key again although the file now
  // holds two accounts.
  GEnv::AccountAddress = service;
  EXPECT_EQ(signIn(), player);
  BSClient::lastUid = nullptr;
}
