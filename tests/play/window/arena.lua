-- Two players at the arena: one sends a disciple there, the other fights her by her code. Then the stones.
local adventures, player, steps, trips, services =
  require "adventures", require "player", require "steps", require "trips", require "services"
local T = CS.Tolvaran
services.start()
services.use(services.settings:gsub("AccountAddress=%S+", "AccountAddress=")) -- so that the saves are anybody's
local function become(name) T.UserMgr.DwyUID, T.UserMgr.DwyUserName = "id of " .. name, name end
local function await(what, done) return player.waitUntil(what, done, 3000) end
local function yt() return adventures.mgr().YinTian end
local ids = trips.sect(2)

local function clickStone()
  local screen = T.Wnd_GameMain.Instance.UIInfo
  if screen.m_rpgmapinfo.selectedIndex == 0 then player.press(screen.m_n141) end -- the notes on the map lie over it
  game.frames(300)
  player.clickCell(adventures.find("platform").Key)
end

local function stepUp()
  clickStone()
  return await("the arena", function() return steps.shown("Wnd_YinTianTai") end).contentPane
end

-- Nobody comes for a player who hasn't signed in.
adventures.enter("ArenaTerrace", ids)
steps.look("terrace")
game.attend()
clickStone()
steps.told("应天台毫无回应。（没有连接论道服务，见不到别处的修行者。）")

-- Mei's disciple becomes known.
become("Mei")
local arena = stepUp()
steps.look("own")
local secret = "what a mod has hidden in her"
trips.again(ids[1]).EnemyTarget = secret
trips.again(ids[1]).ElixirFesistance:Add(secret, 1)
trips.again(ids[1]).PropertyMgr.Practice.MasterFlag = secret
trips.again(ids[1]).SpecailDesc = ("long"):rep(1000)
player.press(arena.m_ruxuan)
await("the upload", function() return trips.again(ids[1]).ShareCode end)
steps.told("角色入玄成功")
assert(trips.again(ids[1]).EnemyTarget == secret, "sharing her changes her")
local code = trips.again(ids[1]).ShareCode
player.press(arena.m_n88)
steps.told("已将分享码复制到粘贴板中。")
player.press(arena.m_Head:getChildAt(2))
steps.look("platform")
player.press(arena.m_n68)
assert(yt().IsYtOpen)
player.press(arena.m_frame.m_n5)
game.frames(20)
adventures.leave()
assert(trips.again(ids[1]).ShareCode == code and yt().IsYtOpen)
game.save("Arena")
game.load("Arena")
steps.told("游戏所用的服务发布了修补，已在这局游戏中运行。原来的存档会原样保留，此后的进度存入新的存档。")
game.run(2)
assert(trips.again(ids[1]).ShareCode == code and yt().IsYtOpen, "the save has forgotten it")

-- Lan looks at her, and fights.
become("Lan")
trips.again(ids[2]).ShareCode = nil
trips.strengthen(trips.again(ids[2]))
adventures.enter("ArenaTerrace", {ids[2]})
arena = stepUp()
local language = T.TFMgr.Instance.CurDef
language.FromMod = "French" -- in which "Send" may read "Look for herbs"
player.press(arena.m_ruxuan)
steps.window("Wnd_Message")
steps.look("asked-first")
game.frames(200)
assert(not trips.again(ids[2]).ShareCode, "she is shared before the player has read so")
steps.confirm()
language.FromMod = ""
await("the upload", function() return trips.again(ids[2]).ShareCode end)
steps.confirm()
player.press(arena.m_Head:getChildAt(1))
steps.look("nobody")
player.press(arena.m_invite)
steps.answer("FFFF")
steps.told("获取角色失败")
player.press(arena.m_invite)
steps.answer(code)
await("the opponent", function() return arena.m_n90.visible end)
local sent = T.World.Instance.FightOnline:GetNpcBodyDataString(code)
assert(sent:find('"RaceDefName|F":"Human"', 1, true) and not sent:find(secret, 1, true), "others get more than they see")
assert(#sent:match '"SpecailDesc|F":"([^"]*)' == 300, "others get whole letters")
steps.look("opponent")
player.press(arena.m_zhaolin)
steps.confirm()
game.run(3)
steps.look("fight")
player.press(player.captioned("登台").parent)
game.frames(10)
assert(not player.captioned("登台"), "another fight is offered before this one has ended")
steps.await("somebody has won", 320, function() return steps.shown("Wnd_Message") end)
steps.confirm()
local opponents = trips.npcs(function(npc) return npc.ShareCode == code end)
assert(#opponents == 0, "she is still here")

-- The logs of both players tell of the fight.
local function log()
  arena = stepUp()
  player.press(arena.m_Head:getChildAt(3))
  await("the log", function() return arena.m_page.selectedIndex == 3 end)
  game.frames(10)
  steps.look("log")
  return arena.m_n80
end
local function close()
  player.press(arena.m_frame.m_n5)
  game.frames(20)
end
assert(log().numItems == 1)

-- A script can't report a fight that never was. Then Lan loses the stones to Mei's disciple.
adventures.mgr().OnlineFightNpc:UploadFightResult(trips.again(ids[2]), code, 1, 1)
close()
yt().HasYt = 1
stepUp()
player.press(arena.m_Head:getChildAt(2))
player.press(arena.m_ningqu)
steps.confirm()
await("the defender", function() return not steps.shown("Wnd_YinTianTai") and adventures.mgr().Leader ~= trips.again(ids[2]) end)
game.run(1)
trips.kill(adventures.mgr().Leader)
steps.await("the stones are lost", 60, function() return steps.shown("Wnd_Message") end)
steps.confirm()
adventures.leave()
game.attend(false)
become("Mei")
game.run(2)
game.save("Arena")
game.load("Arena")
local function heard(id)
  for _, message in pairs(T.MessageMgr.Instance.m_mapLevelMsg) do
    if message._AttributID == id then return true end
  end
end
local function news(id)
  trips.await("message " .. id, function() return heard(id) end, 60)
end
news(34102)

-- The stones condense. Mei beats whoever comes for them, and claims those of the defence, once.
assert(yt().NextYinTian.Day >= T.World.Instance.DayCount + 27)
yt().NextYinTian.Day, yt().NextYinTian.DaySec = 0, 0
news(34103)
assert(yt().HasAwardYt)
adventures.enter("ArenaTerrace", {ids[1]})
local lines = log()
assert(lines.numItems == 2)
local line = lines:getChildAt(1)
assert(line.m_awardtype.selectedIndex == 1)
player.press(line.m_n0)
steps.confirm()
assert(yt().AwardFromRPGCount == 1 and line.m_awardtype.selectedIndex == 2)
player.press(arena.m_Head:getChildAt(2))
steps.look("ready")
player.press(arena.m_ningqu)
steps.confirm()
await("the rival", function() return not steps.shown("Wnd_YinTianTai") and adventures.mgr().Leader ~= trips.again(ids[1]) end)
game.run(1)
trips.kill(trips.npcs(function(npc) return npc.RPGFightType == 3 end)[1])
game.frames(60)
assert(yt().AwardFromRPGCount == 2 and not yt().HasAwardYt)
adventures.leave()
news(34101)
local stones = 0
for _, item in ipairs(trips.items("Item_LingStone")) do stones = stones + item.Count end
assert(stones >= 6000 and stones <= 18100, stones)
assert(yt().AwardFromRPGCount == 0 and yt():IsAwarded(2))
