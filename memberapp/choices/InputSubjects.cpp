#include "memberapp/choices/InputSubjects.h"

#include "member/model/wmember/WMember.h"

std::span<const InputSubject> GetInputSubjects(const WMember& member) {
  static const InputSubject beam[] = {MemberTypeInput,    SpanSelectionInput,  SpanInput,    SlopeInput,
                                      ProductInput,       SizeInput,           PliesInput,   TaperInput,
                                      SpacingInput,       PanelInput,          GlulamInput,  DeflectionInput,
                                      ServiceInput,       LateralSupportInput, BuiltUpInput, SupportSelectionInput,
                                      SupportInput,       SupportBracingInput, HangerInput,  BearingInput,
                                      ConnectionInput,    NotchInput,          FloorInput,   EditionFloorInput,
                                      ReinforcementInput, FireInput,           LoadFitting,  MembraneInput};
  static const InputSubject column[] = {MemberTypeInput, ColumnInput,  ProductInput, SizeInput,       PliesInput,
                                        SpacingInput,    PanelInput,   GlulamInput,  DeflectionInput, ServiceInput,
                                        SupportInput,    BearingInput, FireInput,    LoadFitting,     MembraneInput};
  if (member.IsColumnLike()) return column;
  return beam;
}
