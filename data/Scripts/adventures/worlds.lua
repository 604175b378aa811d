-- What happens on the game's own adventures. Their maps are laid out by tools/adventures.
local T = CS.Tolvaran
local say = T.TFMgr.Get
local RPG = GameMain:GetMod("RPG")
local function mgr() return T.RPGMapMgr.Instance end
local function tip(text) T.Stage.Get():ShowTip(text) end
local function map(name)
  RPG.maps[name] = {ofGame = true}
  return RPG.maps[name]
end

RPG.worlds.SunkenPalace = {first = "PalaceShore"}
RPG.worlds.MirrorValley = {first = "MirrorPath"}
RPG.worlds.BanditFort = {first = "FortGate"}
RPG.worlds.BeyondTheSky = {first = "SkyStair"}
RPG.worlds.NightMarket = {first = "NightMarket"}
RPG.worlds.Fight = {first = "FortYard"} -- only a developers' command leads there

-- The sunken palace: the water presses on the spirit, and the tide comes back.

local Hall, LowTide, Respite, Partings = map("PalaceHall"), 300, 60, 3

function Hall:showTide()
  mgr():SetCountDown(self.tide, say("涨潮"), say("潮水回来时，留在宫里的人都会被冲回岸上。"), say("潮水回来了。"))
end

function Hall:Enter(rules)
  rules.LingSubp, rules.NoRecoveryLing, rules.NpcPickItemNotify = 0.001, true, 1
  rules:AddImmunity(T.g_emElementKind.Shui)
  self.tide, self.partings = LowTide, Partings
  self:showTide()
  RPG:AddSkill(say("避水诀"), say("把潮水再挡住一分钟。每次入宫可用三回。"), "icon/big-wave", function(uid)
    if self.partings == 0 or not self.tide then return end
    self.tide, self.partings = self.tide + Respite, self.partings - 1
    self:showTide()
    mgr():SetSkillCD(uid, 1)
    mgr():SetCanUse(uid, self.partings > 0)
  end)
end

function Hall:Step(dt)
  if not self.tide then return end
  self.tide = self.tide - dt
  if self.tide > 0 then return self:showTide() end -- the box runs on real time, the tide on the game's
  self.tide = nil
  mgr():SwitchMap("PalaceShore")
end

function Hall:Picked(_, item)
  if item == RPG:Find("pearl") then RPG:Tell(say("夜明珠一离开石台，满殿的水声都停了一停。")) end
end

-- Mirror Valley: no treasure flies on its path, and at its lake only a double gets behind the rocks.

local Path, Lake = map("MirrorPath"), map("MirrorLake")

function Path:Enter(rules) rules.NoFabao = true end

Path.fumes = {
  StayInTrap = function(_, _, npc)
    npc:AddLing(-0.2 * npc.MaxLing)
    tip(say("瘴气入体，胸口一阵发闷。"))
  end,
}

function Lake:Enter(rules)
  rules.NoSkill, rules.NoNpcDrop, rules.LimitDamage = true, true, 1
  for _, point in pairs(mgr().RPGInfo.Points) do
    if point.rIndentity.nick == "double" then self.doubleKey = point.key end
  end
end

RPG.R.Operation.DrawBolt = {
  IsValid = function() return RPG:Find("barrier") ~= nil end,
  GetAni = function() return "gain" end,
  GetDuration = function() return 2 end,
  GetIcon = function() return "icon/hand" end,
  GetDisplayName = function() return say("拔闩") end,
  Act = function()
    T.ThingMgr.Instance:RemoveThing(RPG:Find("barrier"))
    RPG:Tell(say("门闩拔开了，石壁上的门从此敞着，众人都能进去。"))
  end,
}

-- Blackwind Fort: there is no time to dress a wound, and the band lasts as long as its chief.

local Yard = map("FortYard")

function Yard:Enter(rules) rules.NoRecovery = true end

Yard.chief = {
  OnLostAct = function(self, chief)
    if self.scattered then return end
    self.scattered = true
    RPG:Tell(say("寨主已倒，喽啰们一哄而散。古道从此太平了。"))
    RPG:SetFlag(RPG:GoneFlag(chief.ID), true)
    for _, object in pairs(mgr().RPGInfo.Objects) do
      local npc = object.rIdentity.group == "band" and object:GetRealThing()
      if npc and npc ~= chief and npc.IsValid and npc.CanDoAction then T.ThingMgr.Instance:RemoveThing(npc) end
    end
  end,
}

-- The ghost market goes by the watchman's bell: at the third stroke its northern lane opens.

local Market, LastWatch, LampLing = map("NightMarket"), 3, 0.1

Market.bell = {
  EnterTrap = function(self)
    self.watch = (self.watch or 0) + 1
    if self.watch > LastWatch then return end
    T.Stage.Get():ShowEffect("Effect/System/ripple", RPG:Find("bell").Pos)
    if self.watch < LastWatch then return tip(say("更夫敲了一更。")) end
    T.ThingMgr.Instance:RemoveThing(RPG:Find("gate"))
    RPG:Tell(say("三更了。北巷的门自己开了。"))
  end,
}

Market.shrine = {
  EnterTrap = function(_, _, bearer)
    T.Stage.Get():ShowEffect("Effect/Practice/absorb", bearer.Pos, 2)
    for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do npc:AddLing(LampLing * npc.MaxLing) end
  end,
}

-- Beyond the sky: the gate opens for a good answer, or over its keeper.

local Stair = map("SkyStair")

function Stair:Enter(rules) rules.Back2LifeC = 1 end

Stair.keeper = {OnLostAct = function() RPG:SetFlag("SkyGateOpen", true) end}

Stair.gate = {
  EnterTrap = function(self, _, npc)
    if npc ~= mgr().Leader or self.arrived then return end
    if not RPG:GetFlag("SkyGateOpen") then return tip(say("门还关着。守门人正看着你们。")) end
    self.arrived = true
    GameMain:GetMod("Finale"):Arrive()
  end,
}
