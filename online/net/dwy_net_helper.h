#pragma once
#include "online/net/net_helper.h"

namespace Tolvaran {

// A question to the account service, which signs its answers: new DwyNetHelper("/echo", {{"text", "a"}}, true)
class DwyNetHelper : public Object {
 public:
  struct Checks {
    bool CheckResultSign = false;  // the answer must be signed and fresh
    bool DoFormSign = false;       // the question is
  };
  DwyNetHelper(const std::string& path, NetForm form, bool isSilent, Checks checks = {true, true},
               std::vector<int> allowHttpErr = {}, bool filedExit = true, int timeOut = 10);

  Task<> Post();
  Task<> Get();
  Task<> Delete();

  g_emRequestState get_State() const { return net->State; }
  const std::optional<std::string>& get_Result() const { return net->Result; }
  int get_Code() const { return net->Code; }

  // Whether the service has sent this answer, and not long ago.
  static bool DefaultCheckSign(std::string_view content, bool isHttpError);

  Ref<NetHelper> net;
};

}  // namespace Tolvaran
