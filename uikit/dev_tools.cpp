/*
 * Watches a folder of layout files and draws an inspector on top of the root. start() needs an
 * existing root, since it hangs drawOver on it; from then on watch runs in the Update stage, reads
 * the keys and reloads the folder when its file times differ from the last ones. turnPage and
 * drawOver find their component by the same search, so the controller marked in the panel is the
 * one the wheel turns.
 */
#include "uikit/dev_tools.h"

#include <filesystem>
#include <map>

#include "core/files/listing.h"
#include "engine/app/frame.h"
#include "engine/app/time.h"
#include "engine/draw/canvas.h"
#include "engine/input/input.h"
#include "engine/text/text_run.h"
#include "uikit/package.h"
#include "uikit/pointer.h"
#include "uikit/root.h"

namespace Tolvaran::UI {
namespace {

using FileTimes = std::map<std::filesystem::path, std::filesystem::file_time_type>;

std::string folder;
FileTimes loaded;
double nextLook = 0;
bool outlines = false;
// Kept when the pointer moves to a component with fewer controllers, so readers take the remainder
// by the count: 4 means controller 1 where there are three.
int chosen = 0;  // controller that the wheel turns

// Of each file, so that one that is removed or put back counts as a change too.
FileTimes layoutTimes() {
  FileTimes result;
  std::error_code none;
  for (auto& file : entriesIn(folder))
    if (file.path().extension() == ".ui") result[file.path()] = file.last_write_time(none);
  return result;
}

// The nearest component of the package that holds the element, or is it.
Component* packaged(Element* element) {
  // Asking for at least one controller lets callers take a remainder by the count without a zero
  // check.
  for (; element; element = element->get_parent())
    if (auto c = dynamic_cast<Component*>(element); c && c->get_controllerCount() > 0) return c;
  return nullptr;
}

void writeLines(Engine::Canvas& canvas, const std::vector<std::string>& lines, Vec2 at, Color32 color) {
  Engine::TextStyle style{"", 15, false, false};
  std::vector<Engine::TextRun> runs;
  float width = 0;
  // The box goes under the text, so all lines are measured before it is filled. Three lines make
  // it 66 units high.
  for (auto& line : lines) {
    runs.emplace_back(line, style);
    width = std::max(width, runs.back().width());
  }
  canvas.fill({at.x, at.y, width + 12, 20.f * float(runs.size()) + 6}, {20, 24, 28, 225});
  for (size_t i = 0; i < runs.size(); ++i) canvas.text(runs[i], {at.x + 6, at.y + 20 * float(i + 1)}, color);
}

}  // namespace

void DevTools::start(const std::string& layoutFolder) {
  folder = layoutFolder;
  loaded = layoutTimes();
  Engine::Frame::at(Engine::Stage::Update, watch);
  Root::instance()->drawOver = drawOver;
}

void DevTools::watch() {
  using Engine::Input, Engine::KeyCode;
  if (Input::wentDown(KeyCode::F10)) outlines = !outlines;
  if (outlines && Input::wheel().y != 0)
    turnPage(Input::wheel().y > 0 ? 1 : -1, Input::held(KeyCode::LeftShift) || Input::held(KeyCode::RightShift));
  // The keys are read above this gate, or presses between two looks would be lost.
  if (Engine::Time::real() < nextLook) return;
  nextLook = Engine::Time::real() + 0.5;
  auto now = layoutTimes();
  if (now == loaded) return;
  // Stored before loading, so a file that fails is not tried again until the folder changes once
  // more.
  loaded = std::move(now);
  Package::loadLayouts(folder);
}

void DevTools::turnPage(int steps, bool other) {
  auto component = packaged(Pointer::instance().over());
  if (!component) return;
  int count = component->get_controllerCount();
  if (other) {
    // Adding the count keeps the remainder from going negative: one step back from 0 among three
    // gives (0 - 1 + 3) % 3 = 2.
    chosen = (chosen + steps + count) % count;
    return;
  }
  auto controller = component->getControllerAt(chosen % count);
  // With fewer than two pages the wheel still asks for page 1 from page 0.
  int pages = std::max(2, controller->get_pageCount());
  controller->set_selectedIndex((controller->get_selectedIndex() + steps + pages) % pages);
}

void DevTools::drawOver(Engine::Canvas& canvas) {
  canvas.setPlace(Engine::Affine::scale(Root::instance()->get_unit(), Root::instance()->get_unit()));
  if (!Package::errors().empty()) writeLines(canvas, Package::errors(), {10, 10}, {255, 140, 120});
  auto over = Pointer::instance().over();
  if (!outlines || !over) return;

  std::vector<std::string> lines;
  for (Element* e = over; e && e != Root::instance(); e = e->get_parent()) {
    Vec2 corner = e->toObject({0, 0}, Root::instance()),
         end = e->toObject({e->get_width(), e->get_height()}, Root::instance());
    bool first = e == over;
    canvas.outline({corner.x, corner.y, end.x - corner.x, end.y - corner.y}, first ? 2 : 1,
                   first ? Color32(255, 210, 60) : Color32(90, 200, 255, 120));
    lines.push_back(e->get_name().str() + "  " + Package::placeOf(*e));
  }
  if (auto component = packaged(over))
    for (int i = 0; i < component->get_controllerCount(); ++i) {
      auto c = component->getControllerAt(i);
      lines.push_back((i == chosen % component->get_controllerCount() ? "> " : "   ") + c->get_name().str() + "=" +
                      std::to_string(c->get_selectedIndex()));
    }
  Vec2 at = Root::instance()->fromGlobal(Pointer::instance().position()) + Vec2{16, 16};
  at.x = std::min(at.x, Root::instance()->get_width() - 420);
  // Five lines fill 106 units and 110 are kept for them, so the panel ends above the lower edge.
  at.y = std::min(at.y, Root::instance()->get_height() - 20 * float(lines.size()) - 10);
  writeLines(canvas, lines, at, {255, 245, 220});
}

}  // namespace Tolvaran::UI
