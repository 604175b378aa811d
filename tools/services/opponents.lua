-- Gives new services somebody to fight in the arena: five disciples, from a beginner on.
--   build/work/tolvaran --headless tools/services/opponents.lua FOLDER      while the services of FOLDER run
package.path = "tests/play/lib/?.lua;" .. package.path
local T = CS.Tolvaran
local cultivators, services, trips = require "cultivators", require "services", require "trips"

local settings = assert(io.open(arg[0] .. "/genv.txt"), "no services have run in this folder"):read("a")
services.use(settings:gsub("AccountAddress=%S+", "AccountAddress="))
-- Of each owner one is met at a time, and none of those who haven't signed in while there are others. Whoever knows an
-- owner's secret could replace her disciple.
local function newOwner()
  local secret = io.open("/dev/urandom", "rb"):read(16):gsub(".", function(c) return ("%02x"):format(c:byte()) end)
  local signIn = io.popen(("python3 -c 'import sys, urllib.request; urllib.request.urlopen(sys.argv[1], sys.stdin.buffer.read())'"
    .. " '%s/account/sign-in'"):format(settings:match("AccountAddress=(%S+)")), "w")
  signIn:write(('{"key": "%s"}'):format(secret))
  assert(signIn:close(), "the services don't answer")
  return secret
end
T.UserMgr.DwyUserName = T.GEnv.DeveloperName

game.new{seed = "valley", size = 96, people = 5, quiet = true}
local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
local ways = {{"Gong_1_Shui"}, {"Gong_8_Jin"}, {"Gong_9_Mu", "Gold"}, {"Gong_1_Shui", "Thunder"}, {"Gong_8_Jin", "God"}}
for i, way in ipairs(ways) do
  local npc = people[i - 1]
  npc.Practice:Up2Disciple(way[1])
  if way[2] then cultivators.reach(npc, way[2]) end
  cultivators.prepare(npc, 4 * i)
  npc.Practice.DaoHang = (i - 1) ^ 3 * 10
  if i > 1 then trips.arm(npc, 2 * i) end
  T.UserMgr.DwyUID = newOwner()
  local request = T.CommentMgr.Instance:LaunchCommentNetworkForUploadNpc("rpgworld", npc)
  assert(request, "the services can't be asked")
  while request.IsWaitReceive do game.frames(1) end
  print(assert(npc.ShareCode, "the services don't answer"), npc:GetName(), T.World.Instance:GetNpcFightPower(npc))
end
