-- A mod brings most definitions of the game once more, each with one slip: a number below zero, a name that nobody has,
-- or a part that is missing. Each is left out or told of, and the game goes on drawing, picking and showing all others.
local mods, T = require "mods", CS.Tolvaran

-- What stands between tags, as a tree. Slips are made in what has no parts of its own.
local function parse(xml)
  local root = {}
  local open = {root}
  for text, ends, name, attributes, alone in xml:gsub("<!%-%-.-%-%->", ""):gmatch "([^<]*)<(/?)([%w_]+)([^>]-)(/?)>" do
    if ends == "/" then
      table.remove(open).text = text
    else
      local node = {name = name, attributes = attributes}
      table.insert(open[#open], node)
      if alone == "" then table.insert(open, node) end
    end
  end
  return root[1]
end
local function write(node)
  local parts = {}
  for i, part in ipairs(node) do parts[i] = write(part) end
  return ("<%s%s>%s</%s>"):format(node.name, node.attributes, parts[1] and table.concat(parts) or node.text or "", node.name)
end

local made, slips = 0, 0
local function wrong(value) return tonumber(value) and "-1" or "NoSuchThing" end
local function copied(definition)
  made = made + 1
  return (write(definition):gsub('Name="', 'Name="Slip' .. made .. "_", 1))
end
local function eachSlip(definition, node, path, seen, keep)
  path = path .. "/" .. node.name
  local function new(place)
    local is = not seen[path .. place]
    seen[path .. place] = true
    return is
  end
  local attributes, text = node.attributes, node.text
  for name, value in attributes:gmatch '(%w+)="([^"]*)"' do
    if name ~= "Name" and name ~= "Type" and name ~= "Parent" and new("@" .. name) then
      node.attributes = attributes:gsub(name .. '="[^"]*"', name .. '="' .. wrong(value) .. '"')
      keep(copied(definition))
      node.attributes = attributes:gsub(name .. '="[^"]*"', "")
      keep(copied(definition))
      node.attributes = attributes
    end
  end
  if not node[1] and text and text:find "%S" and new "" then
    node.text = wrong(text)
    keep(copied(definition))
  end
  for i = 1, #node do
    local part = table.remove(node, i)
    if not seen[path .. "/" .. part.name .. " lacks"] then
      seen[path .. "/" .. part.name .. " lacks"] = true
      keep(copied(definition))
    end
    table.insert(node, i, part)
    eachSlip(definition, part, path, seen, keep)
  end
end

local files, seen = {}, {}
local folder = mods.shipped .. "Settings/"
for file in io.popen(("cd '%s'; find . -name '*.xml' | sort"):format(folder)):lines() do
  file = file:sub(3)
  local isRead = not (file:find "^Language/" or file:find "^RPG/" or file:find "^Blueprint" or file:find "^Teaching/")
  local root = isRead and parse(mods.read(file))
  if root and root[1] and root[1][1] and root[1][1].attributes:find 'Name="' then
    local copies = {}
    for _, definition in ipairs(root[1]) do
      if not definition.attributes:find "LOST" then
        eachSlip(definition, definition, file:match "(.*)/" or "", seen, function(copy) table.insert(copies, copy) end)
      end
    end
    files["Settings/" .. file:gsub("%.xml$", "_slips.xml")] =
      ("<%s><%s>%s</%s></%s>"):format(root.name, root[1].name, table.concat(copies), root[1].name, root.name)
  end
end

-- A row has its slip in one column, below two rows of titles.
local number = 900000
for file in io.popen(("cd '%s'; find . -name '*.txt' | sort"):format(folder)):lines() do
  file = file:sub(3)
  local rows, seen = {}, {}
  for line in (file:find "/.*/" and not file:find "^RPG/" and mods.read(file) or ""):gmatch "[^\r\n]+" do
    local cells = {}
    for cell in (line .. "\t"):gmatch "(.-)\t" do table.insert(cells, cell) end
    if #rows < 2 then table.insert(rows, line) end
    local key = cells[1]
    for column = 2, #rows > 1 and #cells or 0 do
      local own = cells[column]
      if own ~= "" and (seen[column] or 0) < 3 then
        number, seen[column] = number + 1, (seen[column] or 0) + 1
        cells[1], cells[column] = tonumber(key) and number or key, wrong(own)
        table.insert(rows, table.concat(cells, "\t"))
        cells[1], cells[column] = key, own
      end
    end
  end
  if rows[3] then files["Settings/" .. file:gsub("%.txt$", "_slips.txt")] = table.concat(rows, "\n") .. "\n" end
end
-- What two pastimes have in common may stand in one that nobody can enjoy.
files["Settings/Fun/common.xml"] = [[<Funs><List><Fun Name="SlipTable" Class="FunPlayWithBuilding" FunType="Chess"/>
  <Fun Name="Dice" Parent="SlipTable"><NeedBuilding>ChessTable</NeedBuilding></Fun></List></Funs>]]
-- Instead of what it has copied from the game, a faulty one leaves the game's own.
files["Settings/Fun/chess.xml"] = [[<Funs><List><Fun Name="Chess" Class="FunPlayWithBuilding" FunType="Chess"/></List></Funs>]]
files["Settings/HumanoidEvolution/Race/all.xml"] = [[<Defs><List><Def Name="All"><MaxThink>9</MaxThink></Def></List></Defs>]]
-- Effects of treasures are drawn by number: whoever wants a free one leaves a gap.
files["Settings/Modifiers/numbered.xml"] = [[<ModifierDefs><List><Modifier Name="FSZhenWu_5000" Parent="FSZhenWu_1"/></List>
  </ModifierDefs>]]
files["Settings/World/Immortal/Constraint/comma.xml"] = [[<Defs><List><Def Name="SlipRule" Parent="Immortal">
  <PSet><li P="WalkerLingStoneScale" V="0,5"/></PSet></Def></List></Defs>]]
mods.make("Slips", files)
mods.use "Slips"
assert(made > 2000 and number > 900200, made .. " " .. number)

game.new{seed = "valley", size = 96, rules = function(pack)
  for _, rule in ipairs{"Build_Slow", "SlipRule"} do pack.Constraints:Add(rule) end
end}
local rules = T.RuntimeVar.Var
assert(rules.BuildSpeedScale < 1 and rules.WalkerLingStoneScale == 1, "a rule that the player has chosen isn't in force")
local pastimes = T.FunDefine.sFunDefs
assert(pastimes.Dice and pastimes.Chess.NeedBuilding and not pastimes.SlipTable)
assert(T.HumanoidEvolutionMgr.RaceInfos:GetDef "Cattle", "animals don't think any more")
local events = T.GameEventMgr.Instance
for kind, ids in pairs(T.GameEventMgr.m_mapKind2Ids) do
  for _ = 1, 20 do events:RandomEvent(kind) end
end
local map = T.World.Instance.map
for name in pairs(T.ThingMgr.m_mapThingDefs[T.g_emThingType.Item]) do
  if name:find "^Slip" then
    local item = T.ThingMgr.Instance:AddItemThing(0, name)
    map:DropItem(item, map.BornCenter)
    assert(item.AtG, name .. " can't lie on the ground")
  end
end
for name in pairs(T.FightSkilTemplate.m_mapTemplates) do
  local skill = T.FightMgr.Instance.SkillTemplate:GetDef(name)
  assert(T.FightDefine.SelectHelpers[skill.SelectType], name .. " finds nobody to strike")
end
assert(T.LingShouMgr.Instance:BuildNpcTree(T.LingShouMgr.UsualTree), "spirit beasts stand still")
for name, offering in pairs(T.SacrificesMgr.Defs) do
  local isDrawn = not offering.Pools or T.SacrificesMgr.Instance:RandomRewardFromPool(offering.Pools)
  assert(isDrawn, name .. " gives nothing for what is offered")
end
for _ = 1, 50 do assert(T.ModifierMgr.m_mapModifierDefs[T.ModifierMgr.Instance:RandomFSItemModifier()]) end
local disciple = map.Things:GetPlayerActiveNpcs()[0]
T.PracticeMgr.Instance:UnLockAllMagic(disciple)
for power in require "each"(disciple.Practice.Magics) do
  T.NpcMagicBnt.GetBntData(power, disciple)  -- as the list of all does
end
game.run(1800)
game.load(game.save "slips")
game.run(60)
for entry in (game.errors() .. "[ERROR]: "):gmatch "(.-)%[ERROR%]: " do
  local isTold = entry:find "Slip" or entry:find "NoSuchThing" or entry:find "^%d+%-%d+ "
  assert(isTold, entry)
end
