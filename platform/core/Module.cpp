#include "platform/core/Module.h"

#include <dlfcn.h>

#include "platform/core/Path.h"

ModuleResult GetClassFactory(const std::string& library, const std::string& classId, Counted<IClassFactory>& factory,
                             std::string* reason) {
  const std::string path = FindPath(library);
  // For a name without a folder, the system would search its own folders.
  const std::string file = path.find('/') == std::string::npos ? "./" + path : path;
  void* handle = path.empty() ? nullptr : dlopen(file.c_str(), RTLD_NOW | RTLD_LOCAL | RTLD_NODELETE);
  if (!handle) {
    const char* error = path.empty() ? "There is no such file." : dlerror();
    if (reason) *reason = error ? error : "";
    return ModuleResult::LibraryNotFound;
  }
  const auto entry = reinterpret_cast<ModuleEntry>(dlsym(handle, "GetClassObject"));
  if (!entry) return ModuleResult::NoEntryPoint;
  IClassFactory* made = nullptr;
  const ModuleResult result = entry(classId.c_str(), &made);
  if (result != ModuleResult::Ok) return result;
  factory = Counted<IClassFactory>(made);
  return made ? ModuleResult::Ok : ModuleResult::Unexpected;
}
