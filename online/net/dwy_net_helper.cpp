/*
 * Prepares requests to the account service and checks the signature of its answers. The
 * constructor signs the form and sets up a NetHelper, which Post, Get and Delete then start. For
 * the check, signedPart picks the signed object from the answer, signedText turns its members into
 * text, and NetMgr::GetSign computes the signature to compare. That text must match the signer's
 * letter for letter, hence the care with blanks and escapes.
 */
#include "online/net/dwy_net_helper.h"

#include "core/json/json.h"
#include "core/log/log.h"
#include "core/text/convert.h"
#include "core/text/unicode.h"
#include "engine/web/web.h"
#include "game/g_env.h"
#include "online/net_mgr.h"
#include "online/user_mgr.h"

namespace Tolvaran {

namespace {

// With the clock at 1000, times from 940 to 1600 are accepted.
constexpr int OldestAnswer = 60, EarliestAnswer = 600;  // seconds; clocks differ

// Blanks go, and characters that are written by their number stand for themselves.
std::string plainJson(std::string_view json) {
  // Collects UTF-16 units until another character comes, because a character beyond the basic
  // range is written as two escapes that only convert correctly together.
  std::u16string units;
  std::string text;
  auto flush = [&] { text += fromUtf16(std::exchange(units, {})); };
  bool quoted = false;
  for (size_t i = 0; i < json.size(); ++i) {
    char c = json[i];
    uint16_t unit = 0;
    // All four digits must be there and be read as hexadecimal; otherwise the backslash is copied
    // like other text.
    if (quoted && c == '\\' && i + 5 < json.size() && json[i + 1] == 'u' &&
        std::from_chars(&json[i + 2], &json[i + 2] + 4, unit, 16).ptr == &json[i + 2] + 4) {
      units += char16_t(unit);
      i += 5;
      continue;
    }
    flush();
    if (c == '"') quoted = !quoted;
    if (!quoted && (c == ' ' || c == '\n' || c == '\r' || c == '\t')) continue;
    text += c;
    // Takes the character after a backslash along, so that an escaped quote doesn't count as the
    // end of the text.
    if (quoted && c == '\\' && i + 1 < json.size()) text += json[++i];
  }
  flush();
  return text;
}

std::string signedText(JsonReader& in) {
  switch (in.peek()) {
    case JsonReader::Kind::Text: return std::string(in.text());
    // Truth values are signed with a capital letter, unlike in JSON.
    case JsonReader::Kind::Boolean: return in.boolean() ? "True" : "False";
    case JsonReader::Kind::Object:
    case JsonReader::Kind::Array: return plainJson(in.skip());
    case JsonReader::Kind::Number:
      if (in.isWhole()) return std::to_string(in.integer());
      [[fallthrough]];
    // Null and numbers that aren't whole give an empty text, yet their names still enter the form.
    default: in.skip(); return {};
  }
}

// The signed part of an answer; of an error it is a text that holds JSON.
std::string signedPart(std::string_view content, bool isHttpError) {
  JsonReader in(content, "answer");
  in.beginObject();
  while (in.nextMember()) {
    // An error's message is unpacked as text, while data is taken as raw JSON, so both end up as
    // an object to parse.
    if (in.name() == (isHttpError ? "message" : "data")) return std::string(isHttpError ? in.text() : in.skip());
    in.skip();
  }
  return {};
}

}  // namespace

DwyNetHelper::DwyNetHelper(const std::string& path, NetForm form, bool isSilent, Checks checks,
                           std::vector<int> allowHttpErr, bool filedExit, int timeOut) {
  if (checks.DoFormSign) {
    // The timestamp goes in before signing, so that the signature covers it; the form is moved
    // away below, so both must be added here.
    form.emplace_back("timestamp", std::to_string(NetMgr::getTimeStamp()));
    form.emplace_back("sign", NetMgr::GetSign({form.begin(), form.end()}));
  }
  net = new NetHelper(GEnv::AccountAddress.str() + path, std::move(form), isSilent, 0, filedExit);
  net->CustomDealHttpErrCode = NetMgr::SpecialHttpErrorCode();
  net->AllowHttpErrCode = std::move(allowHttpErr);
  net->CodePropertyName = "statusCode";
  net->TimeOut = timeOut;
  if (checks.CheckResultSign) net->CheckResult = DefaultCheckSign;
  net->SetRequest = [](Engine::WebRequest& request) {
    // Login and token are read when the request is set up, not when the helper is built.
    if (UserMgr::get_IsLogin()) request.headers.push_back("Authorization: Bearer " + UserMgr::DwyToken.str());
  };
}

Task<> DwyNetHelper::Post() { return net->PostJson(); }
Task<> DwyNetHelper::Get() { return net->Get(); }
Task<> DwyNetHelper::Delete() { return net->Delete(); }

bool DwyNetHelper::DefaultCheckSign(std::string_view content, bool isHttpError) {
  if (content.empty()) return false;
  try {
    std::string part = signedPart(content, isHttpError), signature;
    // Covers a missing member as well as data that is no object, such as null or a list.
    if (part.empty() || part[0] != '{') return false;
    std::map<std::string, std::string> form;
    int64_t time = 0;
    JsonReader in(part, "answer");
    in.beginObject();
    while (in.nextMember()) {
      std::string name(in.name()), value = signedText(in);
      // The signature can't cover itself, so it stays out of the form.
      if (name == "sign") {
        signature = value;
        continue;
      }
      if (name == "timestamp") time = toValue<int>(value);
      // The msg of an error is not part of what is signed.
      if (!isHttpError || name != "msg") form[name] = value;
    }
    int64_t now = NetMgr::getTimeStamp();
    // A time of 0 means that the answer brought none.
    bool fresh = time != 0 && now - OldestAnswer <= time && time <= now + EarliestAnswer;
    return fresh && !signature.empty() && signature == NetMgr::GetSign(form);
  } catch (const std::exception& e) {
    KLog::Err("Check Err:{0}", e.what());
    // An answer that can't be parsed counts as one with a wrong signature.
    return false;
  }
}

}  // namespace Tolvaran
