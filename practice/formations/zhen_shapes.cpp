/*
 * Builds formation plans and works out from their nodes how they hang together. Nodes come from
 * ShapeInfo2Nodes or a caller, SetShapeNode moves them so that the main node is at 0,0, and
 * ParseShape runs a Linker over them: link, measure and chain, then CheckLegal, in this order
 * because later steps read what earlier ones stored. The getters for links, chains and pressure
 * rest on those stored results, so after a change of nodes they are right again once ParseShape
 * has run. Shapes are kept by ID in m_mapZhenShape.
 */
#include <map>

#include "core/log/log.h"
#include "core/text/string_util.h"
#include "practice/esoterica_def.h"
#include "practice/esoterica_mgr.h"
#include "practice/formations/zhen_mgr.h"

namespace Tolvaran {

namespace {

constexpr int sides = GameDefine::ZHEN_SLOT_MAX_COUNT;

std::pair<int, int> neighbour(const Node* node, int side) {
  const List<int> step = GameDefine::ZHEN_AROUND_KEY[GameDefine::ZHEN_SLOT_VALUE_TO_IDX[side]];
  return {node->x + step[0], node->y + step[1]};
}

ZhenSlot* slotAt(ZhenNodeDef* def, int pos) {
  if (def && def->Slots)
    for (auto& slot : def->Slots)
      if (slot->Pos == pos) return slot;
  return nullptr;
}

// One link after the other: node, side -> node.
class Linker {
 public:
  explicit Linker(ZhenShape& shape) : shape_(shape), count_(shape.nodes.Count()) {
    for (int i = 0; i < count_; ++i) cells_[{node(i)->x, node(i)->y}] = i;
    // One row of sides for a node: its link on side s is at node * sides + s, -1 for none.
    targets_.resize(size_t(count_) * sides, -1);
  }

  // Works from the node that owns the slot, so a pair that matches both ways is entered twice,
  // once at either end, and adds to node_slotlink_count both times.
  void link() {
    shape_.active_node_link = List<int>::make();
    shape_.node_slotlink_count = Dict<Str, int>::make();
    shape_.active_node_link_nodeidx.Clear();
    shape_.node_link_matchextrainfo.Clear();
    for (int i = 0; i < count_; ++i) {
      shape_.active_node_link.Add(0);
      ZhenNodeDef* def = node(i)->get_def();
      if (def && def->Slots)
        for (auto& slot : def->Slots) tryLink(i, slot);
    }
  }

  void measure() {
    // Nodes are taken last in, first out, so a first distance may be too long; a shorter one found
    // later replaces it and the node is opened again. In a ring 0-1-2-3-4 with 4 opened before 1,
    // node 2 first gets 3 by way of 4 and 3, then 2 by way of 1.
    distance_.assign(size_t(count_), ZhenShape::UNREACHABLE);
    before_.assign(size_t(count_), -1);
    distance_[0] = 0;
    std::vector<int> open{0};
    while (!open.empty()) {
      int from = open.back();
      open.pop_back();
      ZhenNodeDef* def = node(from)->get_def();
      if (!def || !def->Slots) continue;
      for (auto& slot : def->Slots) {
        int to = target(from, slot->Pos);
        if (to < 0 || distance_[from] + 1 >= distance_[to]) continue;
        distance_[to] = distance_[from] + 1;
        before_[to] = from;
        open.push_back(to);
      }
    }
  }

  // The farthest nodes first: a chain ends where no other has passed.
  void chain() {
    // before_ leads back to the main node, so chains share their first part. If 2 and 3 both hang
    // on 1, the order 2, 3, 1, 0 gives the chains 0-1-2 and 0-1-3; 1 and 0 are covered by then and
    // start none.
    std::vector<int> order(size_t(count_), 0), chainOf(size_t(count_), -1);
    for (int i = 0; i < count_; ++i) order[i] = i;
    std::stable_sort(order.begin(), order.end(), [&](int a, int b) { return distance_[a] > distance_[b]; });
    shape_.chains = List<List<int>>::make();
    for (int end : order) {
      if (chainOf[end] >= 0 || distance_[end] == ZhenShape::UNREACHABLE) continue;
      auto chain = List<int>::make();
      for (int i = end; i >= 0; i = before_[i]) {
        chain.Add(i);
        // A shared node keeps the number of the last chain through it.
        chainOf[i] = shape_.chains.Count();
      }
      chain.Reverse();
      shape_.chains.Add(chain);
    }
    shape_.shortest_path_length = List<int>(distance_.begin(), distance_.end());
    shape_.shortest_chain_idx = List<int>(chainOf.begin(), chainOf.end());
  }

 private:
  Node* node(int i) const { return shape_.nodes[i]; }
  int& target(int from, int side) { return targets_[size_t(from * sides + side)]; }

  void tryLink(int i, ZhenSlot* slot) {
    ZhenMgr& mgr = *ZhenMgr::Instance;
    // Slot positions are the node's own; roti turns them into sides of the grid.
    const int faces = GameDefine::RotateZhenSlotPos(slot->Pos, node(i)->roti);
    auto there = cells_.find(neighbour(node(i), faces));
    if (there == cells_.end()) return;
    Node* other = node(there->second);
    // The opposite side of the grid, turned back by the other node's roti, is the position to look
    // for among its unturned slots.
    ZhenSlot* facing =
        slotAt(other->get_def(), GameDefine::RotateZhenSlotPos(GameDefine::GetConnectZhenSlotPos(faces), -other->roti));
    ZhenSlotDef* a = mgr.GetSlotDef(slot->SlotName);
    ZhenSlotDef* b = facing ? mgr.GetSlotDef(facing->SlotName) : nullptr;
    ZhenMgr::MatchType how;
    int rule;
    if (!a || !b || !mgr.CheckSlotType(a, b, how, rule)) return;

    // Stored under the unturned position, since measure() and GetNodePress() ask with slot->Pos.
    target(i, slot->Pos) = there->second;
    shape_.active_node_link_nodeidx.at(i, slot->Pos) = there->second;
    // One sum sets the side's bit and raises the count in the low bits. Being an addition, it
    // needs the slots of a node to have different positions, or the bit would carry over.
    shape_.active_node_link[i] += (1 << (slot->Pos + ZhenMgr::LINK_COUNT_ADD_I)) + 1;
    ++shape_.node_slotlink_count[ZhenMgr::ABLink2K(a->SlotType, b->SlotType)];
    if (how == ZhenMgr::MatchType::Match) return;
    auto extra = make<SlotMatchExtra>();
    extra->nSpecKey = rule;
    extra->matchType = how;
    shape_.node_link_matchextrainfo.at(i, slot->Pos) = extra;
  }

  ZhenShape& shape_;
  int count_;
  std::map<std::pair<int, int>, int> cells_;
  std::vector<int> targets_, distance_, before_;
};

}  // namespace

// --- A shape ---

ZhenNodeDef* Node::get_def() {
  // The definition is kept once found, so a new nodeName has to be set before the first call.
  if (!def_) def_ = ZhenMgr::Instance->GetNodeDef(nodeName);
  return def_;
}

Ref<ZhenShape> ZhenShape::Clone() {
  auto copy = make<ZhenShape>();
  copy->centerx = centerx;
  copy->centery = centery;
  copy->ShapeName = ShapeName;
  copy->nSystem = nSystem;
  copy->Enemy = Enemy;
  if (nodes) copy->nodes = nodes.copy();
  ZhenMgr::Instance->ParseShape(copy);
  return copy;
}

int ZhenShape::GetNodeLinkCount(int i) const {
  bool known = active_node_link && i >= 0 && i < active_node_link.Count();
  return known ? active_node_link[i] & ZhenMgr::LINK_COUNT_AND_VALUE : 0;
}
bool ZhenShape::IsNodePosLink(int i, int pos) const {
  bool known = active_node_link && i >= 0 && i < active_node_link.Count();
  return known && (active_node_link[i] >> (pos + ZhenMgr::LINK_COUNT_ADD_I) & 1);
}
int ZhenShape::GetNodePosLinkNodeIdx(int i, int pos) const {
  return IsNodePosLink(i, pos) ? active_node_link_nodeidx.get(i, pos) : -1;
}
bool ZhenShape::reached(int i) const {
  return shortest_chain_idx && i >= 0 && i < shortest_chain_idx.Count() && shortest_chain_idx[i] >= 0;
}

// Levels of the linked slots times the distance from the main node: levels 1 and 2 at distance 2
// give 6. The main node's distance is 0, so it takes its link count instead: three linked slots of
// level 1 give 9. Unreached nodes weigh 0.
int ZhenShape::GetNodePress(int i) const {
  ZhenNodeDef* def = reached(i) ? nodes[i]->get_def() : nullptr;
  if (!def || !def->Slots) return 0;
  int sum = 0;
  for (auto& slot : def->Slots)
    if (IsNodePosLink(i, slot->Pos))
      if (ZhenSlotDef* kind = ZhenMgr::Instance->GetSlotDef(slot->SlotName)) sum += kind->Lv;
  return sum * (def->get_IsMain() ? GetNodeLinkCount(i) : shortest_path_length[i]);
}
int ZhenShape::GetPressure() const {
  int sum = 0;
  if (shortest_chain_idx)
    for (int i = 0; i < nodes.Count(); ++i) sum += GetNodePress(i);
  return sum;
}

// The node itself, and all that follow it on any chain.
Set<int> ZhenShape::hangingOn(int nodeidx) const {
  // A set, so that a node counts once though several chains pass it. With chains 0-1-2 and 0-1-3,
  // node 1 gives {1, 2, 3} and node 2 only itself.
  auto found = Set<int>::make();
  if (!reached(nodeidx)) return found;
  found.Add(nodeidx);
  for (auto& chain : chains)
    for (int i = chain.IndexOf(nodeidx); i >= 0 && i < chain.Count(); ++i) found.Add(chain[i]);
  return found;
}
int ZhenShape::GetNodeChainPreesure(int nodeidx) const {
  int sum = 0;
  for (int i : hangingOn(nodeidx)) sum += GetNodePress(i);
  return sum;
}
int ZhenShape::GetNodeChainNodeCount(int nodeidx) const { return hangingOn(nodeidx).Count(); }

void ZhenShape::Reset() {
  nodes = nullptr;
  chains = nullptr;
  shortest_path_length = shortest_chain_idx = active_node_link = nullptr;
  active_node_link_nodeidx.Clear();
  node_link_matchextrainfo.Clear();
  node_slotlink_count = nullptr;
}

// A plan is legal when all its nodes are known, have every slot linked and connect to the main
// node. Link counts and chains must be up to date before the call.
void ZhenShape::CheckLegal() {
  Legal = true;
  for (int i = 0; i < nodes.Count() && Legal; ++i) {
    ZhenNodeDef* def = nodes[i]->get_def();
    Legal = def && GetNodeLinkCount(i) == def->get_SlotCount() && reached(i);
  }
}

// --- The manager's shapes ---

void ZhenMgr::ParseShape(ZhenShape* zs) {
  if (!zs || !zs->nodes || zs->nodes.Count() < GameDefine::ZHEN_MIN_NODE) return;
  Linker linker(*zs);
  linker.link();
  linker.measure();
  linker.chain();
  zs->CheckLegal();
}

// Plans of older games name a node twice that has become two kinds.
void ZhenMgr::FixShape(ZhenShape* zs) {
  if (!zs->nSystem || !zs->nodes) return;
  bool met = false;
  // exchange hands back the old value and runs only on a matching name, so the first match keeps
  // its name and later ones are renamed.
  for (auto& node : zs->nodes)
    if (node->nodeName == "fengjian_5" && std::exchange(met, true)) node->nodeName = "fengjian_8";
}

List<Ref<Node>> ZhenMgr::ShapeInfo2Nodes(const Str& shapeInfo) const {
  // The text is x|y|roti|name over and over, as in 4|3|0|A|5|3|1|B. Missing or short text and
  // unknown or misplaced nodes give a null list; a bad number or a left-over field throws, so
  // callers have to expect both.
  if (shapeInfo.isNull()) return {};
  auto fields = KStringUtl::SplitArray<Str>(shapeInfo.sv(), "|");
  if (fields.size() < 4) return {};
  auto number = [&](size_t i) {
    char* end;
    const char* text = fields[i].c_str();
    long v = std::strtol(text, &end, 10);
    if (end == text || *end) throw std::invalid_argument("not a number: " + fields[i].str());
    return int(v);
  };
  if (fields.size() % 4) throw std::invalid_argument("a node has four fields");

  auto nodes = List<Ref<Node>>::make();
  for (size_t i = 0; i < fields.size(); i += 4) {
    auto node = make<Node>();
    node->x = number(i);
    node->y = number(i + 1);
    node->roti = number(i + 2);
    node->nodeName = fields[i + 3];
    ZhenNodeDef* def = node->get_def();
    if (!def) {
      KLog::Err("import system zhen error! no node {2}. ({0}=>{1})", "", shapeInfo, node->nodeName);
      return {};
    }
    if (def->get_IsMain() != (i == 0)) {
      KLog::Err("import system zhen error! mainnode error.idx:{2} nodename:{3}. ({0}=>{1})", "", shapeInfo, int(i),
                node->nodeName);
      return {};
    }
    nodes.Add(node);
  }
  return nodes;
}

Ref<ZhenShape> ZhenMgr::ImportShape(const Str& shapeName, const Str& shapeInfo, const Str& descript) {
  for (auto& [id, shape] : m_mapZhenShape)
    if (shape->nSystem == 1 && shape->ShapeName == shapeName) return shape;
  // Read before the shape is created, so that bad text leaves nothing in the map.
  List<Ref<Node>> nodes = ShapeInfo2Nodes(shapeInfo);
  if (!nodes) return nullptr;
  Ref<ZhenShape> shape = CreateShape(shapeName, false);
  SetShapeNode(shape, nodes);
  shape->Descript = descript;
  // SetShapeNode writes the centre anew, so the shift has to follow it.
  shape->centerx -= 4;
  shape->centery -= 3;
  shape->nSystem = 1;
  if (!shape->Legal) KLog::Err("import system zhen error! {0}=>{1}", shapeName, shapeInfo);
  return shape;
}

ZhenShape* ZhenMgr::systemShape(const Str& shapeInfo) const {
  List<Ref<Node>> nodes = ShapeInfo2Nodes(shapeInfo);
  if (!nodes) return nullptr;
  auto same = [&](auto& known, auto& node) {  // what is stored counts from its main node
    return known->nodeName == node->nodeName && known->roti == node->roti && known->x == node->x - nodes[0]->x &&
           known->y == node->y - nodes[0]->y;
  };
  for (auto& [id, shape] : m_mapZhenShape)
    if (shape->nSystem == 1 && std::equal(shape->nodes.begin(), shape->nodes.end(), nodes.begin(), nodes.end(), same))
      return shape;
  return nullptr;
}

void ZhenMgr::nameSystemShapes() {
  bool any = false;
  for (auto& [id, shape] : m_mapZhenShape) any |= shape->nSystem == 1;
  if (!any) return;
  // Shapes are matched by their drawing, not by name, so a stored one takes over the name and text
  // its esoterica has now.
  for (auto& name : EsotericaMgr::m_mapSysEsoterica.Keys())
    for (auto& drawing : EsotericaMgr::Instance->GetEsotericaDef(name)->ZhenShapes) try {
        if (ZhenShape* shape = systemShape(drawing->ShapeInfo)) {
          shape->ShapeName = drawing->Name;
          shape->Descript = drawing->Descript;
        }
      } catch (const std::invalid_argument&) {  // whoever learns it hears of that
      }
}

ZhenShape* ZhenMgr::SetShapeNode(ZhenShape* shape, const List<Ref<Node>>& nodes) {
  if (nodes.empty()) return shape;
  // Taken before the loop, which moves nodes[0] itself to 0,0. Nodes at 4,3 and 5,3 become 0,0 and
  // 1,0 in place.
  shape->centerx = nodes[0]->x;
  shape->centery = nodes[0]->y;
  for (auto& node : nodes) {
    node->x -= shape->centerx;
    node->y -= shape->centery;
  }
  shape->nodes = nodes;
  ParseShape(shape);
  return shape;
}

Ref<ZhenShape> ZhenMgr::CreateShape(const Str& shapeName, bool enemy) {
  auto shape = make<ZhenShape>();
  shape->ID = CreateZhenShapeID();
  shape->ShapeName = shapeName;
  shape->Enemy = enemy;
  m_mapZhenShape[shape->ID] = shape;
  return shape;
}

void ZhenMgr::DestoryShape(int nShapeID) {
  if (!IsShapeUseByZhen(nShapeID) && !IsShapeUseByZhenScheme(nShapeID)) m_mapZhenShape.Remove(nShapeID);
}

ZhenShape* ZhenMgr::CheckEnemyShape(const Str& shapeName) const {
  for (auto& [id, shape] : m_mapZhenShape)
    if (shape->ShapeName == shapeName) return shape;
  return nullptr;
}

void ZhenMgr::GetDiffXyFrom00(int logicy, int logicx, float r, Out<float> posx, Out<float> posy) {
  // With r = 1, a step in x alone gives 1.5 and -0.87, a step in y alone 0 and 1.73: both are
  // sqrt3 long, as between neighbours on a hexagonal grid. The row comes before the column in the
  // parameters.
  posx = 1.5f * r * float(logicx);
  posy = sqrt3 * r * float(logicy) - 0.5f * sqrt3 * r * float(logicx);
}
void ZhenMgr::GetDiffXyFrom00(int logicy, int logicx, Out<float> posx, Out<float> posy) {
  GetDiffXyFrom00(logicy, logicx, GameDefine::ZHEN_CIRCLE_R, posx, posy);
}
Vec3 ZhenMgr::offsetOf(const Node* node) {
  Vec3 offset;
  if (node) Instance->GetDiffXyFrom00(node->y, node->x, offset.x, offset.y);
  return offset;
}

bool ZhenMgr::IsNear(int x1, int y1, int x2, int y2) {
  for (auto& step : GameDefine::ZHEN_AROUND_KEY)
    if (x1 + step[0] == x2 && y1 + step[1] == y2) return true;
  return false;
}

}  // namespace Tolvaran

#include "practice/formations/zhen_shape.inc"
