// Draws a component with sample values into a picture, without a game and without a screen.
#include <cstdio>
#include <fstream>
#include <sstream>

#include "engine/draw/canvas.h"
#include "engine/draw/device.h"
#include "engine/draw/pictures.h"
#include "ui/bindings/ingame_binder.h"
#include "uikit/settings.h"
#include "uikit/toolkit.h"

using namespace Tolvaran;
using namespace Tolvaran::UI;

namespace {

// What the command line asks for. The pages keep their order and are applied in it.
struct Wish {
  std::string component, file;
  std::vector<std::pair<std::string, int>> pages;
  bool chinese = false, bare = false, full = false;
  float scale = 2;
};

int usage() {
  puts(
      "uishot COMPONENT [CONTROLLER=PAGE ...] [zh|en] [bare] [full] [scale=2] [FILE.png]\n"
      "bare: without sample values; full: as large as the screen");
  return 2;
}

// Words may come in any order, and the kind of each is told by its form. False means that a second
// free word turned up or that no component was named; the caller then shows the usage.
bool read(int count, char** words, Wish& wish) {
  for (int i = 1; i < count; ++i) {
    std::string word = words[i];
    size_t equals = word.find('=');
    if (word == "zh" || word == "en") {
      wish.chinese = word == "zh";
    } else if (word == "bare") {
      wish.bare = true;
    } else if (word == "full") {
      wish.full = true;
    } else if (word.ends_with(".png")) {
      // Tested before the equals sign, so a file name may contain one.
      wish.file = word;
    } else if (equals != word.npos) {
      // Read as a fraction for the sake of scale; pages are cut to whole numbers. A value that is
      // no number becomes 0, the first page.
      float value = std::strtof(word.c_str() + equals + 1, nullptr);
      auto name = word.substr(0, equals);
      if (name == "scale")
        wish.scale = value;
      else
        wish.pages.emplace_back(name, int(value));
    } else if (wish.component.empty()) {
      wish.component = word;
    } else {
      return false;
    }
  }
  if (wish.file.empty()) wish.file = wish.component + ".png";
  return !wish.component.empty();
}

void readEnglish() {
  std::ifstream file(TOLVARAN_ENGLISH);
  std::stringstream text;
  text << file.rdbuf();
  Settings::readTexts(text.str());
}

// What code would fill in: names in place of texts, a picture, a few entries.
void fillIn(Component& component, int depth = 0) {
  for (int i = 0; i < component.get_childCount(); ++i) {
    auto child = component.getChildAt(i);
    // Lists get up to three entries, fewer if the pool gives none. The depth limit keeps lists
    // nested in their own entries from growing without end.
    if (auto list = dynamic_cast<ListView*>(child); list && depth < 4)
      while (list->get_childCount() < 3 && list->addItemFromPool()) continue;
    if (auto nested = dynamic_cast<Component*>(child)) {
      fillIn(*nested, depth + 1);
    } else if (dynamic_cast<TextField*>(child) && !dynamic_cast<TextInput*>(child)) {
      // Many components call their caption "title", so the name of the component says more there.
      // Texts that are already set stay.
      if (child->get_text().empty())
        child->set_text(child->get_name() == "title" ? component.get_name() : child->get_name());
    } else if (dynamic_cast<Loader*>(child) && child->get_icon().empty()) {
      child->set_icon("lotus-flower");
    }
  }
}

}  // namespace

int main(int count, char** words) {
  Wish wish;
  if (!read(count, words, wish)) return usage();
  if (!Engine::Device::open({})) {
    fputs("pictures cannot be drawn here\n", stderr);
    return 1;
  }
  // The language and the layouts are settled before the component is created, so that it is built
  // with them.
  Settings::simplifiedChinese = wish.chinese;
  if (!wish.chinese) readEnglish();
  Engine::Pictures::open(TOLVARAN_ART);
  InGame::InGameBinder::BindAll();
  Package::loadLayouts(TOLVARAN_LAYOUTS);
  Ref<Component> component = Package::create(wish.component);
  if (!component) {
    fprintf(stderr, "there is no component %s\n", wish.component.c_str());
    return 1;
  }
  for (auto& [name, page] : wish.pages) {
    auto controller = component->getController(name);
    if (!controller) {
      fprintf(stderr, "%s has no controller %s\n", wish.component.c_str(), name.c_str());
      return 1;
    }
    controller->set_selectedIndex(page);
  }
  // Comes after the pages are chosen and before the size is measured below, so that size includes
  // the sample values.
  if (!wish.bare) fillIn(*component);

  constexpr float margin = 30;
  auto root = Root::instance();
  root->resize(1440, 810);
  root->addChild(component);
  float width = component->get_width(), height = component->get_height();
  // Also for components with next to no size of their own, and for those wider than 1380, which is
  // 1440 less a margin on both sides.
  bool wholeScreen = wish.full || width < 8 || height < 8 || width > 1380;
  if (wholeScreen) {
    // Sets width and height as well, since the size of the picture is worked out from them.
    component->setSize(width = 1440, height = 810);
  } else {
    component->setPosition(margin, margin);
    width += 2 * margin;
    height += 2 * margin;
  }

  // A component of 300 by 200 grows to 360 by 260 with its margins, and at scale 2 to a picture of
  // 720 by 520.
  int pixelsWide = int(width * wish.scale), pixelsHigh = int(height * wish.scale);
  Engine::Device::resize(pixelsWide, pixelsHigh);
  // The root keeps the whole screen at the same scale, 2880 by 1620 for 2, even when the picture
  // is smaller.
  root->resize(int(1440 * wish.scale), int(810 * wish.scale));
  Engine::Canvas canvas;
  canvas.begin(pixelsWide, pixelsHigh);
  canvas.fill({0, 0, float(pixelsWide), float(pixelsHigh)}, {125, 143, 134});
  root->drawAll(canvas);
  canvas.finish();
  // The picture must be captured after finish and before the device is closed. Only the result is
  // kept, so that a failed save still passes through the closing steps.
  bool saved = Engine::savePng(wish.file, Engine::Device::capture());
  Root::reset();
  Engine::Device::close();
  if (!saved) fprintf(stderr, "cannot write %s\n", wish.file.c_str());
  return saved ? 0 : 1;
}
