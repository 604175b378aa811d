#pragma once

namespace Tolvaran {

// How one mod names another that it needs: "name,version,author,shown name,id".
struct ModEntry {
  Str name, version, author, shown;
  uint64_t id = 0;  // mods without one all have 0

  static ModEntry parse(const Str& text);
  Str tip() const;
};

// One mod: what its Info.json says, and what the player has made of it.
class ModData : public Object {
  GAME_CLASS(ModData, RECORD)
 public:
  static constexpr float OldestActive = 0.94f;  // version of the game
  static constexpr int VotedFor = 1, VotedAgainst = 2;
  HIDDEN static constexpr const char* OtherWorld = "OtherWorld";  // tags
  HIDDEN static constexpr const char* NotOtherWorld = "ExcludeVelmora";
  HIDDEN static constexpr const char* NotChinese = "Non-Chinese";
  HIDDEN static constexpr const char* MainPicture = "Preview.png";

  Str Name;
  Str DisplayName;
  float GameVersion = 0;  // that it was made for
  float Version = 0;
  Str Desc;
  Str Author;
  Str UIPackage;
  Str ID;  // a number
  int Flag = 0;
  List<Str> Tags;
  Str IncreasedDesc;
  bool IsInsideCreat = false;  // made with the game's own editors
  List<Str> Previews;
  List<Str> ParentModInfo;  // mods that it needs, written as in the head of a save

  UNSAVED bool Enable = false;
  UNSAVED int Sort = 0;  // lower ones load first
  GAMES_OWN UNSAVED Str Path;
  UNSAVED bool Local = false;
  UNSAVED bool IsInstall = false;
  UNSAVED bool alwaysOn = false;
  UNSAVED bool damaged = false;       // its files aren't read
  UNSAVED Str PreviewLoacl;           // the file of the main picture for an upload
  UNSAVED List<Str> itempreviewlist;  // further pictures: files for an upload, or addresses from a service

  // What a sharing service tells
  UNSAVED int Index = 0;  // in its answer
  UNSAVED uint32_t UpdateTime = 0;
  UNSAVED uint64_t Vote = 0;
  UNSAVED uint32_t Voteplay = 0;  // how many have voted
  UNSAVED int MyVote = 0;
  UNSAVED uint32_t IsSub = 0;
  UNSAVED Str PreviewUrl;
  UNSAVED Str OnlineVersion;
  UNSAVED Str LocalVersion;
  UNSAVED uint64_t get_Score() const { return Vote != 0 ? Vote : ownPoints(); }
  UNSAVED uint64_t get_SubNum() const { return _subNum != 0 ? _subNum : IsSub != 0; }
  void set_SubNum(uint64_t v) { _subNum = v; }
  uint64_t ownPoints() const { return MyVote == VotedFor ? 5 : MyVote != 0 ? 2 : 0; }

  static Ref<ModData> GetClone(ModData* mod);

  UNSAVED uint64_t get_uID() const;
  UNSAVED int get_Modhash() const;  // the key of the player's switches
  UNSAVED bool get_IsActive() const;
  UNSAVED bool get_IsValid() const;
  bool ofOtherWorld() const { return Tags.Contains(OtherWorld); }
  bool isOwnMaking() const { return IsInsideCreat && Local; }
  // Where the player puts mods in order. The browser of shared content has the others.
  bool isListed() const { return !ofOtherWorld() || !isOwnMaking(); }
  Str entry() const;                   // see ModEntry
  bool needs(const Str& mod) const;    // by its name, which may be another by now
  HIDDEN bool hasScripts() const;      // as its files were when that was first asked
  List<Str> pictureFiles() const;      // those in its folder, the main one first
  List<Str> pictureAddresses() const;  // also of a mod that isn't installed

  HIDDEN bool isPack() const { return ofOtherWorld() && !hasScripts(); }  // of people or things alone

 private:
  uint64_t _subNum = 0;
  mutable std::optional<bool> hasScripts_;
};

}  // namespace Tolvaran
