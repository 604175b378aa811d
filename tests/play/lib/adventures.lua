-- Stays in the worlds of adventures, without the windows.
local player, trips = require "player", require "trips"
local T = CS.Tolvaran
local adventures = {}

function adventures.mgr() return T.RPGMapMgr.Instance end

-- Of the game's scripts on the present map
function adventures.find(nick)
  for _, object in pairs(adventures.mgr().RPGInfo.Objects) do
    local thing = object.rIdentity.nick == nick and object:GetRealThing()
    if thing and thing.IsValid then return thing end
  end
end

local function running() return T.MainManager.Instance and T.MainManager.Instance.Runing and not T.GameWatch.Instance.Saving end

function adventures.arrive(count)
  player.waitUntil("map " .. count, function()
    return T.RPGMapMgr.RPGNow and T.RPGMapMgr.RPGNow.SwitchMapCount == count and running()
  end, 3000)
  return adventures.mgr().Leader
end

function adventures.beHome()
  player.waitUntil("the party to be home", function() return not T.RPGMapMgr.RPGNow and running() end, 3000)
end

function adventures.enter(world, ids)
  local party = {}
  for i, id in ipairs(ids) do party[i] = trips.again(id) end
  adventures.mgr():EnterRPGWorld(party, world)
  return adventures.arrive(1)
end

function adventures.switch(map)
  local count = T.RPGMapMgr.RPGNow.SwitchMapCount
  adventures.mgr():SwitchMap(map)
  return adventures.arrive(count + 1)
end

function adventures.leave()
  adventures.mgr():LeaveRPGWorld()
  adventures.beHome()
end

-- The leader does the option of this name, or the first, and is through with it.
function adventures.use(thing, name)
  local mgr = adventures.mgr()
  for _, opt in pairs(mgr:GetRPGObjByThingID(thing.ID).opts) do
    if not name or opt.template == name then
      assert(mgr:CheckOpt(mgr.Leader, thing, opt), "the option is refused")
      mgr:DoRPGOpt(mgr.Leader, thing, opt)
      game.run(1)
      return trips.await((name or "the option") .. " is done", function() return not mgr:IsDoingOpt() end, 60)
    end
  end
  error(thing:GetName() .. " has no option " .. tostring(name))
end

return adventures
