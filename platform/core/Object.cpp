#include "platform/core/Object.h"

#include <map>
#include <stdexcept>

namespace {
std::map<std::string, std::unique_ptr<CRuntimeClass>, std::less<>>& Registry() {
  static std::map<std::string, std::unique_ptr<CRuntimeClass>, std::less<>> classes;
  return classes;
}
}  // namespace

const CRuntimeClass& RegisterClass(CRuntimeClass description) {
  auto& known = Registry()[description.name];
  if (known) throw std::logic_error("two classes are named " + description.name);
  known = std::make_unique<CRuntimeClass>(std::move(description));
  return *known;
}

const CRuntimeClass* CRuntimeClass::Find(std::string_view name) {
  const auto found = Registry().find(name);
  return found == Registry().end() ? nullptr : found->second.get();
}

bool CRuntimeClass::IsDerivedFrom(const CRuntimeClass& other) const {
  for (const CRuntimeClass* type = this; type; type = type->base) {
    if (type == &other) return true;
  }
  return false;
}

const CRuntimeClass& CObject::Class() {
  static const CRuntimeClass& known = RegisterClass({"CObject", 0, nullptr, nullptr});
  return known;
}
