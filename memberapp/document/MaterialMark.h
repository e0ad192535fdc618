#pragma once
// Adds the values of a material to a design mark, since results are valid only for
// the values with which they were computed.

class CArchive;
struct MaterialEntry;

void AddMaterialValues(CArchive& designed, const MaterialEntry* material);  // a checksum of the catalogue's values
