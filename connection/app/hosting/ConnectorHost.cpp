#include "connection/app/hosting/ConnectorHost.h"

#include <optional>

#include "common/edition/CustomerOptions.h"
#include "connection/app/hosting/BinderoMessages.h"
#include "connection/app/hosting/BinderoSettings.h"
#include "platform/core/Errors.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"

namespace {

constexpr struct {
  std::string_view guid, file;
} ModuleFiles[] = {
    {"7720D540-077B-101B-9DE0-04021C007002", "Jxbb.so"},  {"38D7F220-0742-101B-9DE0-04021C007002", "Jxbb.so"},
    {"0002942F-0000-0000-C000-000000000046", "TJxbb.so"}, {"00029410-0000-0000-C000-000000000046", "Jxbc.so"},
    {"0002941F-0000-0000-C000-000000000046", "TJxbc.so"}, {"00029430-0000-0000-C000-000000000046", "Jxcb.so"},
    {"0002943F-0000-0000-C000-000000000046", "TJxcb.so"}, {"00029440-0000-0000-C000-000000000046", "Jxct.so"},
    {"0002944F-0000-0000-C000-000000000046", "TJxct.so"}, {"00029450-0000-0000-C000-000000000046", "Jxbs.so"},
    {"0002945F-0000-0000-C000-000000000046", "TJxbs.so"}, {"0002946F-0000-0000-C000-000000000046", "Jxgn.so"},
    {"00029460-0000-0000-C000-000000000046", "TJxgn.so"},
};

struct ConnectorFailure {
  int message;
  std::string detail;
};

std::string DescribeFailure(const ConnectorFailure& failure) {
  return LoadText(BinderoMessage::ModuleUnusable) + "\n" + failure.detail + "\n" + LoadText(failure.message);
}

int GetFailureMessage(ModuleResult result) {
  switch (result) {
    case ModuleResult::LibraryNotFound:
    case ModuleResult::NoEntryPoint: return BinderoMessage::LibraryNotFound;
    case ModuleResult::ClassNotKnown: return BinderoMessage::ClassNotKnown;
    case ModuleResult::NoInterface: return BinderoMessage::NoInterface;
    case ModuleResult::NoAggregation: return BinderoMessage::NoAggregation;
    case ModuleResult::OutOfMemory: return BinderoMessage::OutOfMemory;
    case ModuleResult::InvalidArgument: return BinderoMessage::InvalidArgument;
    case ModuleResult::AccessDenied: return BinderoMessage::AccessDenied;
    case ModuleResult::Unexpected: return BinderoMessage::Unexpected;
    case ModuleResult::Ok: break;
  }
  return BinderoMessage::Indeterminate;
}

Counted<IClassFactory> LoadFactory(const ConnectorDefn& connector, const std::string& moduleFolder) {
  const std::string file = GetModuleFileName(connector.classId);
  if (file.empty()) throw ConnectorFailure{BinderoMessage::ClassNotKnown, connector.classId};
  const std::string path = JoinPath(moduleFolder, file);
  Counted<IClassFactory> factory;
  std::string reason;
  const ModuleResult result = GetClassFactory(path, connector.classId, factory, &reason);
  if (result != ModuleResult::Ok)
    throw ConnectorFailure{GetFailureMessage(result), reason.empty() ? path : path + ": " + reason};
  return factory;
}

Counted<IjtvObj> CreateConnectorObject(const ConnectorDefn& connector, const BinderoSettings& settings) {
  IUnknown* made = nullptr;
  const ModuleResult result =
      LoadFactory(connector, settings.moduleFolder)->CreateInstance(nullptr, connector.interfaceId, made);
  if (result != ModuleResult::Ok)
    throw ConnectorFailure{GetFailureMessage(result), connector.name + " " + connector.interfaceId};
  if (!made) throw ConnectorFailure{BinderoMessage::NullObject, connector.name};

  Counted<IjtvObj> object(static_cast<IjtvObj*>(made));
  try {
    object->SetUnits(DisplayUnitSystem);
    object->ReadSettings(settings.profilePath);
    object->SetCustomerOptions(GetEdition());
    object->SetO86Edition(settings.o86Edition);
  } catch (const SuiteError& error) {
    throw ConnectorFailure{BinderoMessage::Unexpected, error.what()};
  }
  return object;
}

}  // namespace

std::string GetModuleFileName(const std::string& classId) {
  for (const auto& [guid, file] : ModuleFiles)
    if (classId.find(guid) == 1) return std::string(file);  // at 1, since `classId` has a brace before the identifier
  return {};
}

void ConnectorHost::CheckConnectors(const CTopologyDefn& topology) {
  connectorObjects_.clear();
  std::optional<ConnectorFailure> first;
  for (const ConnectorDefn& connector : topology.connectors) {
    try {
      connectorObjects_.push_back(CreateConnectorObject(connector, settings_));
    } catch (const ConnectorFailure& failure) {
      connectorObjects_.emplace_back();
      if (!first) first = failure;
    }
  }
  if (GetUsableConnectors().empty())
    ShowWarning(BinderoMessage::NoMethod, first ? DescribeFailure(*first) : "");
  else if (first)
    ShowError(first->message, first->detail);
}

IjtvObj* ConnectorHost::GetConnectorObject(int connector) const {
  return connector >= 0 && connector < std::ssize(connectorObjects_) ? connectorObjects_[connector].Get() : nullptr;
}

std::vector<int> ConnectorHost::GetUsableConnectors() const {
  std::vector<int> usable;
  for (int n = 0; n < std::ssize(connectorObjects_); ++n)
    if (connectorObjects_[n]) usable.push_back(n);
  return usable;
}

void ConnectorHost::ApplySettings() const {
  for (const int n : GetUsableConnectors()) {
    connectorObjects_[n]->SetUnits(DisplayUnitSystem);
    connectorObjects_[n]->SetO86Edition(settings_.o86Edition);
  }
}
