#pragma once
// The connector objects of one document: one for each connector of its topology that a module can create.
#include <string>
#include <vector>

#include "common/connections/IjtvObj.h"

struct BinderoSettings;
struct CTopologyDefn;

// Returns the file name of the module that provides a class, or an empty text if the suite has no such class.
std::string GetModuleFileName(const std::string& classId);

class ConnectorHost {
 public:
  explicit ConnectorHost(const BinderoSettings& settings) : settings_(settings) {}

  // Deletes all connector objects, and creates new ones for the connectors of this topology. If several of them cannot
  // be created, the user gets only one message.
  void CheckConnectors(const CTopologyDefn& topology);
  void ReleaseAllConnectorObjects() { connectorObjects_.clear(); }

  IjtvObj* GetConnectorObject(int connector) const;  // null: no module could create this connector
  std::vector<int> GetUsableConnectors() const;
  // Passes the current display units and edition of CSA O86 to all connector objects.
  void ApplySettings() const;

 private:
  const BinderoSettings& settings_;
  std::vector<Counted<IjtvObj>> connectorObjects_;
};
