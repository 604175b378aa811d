#pragma once

namespace Tolvaran {

// Translates what was typed into the worlds of shipped saves and maps: names, messages, titles.
//
// The tables of "/Settings/TeachFile/First.save" lie in Language/NAME/SL/Settings/TeachFile/First/, without titles:
//   *_Dictionary.txt   text, translation
//   *_Config.txt       group, path of members from the archive to a text ("World.areas.3.Name"), ...
class TFMgr_SL : public Object {
  GAME_CLASS(TFMgr_SL)
 public:
  static TFMgr_SL* get_Instance();

  // Only texts that a path leads to and that the dictionary has are changed.
  void Translate(Object* archive, const Str& path, const Str& folder);

 private:
  void _Load(const Str& tableFolder);

  std::unordered_map<std::string, Str> _tfTranslation;
  std::vector<std::string> paths_;
};

}  // namespace Tolvaran
