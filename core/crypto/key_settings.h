#pragma once
// Keys and passwords that stored files depend on. A settings file may give others; files written with one set
// can only be read with the same set.
#include <optional>
#include <string>

#include "core/state/puts_back.h"

namespace Tolvaran {

class KIniObject;

struct KeySettings {
  std::string SaltKey = "tv9#Qm2!xR7$kLe4";             // 16 characters
  std::string VIKey = "@7Gw!p5Zs3Hd&8Kc";               // 16 characters
  std::string DefaultKey = "Tolvaran-general-key-24b";  // 24 characters
  std::string DefaultIV = "general-start-16";           // 16 characters
  std::string TextFilePassword = "Settings/Language/Text/Shared/Base/plain_v1.txt";
  std::string AccountHead = "acct>hG4!mW8x_o:";                                   // before an account's id
  std::string AccountTail = "<Bq2-tY7.uN5+eK1=rD9~cV3^jX6*zP0%sL8&fT4#wM2@gH7$";  // and after it
  // Heads of saves, heads of a player's other files, and what stands in those files
  std::string SaveHead = "luvtdgD_W1+_In81L%JK6yc+jecsbln.Ak2vnXK6+#Zy2GKl!POyJV9!Y_#ZGW*N ";
  std::string UserHead =
      "GPzEyoL8*Es*_aJd-wy_XxQPpl&H#8ACyjkz*4#jmBQlm7k#nI4&pS!hZ!FC8ZrXbeg-fT"
      "3pG_=+h8msM!lc+T1ah9sdbEl7oX8nrEHA";
  std::string PlayerData = "kJnsrUgB*h!cpqIuRh:WlMkU6ag5t-Z#j3aoeWqeHGw%lif";
  std::string Comments = "q7#Lw";  // the player's comments that the service hasn't sent back yet
  // Of the services, which print their own
  std::string ServiceShared;      // signs questions and answers of the account service
  std::string ServiceMessages;    // modulus that encrypts comments and fights, Base64
  std::string ServiceTransfer;    // password of stored texts that aren't for everybody's eyes
  std::string ServicePublishing;  // proves what was published: lists, repairs, commands; Base64

  static KeySettings& current();
  void Load(const KIniObject& ini, bool withRecords = true);  // from its section "Keys"

  // Settings in the player's folder may come from anybody, and go again: what is stored never depends on their keys.
  // Files that were written with them all the same can be read as long as they are there.
  static void usePlayers(const KIniObject& ini);
  static void forgetPlayers();
  // Reads something stored: `read` throws where the keys are wrong.
  template <class Read>
  static auto withEither(Read read) {
    try {
      return read();
    } catch (const std::exception&) {
      if (!players_ || meanwhile_) throw;
    }
    const Meanwhile others(meanwhile_, &*players_);
    return read();
  }

 private:
  static std::optional<KeySettings> players_;
  static thread_local KeySettings* meanwhile_;
};

}  // namespace Tolvaran
