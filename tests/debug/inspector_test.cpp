// The inspector: who gets in, what travels, and what the tool can change.
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include "debug/inspector/c2s_handlers.h"
#include "debug/inspector/component_extension.h"
#include "debug/inspector/enums/net_cmd.h"
#include "debug/inspector/net_client.h"
#include "debug/inspector/s2c_handlers.h"
#include "debug/inspector/show_panel_data_set.h"
#include "engine/scene/scenes.h"
#include "engine/visual/camera.h"
#include "engine/visual/sprite_renderer.h"

namespace Tolvaran::RemoteDebugger {
namespace {

using Engine::SceneObject;
using Data = ShowPanelDataSet;

// A frame is a 4-byte length of what follows, then a 2-byte command, a 4-byte text length and the
// text. For hi the length is 2 + 4 + 2 = 8.
std::string frame(NetCmd cmd, const Str& text) {
  Cmd message(int(text.size()));
  message.WriteNetCmd(cmd);
  message.WriteString(text);
  return Generic::Convert(int32_t(message.get_WrittenLen())) + std::string(message.written());
}

// A program that sends whatever it likes.
class Peer {
 public:
  explicit Peer(const NetServer& server) : socket_(::socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address{
        .sin_family = AF_INET, .sin_port = htons(uint16_t(server.port())), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    // connect succeeds once the system has queued the connection, so the server needn't run
    // meanwhile in this single thread.
    EXPECT_EQ(::connect(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
  }
  ~Peer() { ::close(socket_); }
  void send(std::string_view bytes) {
    // Without MSG_NOSIGNAL, a write to a connection the server has closed could end the test
    // program by SIGPIPE.
    EXPECT_EQ(::send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL), bytes.size());
  }
  std::string take() {
    char bytes[4096];
    ssize_t got = ::recv(socket_, bytes, sizeof bytes, MSG_DONTWAIT);
    // closed is brought up to date only here, so call take() before reading it. When nothing has
    // come yet, recv gives -1 with another errno, which leaves closed false and returns an empty
    // string.
    closed = got == 0 || (got < 0 && errno == ECONNRESET);
    return std::string(bytes, size_t(std::max<ssize_t>(got, 0)));
  }
  bool closed = false;

 private:
  int socket_;
};

struct Inspector : testing::Test {
  Inspector() {
    Engine::Scenes::destroyAll();  // other tests leave objects that outlast their scene
    C2SHandlers::Init(server);
  }
  ~Inspector() override { Engine::Scenes::destroyAll(); }

  // Port 0 lets the system choose a free port, which port() then tells.
  NetServer server{0, "open sesame"};
  const std::string greeting = frame(NetCmd::C2S_CustomCmd, "Auth open sesame");
};

TEST_F(Inspector, MessagesHaveTheirBytes) {
  Peer tool(server);
  // The bytes are spelled out because frame() uses the program's own Cmd and would follow any
  // change of format. Here 2 is the length, and E9 03, low byte first, is command 1001; the 6
  // keeps the zero bytes in the string.
  tool.send(greeting + std::string("\x02\0\0\0\xE9\x03", 6));
  server.Update();
  EXPECT_EQ(tool.take(), std::string("\x08\0\0\0\xD1\x07\x02\0\0\0[]", 12));
  server.LogMsgToClient("hi");
  EXPECT_EQ(tool.take(), std::string("\x08\0\0\0\xDA\x07\x02\0\0\0hi", 12));
}

TEST_F(Inspector, OnlyTheTokenLetsIn) {
  Peer tool(server);
  tool.send(greeting);
  server.Update();
  // Each first message is wrong in its own way: the token, the command, the size, the letters GET
  // and a blank that read as a length of 542393671, or a length of 1, too short for a command.
  for (auto& words : {frame(NetCmd::C2S_CustomCmd, "Auth open"), frame(NetCmd::C2S_CmdQueryAllObjs, "Auth open sesame"),
                      frame(NetCmd::C2S_CustomCmd, Str(std::string(300, 'x'))), std::string("GET / HTTP/1.1\r\n\r\n"),
                      Generic::Convert(int32_t(1)) + "x"}) {
    Peer stranger(server);
    stranger.send(words);
    server.Update();
    EXPECT_EQ(stranger.take(), "");
    EXPECT_TRUE(stranger.closed) << words;
  }
  server.LogMsgToClient("still here");
  EXPECT_EQ(tool.take(), frame(NetCmd::S2C_Log, "still here"));

  // A newcomer with the token takes the place of the tool before it, whose connection is closed.
  Peer next(server);
  next.send(greeting);
  server.Update();
  server.LogMsgToClient("hello");
  EXPECT_EQ(next.take(), frame(NetCmd::S2C_Log, "hello"));
  tool.take();
  EXPECT_TRUE(tool.closed);
}

TEST_F(Inspector, FramesMayComeInPartsButNotTooLarge) {
  Peer tool(server);
  tool.send(greeting);
  std::string unknown = frame(NetCmd::C2S_Log, "x"),
              answer = frame(NetCmd::S2C_Log, "net cmd unknown, handler not find");
  // An empty frame gets no answer. Then come a whole frame of 11 bytes and the first 7 of another,
  // so just one answer is due until the other 4 arrive.
  tool.send(std::string(4, 0) + unknown + unknown.substr(0, 7));
  server.Update();
  EXPECT_EQ(tool.take(), answer);
  tool.send(unknown.substr(7));
  server.Update();
  EXPECT_EQ(tool.take(), answer);
  // The length alone, one above the limit, closes the connection; no text needs to follow.
  tool.send(Generic::Convert(int32_t(Cmd::BUFFER_SIZE + 1)));
  server.Update();
  tool.take();
  EXPECT_TRUE(tool.closed);
}

struct InspectorTool : Inspector {
  InspectorTool() {
    // OnLog is static and the callback holds this fixture, so the destructor has to reset it, or a
    // later message would reach a dead object.
    S2CHandlers::OnLog = [this](Str text) { said += text.str() + ";"; };
    client->Connect("127.0.0.1", server.port(), "open sesame");
  }
  ~InspectorTool() override {
    S2CHandlers::OnLog = {};
    Data::InitDataSet();
  }
  // Runs one request to its end: the server must answer before the client reads. said then holds
  // the messages of this request alone.
  void ask(NetCmd cmd, const Str& text = {}) {
    said.clear();
    client->SendText(cmd, text);
    server.Update();
    client->Update();
  }
  void list() { ask(NetCmd::C2S_CmdQueryAllObjs); }
  GameObj* known(SceneObject* object) { return Data::ms_GameObjDict.get(object->id()); }

  Ref<NetClient> client = make<NetClient>();
  std::string said;
};

TEST_F(InspectorTool, SeesAndHidesObjects) {
  Ref<SceneObject> root = SceneObject::create("道观"), below = SceneObject::create("b", root);
  SceneObject::create("c", below);
  Ref<SceneObject> sleeping = SceneObject::create("sleeping");
  sleeping->setActive(false);
  list();
  EXPECT_EQ(Data::ms_GameObjDict.Count(), 3);  // not what sleeps at the top
  EXPECT_EQ(known(root)->m_szName, "道观");
  EXPECT_EQ(known(below)->m_nParentID, root->id());

  GameObj wish(*below);
  wish.m_bActive = false;
  ask(NetCmd::C2S_CmdSetObjActive, IObject::Serialize(wish));
  EXPECT_FALSE(below->active());
  // The tool's record has followed without a new list().
  EXPECT_FALSE(known(below)->m_bActive);

  // wish still carries the id of the destroyed object, so the server must answer with a message.
  below->destroyNow();
  ask(NetCmd::C2S_CmdSetObjActive, IObject::Serialize(wish));
  EXPECT_NE(said.find("no such object"), said.npos);
}

TEST_F(InspectorTool, ReadsAndWritesProperties) {
  Ref<SceneObject> object = SceneObject::create("camera");
  auto camera = object->add<Engine::Camera>();
  list();
  CompObj wanted(*camera);
  ask(NetCmd::C2S_GetComponentProperty, IObject::Serialize(wanted));
  EXPECT_EQ(said, "net cmd execution failed;");  // it was not asked for yet
  // Properties are given only for components the tool has queried, so the order is list,
  // QueryComponent, GetComponentProperty.
  ask(NetCmd::C2S_QueryComponent, IObject::Serialize(*known(object)));
  ASSERT_EQ(Data::ms_currentSelectComps.Count(), 1);
  EXPECT_EQ(Data::ms_currentSelectComps[0]->m_szName, "Tolvaran.Engine.Camera");
  ask(NetCmd::C2S_GetComponentProperty, IObject::Serialize(wanted));

  std::vector<Ref<PropertyObj>> changes;
  for (auto& property : Data::ms_currentPropertys) {
    if (property->m_szValueName == "size") property->m_value = 3.5f;
    if (property->m_szValueName == "background") property->m_value = Color(1, 0.5f, 0, 1);
    if (property->m_szValueName == "enabled") property->m_value = false;
    changes.push_back(property);
  }
  // An unknown property at the front mustn't stop the changes after it.
  changes.insert(changes.begin(), make<PropertyObj>(typeOf<int>, "nothing", 1, camera->id()));
  ask(NetCmd::C2S_ModifyComponentProperty, IObject::SerializerArray(changes));
  EXPECT_EQ(camera->size, 3.5f);
  EXPECT_EQ(camera->background, Color(1, 0.5f, 0, 1));
  EXPECT_FALSE(camera->enabled());
  ask(NetCmd::C2S_ModifyComponentProperty, "[]");
  EXPECT_NE(said, "");
}

TEST_F(InspectorTool, ChangesPictures) {
  Ref<SceneObject> object = SceneObject::create("picture");
  auto renderer = object->add<Engine::SpriteRenderer>();
  renderer->sprite = make<Engine::Sprite>(make<Engine::Texture>(100, 50));
  renderer->sprite->name = "old";
  list();
  ask(NetCmd::C2S_ChangeAllShader, "Sprite|Grey");
  EXPECT_EQ(renderer->sharedMaterial()->shader()->name(), "Grey");
  ask(NetCmd::C2S_ChangeAllShader, "Grey|None of this name");
  ask(NetCmd::C2S_ChangeShader, "Fog|" + IObject::Serialize(*known(object)));
  EXPECT_EQ(renderer->sharedMaterial()->shader()->name(), "Fog");
  // Each ask clears said, so this speaks for the last request only.
  EXPECT_EQ(said, "");
  ask(NetCmd::C2S_ChangeShader, "Fog");
  EXPECT_EQ(said, "net cmd execution failed;");
  ask(NetCmd::C2S_ChangeTextrue, "old|../secret.png");
  EXPECT_EQ(said, "net cmd execution failed;");
}

TEST_F(InspectorTool, WalksTheTreeAsItIsShown) {
  Ref<SceneObject> a = SceneObject::create("a"), b = SceneObject::create("b", a), c = SceneObject::create("c", a),
                   d = SceneObject::create("d");
  list();
  EXPECT_EQ(Data::GetNextGameObj(known(a)), known(d));
  // Once expanded, a is followed by its children b and c, and going back from d leads to c, the
  // last one shown.
  known(a)->m_bExpand = true;
  EXPECT_EQ(Data::GetNextGameObj(known(a)), known(b));
  EXPECT_EQ(Data::GetNextGameObj(known(c)), known(d));
  EXPECT_EQ(Data::GetPreGameObj(known(d)), known(c));
  EXPECT_EQ(Data::GetPreGameObj(known(a)), nullptr);
  EXPECT_EQ(Data::GetNextGameObj(known(d)), nullptr);
}

TEST(InspectorRecords, KeepEveryKindOfValue) {
  const std::pair<const Type*, Value> cases[] = {
      {&typeOf<float>, 0.25f},
      {&typeOf<bool>, true},
      {&typeOf<Str>, "a\n\"界\"\\"},
      {&typeOf<Vec3>, Vec3(1, 2, 3)},
      {&typeOf<Engine::SortingLayer>, Engine::SortingLayer::Item},
  };
  for (auto& [type, value] : cases) {
    PropertyObj property(*type, "x", value, 7);
    Str json = IObject::Serialize(property);
    // The line break and the Chinese character have to be escaped, as the JSON may hold only
    // printable ASCII.
    EXPECT_TRUE(std::ranges::all_of(json.sv(), [](char c) { return c >= ' ' && c <= '~'; })) << json;
    Ref<PropertyObj> read = IObject::DeSerialize<PropertyObj>(json);
    ASSERT_TRUE(read) << json;
    EXPECT_TRUE(read->m_value == value) << json;
  }
}

}  // namespace
}  // namespace Tolvaran::RemoteDebugger
