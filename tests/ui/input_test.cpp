// Bindings of keys, and what the player changes about them.
#include "engine/input/input.h"
#include "core/files/script_reach.h"
#include "mods/mods_mgr.h"
#include "save/globle_data_mgr.h"
#include "ui/framework/input_mgr.h"

using namespace Tolvaran;
using Engine::Input;
using enum Engine::KeyCode;
using Keys = InputKeyData::Keys;

namespace {

struct KeyBindings : testing::Test {
  KeyBindings() {
    // Made once and kept for later tests, unlike the player's data below, which is new for each
    // test so that no changed key is carried over.
    if (!ModsMgr::Instance) ModsMgr::Instance = new ModsMgr;
    GlobleDataMgr::Instance = new GlobleDataMgr;
    Input::reset();
    input->Init();
    // Store needs Control with F9 and tolerates LeftAlt beside them. Kick answers to F9 or F5
    // alone, so the two compete for F9.
    input->AddNewInputKeyData("Store", "", "Test", "LeftControl+F9", "", "LeftAlt", true);
    input->AddNewInputKeyData("Kick", "", "Test", "F9", "F5", "", false);
  }
  ~KeyBindings() override {
    input->Destroy();
    Input::reset();
    GlobleDataMgr::Instance = nullptr;
  }
  // Presses and releases take effect at beginFrame; Render then works out the bindings from them.
  // Asking before a frame has passed gives the old answer.
  void frame() {
    Input::beginFrame();
    input->Render(0);
  }
  // One frame for each key, so the order in the list is the order in which the keys go down.
  void press(std::initializer_list<Engine::KeyCode> keys) {
    for (auto key : keys) {
      Input::press(key);
      frame();
    }
  }
  // The second frame lets what the release itself sets off pass, so that the next case starts from
  // rest.
  void releaseAll() {
    Input::releaseAll();
    frame();
    frame();
  }
  // Hands over a separate object with just the ID and the new first combination, the way an edit
  // arrives, and leaves the registered binding to ModifyKeyData.
  void rebind(const char* id, const Keys& keys) {
    auto edited = make<InputKeyData>();
    edited->_ID = id;
    edited->_NewKey1 = keys;
    input->ModifyKeyData(edited);
  }

  Ref<InputMgr> input = new InputMgr;
};

}  // namespace

TEST_F(KeyBindings, OnlyTheExactCombinationAnswers) {
  // The last key pressed decides. With F9 before LeftControl, Kick went down a frame too early to
  // be seen here, and Control arriving last does not set off Store. LeftShift is not part of any
  // combination and closes both, while LeftAlt is tolerated by Store.
  struct {
    std::initializer_list<Engine::KeyCode> pressed;
    bool store, kick;
  } const cases[] = {{{F9}, false, true},
                     {{F5}, false, true},
                     {{LeftControl, F9}, true, false},
                     {{F9, LeftControl}, false, false},
                     {{LeftShift, LeftControl, F9}, false, false},
                     {{LeftAlt, LeftControl, F9}, true, false}};
  for (auto& c : cases) {
    press(c.pressed);
    EXPECT_EQ(input->GetInputKeyDown("Store"), c.store);
    EXPECT_EQ(input->GetInputKeyDown("Kick"), c.kick);
    // A key counts as going down for one frame only, even while it is still held.
    frame();
    EXPECT_FALSE(input->GetInputKeyDown("Store") || input->GetInputKeyDown("Kick"));
    releaseAll();
  }
}

TEST_F(KeyBindings, ACombinationThatEndsWithinOneFrameAnswers) {
  press({LeftControl});
  Input::press(F9);
  // Control is already up when the frame begins. The combination has to be judged by what was held
  // when F9 went down, or Store would miss it and Kick would answer instead.
  Input::releaseAll();
  Input::release(F9);
  frame();
  EXPECT_TRUE(input->GetInputKeyDown("Store") && !input->GetInputKeyDown("Kick"));
}

TEST_F(KeyBindings, LocksCloseAllButWhatIsPermitted) {
  press({W, F5});
  EXPECT_TRUE(input->GetInputKey("Up") && input->GetInputKey("Kick"));
  input->OnlyMove = true;
  EXPECT_TRUE(input->GetInputKey("Up") && !input->GetInputKey("Kick"));
  input->OnlyMove = false;
  input->set_LockInput(true);
  EXPECT_FALSE(input->GetInputKey("Up") || input->GetInputKey("Kick"));
  // Names the one binding that gets through although the lock is still on.
  input->SpecialPermission = "Kick";
  EXPECT_TRUE(!input->GetInputKey("Up") && input->GetInputKey("Kick"));
}

TEST_F(KeyBindings, ChangedKeysComeBackWithThePlayersData) {
  rebind("Kick", {RightShift, L});
  rebind("Up", {I});
  GlobleDataMgr::SaveData();
  GlobleDataMgr::LoadData();
  // Init sets up the bindings afresh, so Kick has to be added again before LoadInputKeys can lay
  // the saved keys over it.
  input->Init();
  input->AddNewInputKeyData("Kick", "", "Test", "F9", "F5", "", false);
  input->LoadInputKeys();
  press({I});
  EXPECT_TRUE(input->GetInputKey("Up"));
  releaseAll();
  press({RightShift, L});
  EXPECT_TRUE(input->GetInputKeyDown("Kick"));
  releaseAll();
  // Goes back to the keys given at registration and also empties the saved changes; otherwise the
  // next load would bring them back.
  input->InitKeys();
  press({F9});
  EXPECT_TRUE(input->GetInputKeyDown("Kick"));
  EXPECT_TRUE(GlobleDataMgr::Instance->InputKeyDatas.empty());
}

TEST_F(KeyBindings, AKeyForAModsBindingIsNoneForTheGames) {
  const auto ring = [&] {
    // While this object lives, what is registered counts as done by a script. It ends with the
    // lambda, so the calls outside belong to the game.
    const ScriptActs script;
    input->RemoveInputKeyData("Up");
    input->AddNewInputKeyData("Up", "Ring the bell", "Bell", "K", "", "", true);
    input->LoadInputKeys();
  };
  ring();
  rebind("Up", {L});
  input->Init();  // the next evening, without the mod
  input->LoadInputKeys();
  // The saved L belongs to the mod's Up. The game's own Up shares the name but must still answer
  // to W, and L must be back once the mod has registered again.
  press({W});
  EXPECT_TRUE(input->GetInputKey("Up"));
  releaseAll();
  ring();
  press({L});
  EXPECT_TRUE(input->GetInputKey("Up"));
}

TEST_F(KeyBindings, TheSameCombinationIsNoticedInAnyOrder) {
  auto edited = make<InputKeyData>();
  edited->_ID = "Kick";
  // Store's combination with its keys turned round. For captions and clashes alike it is the same
  // one, though pressing it in this order does not set it off.
  edited->_NewKey1 = {F9, LeftControl};
  EXPECT_TRUE(input->CheckSame(edited, 1));
  edited->_NewKey1 = {F9};  // its own
  EXPECT_FALSE(input->CheckSame(edited, 1));
}

TEST_F(KeyBindings, ScriptsHearOfTheirKeys) {
  std::string told;
  input->_inputKeyEvent = [&](Str id, Str state) { told += id.str() + ":" + state.str() + " "; };
  press({LeftControl, F9});
  Input::release(F9);
  frame();
  // Control alone tells nothing. The frame of F9 tells stay before down, and letting go of F9
  // tells up although Control is still held.
  EXPECT_EQ(told, "Store:stay Store:down Store:up ");
  EXPECT_ANY_THROW(input->AddNewInputKeyData("Odd", "", "Test", "NoSuchKey", "", "", true));
  // The unknown key name must not leave a half-made binding behind.
  EXPECT_FALSE(input->GetInputKeyData("Odd"));
}

TEST(KeyCaptions, AreShort) {
  const std::pair<Engine::KeyCode, const char*> cases[] = {
      {A, "A"},       {Alpha7, "7"},   {Slash, "/"},     {Keypad3, "Num3"},         {F12, "F12"},
      {Menu, "Menu"}, {Escape, "Esc"}, {Space, "Space"}, {JoystickButton12, "J12"}, {Mouse1, "Mouse1"}};
  for (auto& [key, caption] : cases) EXPECT_EQ(InputMgr::KeyToCaption(key), caption);
  // No key gives a null caption, which is not the same as an empty one.
  EXPECT_TRUE(InputMgr::KeyToCaption(None).isNull());
}
