#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace Tolvaran {

bool isPictureOrSound(std::string_view path);

// Pictures and sounds that definitions and scripts of mods name by their paths.
class NamedFiles {
 public:
  const std::vector<std::string>& pictures();  // of the game; none in a program without them
  // "there is no file Resources/tea.png"; empty if there is one, or if this is no such path.
  std::string lackOf(std::string_view path);
  void addLacksOfScript(std::string_view text, std::vector<std::string>& lacks);

 private:
  std::string pictureMeant(const std::string& name);

  std::vector<std::string> pictures_;
};

}  // namespace Tolvaran
