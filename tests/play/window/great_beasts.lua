-- Each great beast comes by its event, changes its stage, loses a part and dies in its own way.
local player, steps, trips = require "player", require "steps", require "trips"
local T = CS.Tolvaran
for _, beast in ipairs{{29030, "Boss_Long", "horn"}, {29031, "Boss_Feng", "wing"}, {29032, "Boss_Zhulong", "eye"}} do
  local event, race, part = table.unpack(beast)
  local ids = trips.sect(2)
  for _, id in ipairs(ids) do trips.strengthen(trips.again(id)) end
  T.World.Instance.map:SetNoFog()
  T.GameEventMgr.Instance:TriggerEvent(event)
  local boss = trips.npcs(function(npc) return npc.RaceDefName == race and not npc.IsPart end)[1]
  local id = boss.ID
  T.UILogicMgr.Instance.BasicMode:SelectThing(boss)
  game.frames(40)
  local odds = T.Wnd_BossFouseWindow.Newest.UIInfo.m_odds.text
  assert((odds or ""):find(trips.again(ids[1]):GetName(), 1, true), "nobody tells who could fight it")
  steps.look("odds")
  local behind = trips.again(ids[1])
  behind:SetPostion(boss.Key + 2 * T.World.Instance.map.Size)
  game.frames(2)
  local met = T.NpcView.At(T.Vector3(behind.Pos.x, behind.Pos.y + 0.5, 0))
  assert(met:IndexOf(behind) < met:IndexOf(boss), "whoever stands behind the beast can't be clicked")
  T.UILogicMgr.Instance.BasicMode:SelectThing(nil)
  local news = T.MessageMgr.Instance
  local known = news.m_mapLevelMsg.Count
  news:AddMessage(33, {boss})
  player.waitUntil("its message", function() return news.m_mapLevelMsg.Count > known end, 60)
  T.Wnd_NormalMessageBox.Instance:Jump(news.m_mapLevelMsg[known], 0)
  game.frames(40)
  steps.look("told")
  local seenX, seenY = player.placeOfCell(boss.Key)
  assert(steps.shown("Wnd_BossFouseWindow") and game.hit{x = seenX, y = seenY} == T.UI.Root.instance(),
         "its message brings it below its own window")
  local landed, tale = boss.Key
  for _, message in pairs(news.m_mapLevelMsg) do tale = message._ChainEvents.Count > 0 and message or tale end
  boss:SetPostion(T.World.Instance.map:GetWalkableAround(landed, 50, true, 30))
  T.Wnd_NormalMessageBox.Instance:Jump(tale, 0)
  game.frames(40)
  assert(T.MapCamera.Instance:InScreen(boss.Pos), "the tale of its coming leads to where it was")
  boss:SetPostion(landed)
  local listed = T.Wnd_ItemSelectCommon.Instance
  T.MapCamera.Instance:LookKey(boss.Key)
  listed:SelectBind(T.GridMgr.Inst:Grid2Pos(boss.Key))
  game.frames(2)
  steps.look("listed")
  player.hover(listed.UIInfo)  -- the beast's panel doesn't cover it
  listed:Hide()
  T.UILogicMgr.Instance.BasicMode:SelectThing(nil)
  for _, ours in ipairs(ids) do trips.again(ours):FightWith(boss) end
  game.run(40)
  trips.lookAt(boss, race)
  local dens = T.ThingMgr.Instance:GetThingList(T.g_emThingType.Building, "Building_Dragon_Hole")
  assert((dens ~= nil) == (race == "Boss_Long"), "only the dragon digs a den")
  local limb = boss:GetFightPartNpc(part)
  assert(limb.MaxLing > 1000, "its part has no ling")
  T.UILogicMgr.Instance:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false,
                                   {trips.again(ids[1]), T.g_emIndividualCommandType.Attack})
  game.frames(2)
  steps.look("aim")
  assert(T.Wnd_GameMain.Instance.SearchMainPanel.UIInfo.m_n164:getChild("Enemy").showing, "a great beast is no enemy")
  local sign = player.find(function(shown) return shown.text == limb:GetName() and shown.m_State end)
  local x, y = player.placeOf(sign)
  player.click(x - 28, y)  -- beside the part itself
  assert(T.UILogicMgr.Instance:GetCurMode().lastthing == limb, "a click on a part's sign means something else")
  game.frames(10)
  steps.look("aimed")
  assert(T.Wnd_GameMain.Instance.UIInfo.m_thinginfo2.m_odds.showing, "whoever aims at a part isn't told who could fight")
  T.UILogicMgr.Instance:ToDefaultMode()
  assert(T.GameUlt.GetAttackTargetByPos2(limb.ViewPos, boss) == limb, "its part can't be aimed at")
  assert(boss:GetFightDriverTempDataInt("_Stage") == 0)

  game.save("beast")
  game.load("beast")
  boss = trips.again(id)
  local function strike(target, damage) target:ReduceLingDamage(damage, T.g_emElementKind.None, true, "", trips.again(ids[1])) end
  boss:AddLing(boss.MaxLing * 0.45 - boss.LingV)
  trips.await("it changes", function() return boss:GetFightDriverTempDataInt("_Stage") > 0 end, 30)
  trips.await("its part breaks", function()
    if not boss:CheckFightPart(part) then return true end
    strike(boss:GetFightPartNpc(part), 1e6)
  end, 400)
  trips.await("it rages", function() return boss.PropertyMgr:FindModifier("Boss_Rage") end, 30)
  trips.lookAt(boss, "rage")
  T.MessageMgr.Instance.InFightB = T.MessageMgr.Instance.InFightB + 1  -- with another one
  trips.await("it falls", function()
    if not boss.IsValid or boss.IsCorpse then return true end
    strike(boss, 1e7)
  end, 90)
  game.run(10)
  assert(T.MessageMgr.Instance.InFightB == 1, "one death ends two fights")
  steps.look("fallen")
  game.load(game.save("corpse"))
  assert(#trips.npcs(function(npc) return npc.IsPart or npc.IsBoss end) == 0)
  assert(T.World.Instance:GetIllustratedHandbookNum(race) == 1, "the lore says nothing of it")
  local tales = 0
  for _, message in pairs(T.MessageMgr.Instance.m_mapLevelMsg) do
    if message._IsRemove and message._ChainEvents.Count > 0 then tales = tales + 1 end
  end
  assert(tales == 1, "its tale is lost")
end
