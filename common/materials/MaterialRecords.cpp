#include "common/materials/MaterialRecords.h"

DBSection DBSection::ForPlies(int n) const {
  DBSection built = *this;
  for (auto field :
       {&DBSection::b, &DBSection::S, &DBSection::I, &DBSection::Mr, &DBSection::Vr, &DBSection::EI, &DBSection::K,
        &DBSection::windowMr, &DBSection::windowVr, &DBSection::interiorMr, &DBSection::pinShear})
    built.*field *= static_cast<float>(n);
  return built;
}
