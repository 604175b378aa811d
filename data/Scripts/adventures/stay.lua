-- The course of an adventure. The game calls these functions at its fixed points; worlds.lua fills `worlds` and `maps`.
-- Every map has scripts of its own, so what has to last travels in the stay's LuaData, and at home in the save.
local T = CS.Tolvaran
local say = T.TFMgr.Get
GMod = GMod or {}
local RPG = GameMain:NewMod("RPG")
GMod.RPG = RPG
RPG.worlds = RPG.worlds or {} -- by name: {first = map, mod = ...}
RPG.maps = RPG.maps or {} -- by name: Enter, Step, Picked, and tables of events by their callback's name
RPG.R = RPG.R or {Operation = {}}
RPG.flags, RPG.skills = {}, {}

local BorrowedSeconds, TitleSeconds = 60, 4
local function mgr() return T.RPGMapMgr.Instance end
local function party() return T.World.Instance.map.Things:GetPlayerActiveNpcs() end

function RPG.R.Operation:Get(name) return name ~= "Get" and self[name] or nil end

-- What is remembered: numbers, truth values and texts. All adventures share it.

local Longest = 1000000  -- all flags are one text in the save: one that is too long leaves no room for new ones
function RPG:SetFlag(name, value)
  name = tostring(name)
  if #name + #tostring(value) > Longest then error(("the flag %.40s is too long to be kept"):format(name), 2) end
  self.flags[name] = value or nil
end
function RPG:GetFlag(name) return self.flags[tostring(name)] end

-- Each flag has a line, with tabs between its parts.
local function escaped(text) return (tostring(text):gsub("[%%\t\n]", {["%"] = "%25", ["\t"] = "%09", ["\n"] = "%0A"})) end
local function unescaped(text) return (text:gsub("%%[02][9A5]", {["%25"] = "%", ["%09"] = "\t", ["%0A"] = "\n"})) end

function RPG:OnSave()
  local lines = {}
  for name, value in pairs(self.flags) do lines[#lines + 1] = ("%s\t%s\t%s\n"):format(escaped(name), type(value), escaped(value)) end
  table.sort(lines)
  return #lines > 0 and table.concat(lines) or nil
end

local function remember(text)
  RPG.flags = {}
  for name, kind, value in (text or ""):gmatch("(.-)\t(.-)\t(.-)\n") do
    name = unescaped(name):gsub("^gone (.+)/", function(mod) return "gone " .. T.ModsMgr.NameNow(mod) .. "/" end)
    RPG.flags[name] = kind == "boolean" or kind == "number" and tonumber(value) or unescaped(value)
  end
end
function RPG:OnLoad(text) remember(text) end
function RPG:OnSyncSave() return self:OnSave() or "" end -- without a text the flags of home would stay
RPG.OnSyncLoad = RPG.OnLoad

-- By what its maker has set on a thing: whether it is gone for good once it is gone
function RPG.staysAway(values) return values.Once == "1" or values.PickAndRemove == "1" end

function RPG:GoneFlag(id, map) return ("gone %s %d"):format(map or self.mapName, id) end

function RPG:IsGone(id)
  return self:GetFlag(self:GoneFlag(id)) or self.formerName and self:GetFlag(self:GoneFlag(id, self.formerName))
end

-- At home

-- A place may name a map that belongs to no world: it is a world by itself.
function RPG:CreatePlaceRPGFight()
  for i = 0, Maps.Count - 1, 2 do self.worlds[Maps[i]] = self.worlds[Maps[i]] or {first = Maps[i], mod = Maps[i + 1]} end
end

-- Whether the mod brings a map of this name itself
local function hasMap(mod, map)
  local mods = T.ModsMgr.Instance.Mods
  local folder = mod and mods:ContainsKey(mod) and mods[mod].Path
  return folder and (T.RPGMapMgr.GetInfoFile(map, mod) or ""):find(folder .. "/", 1, true) == 1
end

-- A world without a script begins on the map of its own name, in the mod that describes it.
-- So does a mod's world that is called like one of the game's.
function RPG:worldOf(name)
  local info = T.RPGMapMgr.WorldInfos:ContainsKey(name) and T.RPGMapMgr.WorldInfos[name]
  local mod, world = info and (info.FromMod or ""):match("^(.+)|"), self.worlds[name]
  if world and ((world.mod or "") ~= "" or not hasMap(mod, name)) then return world end
  return {first = name, mod = mod}
end

function RPG:EnterWorld(name, stay)
  local world = self:worldOf(name)
  stay.RVar, stay.LuaData = T.RuntimeVar.Var:CopyToRPG(), self:OnSave()
  mgr():SwitchMap(world.first, world.mod)
end

function RPG:RewriteWorldSaveData(_, stay)
  remember(stay.LuaData)
  mgr():DoOverrideNpc(true, true)
end

-- On a map

function RPG:SetRunWorld(name, map)
  -- A mod may call a map of its own like one of the game's, or of another mod's.
  local mod, rules = self:worldOf(name).mod, self.maps[map]
  local isOfMod = hasMap(mod, map)
  self.mapName = isOfMod and mod .. "/" .. map or map
  -- Earlier versions remembered it by this name alone. One that the game has, too, may mean either map.
  self.formerName = isOfMod and not (rules and rules.ofGame) and map
  self.map = rules and not (isOfMod and rules.ofGame) and rules or {}
  remember(T.RPGMapMgr.RPGNow.LuaData)
  mgr():SetWorldFromMod(mod)
end

-- At home the mouse does otherwise.
local function withControls(text)
  return (text == "" and "" or text .. "\n") .. say("点地面就走过去；点人或物，或走近后按空格键，便知能做什么。")
end

-- The note's heading has room for a short line only. A longer one begins the text.
local LettersOfHeading = 20
local function noteOf(texts)
  local heading, text = texts.Desc or "", withControls(texts.EnterContent or "")
  if #heading <= LettersOfHeading or (utf8.len(heading) or 0) <= LettersOfHeading then return heading, text end
  return "", heading .. "\n" .. text
end

function RPG:SwitchMapFinish(stay)
  T.World.Instance.YearCount = stay.Year -- Season and hour belong to the map's scenery, the year doesn't.
  local info = mgr().RPGInfo
  local born = info.BornPoint and info.BornPoint.Count > 0 and info.BornPoint[0].key or T.World.Instance.map.BornCenter
  if mgr():PlaceRPGRole(born, stay).Count == 0 then return mgr():LeaveRPGWorld() end
  if info.MapInfo then
    mgr():ShowMapTitle(info.MapInfo.Title, withControls(info.MapInfo.Desc or ""), TitleSeconds)
    T.AdventureScreen.Get():ShowMapInfo(info.MapInfo.Title, noteOf(info.MapInfo))
  end
  self.running = true
  if self.map.Enter then self.map:Enter(mgr().SpecRunVar) end
end

-- Lets the party pick up items that fell to the ground during the adventure.
local function offerLoot()
  for _, item in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item) or {}) do
    if item.IsValid and item.AtG then
      local kind, Kind = T.RPGMapMgr.GetThingRPGType(item), T.g_emRPG_Element_Type
      local use = kind == Kind.Equip and "Equip" or (kind == Kind.Food or kind == Kind.Drug) and "Eat" or nil
      mgr():SetMapThing(item, {"Pickup", use})
    end
  end
end

function RPG:OnStep(dt)
  if not self.running then return end
  self.untilLoot = (self.untilLoot or 0) - dt
  if self.untilLoot <= 0 then
    self.untilLoot = 0.5
    offerLoot()
  end
  if self.double then
    self.doubleSeconds = self.doubleSeconds - dt
    self:showDoubleTime()
    self:fadeCopies()
    if self.doubleSeconds <= 0 or not self.double.CanDoActionNoMagic then
      self:GiveBack()
      self:Tell(say("分身散了，众人又回到原处。"))
    end
  end
  if self.map.Step then self.map:Step(dt) end
end

function RPG:FinishCurMap()
  if not self.running then return end
  self.running = false
  self:GiveBack()
  mgr():ReserializePlayerNpc()
  local taken = {}
  mgr():WriteCarryOutItem2Table(taken)
  for _, object in pairs(mgr().RPGInfo.Objects or {}) do
    local values, thing = {}, object:GetRealThing()
    object:PostProcess2Table(values)
    local gone = taken[object.thingid] or not thing or not thing.IsValid or thing.ThingType == T.g_emThingType.Npc and thing.IsDeath
    if gone and self.staysAway(values) then self:SetFlag(self:GoneFlag(object.thingid), true) end
  end
end

function RPG:BeforeSwitchMap(stay)
  if self.mapName then stay.LuaData = self:OnSave() end
end

function RPG:ClickLeaveMap()
  world:ShowSureBox(say("就此返回门派吗？已经到手的东西都会带回去。"), function() mgr():LeaveRPGWorld() end)
end

function RPG:CheckPlayerNpcActiveFail()
  if self.beaten then return end
  self.beaten = true
  T.Stage.Get():Choose(say("众人都已倒下，这一趟只能到此为止。"), nil, {say("确定")}, function() mgr():LeaveRPGWorld() end)
end

function RPG:OnEvent(name, event, parameter, ...)
  local handlers = self.map[name]
  if self.running and handlers and handlers[event] then handlers[event](self.map, ...) end
end

function RPG:NpcPickItem(npc, item)
  if self.map.Picked then self.map:Picked(npc, item) end
end

function RPG:UseMapSkill(uid)
  if self.skills[uid] then self.skills[uid](uid) end
end

-- For maps and talks

-- What happens once, and matters: it stays long enough to be read.
function RPG:Tell(text) T.Wnd_PublicTips.PopupToCenterWaitSimple(text, 5) end

function RPG:AddSkill(name, tip, icon, use)
  local uid = mgr():AddMapSkillBtn()
  mgr():SetName(uid, name)
  mgr():SetTip(uid, tip)
  mgr():SetIcon(uid, icon)
  mgr():SetCanUse(uid, true)
  self.skills[uid] = use
  return uid
end

-- The handler of an exit: only the leader's step counts. Without a map it leads home.
function RPG:Exit(npc, map)
  if npc ~= mgr().Leader then return end
  if self.double then return T.Stage.Get():ShowTip(say("分身走不出这里。先把它收回来。")) end
  if map then mgr():SwitchMap(map, mgr().WorldFromMod) else self:ClickLeaveMap() end
end

function RPG:Find(nick)
  for _, object in pairs(mgr().RPGInfo.Objects) do
    local thing = object.rIdentity and object.rIdentity.nick == nick and object:GetRealThing()
    if thing and thing.IsValid then return thing end
  end
end

function RPG:CanWear(npc, item)
  local slot = npc:CheckEquipCell(item)
  return slot > 0 and slot < 2000 and (npc.IsDisciple or not item.IsFaBao)
end

function RPG:Give(name, count)
  local item = T.ThingMgr.Instance:AddItemThing(0, name, nil, count or 1)
  T.Stage.Get():ShowTip(say("得到了：{0} x{1}", {item.def.ThingName, item.Count}))
  if not mgr():PickBagThing(item) then T.World.Instance.map:DropItem(item, mgr().Leader.Key) end
end

function RPG:Attack(npc)
  npc:SetCamp(T.g_emFightCamp.Enemy)
  npc:FightWith(mgr().Leader)
end

function RPG:Heal()
  for _, npc in pairs(party()) do
    if not npc.IsDeath then
      npc.PropertyMgr.BodyData:RemoveAllDamange()
      npc:AddLing(npc.MaxLing)
    end
  end
end

-- For a while the player has a double of the leader, and the party waits unseen.
function RPG:Borrow(key)
  if self.double then return end
  local leader = mgr().Leader
  self.double, self.doubleSeconds = mgr():MakeEnterNpcCopy(key or self.map.doubleKey or leader.Key, leader.ID), BorrowedSeconds
  mgr():MakeNpcOverrideControl(self.double)
  self.copies = {}
  for _, item in pairs(self.double.Bag.m_lisItems) do
    local source = item:GetRPGSourceItem(self.double) or item -- what lies on the ground once it is dropped
    self.copies[item.ID], self.copies[source.ID] = item, source
  end
  self:showDoubleTime()
  self.recall = self:AddSkill(say("收回分身"), say("散去分身，回到众人身边。"), "icon/cycle", function() self:GiveBack() end)
end

-- The box runs on real time, so every step sets it right.
function RPG:showDoubleTime() mgr():SetCountDown(self.doubleSeconds, say("镜中之身"), say("时辰一到，分身自会散去。"), "") end

-- The double's gear is no more real than the double: what it lays aside fades.
function RPG:fadeCopies()
  for _, item in pairs(self.copies) do
    local slot = mgr().bags:IndexOf(item)
    if slot >= 0 then mgr():DeleBagThing(slot, false, true) end
    if item.IsValid and item.AtG then T.ThingMgr.Instance:RemoveThing(item) end
  end
end

-- Gear that the double has put on during the adventure is no copy: the party keeps it.
function RPG:dropRealGear()
  local real = {}
  for _, item in pairs(self.double.Bag.m_lisItems) do
    if not self.copies[item.ID] and not self.double.Equip:IsNormalWeapon(item) then real[#real + 1] = item end
  end
  for _, item in ipairs(real) do
    local source = item:GetRPGSourceItem(self.double)
    self.double.Equip:UnEquipItem(item, true)
    if source.AtG then mgr():KeepThing(source) end
  end
end

function RPG:GiveBack()
  if not self.double then return end
  self:fadeCopies()
  self:dropRealGear()
  self.double, self.skills[self.recall] = nil, nil
  mgr():RemoveMapSkillBtn(self.recall)
  mgr():HideCountDown()
  mgr():BackLastControl()
end
