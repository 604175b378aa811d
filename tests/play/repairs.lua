-- What the makers have published mends a loaded game, once. A repair that isn't signed, or isn't whole, leaves no trace.
local services, steps, trips = require "services", require "steps", require "trips"
local T = CS.Tolvaran
services.start()
local published = services.folder .. "/published/"

local function write(name, text) io.open(published .. name, "w"):write(text):close() end
local function stones() return trips.count("Item_LingStone") end
local function load()
  game.load("Mended")
  game.frames(60)
  game.run(1)
  return stones()
end

game.new{seed = "valley", size = 96, quiet = true}
local before = stones()
game.save("Mended")
game.frames(60)
assert(stones() == before, "a new game is mended")

write("functionList.txt", "head\nhead\n\n1_,_apology.lua\n2_9.5,_apology.lua\n3_,_apology.lua,missing.lua\n4_,_../keys.lua\n")
assert(load() == before, "a path in the list is followed")
write("functionList.txt", "head\nhead\n\n1_,_apology.lua\n2_9.5,_apology.lua\n3_,_apology.lua,missing.lua\n")
local slot = T.GameWatch.Instance.LoadFileID
assert(load() == before + 5, "the repair isn't made, or not only that one")
steps.autosave()
assert(T.GameWatch.Instance.LoadFileID ~= slot, "it is written over the save from before")
game.save("Mended")
assert(load() == before + 5, "it is made again")

-- The script of another repair under this one's name
write("functionList.txt", "head\nhead\n5_,_other.lua\n")
os.execute(("cp '%sapology.lua' '%sother.lua'"):format(published, published))
services.use((services.settings:gsub("ServicePublishing=%S+", "ServicePublishing=" .. ("A"):rep(43) .. "=")))
assert(load() == before + 5, "a script without the makers' signature runs")
services.use(services.settings)

-- What a repair lets wait goes on after loading, until its service is no longer named.
write("functionList.txt", "head\nhead\n6_,_waits.lua\n")
write("waits.lua", [[
service = REPAIRING_FROM
for i = 1, 500 do GameMain:GetMod("_TimeScript"):AddWait(i, "world:SetWorldFlag(7777, " .. i .. ")") end]])
local function repeats()
  local world = CS.Tolvaran.WorldLuaHelper()
  local before = world:GetWorldFlag(7777)
  game.run(5)
  return world:GetWorldFlag(7777) > before
end
load()
game.save("Mended")
load()
assert(repeats(), "a repair isn't finished after loading")

-- Whoever passes on a save can say of any script that it is a repair's.
write("functionList.txt", "head\nhead\n7_,_waits.lua\n")
load()
game.lua([[REPAIRING_FROM = service GameMain:GetMod("_TimeScript"):AddWait(1, "madeUp = 1") REPAIRING_FROM = nil]])
game.save("Mended")
load()
game.run(5)
assert(not game.lua("return madeUp"), "a save's word makes a repair of any script")
game.save("Mended")
services.use((services.settings:gsub("RepairAddress=%S+", "RepairAddress=")))
load()
assert(not repeats(), "a repair stays without its service")
services.use(services.settings)
services.stop()
assert(load() == before + 5, "the game waits for services that are away")
