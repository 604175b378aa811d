-- Gongs that are made from a seed: sound, alike after loading, and kept as long as anybody could want them.
local saves = require "saves"
local T = CS.Tolvaran
local Neck = T.g_emGongBottleNeckType
game.new{seed = "valley", size = 96}
game.run(1)

local function maker() return T.PracticeMgr.Instance.RGongMgr end
local function make(level)
  local wanted = T.RandomRuleInfo()
  wanted.lv = level
  return maker():Random(nil, wanted, false)
end
local function nodesOf(name)
  local trees, nodes = T.PracticeMgr.Instance.SkillTree, {}
  for _, node in pairs(trees:GetGongTree(name)) do nodes[#nodes + 1] = trees:GetDef(node) end
  return nodes
end
local function describe(name)
  local gong = T.PracticeMgr.Instance:GetGongDef(name)
  local lines = {gong.DisplayName, gong.Desc, gong.FiveBaseNeed}
  local function add(...) lines[#lines + 1] = string.format(("%s "):rep(select("#", ...)), ...) end
  for _, stage in pairs(gong.Stages) do
    for _, neck in pairs(stage.Necks) do
      add(stage.Level, stage.Value, neck.DisplayName, neck.Kind, neck.Location, neck.SuccessChange, neck.ThunderValue)
    end
  end
  for _, node in pairs(nodesOf(name)) do
    local art = node.Esoterica and T.EsotericaMgr.Instance:GetSysEsoterica(node.Esoterica)
    add(node.Name, node.Line, node.Esoterica, art and art.DisplayName, art and art.Value, art and art.SValue)
  end
  return table.concat(lines, "\n")
end

for level, last in ipairs{{6, Neck.Die}, {9, Neck.Die}, {12, Neck.Die}, {12, Neck.God}} do
  for _ = 1, 8 do
    local gong = make(level)
    local stage = gong.Stages[gong.Stages.Count - 1]
    assert(stage.Level == last[1] and stage.Necks[stage.Necks.Count - 1].Kind == last[2], describe(gong.Name))
    local cells = {}
    for _, node in pairs(nodesOf(gong.Name)) do
      assert(not cells[node.Name] and node.Esoterica ~= "Esoterica_SYS_LOST", describe(gong.Name))
      cells[node.Name] = true
      assert(not node.PreUnit or cells[node.PreUnit[0]], "a node builds on none below it")
    end
  end
end
assert(T.PracticeMgr.Instance:GetGongDef("g99999").Name == "Gong_LOST")

-- A rule may ask for any number of arts: a tree has room for some.
local regions = maker():GetRule("").SkillTree.Trees
local first = regions[0]
local counts, arts = first.SkillCount, first.RandomNode.NodeInfo[0]
local usual = {counts.Min_LvScale, arts.MinCount, arts.MaxCount}
counts.Min_LvScale, arts.MinCount, arts.MaxCount = 1e30, 1e9, 1e9
assert(#nodesOf(make(1).Name) <= 60)
counts.Min_LvScale, arts.MinCount, arts.MaxCount = table.unpack(usual)

-- Sects offer theirs, and strangers come with their own.
local offered = T.TradeMgr.Instance:GetSchoolTrade(1).gongs
assert(offered.Count == 3 and maker():GetSchoolGongs(1):Contains(offered[0]))
assert(T.TradeMgr.Instance:GetSchoolTrade(12).gongs[0] == "Body_Gong_3")
local map = T.World.Instance.map
local stranger = T.ThingMgr.Instance:AddNpc("Human", map.BornCenter, map, T.g_emFightCamp.Friend)
T.ThingMgr.Instance:EquptNpc(stranger, 10)
assert(stranger.Practice.Gong.Level >= 3 and stranger.Practice.LogicStage == 10)
-- A mod may change how the rich are dressed.
local finery = T.GameDefine.mapNpcMakeRichData[T.g_emNpcRichLable.Rich]
finery[0], finery[1] = 0.05, 0.05
local heir = T.ThingMgr.Instance:AddNpc("Human", map.BornCenter, map, T.g_emFightCamp.Friend)
T.ThingMgr.Instance:EquptNpc(heir, 0, T.g_emNpcRichLable.Rich, true)
assert(math.abs(heir:GetEquip(T.g_emEquipType.Trousers).Quality - 0.05) < 0.001, "the rich dress as ever")

local pupil = map.Things:GetPlayerActiveNpcs()[0]
local own, inBook, late, forgotten = make(4).Name, make(2).Name, make(1).Name, make(1).Name
pupil.Practice:Up2Disciple(own, 4)
pupil.Practice:RandomTree(false)
assert(pupil.Practice.LearnedTreeList.Count > 0, "nothing can be learnt from its tree")
T.ThingMgr.Instance:AddGongItem(map.BornCenter, inBook, map)
game.save("before")
T.SchoolMgr.Instance:UnLockGong(late)

local known = {}
for _, name in ipairs{own, inBook, late, offered[2], stranger.Practice.Gong.Name} do known[name] = describe(name) end
local id, stage = pupil.ID, pupil.Practice.StageIndex
local save = game.save("after")
assert(not select(2, saves.parts(save)):find('"' .. forgotten .. '"'), "a gong that nobody uses is saved")
game.load(save)
for name, before in pairs(known) do assert(describe(name) == before, before .. "\nbecame\n" .. describe(name)) end
pupil = T.ThingMgr.Instance:FindThingByID(id)
assert(pupil.Practice.Gong == T.PracticeMgr.Instance:GetGongDef(own) and pupil.Practice.StageIndex == stage)

-- A copy from another game has arts of its own.
local copy, record = maker():ImportOutRGong(maker():GetRGongInfo(own))
assert(copy.Name ~= own and copy.DisplayName == pupil.Practice.Gong.DisplayName)
assert(record.esonames[0]:find("^" .. copy.Name .. "_e_%d+$") and not maker():GetRGongInfo(copy.Name))
