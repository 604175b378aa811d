// What the makers publish: notices, repairs and commands. It is edited in FOLDER/published. Everything but the notices
// has a signature beside it, under its name with ".sig".
#include <filesystem>

#include "core/files/file_io.h"
#include "tools/services/service.h"

namespace Tolvaran::Services {

namespace fs = std::filesystem;

// The program lies in a build tree somewhere below the source.
static fs::path shipped() {
  for (fs::path folder = fs::read_symlink("/proc/self/exe"); folder.has_relative_path(); folder = folder.parent_path())
    if (fs::exists(folder / "tools/services/published")) return folder / "tools/services/published";
  throw std::runtime_error("tools/services/published is missing");
}

static const Requests published([](Service& service) {
  fs::copy(shipped(), service.published(), fs::copy_options::recursive | fs::copy_options::skip_existing);
  // /functionList.txt, /CMD/list.txt, /Notice/[EN]notice_android.txt, /wells.lua.sig
  service.get(R"(/((?:CMD/|Notice/)?[\w\[\]-][\w\[\].-]*\.(?:txt|lua))(\.sig)?)", [&](auto& request, auto& response) {
    std::string name = request.matches[1];
    auto content = readFile(service.published() + "/" + name);
    if (!content) throw Refusal(404, "no such file");
    bool signature = request.matches[2].matched;
    response.set_content(signature ? service.keys.signatureOf(name, *content) : *content, "text/plain; charset=utf-8");
  });
});

}  // namespace Tolvaran::Services
