#pragma once
// What the comment service is asked. A question is a text of keys and values that only the service can read; it travels
// as the field "data". Each of these answers with that field, empty if it can't be made.

namespace Tolvaran {

struct PInvoke {
  static constexpr char NetworkIDSplitChar = '|';
  static constexpr int NetworkUserNameLengthLimit = 50;
  static constexpr int IFLength = 20;  // of each part of a comment's id

  struct Player {
    Str name, key;
  };
  struct NewComment {
    Str data, id;
  };

  static Str MessageAddress();
  static Str GetFightDataDownloadUrl(const Str& userID, const Str& key);

  static Str GenCommentName(const List<Str>& commentNamePrefixes);
  static Str GenCommentPlayerNetworkID(const Str& userName, const Str& userID);
  static Player ParseCommentPlayerNetworkID(const Str& id);  // both null if it is none

  static Str GenCommentNetworkUriFormatForGet(const Str& userID, const Str& msgType, int page, int limit,
                                              const Str& mode, const Str& culture);
  static NewComment GenCommentNetworkUriFormatForAdd(const Str& userID, const Str& msgType, const Str& culture,
                                                     int platform, const Str& msg, const Str& timestamp);
  static Str GenCommentNetworkUriFormatForLike(const Str& userID, const Str& msgType, int isLike, int platform);
  static Str GenCommentNetworkUriFormatForSum(const Str& userID, int platform);
  static NewComment GenCommentNetworkUriFormatForModify(const Str& userID, const Str& msg, const Str& timestamp);
  static Str GenCommentNetworkUriFormatForHide(const Str& userID);
  static Str GenCommentNetworkUriFormatForUploadNpc(const Str& userID, const Str& type, const Str& name = {},
                                                    const Str& desc = {}, const Str& school = {}, int npcid = 0,
                                                    int worldid = 0, const Str& timestamp = {});
};

}  // namespace Tolvaran
