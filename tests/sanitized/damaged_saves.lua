-- Saves with cut or changed bytes: each loads and runs, or is refused with a reason. damaged_saves.lua [SHARE SHARES]
local crowd, saves = require "crowd", require "saves"
local Count = tonumber(os.getenv("TOLVARAN_DAMAGED")) or os.getenv("TOLVARAN_LONG") and 300 or 30
local share, shares = 0, 1
if arg.Count == 2 then share, shares = tonumber(arg[0]), tonumber(arg[1]) end

math.randomseed(1)
game.new{seed = "valley", size = 96}
crowd.area("Storage", 4, 2)
crowd.orderAtRandom(20)
game.run(40)
local name = game.save("whole")
local file, head, body = game.file(name), saves.parts(name)

local function pick(list) return list[math.random(#list)] end
local function replace(text, from, to, new) return text:sub(1, from - 1) .. new .. text:sub(to + 1) end

-- Changes one of the places that fit a pattern. Places that look alike count as one, or plants would get all damage.
local function change(pattern, how)
  local kinds, places = {}, {}
  return function(text)
    if #kinds == 0 then
      local from, after = text:match(pattern)
      while from do
        local kind = text:sub(math.max(1, from - 16), from + 16):gsub("[%d.,-]", "")
        if not places[kind] then kinds[#kinds + 1], places[kind] = kind, {} end
        table.insert(places[kind], {from, after})
        from, after = text:match(pattern, from)
      end
    end
    local from, after = table.unpack(pick(places[pick(kinds)]))
    local found = text:sub(from, after - 1)
    local before, new = text:sub(math.max(1, from - 40), from - 1), how(found)
    return replace(text, from, after - 1, new), ("%s[%s => %s]"):format(before, found:sub(1, 40), new)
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

local function number() return pick{"0", "-1", "7", "9215", "9216", "99999", "2147483647", "-2147483648"} end
local function misspelt(word) return "X" .. word:sub(2) end
local function null() return "null" end

-- These leave the text readable, so that the objects and managers meet the damage.
local InBody = {
  cut, noise,
  change(':()%-?%d[%d.]*()', number),
  change('%[()%-?%d[%d.]*()', number),
  change('"Ns":%[%d+,%d+,()%d+()', number),  -- the cell of a thing
  change('"()[%w_]+()|?[FP]?":[{[]', misspelt),
  change(':"()[%w_.]+()"', misspelt),
  change('[[,:]()%b{}()', null),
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
      bytes, what = pick(InBody)(body)
      saves.write(file, head .. bytes)
      damaged = game.adopt(file)
    end
    print("case " .. case .. ": " .. what)
    local before = saves.read(game.file(damaged))
    local well, why = pcall(game.load, damaged)
    if well then
      game.run(30)
      loaded = loaded + 1
    else
      assert(why:find("the game can't be loaded: "), why)
      assert(not pcall(game.hash), "a half-loaded game runs")
      refused = refused + 1
    end
    assert(saves.read(game.file(damaged)) == before, "the damaged file is not kept")
    if damaged ~= name then os.remove(game.file(damaged)) end
  end
end
print(("%d loaded, %d refused"):format(loaded, refused))

saves.write(file, head .. body)
game.errors()
game.load(name)
game.run(2)
assert(game.errors() == "", "refused saves leave their traces in the next game")
