#pragma once
// Which connections Bindero offers, and which module designs each: main menus, their sub-menus, topologies, connectors.
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

struct ConnectorDefn {
  std::string name, classId, interfaceId;
};

struct CTopologyDefn {
  std::string bitmapName, caption, name;
  uint32_t code = 0;  // see TopologyCode
  std::vector<ConnectorDefn> connectors;

  int FindConnector(const std::string& classId, const std::string& interfaceId) const;  // -1 none
};

struct ConnectorSubMenu {
  std::string name;
  std::vector<CTopologyDefn> topologies;
};

// A main menu.
struct CConnectorSubDefn {
  std::string name;
  std::vector<ConnectorSubMenu> subMenus;
};

// A place in the catalogue; -1 from the level on that is not chosen.
struct ConnectionChoice {
  int menuIndex = -1, subMenuIndex = -1, topologyIndex = -1, connectorIndex = -1;

  ConnectionChoice WithConnector(int connector) const { return {menuIndex, subMenuIndex, topologyIndex, connector}; }
  bool HasSameTopology(const ConnectionChoice& other) const { return WithConnector(-1) == other.WithConnector(-1); }
  bool operator==(const ConnectionChoice&) const = default;
};

struct ConnectorCatalogue {
  static constexpr int LargestPicture = 115;  // pixels

  // None when the file is missing or damaged, which the user was told.
  static std::optional<ConnectorCatalogue> LoadConnectorTypes(const std::string& path);

  const CTopologyDefn* GetTopology(const ConnectionChoice& choice) const;  // null: none chosen
  // Every topology at or below the choice, in the catalogue's order.
  std::vector<ConnectionChoice> ListTopologies(const ConnectionChoice& within = {}) const;
  std::optional<ConnectionChoice> FindTopology(uint32_t code) const;
  // A sub-menu with one topology stands for that topology, and a topology with one connector for that connector.
  ConnectionChoice Complete(ConnectionChoice choice) const;

  int pictureSize = 96;
  std::vector<CConnectorSubDefn> menus;
};
