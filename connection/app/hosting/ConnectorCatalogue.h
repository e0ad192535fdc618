#pragma once
// The connections that Bindero offers, and the module that designs each of them. There are four levels: main menus,
// their sub-menus, topologies and connectors.
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

struct ConnectorDefn {
  std::string name, classId, interfaceId;
};

struct CTopologyDefn {
  std::string bitmapName, caption, name;
  uint32_t code = 0;  // bits of TopologyCode
  std::vector<ConnectorDefn> connectors;

  // Returns the index in `connectors`, or -1.
  int FindConnector(const std::string& classId, const std::string& interfaceId) const;
};

struct ConnectorSubMenu {
  std::string name;
  std::vector<CTopologyDefn> topologies;
};

// A main menu of the catalogue, with its sub-menus.
struct CConnectorSubDefn {
  std::string name;
  std::vector<ConnectorSubMenu> subMenus;
};

// A place in the catalogue. The levels that aren't chosen are -1.
struct ConnectionChoice {
  int menuIndex = -1, subMenuIndex = -1, topologyIndex = -1, connectorIndex = -1;

  ConnectionChoice WithConnector(int connector) const { return {menuIndex, subMenuIndex, topologyIndex, connector}; }
  bool HasSameTopology(const ConnectionChoice& other) const { return WithConnector(-1) == other.WithConnector(-1); }
  bool operator==(const ConnectionChoice&) const = default;
};

struct ConnectorCatalogue {
  static constexpr int LargestPicture = 115;  // pixels; limit for the width and height of a topology's picture

  // Loads the catalogue. Returns nothing if the file is missing or damaged, and tells the user so.
  static std::optional<ConnectorCatalogue> LoadConnectorTypes(const std::string& path);

  const CTopologyDefn* GetTopology(const ConnectionChoice& choice) const;  // null: no topology is chosen
  // Returns the topologies of the whole catalogue, or only those of the menu or sub-menu that `within` names.
  std::vector<ConnectionChoice> ListTopologies(const ConnectionChoice& within = {}) const;
  std::optional<ConnectionChoice> FindTopology(uint32_t code) const;
  // Completes a choice: if a sub-menu has only one topology, or a topology only one connector, that one is chosen too.
  ConnectionChoice Complete(ConnectionChoice choice) const;

  int pictureSize = 96;
  std::vector<CConnectorSubDefn> menus;
};
