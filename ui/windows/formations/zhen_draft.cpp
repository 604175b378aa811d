/*
 * Holds a formation plan while it is edited, and moves it between shapes, schemes and shared text.
 * nodes_ is keyed by cell but also has an order, with the main node first; a scheme's npcids are
 * matched to a shape's nodes by that order alone. place and remove go through the dictionary,
 * whereas rotate and assign change a node in place and have to raise the version themselves.
 * Loading and saving end with ClearOper, so that changes are counted afresh from there.
 */
#include "ui/windows/formations/zhen_draft.h"

#include <charconv>

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/stand_ins.h"
#include "mods/names_in_files.h"
#include "npc/npc.h"
#include "practice/formations/zhen_mgr.h"

namespace Tolvaran {

constexpr int CellSides = GameDefine::ZHEN_SLOT_MAX_COUNT;

ZhenDraft::ZhenDraft() : nodes_([](const ZhenNodeUIInfo& node) { return node.def->get_IsMain(); }) {}
ZhenDraft::~ZhenDraft() = default;

List<Ref<Npc>> ZhenDraft::npcs() const {
  auto people = List<Ref<Npc>>::make();
  for (int key : nodes_) people.Add(nodes_.find(key)->npc);
  return people;
}

// --- Editing

// A plan that a script has brought may lie anywhere: it is then shown in the middle, or else where it has room.
static ZhenCell originOf(const ZhenShape& shape, const ZhenGrid& grid) {
  auto fits = [&](ZhenCell origin) {
    auto onGrid = [&](Node* node) { return grid.contains({origin.x + node->x, origin.y + node->y}); };
    return std::ranges::all_of(shape.nodes, onGrid);
  };
  // Tried in turn: the shape's own centre, the grid's middle, then the first cell from which every
  // node fits, by columns from the left and rows from the bottom. If there is none, the middle is
  // used and load drops the nodes that fall off the grid.
  const ZhenCell own{shape.centerx, shape.centery};
  if (fits(own)) return own;
  if (fits(grid.middle())) return grid.middle();
  const auto cells = grid.cells();
  const auto room = std::ranges::find_if(cells, fits);
  return room == cells.end() ? grid.middle() : *room;
}

// A mod may be off for a while: its eyes keep their places, and whoever stands on them.
static Ref<ZhenNodeDef> defOf(Node& node, bool isMain) {
  if (node.get_def()) return node.get_def();
  auto unknown = make<ZhenNodeDef>();
  // writeTo saves def->Name, so keeping the node's own name lets it go back into the shape
  // unchanged.
  unknown->Name = node.nodeName;
  unknown->DisplayName = TFMgr::Get("未知的阵眼");
  unknown->Main = isMain;
  return unknown;
}

void ZhenDraft::load(const ZhenShape* shape, const List<int>& npcIds, const ZhenGrid& grid) {
  nodes_.Clear();
  if (!shape) return;
  const ZhenCell origin = originOf(*shape, grid);
  for (int i = 0; i < shape->nodes.Count(); ++i) {
    Node& node = *shape->nodes[i];
    const ZhenCell cell{origin.x + node.x, origin.y + node.y};
    // npcIds runs parallel to the shape's nodes, so i also counts the nodes left out for lying off
    // the grid. A list that is too short means nobody, 0; an id is kept even if no Npc is found
    // for it.
    const int id = i < npcIds.Count() ? npcIds[i] : 0;
    if (grid.contains(cell))
      nodes_.Add(cell.key(), {defOf(node, i == 0), (node.roti % CellSides + CellSides) % CellSides, Npc::byId(id), id});
  }
  nodes_.ClearOper();
}

void ZhenDraft::place(ZhenCell cell, ZhenNodeDef* def, int rot) { nodes_.Add(cell.key(), {def, rot}); }

void ZhenDraft::rotate(ZhenCell cell) {
  // The cell must hold a node. A rotation wraps from CellSides - 1 to 0.
  ZhenNodeUIInfo& node = *nodes_.find(cell.key());
  node.rot = (node.rot + 1) % CellSides;
  nodes_.IncreateVersion();
}

void ZhenDraft::assign(ZhenCell cell, Npc* npc) {
  ZhenNodeUIInfo& node = *nodes_.find(cell.key());
  if (node.npc == npc) return;
  node.npc = npc;
  node.npcId = npc ? npc->ID : 0;
  nodes_.IncreateVersion();
}

// --- What fits

std::vector<std::pair<Str, int>> ZhenDraft::slotsFacing(ZhenCell cell) const {
  std::vector<std::pair<Str, int>> facing;
  for (int side = 0; side < CellSides; ++side) {
    const ZhenNodeUIInfo* neighbour = at(cell.beside(side));
    if (!neighbour) continue;
    // slot->Pos counts from the unturned node, so the neighbour's side that touches this cell is
    // turned back by the neighbour's rotation before the two are compared.
    const int pos = GameDefine::RotateZhenSlotPos(GameDefine::GetConnectZhenSlotPos(side), -neighbour->rot);
    for (auto& slot : neighbour->def->Slots)
      if (slot->Pos == pos) facing.emplace_back(slot->SlotName, side);
  }
  return facing;
}

// A link at the wished rotation wins at once. Otherwise the first of def's slots that matches a
// facing slot decides, and the result turns it to that side; 0 if nothing links.
int ZhenDraft::fittingRotation(ZhenCell cell, ZhenNodeDef& def, std::optional<int> wished) const {
  auto sideOf = Dict<Str, int>::make();  // of several slots of one kind, the last counts
  for (auto& [name, side] : slotsFacing(cell)) {
    sideOf[name] = side;
    for (auto& slot : def.Slots)
      if (wished && GameDefine::RotateZhenSlotPos(slot->Pos, *wished) == side &&
          ZhenMgr::Instance->CheckSlotType(slot->SlotName, name))
        return *wished;
  }
  for (auto& slot : def.Slots)
    for (auto& [name, side] : sideOf)
      if (ZhenMgr::Instance->CheckSlotType(slot->SlotName, name)) return GameDefine::GetZhenSlotRot(slot->Pos, side);
  return 0;
}

// --- Saving

void ZhenDraft::writeTo(ZhenShape& shape) const {
  if (count() < GameDefine::ZHEN_MIN_NODE) {
    shape.Reset();
    shape.Legal = false;
    return;
  }
  auto list = List<Ref<Node>>::make();
  for (int key : nodes_) {
    auto node = make<Node>();
    node->nodeName = nodes_.find(key)->def->Name;
    node->roti = nodes_.find(key)->rot;
    // SetShapeNode is given cells of the grid here, while load reads a shape's nodes as offsets
    // from its centre.
    node->x = ZhenCell::ofKey(key).x;
    node->y = ZhenCell::ofKey(key).y;
    list.Add(node);
  }
  ZhenMgr::Instance->SetShapeNode(&shape, list);
}

void ZhenDraft::save(ZhenShape& shape) {
  writeTo(shape);
  // The recorded operations have to be handed over before ClearOper forgets them.
  ZhenMgr::Instance->AdjustZhenScheme(shape.ID, List<int>(nodes_.opers().begin(), nodes_.opers().end()));
  ZhenMgr::Instance->MarkZhenSchemeChange();  // a mere turn can complete the shape, or break it
  nodes_.ClearOper();
}

void ZhenDraft::save(ZhenScheme& scheme) {
  scheme.npcids = List<int>::make();
  // One entry for each node, 0 where nobody stands, so that load can match them by index.
  for (int key : nodes_) scheme.npcids.Add(nodes_.find(key)->npcId);
  ZhenMgr::Instance->MarkZhenSchemeChange();
  nodes_.ClearOper();
}

// --- Sharing

// In one line, whatever mods call their nodes: a terminal runs each whole one that is pasted there.
Str ZhenDraft::shareText() const {
  const NamesInFiles names;  // scripts can give a node any other, and nobody reads what he hands on here
  std::string text;
  for (int key : nodes_) {
    const ZhenCell cell = ZhenCell::ofKey(key);
    const Str& name = at(cell)->def->Name;
    // Two nodes come out as "3|4|0|A|4|5|2|B": argument {4} puts a bar before each node but the
    // first.
    text += formatText("{4}{0}|{1}|{2}|{3}", cell.x, cell.y, at(cell)->rot,
                       names.contain(name.sv()) ? name : StandIn::Formation, text.empty() ? "" : "|");
  }
  // Compared as unsigned, the bytes of UTF-8 letters stay; as negative chars they would count as
  // smaller than a space and be erased.
  std::erase_if(text, [](unsigned char c) { return c < ' '; });
  return text;
}

// std::from_chars takes neither leading blanks nor a plus sign, so both are removed first. "12a",
// an empty field and a number too large for int are refused.
static bool readWhole(std::string_view field, int& number) {
  field = trimmed(field);
  if (field.starts_with('+')) field.remove_prefix(1);
  auto [end, error] = std::from_chars(field.data(), field.data() + field.size(), number);
  return error == std::errc() && end == field.data() + field.size();
}

// The whole text is read and checked before the draft is touched, so a refused one leaves the plan
// as it was.
ZhenDraft::Pasted ZhenDraft::paste(const Str& text, const ZhenGrid& grid) {
  const auto fields = splitText(text.sv(), "|");
  if (fields.size() < 4 || fields.size() % 4) return Pasted::Unreadable;
  Placed read;
  for (size_t i = 0; i < fields.size(); i += 4) {
    ZhenCell cell;
    int rot = 0;
    if (!readWhole(fields[i], cell.x) || !readWhole(fields[i + 1], cell.y) || !readWhole(fields[i + 2], rot))
      return Pasted::Unreadable;
    const bool taken = std::ranges::count(read, cell, &Placed::value_type::first);
    if (!grid.contains(cell) || taken || rot < 0 || rot >= CellSides) return Pasted::Unreadable;
    ZhenNodeDef* def = ZhenMgr::Instance->GetNodeDef(trimmed(fields[i + 3]));
    // The last test lets a main node stand first and nowhere else, since read is empty just for
    // the first node.
    if (!def || !ZhenMgr::Instance->IsZhenNodeActive(def) || def->get_IsMain() != read.empty())
      return Pasted::NotUnlocked;
    read.push_back({cell, {def, rot}});
  }
  // Taken out one by one, so that saving takes their people out of the schemes, too.
  while (count() > 0) remove(cellOf(count() - 1));
  for (auto& [cell, node] : read) nodes_.Add(cell.key(), node);
  return Pasted::Fine;
}

}  // namespace Tolvaran
