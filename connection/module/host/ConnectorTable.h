#pragma once
// The table of connectors, with a row for each kind of fastener.
#include <memory>
#include <span>
#include <string_view>

#include "connection/module/host/ConnectorFormats.h"

class IBeamToBeamSloped;
class IMethod;

enum class JointFastener { Bolt, LagScrew, Rivet, ShearPlate };

struct ConnectorKind {
  using MakeMethod = std::unique_ptr<IMethod> (*)(const IBeamToBeamSloped& joint);

  JointFastener fastener;
  const char* interfaceId;
  const char* picture;                           // file in resources/jtv/pictures
  int title, description, caption, reportTitle;  // numbers of texts in the string table
  bool canadaOnly;                               // not available in the US
  bool designsToCSA;
  std::span<const FormatSection> formatSections;
  MakeMethod makeFaceGroup, makeSideGroup;
};

// Returns the kind of connector with this interface, or null if this country has none.
const ConnectorKind* FindConnectorKind(std::string_view interfaceId);
const ConnectorKind& GetConnectorKind(JointFastener fastener);
