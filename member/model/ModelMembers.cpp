#include "member/model/ModelMembers.h"

#include "common/units/Units.h"
#include "member/model/wmember/WMember.h"
#include "platform/core/Text.h"

std::unique_ptr<WBeam> MakeModel(BeamModel model, const WMember* wood) {
  auto beam = std::make_unique<WBeam>();
  beam->results.groupName = model == BeamModel::Floor ? "Floor Beam" : "Roof Beam";
  beam->data.description = Format("%s - Beam Model", beam->results.groupName);
  if (!wood) return beam;
  const WProduct& product = wood->data.product;
  beam->data.databaseType = wood->data.databaseType;
  beam->SetMaterial(product.GetMaterialName());
  beam->SetSpecies(product.GetSpeciesName());
  beam->SetGrade(product.GetGradeName());
  return beam;
}

std::unique_ptr<WColumn> MakeModel(ColumnModel model) {
  struct Row {
    const char *name, *material;
  };
  constexpr Row rows[] = {{"Built-up Column", "Built-up"}, {"Post", "Lumber-soft"}, {"Timber Column", "Timber-soft"}};
  const Row& row = rows[static_cast<int>(model)];
  auto column = std::make_unique<WColumn>();
  WMemberData& data = column->data;
  column->results.groupName = data.description = row.name;
  column->SetMaterial(row.material);
  data.product.ResetSize();
  data.width = data.depth = {};
  if (model != ColumnModel::BuiltUp) return column;
  const float width = IsCanada() ? 38 : 1.5f, depth = IsCanada() ? 140 : 5.5f;  // in stored units
  data.product.plies = 0;  // built up from 2 x 6, with as many plies as necessary
  data.plies = {AnyPlies, AnyPlies};
  data.width = {width, width};
  data.depth = {depth, depth};
  return column;
}
