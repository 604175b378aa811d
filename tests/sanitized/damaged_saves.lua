-- Saves with cut or changed bytes: each loads and runs, or is refused with a reason. damaged_saves.lua [SHARE SHARES]
local colony, saves = require "colony", require "saves"
local Count = tonumber(os.getenv("TOLVARAN_DAMAGED")) or os.getenv("TOLVARAN_LONG") and 300 or 30
local share, shares = 0, 1
if arg.Count == 2 then share, shares = tonumber(arg[0]), tonumber(arg[1]) end

math.randomseed(1)
game.new{seed = "valley", size = 96}
colony.area("Storage", 4, 2)
colony.orderAtRandom(20)
game.run(40)
local name = game.save("whole")
local file, head, body = game.file(name), saves.parts(name)

local function replace(text, from, to, new) return text:sub(1, from - 1) .. new .. text:sub(to + 1) end

-- Changes one of the places that fit a pattern, each as likely as the other.
local function change(pattern, how)
  return function(text)
    local places = {}
    for from, found, after in text:gmatch(pattern) do places[#places + 1] = {from, found, after} end
    local from, found, after = table.unpack(places[math.random(#places)])
    local new = how(found)
    return replace(text, from, after - 1, new), ("%s[%s => %s]"):format(text:sub(math.max(1, from - 40), from - 1), found:sub(1, 40), new)
  end
end

local function cut(text)
  local length = math.random(0, #text - 1)
  return text:sub(1, length), "cut at " .. length
end

local function noise(text)
  local at = math.random(#text)
  return replace(text, at, at, string.char((text:byte(at) + math.random(255)) % 256)), "byte " .. at
end

local Numbers = {"0", "-1", "7", "9215", "9216", "99999", "2147483647", "-2147483648"}
local function number() return Numbers[math.random(#Numbers)] end
local function misspelt(word) return "X" .. word:sub(2) end
local function null() return "null" end

-- These leave the text readable, so that the objects and managers meet the damage.
local InBody = {
  cut, noise,
  change(':()(%-?%d[%d.]*)()', number),
  change('%[()(%-?%d[%d.]*)()', number),
  change('"Ns":%[' .. ('%-?%d+,'):rep(2) .. '()(%d+)()', number),
  change('"()([%w_]+)()|?[FP]?":[{[]', misspelt),
  change('"()([%w_]+)()|?[FP]?":[{[]', misspelt),
  change(':"()([%w_.]+)()"', misspelt),
  change('[[,]()(%b{})()', null),
}

local loaded, refused = 0, 0
for case = 1, Count do
  if case % shares == share then
    math.randomseed(case * 7919)
    math.random()
    local damaged, bytes, what = name
    if case % 5 == 0 then  -- as a disk does it
      local spoil = case % 10 == 0 and cut or noise
      bytes, what = spoil(case % 15 == 0 and head or head .. body)
      saves.write(file, case % 15 == 0 and spoil == noise and bytes .. body or bytes)
    else  -- with a digest that fits
      bytes, what = InBody[math.random(#InBody)](body)
      saves.write(file, head .. bytes)
      damaged = game.adopt(file)
    end
    print("case " .. case .. ": " .. what)
    local before = saves.read(game.file(damaged))
    local well, why = pcall(game.load, damaged)
    if well then
      game.run(2)
      loaded = loaded + 1
    else
      assert(why:find("the game can't be loaded: "), why)
      assert(not pcall(game.hash), "a half-loaded game runs")
      refused = refused + 1
    end
    assert(saves.read(game.file(damaged)) == before, "the damaged file is not kept")
  end
end
print(("%d loaded, %d refused"):format(loaded, refused))

saves.write(file, head .. body)
game.errors()
game.load(name)
game.run(2)
assert(game.errors() == "", "refused saves leave their traces in the next game")
