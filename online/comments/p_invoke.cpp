/*
 * Builds the addresses and the encrypted questions for the comment service. A question starts as a
 * format with numbered places; its values are escaped, filled in, encrypted with the service's key
 * and written as Base64. New and changed comments also get an id, made from shortened parts and
 * encrypted in the same way. Nothing is sent from here and no state is kept between calls.
 */
#include "online/comments/p_invoke.h"

#include "core/crypto/crypto.h"
#include "core/crypto/key_settings.h"
#include "core/crypto/public_key.h"
#include "core/text/units.h"
#include "engine/web/web.h"
#include "game/g_env.h"

namespace Tolvaran {

using Engine::Web;

namespace {

// A value must not end itself: only the signs of the format are escaped, the rest stays short.
std::string valueText(const Arg& value) {
  std::string text;
  for (char c : value.text()) {
    // Going sign by sign escapes each one once, so the percent signs that are added are not
    // escaped again: "a=5%" becomes "a%3D5%25".
    if (c == '%' || c == '&' || c == '=')
      text += c == '%' ? "%25" : c == '&' ? "%26" : "%3D";
    else
      text += c;
  }
  return text;
}

// A CryptoError is logged and ends in an empty result, so callers have to test for that before
// they send. Other exceptions pass through.
Str encrypted(std::string_view text) {
  try {
    return Base64::Encode(encryptFor(KeySettings::current().ServiceMessages, text));
  } catch (const CryptoError& e) { KLog::Err("the comment service: {0}", e.what()); }
  return {};
}

template <class... Values>
Str question(const char* format, const Values&... values) {
  // Only the values are escaped; the & and = of the format have to stay, as they part the keys.
  // Values go in by position, so their order must follow the numbers in the format.
  return encrypted(formatText(format, valueText(values)...));
}

// Each part is cut to its first 20 units, which bounds the text to encrypt: a message of 30 units
// gives only its first 20. The marks IF1 to IF3 divide the parts, which are not escaped here.
Str commentId(const Str& userID, const Str& msg, const Str& timestamp) {
  auto part = [](const Str& text) { return firstUnits(text, PInvoke::IFLength); };
  return encrypted(formatText("{0}IF1{1}IF2{2}IF3{3}", part(userID), part(msg), part(timestamp), ""));
}

// The path is appended as it is, so it has to bring its leading slash.
Str address(const char* path) { return "http://" + GEnv::CommentAddress + path; }

}  // namespace

Str PInvoke::MessageAddress() { return address("/Control/addMsg.ashx"); }

// This is a plain address and no encrypted question, so the values are escaped by the rules of the
// web and not by valueText.
Str PInvoke::GetFightDataDownloadUrl(const Str& userID, const Str& key) {
  return address("/Control/fightdata.ashx?user_id=") + Web::escaped(userID.str()) + "&key=" + Web::escaped(key.str());
}

Str PInvoke::GenCommentName(const List<Str>& commentNamePrefixes) { return joinText("", commentNamePrefixes); }

// Only the name is shortened, to 50 units; the user's id stays whole, as it is the key that
// parsing must give back.
Str PInvoke::GenCommentPlayerNetworkID(const Str& userName, const Str& userID) {
  return formatText("{0}{1}{2}", firstUnits(userName, NetworkUserNameLengthLimit), std::string(1, NetworkIDSplitChar),
                    userID);
}

PInvoke::Player PInvoke::ParseCommentPlayerNetworkID(const Str& id) {
  // The last split sign counts, as a name may contain one: "a|b|77" gives the name "a|b" and the
  // key "77". This holds as long as the user's id has none.
  size_t split = id.sv().rfind(NetworkIDSplitChar);
  if (split == std::string_view::npos) return {};
  return {id.sv().substr(0, split), id.sv().substr(split + 1)};
}

Str PInvoke::GenCommentNetworkUriFormatForGet(const Str& userID, const Str& msgType, int page, int limit,
                                              const Str& mode, const Str& culture) {
  return question("action=get&user_id={0}&msg_type={1}&page={2}&limit={3}&mode={4}&culture={5}&cmk=&cmv=", userID,
                  msgType, page, limit, mode, culture);
}

// The message is not part of data; of its text only the beginning goes into the id. The two are
// encrypted separately, so one can be empty while the other is not.
PInvoke::NewComment PInvoke::GenCommentNetworkUriFormatForAdd(const Str& userID, const Str& msgType, const Str& culture,
                                                              int platform, const Str& msg, const Str& timestamp) {
  Str data = question("action=add&user_id={0}&msg_type={1}&culture={2}&platform={3}&timestamp={4}&cmk=&cmv=", userID,
                      msgType, culture, platform, timestamp);
  return {data, commentId(userID, msg, timestamp)};
}

Str PInvoke::GenCommentNetworkUriFormatForLike(const Str& userID, const Str& msgType, int isLike, int platform) {
  return question("action=like&user_id={0}&msg_type={1}&is_like={2}&platform={3}&cmk=&cmv=", userID, msgType, isLike,
                  platform);
}

Str PInvoke::GenCommentNetworkUriFormatForSum(const Str& userID, int platform) {
  return question("action=sum&user_id={0}&platform={1}&cmk=&cmv=", userID, platform);
}

PInvoke::NewComment PInvoke::GenCommentNetworkUriFormatForModify(const Str& userID, const Str& msg,
                                                                 const Str& timestamp) {
  return {question("action=modify&user_id={0}&timestamp={1}&cmk=&cmv=", userID, timestamp),
          commentId(userID, msg, timestamp)};
}

Str PInvoke::GenCommentNetworkUriFormatForHide(const Str& userID) {
  return question("action=hide&user_id={0}&cmk=&cmv=", userID);
}

Str PInvoke::GenCommentNetworkUriFormatForUploadNpc(const Str& userID, const Str& type, const Str& name,
                                                    const Str& desc, const Str& school, int npcid, int worldid,
                                                    const Str& timestamp) {
  // The timestamp travels under the key cmk here, which the other questions send without a value.
  return question(
      "action=npcfight&user_id={0}&type={1}&name={2}&desc={3}&school={4}&npcid={5}&worldid={6}&cmk={7}&cmv=", userID,
      type, name, desc, school, npcid, worldid, timestamp);
}

}  // namespace Tolvaran
