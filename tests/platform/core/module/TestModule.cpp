// A module with one class, whose objects have a single interface.
#include "platform/core/Module.h"
#include "platform/core/Text.h"

namespace {

class Greeter : public CountedObject<IUnknown> {
 public:
  ModuleResult QueryInterface(std::string_view id, IUnknown*& object) override {
    if (id != "greeter") return ModuleResult::NoInterface;
    AddRef();
    object = this;
    return ModuleResult::Ok;
  }
};

class GreeterFactory : public CountedObject<IClassFactory> {
 public:
  ModuleResult QueryInterface(std::string_view, IUnknown*&) override { return ModuleResult::NoInterface; }
  ModuleResult CreateInstance(IUnknown* outer, std::string_view id, IUnknown*& object) override {
    if (outer) return ModuleResult::NoAggregation;
    const Counted<Greeter> made(new Greeter);
    return made->QueryInterface(id, object);
  }
};

}  // namespace

SUITE_MODULE_ENTRY(const char* classId, IClassFactory** factory) {
  if (!EqualNoCase(classId, "{AB}")) return ModuleResult::ClassNotKnown;
  *factory = new GreeterFactory;
  return ModuleResult::Ok;
}
