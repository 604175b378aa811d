#pragma once
// The account's saved games, as the account service keeps them: small files with a name. Answers come between frames.

namespace Tolvaran {

enum class SavedGameStatus {
  Success = 1,
  TimeoutError = -1,
  InternalError = -2,
  AuthenticationError = -3,
  BadInputError = -4
};

struct SavedGameMetadata {
  std::string Filename;
  int64_t TotalTimePlayed = 0;        // seconds
  int64_t LastModifiedTimestamp = 0;  // seconds since 1970
};

class SavedGames {
 public:
  static constexpr size_t LargestGame = 3 << 20;

  template <class... Answer>
  using Done = std::function<void(SavedGameStatus, Answer...)>;

  static void FetchAllSavedGames(Done<std::vector<SavedGameMetadata>> done);
  static void Open(const std::string& name, Done<SavedGameMetadata> done);  // an absent one is made
  static void CommitUpdate(const SavedGameMetadata& game, int64_t playedSeconds, std::string data, Done<> done);
  static void ReadBinaryData(const SavedGameMetadata& game, Done<std::string> done);
  static void Delete(const SavedGameMetadata& game);
};

}  // namespace Tolvaran
