-- Two players at the arena: one sends a disciple there, the other fights her by her code. Then the stones.
local adventures, player, steps, trips, services =
  require "adventures", require "player", require "steps", require "trips", require "services"
local T = CS.Tolvaran
services.start()
local function become(name) T.UserMgr.DwyUID, T.UserMgr.DwyUserName = "id of " .. name, name end
local function await(what, done) return player.waitUntil(what, done, 3000) end
local function yt() return adventures.mgr().YinTian end
become("Mei")
local ids = trips.sect(2)

local function stepUp()
  adventures.use(adventures.find("platform"))
  return steps.window("Wnd_YinTianTai").contentPane
end

local function told(text)
  local dialog = steps.window("Wnd_Message").UIInfo
  assert(dialog.m_text.text == T.TFMgr.Get(text), dialog.m_text.text)
  steps.confirm()
end

-- Mei's disciple becomes known.
adventures.enter("ArenaTerrace", ids)
steps.look("terrace")
local arena = stepUp()
steps.look("own")
player.press(arena.m_ruxuan)
await("the upload", function() return trips.again(ids[1]).ShareCode end)
told("角色入玄成功")
local code = trips.again(ids[1]).ShareCode
player.press(arena.m_n88)
told("已将分享码复制到粘贴板中。")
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
game.run(2)
assert(trips.again(ids[1]).ShareCode == code and yt().IsYtOpen, "the save has forgotten it")

-- Lan looks at her, and fights.
become("Lan")
trips.again(ids[2]).ShareCode = nil
trips.strengthen(trips.again(ids[2]))
adventures.enter("ArenaTerrace", {ids[2]})
arena = stepUp()
player.press(arena.m_ruxuan)
await("the upload", function() return trips.again(ids[2]).ShareCode end)
steps.confirm()
player.press(arena.m_Head:getChildAt(1))
steps.look("nobody")
player.press(arena.m_invite)
steps.answer("FFFF")
told("获取角色失败")
player.press(arena.m_invite)
steps.answer(code)
await("the opponent", function() return arena.m_n90.visible end)
steps.look("opponent")
player.press(arena.m_zhaolin)
steps.confirm()
game.run(3)
steps.look("fight")
trips.await("the fight is over", function() return not GameMain end, 0)
