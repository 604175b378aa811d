#pragma once
#include "ui/bindings/UI_MainSotryNpcTreeNode.h"
#include "world/people/jianghu_mgr.h"

namespace Tolvaran {

// The people whom the sect knows, by their sects, and under each what is known of them. Only unfolded rows exist.
class PeopleTree {
 public:
  struct Options {
    Str search;
    int first = 0;   // stands at the top
    int recent = 0;  // too, under a heading of its own
    bool onlyFirst = false;
    bool withFacts = true;
    bool locates = false;  // those on the map have a button that leads to them
  };

  void attach(UI::ListView& list) { list_ = &list; }
  void UpdateNpcs(const Options& options);
  void clear();

 private:
  using Row = UI::InGame::UI_MainSotryNpcTreeNode;
  enum RowKind { Heading, Person, Icons, Labels, OneLabel };
  struct Group {
    Str heading;  // null: its people stand by themselves
    std::vector<int> people;
    bool open = false;
  };

  void group();
  void render();
  Row& addRow(RowKind kind, int level);
  void makeFolding(Row& row, bool open, const std::function<void()>& toggle);
  void addPerson(int seed, int level);
  void RenderJhData(int seed, JianghuNpcDef& def, g_emJHNpcDataType family, int level);
  static void addIcon(UI::ListView& icons, int seed, const JianghuNpcDef& def, g_emJHNpcDataType fact);
  static void addLabel(UI::ListView& labels, int seed, JianghuNpcDef& def, g_emJHNpcDataType fact);
  static void ClickNpcLocal(int thing);

  Ref<UI::ListView> list_;
  Options options_;
  std::vector<Group> groups_;
  std::set<int> unfolded_;
  std::map<int, int> npclocal;  // the ids of those on the map, by seed
};

}  // namespace Tolvaran
