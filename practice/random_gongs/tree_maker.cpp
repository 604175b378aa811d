/*
 * Builds the nodes of one gong's skill tree from its rule, region by region. A region lists its
 * free cells, makes or picks arts, and lets place put them into those cells; strew then tries to
 * fill some of what is left. Fixed nodes follow, and link joins the runs of arts that were noted
 * on the way. What is drawn comes from one shared stream, so the order of the steps is part of
 * what a seed means: an added, dropped or moved draw changes the trees of gongs that are built
 * again.
 */
#include "practice/random_gongs/tree_maker.h"

#include "core/text/format.h"
#include "fight/enums/fight_skill_kind.h"
#include "game/define/game_define.h"
#include "npc/population/npc_trait_defs.h"
#include "practice/enums/esoterica_type.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/esoterica_mgr.h"
#include "practice/gong_def.h"
#include "practice/random_gongs/draws.h"
#include "practice/random_gongs/skill_tree_link_helper.h"

namespace Tolvaran {

using namespace GongDraws;
using Realm = g_emGongStageLevel;

// A tree has no room for more, whatever a rule asks for.
constexpr int MostArts = SkillTreeLinkHelper::Rows * SkillTreeLinkHelper::Columns;

// Seeds depend on their order.
constexpr const char* MagicArts[] = {"Magic_FenShenZhiShu",
                                     "Magic_FengshuiItemOpen",
                                     "Magic_GanLingShu",
                                     "Magic_KongZhi1",
                                     "Magic_KongZhi2",
                                     "Magic_KongZhi3",
                                     "Magic_KongZhi4",
                                     "Magic_BuildMine",
                                     "Magic_BuildMine_KaiHu",
                                     "Magic_BuildMine_ZaoLu",
                                     "Magic_RebornSelf",
                                     "Magic_JieHuiDaoPowerUp",
                                     "Magic_SoulCrystalYouPowerUp",
                                     "Magic_SoulCrystalLingPowerUp",
                                     "Magic_MakeSoulCrystal",
                                     "Magic_MakePuppet",
                                     "Magic_BuidPuppet",
                                     "SeachSoul",
                                     "Magic_ClosedDoor_1",
                                     "Magic_AbsorbLing_Aoe_1",
                                     "Magic_AbsorbLing_Live_1",
                                     "Magic_AbsorbLing_Body_1",
                                     "Magic_AbsorbLing_Thing_1",
                                     "Magic_AbsorbLing_Item_1",
                                     "Magic_Healing_Damage_1",
                                     "Magic_BuildBody_1",
                                     "Magic_RobBodyLow_1",
                                     "Magic_RobBodyHigh_1",
                                     "Magic_AbsorbGong_1_1",
                                     "Magic_AbsorbGong_2_1",
                                     "Magic_AbsorbGong_3_1",
                                     "Magic_AbsorbGong_4_1",
                                     "Magic_AbsorbGong_5_1",
                                     "Magic_AbsorbGong_6_1",
                                     "Magic_AbsorbGong_7_1",
                                     "Magic_AbsorbGong_8_1",
                                     "Magic_PlantGrowUp_1",
                                     "Magic_AbsorbGong_9_1",
                                     "Magic_AbsorbGong_9_2",
                                     "Magic_AbsorbGong_10_1",
                                     "Magic_LingStoneMake_1",
                                     "Magic_LingCrystalMake_1",
                                     "Magic_Prophesy_1",
                                     "Magic_Prophesy_MapStory_1",
                                     "Magic_LiuRenShensuan",
                                     "Magic_PrayForRain_1",
                                     "Magic_PrayForSun_1",
                                     "Magic_PrayForRainstorm",
                                     "Magic_PrayForFohn",
                                     "Magic_PrayForDustStorm",
                                     "Magic_PrayForMiasma",
                                     "Magic_PrayForLightningStorm",
                                     "Magic_PrayForWeather",
                                     "Magic_Healing_Physique_1",
                                     "Magic_Healing_Intelligence_1",
                                     "Magic_Healing_Charisma_1",
                                     "Magic_Healing_Perception_1",
                                     "Magic_FenShenZhiShu_1"};

// The rule's tree and the gong are held by reference and must outlive this object. The level's own
// limit caps the rows of arts and fixed nodes alike.
TreeMaker::TreeMaker(const RandomGongDef& rule, const GongDef& gong, ArtNames former, Dict<Str, int> magicRows)
    : rule_(*rule.SkillTree),
      gong_(gong),
      highestRow_(int(needed(rule.GetLvInfo(gong.Level), "such a level").MaxEsoLevel)),
      former_(std::move(former)),
      magicRows_(std::move(magicRows)) {}

Dict<Str, int> TreeMaker::rowsOfMagic() {
  auto rows = Dict<Str, int>::make();
  for (const Str name : MagicArts)
    if (EsotericaDef* art = EsotericaMgr::Instance->GetEsotericaDef(name)) rows[name] = int(art->GLevel);
  return rows;
}

// Each region needs an entry in themes at its own place; a null one means magic. Sorting has to
// come last, since link finds its runs by their positions in nodes_. Nothing is cleared between
// calls, so one object makes one tree.
List<Ref<NpcSkillTreeDef>> TreeMaker::GetNpcSkillTree(const List<Ref<RG_RandomNodeType>>& themes) {
  for (int i = 0; i < rule_.Trees.Count(); ++i)
    themes[i] ? fillWithTheme(*rule_.Trees[i], *themes[i]) : fillWithMagic(*rule_.Trees[i]);
  addFixedNodes();
  link();
  nodes_.Sort([](auto& a, auto& b) { return std::pair(a->Level, a->Index) < std::pair(b->Level, b->Index); });
  return nodes_;
}

// --- Cells ---

int TreeMaker::FreeCells::from(int row) const {
  // As the cells stand highest row first, this number is also the position just after the last
  // cell that fits, which place and strew rely on.
  return int(std::ranges::count_if(cells, [&](const Cell& cell) { return cell.row >= row; }));
}

TreeMaker::FreeCells TreeMaker::cellsOf(const RG_RandomTree& region) const {
  if (region.MinLevel < Realm::Qi || region.MinIndex < 0 || region.MaxIndex >= SkillTreeLinkHelper::Columns)
    throw std::runtime_error("a region lies outside the tree");
  // If the gong's level reaches no row of the region, top is below bottom and there are no cells.
  FreeCells free{std::min({highestRow_, int(region.MaxLevel), SkillTreeLinkHelper::Rows}), int(region.MinLevel), {}};
  for (int row = free.top; row >= free.bottom; --row) {
    MultiRandomObj columns;
    // Draws are offsets from MinIndex: columns 3 to 5 start a draw of three, and an offset of 2
    // means column 5. Their order decides which cell of a row is used up first.
    columns.Start(region.MaxIndex - region.MinIndex + 1);
    for (int drawn; (drawn = columns.Next(Stream)) >= 0;) free.cells.push_back({row, region.MinIndex + drawn});
  }
  return free;
}

NpcSkillTreeDef* TreeMaker::addNode(int row, int column) {
  auto node = make<NpcSkillTreeDef>();
  // The name comes from the cell, and link uses it to tell a node what it builds on.
  node->Name = formatText("{0}-{1}-{2}", gong_.Name, Realm(row), column);
  node->Gong = gong_.Name;
  node->Level = Realm(row);
  node->Index = column;
  node->LingMax = 0;
  node->GoldLevel = node->GodCount = node->DaoHang = node->Depth = 0;
  node->_Init = true;
  nodes_.Add(node);
  return node;
}

// Each art gets the lowest cell that isn't below its own realm; for some none is left.
void TreeMaker::place(std::vector<Art> arts, FreeCells& free) {
  // The highest arts choose first, because a lower one may move up when its row is full. With one
  // cell each in rows 2 and 3 and arts of rows 2, 2 and 3, the art of row 3 gets its cell and one
  // of row 2 is left out. The other way round, both lower arts would be placed and the highest
  // lost.
  std::ranges::stable_sort(arts, std::greater(), &Art::row);
  for (const Art& art : arts) {
    const int fitting = art.row < free.bottom ? 0 : free.from(art.row);
    if (!fitting) continue;
    // The last of the fitting cells lies in the lowest row among them. Erasing it keeps the others
    // in order.
    auto cell = free.cells.begin() + (fitting - 1);
    NpcSkillTreeDef* node = addNode(cell->row, cell->column);
    node->DisplayName = art.displayName;
    node->Esoterica = art.name;
    free.cells.erase(cell);
  }
}

// --- Arts ---

template <class Make>
TreeMaker::Art TreeMaker::makeArt(Make make) {
  // Former names are matched by number alone: the third art made gets the third name, and an empty
  // one is passed once the old names run out. Arts are noted here even if place finds no cell for
  // them later, or all names after them would shift by one.
  const int number = made_.arts.Count();
  auto before = [&](const List<Str>& names) { return number < names.Count() ? names[number] : Str(); };
  EsotericaData& art = needed(make(before(former_.arts), before(former_.skills)), "a template for its arts");
  made_.arts.Add(art.Name);
  made_.skills.Add(art.SValue);
  return {art.Name, art.DisplayName, int(art.GLevel)};
}

void TreeMaker::addFightSkills(const RG_RandomTree& region, const RG_RandomNodeType& theme, FreeCells& free) {
  if (!region.SkillCount || theme.FightSkillKinds.empty()) return;
  const float count = between(region.SkillCount->GetMin(gong_.Level), region.SkillCount->GetMax(gong_.Level) + 1);
  std::vector<Art> arts;
  // The drawn number keeps its fraction, so 2.5 makes three arts, for i of 0, 1 and 2. No more are
  // made than the whole grid has cells.
  for (int i = 0; i < MostArts && float(i) < count; ++i) {
    const g_emFightSkillKind kind = anyOf(theme.FightSkillKinds, "kinds of fight skills");
    // This row only sets the grade to ask for. Where the art ends up depends on the level it comes
    // back with.
    const int row = upTo(free.bottom, free.top);
    const int grade = GameDefine::RandomGLevelFromGongLevel(Realm(row), Stream);
    arts.push_back(makeArt([&](const Str& name, const Str& skill) {
      return EsotericaMgr::Instance->RandomEsoterica(grade, rule_.FightSkillEsoID, kind, gong_.ElementKind, name, true,
                                                     skill);
    }));
  }
  place(arts, free);
}

void TreeMaker::fillWithTheme(const RG_RandomTree& region, const RG_RandomNodeType& theme) {
  FreeCells free = cellsOf(region);
  // Fight skills are placed before the other arts and so have first choice of the cells.
  addFightSkills(region, theme, free);
  std::vector<Art> arts;
  for (int row = free.bottom; row <= free.top; ++row) {
    const RG_RandomNodeInfo* info = region.RandomNode->GetRNodeInfo(gong_.Level, Realm(row));
    for (int left = info ? std::min(upTo(info->MinCount, info->MaxCount), MostArts) : 0; left > 0; --left) {
      const g_emEsotericaType type = weighted(theme.EsoTypes, "types of arts").EsotericaType;
      const float worth = info->ValueCoe * between(info->MinValueCoeScale, info->MaxValueCoeScale);
      // With a DaoHang of 10, 3 to take off and 5 to add at most, the draw lies between 7 and 15
      // and is rounded up.
      const int difficulty = int(std::ceil(info->DaoHang + between(-info->MaxDaoHangSub, info->MaxDaoHangAdd)));
      arts.push_back(makeArt([&](const Str& name, const Str& skill) {
        return EsotericaMgr::Instance->RandomEsoterica(Str(), gong_.ElementKind, type, worth, difficulty, Realm(row),
                                                       info->ValueDesc, name, true, skill);
      }));
    }
  }
  // The run starts after the fight skills and ends before the strewn arts, so neither are linked.
  const int first = nodes_.Count();
  place(arts, free);
  if (region.LinkUp > 0) linked_.emplace_back(first, nodes_.Count());
  strew(free);
}

void TreeMaker::fillWithMagic(const RG_RandomTree& region) {
  const RG_Count& range = needed(region.EsotericaCount.get(), "the number of a region's arts");
  // Rounding inwards keeps the number within the rule: 1.5 to 4.2 becomes 2 to 4. If that leaves
  // no choice, the upper end is taken without a draw.
  const int least = int(std::ceil(range.GetMin(gong_.Level))), most = int(std::floor(range.GetMax(gong_.Level)));
  const int count = least < most ? upTo(least, most) : most;  // 0: all
  std::vector<Art> arts;
  MultiRandomObj unused;
  unused.Start(int(std::size(MagicArts)));
  // The number is checked before the next draw, so nothing is drawn once there are enough arts.
  for (int drawn; (count <= 0 || int(arts.size()) < count) && (drawn = unused.Next(Stream)) >= 0;) {
    EsotericaDef& art = needed(EsotericaMgr::Instance->GetEsotericaDef(MagicArts[drawn], true), "its arts of magic");
    // The row handed in goes before the one in today's definition, which keeps an art of a rebuilt
    // gong in place. Arts too high for this gong are passed over and don't count towards the
    // number.
    const int row = magicRows_.get(MagicArts[drawn], int(art.GLevel));
    if (row <= highestRow_) arts.push_back({art.Name, art.DisplayName, row});
  }
  // The cells are drawn after the arts here, but before them in fillWithTheme; seeds rely on both
  // orders.
  FreeCells free = cellsOf(region);
  place(arts, free);
  strew(free);
}

void TreeMaker::strew(FreeCells& free) {
  const RG_SkillTreeEmpty& rule = *rule_.TreeEmpty;
  std::vector<Art> arts;
  int tried = 0;
  for (int row = std::min(free.top, int(rule.MaxLevel)); row >= std::max(free.bottom, int(rule.MinLevel)); --row) {
    // The counter runs on from row to row, so a cell is tried once. With two cells free in the top
    // row and three in the next, the first row takes tries 0 and 1, the second 2 to 4. Cells are
    // used up only by place, after the loop; until then the counts hold still.
    for (; tried < free.from(row); ++tried) {
      if (!chance(rule.Chance_LvScale * float(gong_.Level))) continue;
      const int grade = GameDefine::RandomGLevelFromGongLevel(Realm(row), Stream);
      arts.push_back(makeArt([&](const Str& name, const Str& skill) {
        return EsotericaMgr::Instance->RandomEsoterica(grade, g_emEsotericaType::None, g_emFightSkillKind::None,
                                                       gong_.ElementKind, name, true, skill);
      }));
    }
  }
  place(arts, free);
}

void TreeMaker::addFixedNodes() {
  // A value that the rule leaves out would otherwise reach the node as UNSET.
  auto given = [](auto value) { return value == UNSET ? decltype(value)() : value; };
  for (auto& fixed : rule_.FixNodes) {
    if (int(fixed->Level) > highestRow_) continue;
    NpcSkillTreeDef* node = addNode(int(fixed->Level), given(fixed->Index));
    node->Esoterica = fixed->Esoterica;
    node->DisplayName = fixed->DisplayName;
    node->FiveBase = fixed->FiveBase;
    node->LingMax = given(fixed->LingMax);
    node->GoldLevel = given(fixed->GoldLevel);
    node->GodCount = given(fixed->GodCount);
    node->DaoHang = given(fixed->DaoHang);
    // Copies keep the node's lists apart from those of the rule, which serves other gongs too.
    node->Skills = fixed->Skills.copy();
    node->Layers = fixed->Layers.copy();
  }
}

// --- Lines ---

// A node builds on the first of the nearest row below it. Cells that a line only crosses get nodes that teach nothing.
void TreeMaker::link() {
  constexpr int Rows = SkillTreeLinkHelper::Rows, Columns = SkillTreeLinkHelper::Columns;
  SkillTreeLinkHelper lines;
  for (auto [begin, end] : linked_) {
    std::array<NpcSkillTreeDef*, Rows + 1> firstOfRow{};
    // Going backwards lets the node that was placed earliest in its row win. Rows count from 1, so
    // entry 0 stays null.
    for (int i = end - 1; i >= begin; --i) firstOfRow.at(size_t(nodes_[i]->Level)) = nodes_[i];
    for (int i = begin; i < end; ++i) {
      NpcSkillTreeDef& node = *nodes_[i];
      int row = int(node.Level) - 1;
      while (row > 0 && !firstOfRow[row]) --row;
      // Nothing of the run lies below, so this node builds on no other.
      if (row <= 0) continue;
      node.PreUnit = {firstOfRow[row]->Name};
      lines.MarkLink(row, firstOfRow[row]->Index, int(node.Level), node.Index);
    }
  }
  for (int row = 1; row <= Rows; ++row) {
    for (int column = 0; column < Columns; ++column) {
      auto standsHere = [&](auto& node) { return int(node->Level) == row && node->Index == column; };
      // Lines are stored as text on nodes, so a crossed cell needs a node to carry its part. Fixed
      // nodes and arts that stand there already do so.
      if (lines.hasLine(row, column) && !nodes_.Find(standsHere)) addNode(row, column);
    }
  }
  for (auto& node : nodes_) node->Line = lines.GetLineStr(int(node->Level), node->Index);
}

}  // namespace Tolvaran
