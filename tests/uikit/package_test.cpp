// The game's own package: contract, binding classes and layouts fit together.
#include <fstream>
#include <sstream>

#include "core/object/call.h"
#include "core/script/allowance.h"
#include "tests/uikit/support.h"
#include "ui/bindings/UI_TipContext3.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WindowMessage.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/ingame_binder.h"
#include "uikit/added_packages.h"
#include "uikit/settings.h"

namespace Tolvaran::UI {
namespace {

using namespace InGame;

// Components are bound before layouts are loaded, since a layout is matched against the components
// known by then. The path is ready in the constructor's body although it is declared below, as
// member initialisers run first.
struct GamePackage : testing::Test {
  GamePackage() {
    InGameBinder::BindAll();
    Package::loadLayouts(layouts);
  }
  ~GamePackage() override { Root::reset(); }
  const char* layouts = TOLVARAN_SOURCE "/data/ui";
};

TEST_F(GamePackage, BuildsEveryComponent) {
  int count = 0;
  for (auto part : {bindings1(), bindings2(), bindings3(), bindings4()})
    for (auto& info : part) {
      Ref<Component> made = Package::create(info.name);
      ASSERT_TRUE(made) << info.name;
      EXPECT_STREQ(Package::find(made->get_resourceURL())->name, info.name);
      Root::instance()->addChild(made);
      EXPECT_GE(made->get_width(), 0) << info.name;
      // Disposing and releasing in each round keeps hundreds of components from piling up until
      // the end. The total below notices when a table loses or gains an entry.
      made->Dispose();
      releaseEnded();
      ++count;
    }
  EXPECT_EQ(count, 886);
  EXPECT_TRUE(Package::loadLayouts(layouts));  // tells what does not fit any of them
  EXPECT_THAT(Package::errors(), testing::IsEmpty());
}

TEST_F(GamePackage, FieldsLeadThroughNestedComponents) {
  Ref<UI_WindowMessage> dialog = UI_WindowMessage::CreateInstance();
  // Each typed field must hold the very object that a lookup by name, path or index finds, also
  // one level down in a nested component.
  EXPECT_EQ(dialog->m_frame, dialog->getChild("frame"));
  EXPECT_EQ(dialog->m_frame->m_n5->m_icon->get_parent(), dialog->m_frame->m_n5);
  EXPECT_EQ(dialog->m_text->m_title, dialog->getChildByPath("text.title"));
  EXPECT_EQ(dialog->m_t0, dialog->getTransitionAt(0));
}

TEST_F(GamePackage, CaptionsAreTranslated) {
  std::ifstream file(TOLVARAN_SOURCE "/data/Settings/Language/OfficialEnglish/UIText.xml");
  std::stringstream texts;
  texts << file.rdbuf();
  ASSERT_TRUE(Settings::readTexts(texts.str()));
  Ref<UI_WindowMessage> dialog = UI_WindowMessage::CreateInstance();
  EXPECT_EQ(dialog->m_n31->get_title(), "Cancel");
  // The setting is shared by the whole process, so it is emptied before other tests create
  // captions.
  Settings::translate = {};
}

// A layout of two dozen lines can hold more parts than any memory.
TEST_F(GamePackage, WhatAModAddsEndsWhenItGrowsTooLarge) {
  const std::string file = testing::TempDir() + "echo_fui.bytes";
  std::ofstream text(file);
  // Each part holds two of the next, so L0 would need 2^28, about 268 million, copies of L28. The
  // plain L28 ends the chain.
  for (int i = 0; i < 28; ++i) text << "L" << i << " w=9 h=9\n  a is=L" << i + 1 << "\n  b is=L" << i + 1 << "\n";
  text << "L28 w=9 h=9\n";
  text.close();
  ASSERT_TRUE(AddedPackages::add("Echo", file, [](auto& fault) { ADD_FAILURE() << fault; }));
  // A limit of 10 MB makes the refusal come early. The usual one is put back before anything else
  // is created.
  const size_t usual = std::exchange(Allowance::mostBytes, 10 << 20);
  EXPECT_THROW(Package::create("ui://Echo/L0"), Allowance::TooCostly);
  Allowance::mostBytes = usual;
  releaseEnded();
  // After the refusal the same package still works: L27 holds just two L28 and is built.
  Ref icon = Loader::create();
  icon->set_url("ui://Echo/L27");
  EXPECT_TRUE(icon->get_component());
  AddedPackages::remove("Echo");
}

TEST_F(GamePackage, ScriptsReachFields) {
  auto dialogClass = findClassByShortName("UI_WindowMessage");
  ASSERT_TRUE(dialogClass);
  Ref<UI_WindowMessage> dialog = UI_WindowMessage::CreateInstance();
  // Reading the field by its name, as a script does, must give the same object as the C++ member.
  EXPECT_EQ(dialogClass->find("m_frame")->get(dialog).to<Object*>(), dialog->m_frame.get());
  EXPECT_TRUE(dialogClass->isA(Label::classInfo()));
}

}  // namespace
}  // namespace Tolvaran::UI
