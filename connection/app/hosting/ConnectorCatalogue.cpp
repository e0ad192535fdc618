#include "connection/app/hosting/ConnectorCatalogue.h"

#include <algorithm>
#include <cstdlib>

#include "connection/app/hosting/BinderoMessages.h"
#include "platform/core/Path.h"
#include "platform/core/Profile.h"
#include "platform/core/Text.h"

namespace {

constexpr const char* MainSection = "Connector Types";
constexpr int MostEntries = 256;  // limit for the menus, topologies or connectors in one list of the file

struct CatalogueFault {
  int message;
  std::string section;
};

int ReadCount(const Profile& file, const std::string& section, const char* key, int missing) {
  return std::min(file.GetInt(section, key, missing), MostEntries);
}

CTopologyDefn ReadTopology(const Profile& file, const std::string& section, int number) {
  const std::string codeText = file.Get(section, Format("Code%d", number), "0");
  CTopologyDefn topology;
  topology.bitmapName = file.Get(section, Format("Bmp%d", number));
  topology.caption = file.Get(section, Format("Caption%d", number));
  topology.name = file.Get(section, Format("Name%d", number));
  topology.code = static_cast<uint32_t>(std::strtoll(codeText.c_str(), nullptr, 10));
  const int count = ReadCount(file, codeText, "NumJTVs", 0);
  for (int n = 1; n <= count; ++n) {
    topology.connectors.push_back({file.Get(codeText, Format("Name%d", n)), file.Get(codeText, Format("CLSID%d", n)),
                                   file.Get(codeText, Format("IID%d", n))});
  }
  return topology;
}

ConnectorSubMenu ReadSubMenu(const Profile& file, const std::string& name) {
  const int count = ReadCount(file, name, "NumTopologies", -1);
  if (count < 1) throw CatalogueFault{BinderoMessage::NoTopologies, name};
  ConnectorSubMenu subMenu{name, {}};
  for (int n = 1; n <= count; ++n) subMenu.topologies.push_back(ReadTopology(file, name, n));
  return subMenu;
}

CConnectorSubDefn ReadMainMenu(const Profile& file, const std::string& name) {
  const int count = ReadCount(file, name, "NumMenuOptions", -1);
  if (count < 0) throw CatalogueFault{BinderoMessage::NoSubMenus, name};
  CConnectorSubDefn menu{name, {}};
  if (count == 0) menu.subMenus.push_back(ReadSubMenu(file, name));
  for (int n = 1; n <= count; ++n) menu.subMenus.push_back(ReadSubMenu(file, file.Get(name, Format("SubMenu%d", n))));
  return menu;
}

bool Admits(int chosen, int index) {
  return chosen < 0 || chosen == index;
}

}  // namespace

int CTopologyDefn::FindConnector(const std::string& classId, const std::string& interfaceId) const {
  for (int n = 0; n < std::ssize(connectors); ++n)
    if (connectors[n].classId == classId && connectors[n].interfaceId == interfaceId) return n;
  return -1;
}

std::optional<ConnectorCatalogue> ConnectorCatalogue::LoadConnectorTypes(const std::string& path) {
  try {
    if (!FileExists(path)) throw CatalogueFault{BinderoMessage::CatalogueMissing, path};
    const Profile file(path);
    ConnectorCatalogue catalogue;
    catalogue.pictureSize = std::min(file.GetInt("Bitmaps", "Size", catalogue.pictureSize), LargestPicture);
    if (catalogue.pictureSize <= 0) throw CatalogueFault{BinderoMessage::InvalidPictureSize, "Bitmaps"};
    const int count = ReadCount(file, MainSection, "NumMenuOptions", 0);
    if (count == 0) throw CatalogueFault{BinderoMessage::NoMainMenus, MainSection};
    for (int n = 1; n <= count; ++n)
      catalogue.menus.push_back(ReadMainMenu(file, file.Get(MainSection, Format("Main%d", n))));
    return catalogue;
  } catch (const CatalogueFault& fault) {
    ShowError(fault.message, fault.section);
    return std::nullopt;
  }
}

const CTopologyDefn* ConnectorCatalogue::GetTopology(const ConnectionChoice& choice) const {
  const auto at = [](const auto& list, int index) {
    return index >= 0 && index < std::ssize(list) ? &list[index] : nullptr;
  };
  const CConnectorSubDefn* menu = at(menus, choice.menuIndex);
  const ConnectorSubMenu* subMenu = menu ? at(menu->subMenus, choice.subMenuIndex) : nullptr;
  return subMenu ? at(subMenu->topologies, choice.topologyIndex) : nullptr;
}

std::vector<ConnectionChoice> ConnectorCatalogue::ListTopologies(const ConnectionChoice& within) const {
  std::vector<ConnectionChoice> found;
  for (int m = 0; m < std::ssize(menus); ++m)
    for (int s = 0; s < std::ssize(menus[m].subMenus); ++s)
      for (int t = 0; t < std::ssize(menus[m].subMenus[s].topologies); ++t)
        if (Admits(within.menuIndex, m) && Admits(within.subMenuIndex, s) && Admits(within.topologyIndex, t))
          found.push_back({m, s, t});
  return found;
}

std::optional<ConnectionChoice> ConnectorCatalogue::FindTopology(uint32_t code) const {
  for (const ConnectionChoice& choice : ListTopologies())
    if (GetTopology(choice)->code == code) return choice;
  return std::nullopt;
}

ConnectionChoice ConnectorCatalogue::Complete(ConnectionChoice choice) const {
  if (choice.subMenuIndex >= 0 && choice.topologyIndex < 0 && ListTopologies(choice).size() == 1)
    choice.topologyIndex = 0;
  const CTopologyDefn* topology = GetTopology(choice);
  if (topology && topology->connectors.size() == 1) choice.connectorIndex = 0;
  return choice;
}
