#pragma once
// The connector objects of one document: one for each connector of its topology that a module can make.
#include <string>
#include <vector>

#include "common/connections/IjtvObj.h"

struct BinderoSettings;
struct CTopologyDefn;

// The file in the module folder that serves a class id; empty for an id that is none of the suite's.
std::string GetModuleFileName(const std::string& classId);

class ConnectorHost {
 public:
  explicit ConnectorHost(const BinderoSettings& settings) : settings_(settings) {}

  // Loads the modules and makes their objects anew. However many fail, the user gets one message.
  void CheckConnectors(const CTopologyDefn& topology);
  void ReleaseAllConnectorObjects() { connectorObjects_.clear(); }

  IjtvObj* GetConnectorObject(int connector) const;  // null: not usable
  std::vector<int> GetUsableConnectors() const;
  // Hands the present units and O86 edition to every object.
  void ApplySettings() const;

 private:
  const BinderoSettings& settings_;
  std::vector<Counted<IjtvObj>> connectorObjects_;
};
