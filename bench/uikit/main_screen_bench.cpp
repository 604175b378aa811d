/*
 * Measures building the main window, drawing frames in which it stays the same, and scrolling a
 * virtual list of 10000 entries. All three share one Root, which prepare sets up once with
 * pictures, bindings and layouts, so each disposes of what it added to it. drawFrame is the common
 * step: it advances the time, updates the tree and then draws it into the canvas.
 */
#include "engine/app/time.h"
#include "engine/draw/canvas.h"
#include "engine/draw/device.h"
#include "engine/draw/pictures.h"
#include "ui/bindings/ingame_binder.h"
#include "uikit/pointer.h"
#include "uikit/toolkit.h"

namespace Tolvaran::UI {
namespace {

void prepare() {
  static bool done = false;
  // Tells the first call from later ones, as each benchmark function may be run several times.
  if (std::exchange(done, true)) return;
  Engine::Device::open({});
  Engine::Pictures::open(TOLVARAN_ART);
  InGame::InGameBinder::BindAll();
  Package::loadLayouts(TOLVARAN_SOURCE "/data/ui");
  Root::instance()->resize(1280, 720);
}

int count(Component& component) {
  // The component itself isn't counted, only what is below it.
  int all = component.get_childCount();
  for (int i = 0; i < component.get_childCount(); ++i)
    if (auto nested = dynamic_cast<Component*>(component.getChildAt(i))) all += count(*nested);
  return all;
}

void drawFrame(Engine::Canvas& canvas) {
  Engine::Time::beginFrame(0.02);
  Root::instance()->update();
  canvas.begin(1280, 720);
  Root::instance()->drawAll(canvas);
}

void MainScreenBuild(benchmark::State& state) {
  prepare();
  int objects = 0;
  for (auto _ : state) {
    Ref<Component> screen = Package::create("WindowGameMain");
    Root::instance()->addChild(screen);
    screen->fill();
    screen->ensureLayout();
    // Counting and tearing down stay out of the measured time.
    state.PauseTiming();
    objects = count(*screen);
    screen->Dispose();
    screen = nullptr;
    releaseEnded();
    state.ResumeTiming();
  }
  state.counters["objects"] = objects;
}
BENCHMARK(MainScreenBuild)->Unit(benchmark::kMillisecond);

// Nothing changes: updates, the pointer's place, and all triangles for the graphics card.
void MainScreenFrame(benchmark::State& state) {
  prepare();
  Ref<Component> screen = Package::create("WindowGameMain");
  Root::instance()->addChild(screen);
  screen->fill();
  Engine::Canvas canvas;
  Pointer::instance().move({300, 300});
  // One frame outside the loop takes the work that only a first drawing needs.
  drawFrame(canvas);
  for (auto _ : state) drawFrame(canvas);
  screen->Dispose();
}
BENCHMARK(MainScreenFrame)->Unit(benchmark::kMillisecond);

void VirtualListScroll(benchmark::State& state) {
  prepare();
  auto list = make<ListView>();
  list->set_defaultItem("ItemTextWithIcon");
  list->setSize(400, 600);
  list->itemRenderer = [](int index, Element* entry) { entry->set_text(std::to_string(index)); };
  Root::instance()->addChild(list);
  list->setVirtual();
  list->set_numItems(10000);
  Engine::Canvas canvas;
  float at = 0;
  for (auto _ : state) {
    // Moves on by 25 each frame; after 49975 comes 50000, which wraps to 0.
    list->get_scrollPane()->set_posY(at = std::fmod(at + 25, 50000));
    drawFrame(canvas);
  }
  list->Dispose();
}
BENCHMARK(VirtualListScroll)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Tolvaran::UI
