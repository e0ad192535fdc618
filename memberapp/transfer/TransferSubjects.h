#pragma once
// The subjects of a transfer file. Each Exchange reads or writes, as its fields do.
#include "member/design/input/DesignSettings.h"
#include "memberapp/document/MemberContent.h"
#include "memberapp/transfer/TransferFields.h"

// Fields of the view section. Sizes come behind the names that they belong to.
void ExchangeProductNames(TransferFields& fields, WMember& member, bool withGrade = true);
void ExchangeSizes(TransferFields& fields, WMember& member);
void ExchangeCriteria(TransferFields& fields, WMember& member, WSSavedSettings& settings);
void ExchangeFireDesign(TransferFields& fields, WMember& member, WGravityDesignSettings& gravity);
void ExchangeGeometry(TransferFields& fields, WMember& member, const WGravityDesignSettings& gravity,
                      bool slopeAsPitch);
// Behind the geometry. False when the request describes none.
bool ReadSupports(const TransferFields& view, WMember& member);
void WriteSupports(TransferFields& view, const WMember& member);

// The loading section. `programName`: of the caller, for messages.
void ReadLoading(TransferFields& loading, MemberContent& content, const std::string& programName);
void WriteLoading(TransferFields& loading, MemberContent& content);

// A section with its ratios and reactions for the one that was checked, or for each that was found. Each has the
// `warnings`.
void WriteOutputData(XmlNode outputData, const WMember& designed, const DesignSettings& settings,
                     const std::string& warnings = {});
