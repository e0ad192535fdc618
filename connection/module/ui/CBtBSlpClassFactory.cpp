#include "connection/module/ui/CBtBSlpClassFactory.h"

#include "connection/module/ui/CjtvObj.h"

namespace {

constexpr char USClassId[] = "{0002945F-0000-0000-C000-000000000046}";
constexpr char CanadaClassId[] = "{00029450-0000-0000-C000-000000000046}";
constexpr char ClassFactoryId[] = "{00000001-0000-0000-C000-000000000046}";

class CBtBSlpClassFactory final : public CountedObject<IClassFactory> {
 public:
  ModuleResult QueryInterface(std::string_view id, IUnknown*& object) override {
    return AnswerInterface(*this, ClassFactoryId, id, object);
  }

  ModuleResult CreateInstance(IUnknown* outer, std::string_view id, IUnknown*& object) override {
    object = nullptr;
    if (outer) return ModuleResult::NoAggregation;
    const ConnectorKind* kind = FindConnectorKind(id);
    if (!kind) return ModuleResult::NoInterface;
    object = new CjtvObj(*kind);
    return ModuleResult::Ok;
  }
};

}  // namespace

ModuleResult GetSlopedBeamFactory(SlopedBeamModule module, const char* classId, IClassFactory** factory) {
  if (!classId || !factory) return ModuleResult::InvalidArgument;
  const bool canadian = module == SlopedBeamModule::Canada;
  if (canadian != IsCanada() || !EqualNoCase(classId, canadian ? CanadaClassId : USClassId))
    return ModuleResult::ClassNotKnown;
  *factory = new CBtBSlpClassFactory;
  return ModuleResult::Ok;
}
