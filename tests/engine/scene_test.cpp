/*
 * Checks how scene objects live: loading scenes, destroying, switching off, searching, moving in
 * the tree, copying, and the limits set for scripts and for slow frames. Most requests, such as a
 * load or a destroy, are only noted when called and carried out by the next App::frame(), so the
 * tests look both before and after a frame. Components write what happens to them into a shared
 * list, whose order is what several tests compare. Tasks that count their own steps show whether
 * an object's work goes on.
 */
#include "core/files/script_reach.h"
#include "core/script/faults.h"
#include "core/script/limits.h"
#include "core/state/puts_back.h"
#include "engine/app/app.h"
#include "engine/app/frame.h"
#include "engine/scene/copied_objects.h"
#include "engine/scene/scenes.h"
#include "engine/scene/templates.h"

using namespace Tolvaran;
using namespace Tolvaran::Engine;
using testing::ElementsAre;

namespace {

// Shared by the tests and never freed between them, so SetUp() empties it; some tests empty it
// again to drop what their own preparation wrote.
std::vector<std::string> heard;

struct Named : Component {
  std::string name;
  Handle<SceneObject> neighbour;
  Named() = default;
  void onCreate() override { heard.push_back(name + " created"); }
  void onDestroy() override { heard.push_back(name + " destroyed"); }
  void onMessage(const Str& message, const Value& value) override {
    heard.push_back(name + " hears " + message.str() + " " + value.toText().str());
  }
  // The copied component starts with the original's link. The lookup turns it into the copy if the
  // target was copied along, and gives back the same object if it was not.
  void onCopy(const CopiedObjects& copies) override { neighbour = copies(neighbour.get()); }
};

// The name is set in the function handed to add(), which runs before onCreate(). Set after add()
// returned, it would come too late and the list would read " created" without a name.
Named* addNamed(SceneObject* object, std::string name) {
  return object->add<Named>([&](Named& component) { component.name = name; });
}

struct SceneTest : testing::Test {
  void SetUp() override {
    App::start({.screen = Screen::None});
    heard.clear();
  }
  void TearDown() override { App::finish(); }
};

// Counts once when started and once in each frame after that, so n frames give n + 1. It has no
// end of its own: the object that runs it must stop it, and the counter must outlive its last
// step.
Task<> tick(int* count) {
  for (;;) {
    ++*count;
    co_await NextFrame();
  }
}

}  // namespace

TEST_F(SceneTest, OldObjectsGoBeforeTheNoticeAndNewOnesComeAfterIt) {
  // The scene is a function that runs later, inside a frame. It takes the name by value because
  // the loop variable is gone by then.
  for (std::string name : {"old", "new"}) Scenes::define(name, [=] { addNamed(SceneObject::create(name), name); });
  auto staying = SceneObject::create("staying");
  addNamed(staying, "staying");
  // Without this the object would be destroyed with the scene that is left, and its task with it.
  staying->persist();
  int ticks = 0;
  staying->start(tick(&ticks));
  Scenes::load("old");
  App::frame();
  Scenes::onLoaded([](const Str& name, SceneMode) { heard.push_back("notice of " + name.str()); });
  heard.clear();

  Scenes::load("new");
  // load() only asks for the change; until the next frame the old scene stays the active one.
  EXPECT_EQ(Scenes::active(), "old");
  App::frame();
  EXPECT_THAT(heard, ElementsAre("old destroyed", "notice of new", "new created"));
  EXPECT_EQ(Scenes::active(), "new");
  App::frame();
  // One step at the start and one in each of three frames, so neither change of scene interrupted
  // the task.
  EXPECT_EQ(ticks, 4);

  // No scene of this name is defined, so the request must leave the present scene standing instead
  // of emptying it.
  Scenes::load("nowhere");
  App::frame();
  EXPECT_NE(Scenes::find("new"), nullptr);
}

TEST_F(SceneTest, HandlesReadAsNoneOnceTheirObjectIsDestroyed) {
  auto parent = SceneObject::create("parent");
  Handle<SceneObject> child = SceneObject::create("child", parent);
  Handle<Component> component = addNamed(child, "part");
  parent->destroy();
  // destroy() takes effect in the frame. Until then handles to the object, and to what hangs below
  // it, still read as alive.
  EXPECT_TRUE(child);
  App::frame();
  EXPECT_FALSE(child);
  EXPECT_FALSE(component);
  EXPECT_THAT(heard, ElementsAre("part created", "part destroyed"));

  Handle<SceneObject> later = SceneObject::create("later");
  // The delay outlasts the first frame and has run out by the second.
  later->destroyAfter(0.1f);
  App::frame();
  EXPECT_TRUE(later);
  App::frame();
  EXPECT_FALSE(later);
}

TEST_F(SceneTest, TasksEndWithTheirObjectOrWhenItIsSwitchedOff) {
  auto object = SceneObject::create("owner");
  auto component = addNamed(object, "part");
  int ticks = 0;
  object->start(tick(&ticks));
  // The task belongs to the object, not to the component, so switching the component off leaves it
  // running.
  component->setEnabled(false);
  App::frame();
  EXPECT_EQ(ticks, 2);
  object->setActive(false);
  // Switching the object off ended the task for good. Switching it on again does not take it up,
  // so the count stays at 2.
  object->setActive(true);
  App::frame();
  EXPECT_EQ(ticks, 2);
}

TEST_F(SceneTest, FindsObjectsAndComponentsAboveAndBelow) {
  auto root = SceneObject::create("root");
  auto a = SceneObject::create("a", root), b = SceneObject::create("b", a);
  auto hidden = SceneObject::create("hidden", root);
  hidden->setActive(false);
  auto top = addNamed(root, "top"), deep = addNamed(b, "deep"), unseen = addNamed(hidden, "unseen");
  // child() follows a path from its own object and does not search deeper, so "b" alone finds
  // nothing. Scenes::find() takes a full path or a bare name at any depth.
  EXPECT_EQ(root->child("a/b"), b);
  EXPECT_EQ(root->child("b"), nullptr);
  EXPECT_EQ(Scenes::find("root/a/b"), b);
  EXPECT_EQ(Scenes::find("b"), b);
  // The search upwards begins at the object itself: b finds its own component, while a, which has
  // none, finds that of the root.
  EXPECT_EQ(b->getAbove<Named>(), deep);
  EXPECT_EQ(a->getAbove<Named>(), top);
  EXPECT_THAT(root->getAllBelow<Named>(), ElementsAre(top, deep));
  // The flag also lets in what is switched off, which the call above leaves out.
  EXPECT_THAT(root->getAllBelow<Named>(true), ElementsAre(top, deep, unseen));
  heard.clear();
  // A message reaches the components of this object only; neither "deep" nor "unseen" hears it.
  root->send("Hit", 3);
  EXPECT_THAT(heard, ElementsAre("top hears Hit 3"));
}

TEST_F(SceneTest, KeepsTheWorldPlaceWhenMovedInTheTree) {
  auto outer = SceneObject::create("outer"), inner = SceneObject::create("inner");
  outer->setPosition({10, 20, 5});
  outer->setAngles({0, 0, 90});
  outer->setLocalScale(2);
  inner->setPosition({11, 20, 5});
  inner->setParent(outer);
  EXPECT_NEAR(distance(inner->position(), {11, 20, 5}), 0, 1e-5);
  // In the world inner stands 1 to the right of outer. Turned back by 90 degrees that is (0, -1),
  // and divided by the scale of 2 it is (0, -0.5). The local scale becomes 1 / 2 for the same
  // reason.
  EXPECT_NEAR(distance(inner->localPosition(), {0, -0.5f, 0}), 0, 1e-5);
  EXPECT_NEAR(inner->angles().z, 0, 1e-4);
  EXPECT_NEAR(inner->localScale().x, 0.5, 1e-6);
  // Now the local place is what stays: (0, -0.5) times 2, turned by 90 degrees, is (1, 0) from the
  // new origin.
  outer->setPosition({});
  EXPECT_NEAR(distance(inner->position(), {1, 0, 0}), 0, 1e-5);
  outer->setParent(inner);  // refused: it would stand below itself
  EXPECT_EQ(outer->parent(), nullptr);
}

TEST_F(SceneTest, CopiesATreeWithItsStateAndItsInnerLinks) {
  auto original = SceneObject::create("original");
  original->setLocalPosition({3, 4, 0});
  auto part = SceneObject::create("part", original), outside = SceneObject::create("outside");
  addNamed(original, "first")->neighbour = part;
  addNamed(part, "second")->neighbour = outside;
  auto copy = original->copy();
  EXPECT_EQ(copy->localPosition(), Vec3(3, 4, 0));
  EXPECT_EQ(copy->get<Named>()->name, "first");
  // The first link pointed into the copied tree and now points to the copied part; the second
  // pointed outside and is kept.
  EXPECT_EQ(copy->get<Named>()->neighbour, copy->child("part"));
  EXPECT_EQ(copy->child("part")->get<Named>()->neighbour, outside);
  EXPECT_NE(copy->id(), original->id());
}

TEST_F(SceneTest, AScriptCantCopyWithoutEnd) {
  struct Moves : Component {
    void onFrame() override {}
  };
  Ref<SceneObject> object = SceneObject::create("object");
  object->add<Moves>();
  int copies = 0;
  const auto copyMany = [&](SceneObject* parent) {
    // The counter moves on only after a copy has succeeded, so after an exception it holds the
    // number of finished copies.
    for (int i = 0; i < 20000; ++i, ++copies) object->copy(parent);
  };
  auto asleep = SceneObject::create("asleep");
  asleep->setActive(false);
  // Done before the script scope opens, so 20000 copies below a sleeping parent go through.
  copyMany(asleep);
  {
    // While this lives, what happens counts as done by a script. Waking the 20000 at once is
    // refused just like making that many.
    const ScriptActs script;
    EXPECT_THROW(asleep->setActive(true), std::runtime_error);
    // Clears the sleeping copies away, so that the second limit is tried without them.
    asleep->destroyNow();
    App::frame();
    copies = 0;
    EXPECT_THROW(copyMany(nullptr), std::runtime_error);
  }
  // The limit must leave room for honest use: more than a thousand copies succeed before it
  // strikes. Once the script scope is closed, copying works again.
  EXPECT_GT(copies, 1000);
  EXPECT_NO_THROW(object->copy());
}

TEST_F(SceneTest, AScriptCanAddToManyWhoHaveJustCome) {
  struct Comes : Component {
    void onFrame() override {
      const ScriptActs script;
      // Only the first of the 3000 adds a guest, and the guest has another name, so it adds none
      // itself. The newcomers were made outside a script and must not be counted against this one.
      if (object()->name == "first") EXPECT_NO_THROW(SceneObject::create("guest")->add<Comes>());
    }
  };
  for (int i = 0; i < 3000; ++i) SceneObject::create(i ? "another" : "first")->add<Comes>();
  App::frame();
}

#if !__has_feature(address_sanitizer)
TEST_F(SceneTest, WhatAFrameLeavesUndestroyedGoesInTheNext) {
  struct Stuck : Component {
    void onDestroy() override {
      // The volatile counter keeps the compiler from dropping a loop without effect. Only the
      // watch over the frame's time can break it off.
      for (volatile int i = 0;; i = i + 1) {}
    }
  };
  // Without the watch on this thread the loop above would never return, so the test stops here
  // instead of hanging.
  ASSERT_TRUE(ScriptLimits::watchesThisThread());
  // A short limit, since the test really waits until it has run out.
  const Meanwhile seconds(FrameWatch::mostSeconds, 0.2);
  const Raised afterMods(Faults::afterMods);
  Frame::hasGame = [] { return true; };
  Frame::onLeft = [] { heard.push_back("left"); };
  Handle<SceneObject> parent = SceneObject::create("parent");
  addNamed(SceneObject::create("first", parent.get()), "first");
  SceneObject::create("second", parent.get())->add<Stuck>();
  addNamed(SceneObject::create("third", parent.get()), "third");
  heard.clear();
  parent->destroy();
  App::frame();
  App::frame();
  // The frame is broken off in the second object and the game is left. The third is not lost: its
  // onDestroy() runs in the next frame, and the parent is gone as well.
  EXPECT_THAT(heard, ElementsAre("first destroyed", "left", "third destroyed"));
  EXPECT_FALSE(parent);
}
#endif

TEST_F(SceneTest, TemplatesServeTheirPathOrTheirFolder) {
  // A key without a slash at its end serves exactly that path. One with a slash serves what lies
  // below it, and its function receives the whole path.
  Templates::define("Item/ItemTemplate", [](SceneObject& root, const Str&) { SceneObject::create("icon", &root); });
  Templates::define("Mod/Prop/", [](SceneObject& root, const Str& path) { root.tag = path; });
  EXPECT_NE(Templates::create("Item/ItemTemplate")->child("icon"), nullptr);
  EXPECT_EQ(Templates::create("Mod/Prop/Weapon/axe")->tag, "Mod/Prop/Weapon/axe");
  // The new object is named after the last part of its path.
  EXPECT_EQ(Templates::create("Mod/Prop/Weapon/axe")->name, "axe");
  // The folder "Mod/Prop/" does not make its parent a template.
  EXPECT_FALSE(Templates::exists("Mod"));
  EXPECT_EQ(Templates::create("Nothing/here"), nullptr);
}
