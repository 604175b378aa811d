// Icons from the silhouettes of game-icons.net. Every icon that a file of data/ names is drawn:
//   icon/NAME         white, to be coloured when it is shown
//   icon/NAME/RRGGBB  a small painted thing of this colour
// The names that the game's code fixes are in icons.txt.
#include <map>
#include <regex>
#include <set>
#include <sstream>

#include "options.h"
#include "palette.h"
#include "sheet.h"
#include "svg_path.h"

namespace Art {
namespace {

constexpr double SIZE = 80;

// The package's list of silhouettes; empty where it could not be had.
class Silhouettes {
 public:
  Silhouettes() : text_(readSource(option("icons"))) {}

  // An entry may name a parent that holds the drawing; one such step is followed, not a chain. An
  // unknown name gives an empty list, and drawIcon() then falls back on the caption.
  std::vector<std::string> paths(const std::string& name) const {
    std::string entry = entryOf(name), parent = valueOf(entry, "parent");
    if (!parent.empty()) entry = entryOf(parent);
    std::vector<std::string> found;
    // The drawing is markup inside a JSON string, so its quotes have a backslash before them. The
    // space in front keeps attributes such as id from matching.
    const std::string mark = " d=\\\"";
    for (size_t at = entry.find(mark); at != entry.npos; at = entry.find(mark, at)) {
      at += mark.size();
      found.push_back(entry.substr(at, entry.find("\\\"", at) - at));
    }
    return found;
  }

 private:
  std::string entryOf(const std::string& name) const {
    // Relies on the layout of the file: a tab before the name and one space after the colon. The
    // entry ends at the first closing brace, so it must not contain any other.
    size_t at = text_.find("\t\"" + name + "\": {");
    return at == text_.npos ? "" : text_.substr(at, text_.find('}', at) - at);
  }
  static std::string valueOf(const std::string& entry, const std::string& key) {
    size_t at = entry.find("\"" + key + "\": \"");
    if (at == entry.npos) return "";
    // Five characters surround the key: its two quotes, the colon, the space and the opening quote
    // of the value. For "parent" that makes 11.
    at += key.size() + 5;
    return entry.substr(at, entry.find('"', at) - at);
  }

  std::string text_;
};

struct Icon {
  std::string name, silhouette, caption;
  std::string look;  // "", a colour, or "mark": white with a dark rim, to stand over the map
};

void drawIcon(Canvas& c, const Icon& icon, const std::vector<std::string>& paths) {
  // Six characters mean a colour, as neither "" nor "mark" has that length. Any other word of six
  // in the table would go to stoul() too, which throws if it does not start with a number in base
  // 16.
  bool painted = icon.look.size() == 6;
  Color color = painted ? Color(uint32_t(std::stoul(icon.look, nullptr, 16))) : Color(0xffffff);
  if (paths.empty()) {  // a character on a plate
    c.round(4, 4, SIZE - 8, SIZE - 8, 12).form(painted ? color : 0x5a6a66, {.line = 3});
    c.text(icon.caption, SIZE / 2, SIZE / 2, 40, HAND).fill(painted ? INK : PAPER);
    return;
  }
  // Outline and rim need room: the silhouettes are 512 wide and are scaled to 70 of the 80, plain
  // ones to 78. The rim of 56 then shows about 3.8 beyond the shape, within the margin of 5.
  double margin = painted || icon.look == "mark" ? 5 : 1;
  if (painted) c.shadow(SIZE / 2 + 2, SIZE - 7, 32, 7, 0.34);
  c.at(margin, margin, (SIZE - 2 * margin) / 512, 0, [&] {
    // All rims go down before the first filling, or the rim of one path would darken its
    // neighbour.
    for (const std::string& path : paths) {
      svgPath(c, path);
      if (icon.look == "mark") c.stroke(Color(0x141a1c, 0.85), 56);
    }
    for (const std::string& path : paths) {
      svgPath(c, path);
      painted ? c.form(color, {.line = 13, .light = 1.3, .soft = 0.5, .wobble = 0, .grain = 1.4, .ink = 0x2a211c})
              : c.fill(color);
    }
  });
}

void findInData(std::map<std::string, Icon>& icons) {
  // Takes icon/NAME, icon=NAME and icon=gi:NAME, the colour being optional. The end of the pattern
  // refuses a name that goes on with a slash or hyphen, so a malformed colour is not taken for a
  // plain icon.
  const std::regex named(R"((?:\bicon/|\bicon=(?:gi:)?)([a-z0-9]+(?:-[a-z0-9]+)*)(?:/([0-9a-fA-F]{6}))?\b(?![/-]))");
  for (const auto& file : std::filesystem::recursive_directory_iterator(option("data"))) {
    if (!file.is_regular_file()) {
      readSource(file.path());
      continue;
    }
    std::string text = readSource(file.path());
    // Whatever the pattern matches contains this word, so other files can skip the slow search.
    if (text.find("icon") == text.npos) continue;
    for (std::sregex_iterator i(text.begin(), text.end(), named), end; i != end; ++i) {
      std::string silhouette = (*i)[1], color = (*i)[2],
                  name = "icon/" + silhouette + (color.empty() ? "" : "/" + color);
      // The key includes the colour, so an icon named in several files is drawn once for each
      // colour.
      icons[name] = {name, silhouette, silhouette.substr(0, 1), color};
    }
  }
}

void findInTable(std::map<std::string, Icon>& icons) {
  std::istringstream table(readSource(option("table")));
  for (std::string line; std::getline(table, line);) {
    std::istringstream words(line);
    Icon icon;
    // Comments and lines with fewer than three words are passed over. The fourth word, the look,
    // may be missing.
    if (line.starts_with('#') || !(words >> icon.name >> icon.silhouette >> icon.caption)) continue;
    if (!(words >> icon.look)) icon.look = "mark";
    icons[icon.name] = icon;
  }
}

std::set<std::string> drawnElsewhere() {
  std::set<std::string> names;
  for (const Subject::Entry& entry : Subject::all()) {
    // The icons have to be left out: describing them calls this function, which would go on
    // without end.
    if (entry.sheet == "icons") continue;
    Sheet sheet;
    entry.describe(sheet);
    for (const Picture& picture : sheet.pictures) names.insert(picture.name);
  }
  return names;
}

const Subject icons("icons", [](Sheet& s) {
  s.unit = SIZE;
  std::map<std::string, Icon> wanted;
  findInData(wanted);
  // After the data, so that a line of the table replaces an icon of the same name found there.
  findInTable(wanted);
  const Silhouettes silhouettes;
  const std::set<std::string> others = drawnElsewhere();
  for (const auto& [name, icon] : wanted) {
    std::vector<std::string> paths = silhouettes.paths(icon.silhouette);
    if (others.contains(name)) continue;
    // Without the package every silhouette is missing, so only a run that has it reports the
    // unknown ones. Either way the icon is added, as a character on a plate.
    if (paths.empty() && !option("icons").empty())
      fprintf(stderr, "there is no icon \"%s\"\n", icon.silhouette.c_str());
    s.addWhole(name, SIZE, SIZE, [icon = icon, paths](Canvas& c) { drawIcon(c, icon, paths); });
  }
});

}  // namespace
}  // namespace Art
