#pragma once
// Functions that read and write the parts of a transfer file, such as sizes or supports. An Exchange function reads if
// its `fields` were made with TransferFields::Reading, and writes if they were made with TransferFields::Writing.
#include "member/design/input/DesignSettings.h"
#include "memberapp/document/MemberContent.h"
#include "memberapp/transfer/TransferFields.h"

// These functions read or write the fields that describe the beam or column itself. Call ExchangeProductNames before
// ExchangeSizes, as the sizes depend on the product.
void ExchangeProductNames(TransferFields& fields, WMember& member, bool withGrade = true);
void ExchangeSizes(TransferFields& fields, WMember& member);
void ExchangeCriteria(TransferFields& fields, WMember& member, WSSavedSettings& settings);
void ExchangeFireDesign(TransferFields& fields, WMember& member, WGravityDesignSettings& gravity);
void ExchangeGeometry(TransferFields& fields, WMember& member, const WGravityDesignSettings& gravity,
                      bool slopeAsPitch);
// Reads the supports; call it after ExchangeGeometry. Returns false if the request describes no supports.
bool ReadSupports(const TransferFields& view, WMember& member);
void WriteSupports(TransferFields& view, WMember& member);

inline constexpr TransferWord DryServiceWords[] = {{"Wet", false}, {"Dry", true}, {"0", false}, {"1", true}};

// Reads the element BeamLoading or ColumnLoading of an XML request, which contains the loads and their options.
// `programName`: name of the calling program, for messages.
void ReadLoading(TransferFields& loading, MemberContent& content, const std::string& programName);
void WriteLoading(TransferFields& loading, MemberContent& content);

// What an answer says about a result in words.
struct AnswerRemarks {
  std::string warnings;
  std::string toConfirm;  // conditions under which the result holds, such as "species of the supports"
};
// Writes ratios and reactions for the section that was checked, or for each section that a search found. The remarks
// are repeated for each section.
void WriteOutputData(XmlNode outputData, const WMember& designed, const DesignSettings& settings,
                     const AnswerRemarks& remarks = {});
