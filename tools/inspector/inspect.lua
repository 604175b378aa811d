-- Looks into a game that was started with --test --inspector [PORT], and changes it while it runs:
--   tolvaran --headless tools/inspector/inspect.lua FOLDER [PORT]
-- FOLDER is the player's folder of that game. Then type commands; objects are named or numbered as `objects` lists them.
local R = CS.Tolvaran.RemoteDebugger
local Data, Cmd = R.ShowPanelDataSet, R.NetCmd
local client, answered = R.NetClient(), false

R.S2CHandlers.OnUpdateData = function() answered = true end
R.S2CHandlers.OnLog = function(text) answered = true end

local function await(seconds)
  local limit = game.clock() + seconds
  repeat
    game.frames(1)
    client:Update()
  until answered or not client.IsConnected or game.clock() > limit
end

-- Requests without an answer end after a moment, in which an error would come.
local function ask(cmd, text, seconds)
  answered = false
  client:SendText(cmd, text or "")
  await(seconds or 1)
end

local function list(json) return '["' .. json:gsub('[\\"]', '\\%0') .. '"]' end

local function find(name)
  if Data.ms_GameObjDict.Count == 0 then ask(Cmd.C2S_CmdQueryAllObjs, nil, 10) end
  for id, object in pairs(Data.ms_GameObjDict) do
    if tostring(id) == name or object.m_szName == name then return object end
  end
  error("there is no object " .. tostring(name), 0)
end

local function component(object, name)
  ask(Cmd.C2S_QueryComponent, R.IObject.Serialize(find(object)))
  for _, found in pairs(Data.ms_currentSelectComps) do
    if found.m_szName:match("[^.]+$") == name then return found end
  end
  error("it has no component " .. tostring(name), 0)
end

local function properties(object, name)
  ask(Cmd.C2S_GetComponentProperty, R.IObject.Serialize(component(object, name)))
  return Data.ms_currentPropertys
end

local function activate(name, active)
  local object = find(name)
  object.m_bActive = active
  ask(Cmd.C2S_CmdSetObjActive, R.IObject.Serialize(object))
end

local function printTree(id, depth)
  local object = Data.ms_GameObjDict[id]
  if not object then return end
  print(("%s%d %s%s"):format(("  "):rep(depth), id, object.m_szName, object.m_bActive and "" or " (hidden)"))
  for _, child in pairs(object.m_childrenID) do printTree(child, depth + 1) end
end

local commands = {
  {"objects", "", function()
    ask(Cmd.C2S_CmdQueryAllObjs, nil, 10)
    for _, root in pairs(Data.ms_lstRootRDObjs) do printTree(root.m_nInstanceID, 0) end
  end},
  {"hide", "OBJECT", function(object) activate(object, false) end},
  {"show", "OBJECT", function(object) activate(object, true) end},
  {"layer", "OBJECT NUMBER", function(name, layer)
    local object = find(name)
    object.m_nLayer = tonumber(layer)
    local cmd = R.Cmd(1000 + #object.m_szName * 6)
    cmd:WriteNetCmd(Cmd.C2S_CmdSetObjLayer)
    cmd:WriteString(R.IObject.Serialize(object))
    cmd:WriteInt32(0)
    answered = false
    client:SendCmd(cmd)
    await(1)
  end},
  {"components", "OBJECT", function(object)
    ask(Cmd.C2S_QueryComponent, R.IObject.Serialize(find(object)))
    for _, found in pairs(Data.ms_currentSelectComps) do
      print(found.m_szName:match("[^.]+$") .. (found.m_bEnable and "" or " (off)"))
    end
  end},
  {"properties", "OBJECT COMPONENT", function(object, name)
    for _, property in pairs(properties(object, name)) do
      property:Serializer()
      print(("%s %s = %s"):format(property.m_szTypeName, property.m_szValueName, tostring(property.m_value)))
    end
  end},
  {"set", "OBJECT COMPONENT PROPERTY VALUE", function(object, name, member, value)
    for _, property in pairs(properties(object, name)) do
      if property.m_szValueName == member then
        property.m_value = value
        property:DeSerializer()
        return ask(Cmd.C2S_ModifyComponentProperty, list(R.IObject.Serialize(property)))
      end
    end
    error("it has no property " .. tostring(member), 0)
  end},
  {"lua", "TEXT", function(...)
    answered = false
    client:SendLua(table.concat({...}, " "))
    await(5)
  end},
  {"run", "COMMAND [ARGUMENT ...]", function(...) ask(Cmd.C2S_CustomCmd, table.concat({...}, " ")) end},
  {"fps", "", function() ask(Cmd.C2S_GetFPS, nil, 20) end},
  {"profile", "", function() ask(Cmd.C2S_EnableProfiler, nil, 5) end},
}

local function run(line)
  local words = {}
  for word in line:gmatch("%S+") do words[#words + 1] = word end
  for _, command in ipairs(commands) do
    if command[1] == words[1] then return command[3](table.unpack(words, 2)) end
  end
  for _, command in ipairs(commands) do print(command[1], command[2]) end
end

local file = assert(io.open(arg[0] .. "/inspector.token"))
client:Connect("127.0.0.1", arg.Count > 1 and tonumber(arg[1]) or 4996, file:read("a"))
file:close()
for line in io.lines() do
  local done, trouble = pcall(run, line)
  if not done then print(trouble) end
  if not client.IsConnected then error("the game has closed the connection", 0) end
end
