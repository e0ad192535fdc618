#include "connection/module/host/ConnectorTable.h"

#include <algorithm>

#include "common/connections/IjtvObj.h"
#include "connection/module/dowels/IBoltBtBSloped.h"
#include "connection/module/dowels/IBoltSeismic.h"
#include "connection/module/rivets/IRivetBtBSloped.h"
#include "connection/module/rivets/IRivetSeismic.h"
#include "connection/module/shearplates/IShearPlateBtBSloped.h"
#include "platform/core/Text.h"

namespace {

constexpr FormatSection DowelSections[] = {
    {JointQuantity::Spacing, FormatUse::Input, "BoltSpacingInput"},
    {JointQuantity::Diameter, FormatUse::Report, "BoltDiameterTextOutput"},
    {JointQuantity::Diameter, FormatUse::Drawing, "BoltDiameterDiagramOutput"},
    {JointQuantity::FastenerLength, FormatUse::Report, "BoltLengthOutput"},
};
constexpr FormatSection RivetSections[] = {
    {JointQuantity::Spacing, FormatUse::Input, "RivetSpacingInput"},
    {JointQuantity::FastenerLength, FormatUse::Input, "RivetLengthInput"},
    {JointQuantity::FastenerLength, FormatUse::Report, "RivetLengthTextOutput"},
    {JointQuantity::FastenerLength, FormatUse::Drawing, "RivetLengthDiagramOutput"},
};
constexpr FormatSection ShearPlateSections[] = {
    {JointQuantity::Spacing, FormatUse::Input, "BoltSpacingInput"},
    {JointQuantity::Diameter, FormatUse::Report, "ShearPlateTextOutput"},
    {JointQuantity::Diameter, FormatUse::Drawing, "ShearPlateDiagramOutput"},
    {JointQuantity::FastenerLength, FormatUse::Report, "BoltLengthOutput"},
};

template <class Method>
std::unique_ptr<IMethod> Make(const IBeamToBeamSloped& joint) {
  return std::make_unique<Method>(joint);
}

const ConnectorKind Kinds[] = {
    {.fastener = JointFastener::Bolt,
     .interfaceId = ConnectorId::Bolts,
     .picture = "Bolts.svg",
     .title = 71,
     .description = 725,
     .caption = 331,
     .reportTitle = 332,
     .canadaOnly = false,
     .designsToCSA = false,
     .formatSections = DowelSections,
     .makeFaceGroup = Make<IBoltBtBSloped>,
     .makeSideGroup = Make<IBoltSeismic>},
    {.fastener = JointFastener::LagScrew,
     .interfaceId = ConnectorId::LagScrews,
     .picture = "LagScrews.svg",
     .title = 679,
     .description = 724,
     .caption = 686,
     .reportTitle = 687,
     .canadaOnly = false,
     .designsToCSA = false,
     .formatSections = DowelSections,
     .makeFaceGroup = Make<ILagScrewBtBSloped>,
     .makeSideGroup = Make<IBoltSeismic>},
    {.fastener = JointFastener::Rivet,
     .interfaceId = ConnectorId::TimberRivets,
     .picture = "TimberRivets.svg",
     .title = 6,
     .description = 743,
     .caption = 330,
     .reportTitle = 333,
     .canadaOnly = true,
     .designsToCSA = true,
     .formatSections = RivetSections,
     .makeFaceGroup = Make<IRivetBtBSloped>,
     .makeSideGroup = Make<IRivetSeismic>},
    {.fastener = JointFastener::ShearPlate,
     .interfaceId = ConnectorId::ShearPlates,
     .picture = "ShearPlates.svg",
     .title = 110,
     .description = 727,
     .caption = 335,
     .reportTitle = 334,
     .canadaOnly = false,
     .designsToCSA = false,
     .formatSections = ShearPlateSections,
     .makeFaceGroup = Make<IShearPlateBtBSloped>,
     .makeSideGroup = Make<IBoltSeismic>},
};

}  // namespace

const ConnectorKind* FindConnectorKind(std::string_view interfaceId) {
  for (const ConnectorKind& kind : Kinds)
    if (EqualNoCase(kind.interfaceId, interfaceId) && (IsCanada() || !kind.canadaOnly)) return &kind;
  return nullptr;
}

const ConnectorKind& GetConnectorKind(JointFastener fastener) {
  return *std::ranges::find(Kinds, fastener, &ConnectorKind::fastener);
}
