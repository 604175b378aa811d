#pragma once

namespace Tolvaran {

class SL_MapData;

// The folder of one hand-made map: two texts and three pictures. What the player has exported goes before what the
// game ships with, and a mod's before both. Whatever is wrong is thrown, with the name of the file.
class FightMapFiles {
 public:
  explicit FightMapFiles(const Str& name, bool loose = false);  // loose: straight in the player's folder
  static bool isFolderName(std::string_view name);
  static std::string write(const Str& name, SL_MapData* record);  // with the pictures of the ground; says where

  const std::string& folder() const { return folder_; }
  int readSize() const;
  Ref<SL_MapData> readRecord() const;  // translated

 private:
  std::string read(const char* file) const;

  Str name_;
  std::string folder_;
};

void tellOfBrokenMap();  // the player, who can't get there: by journey or by adventure

}  // namespace Tolvaran
