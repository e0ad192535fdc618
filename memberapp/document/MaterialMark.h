#pragma once
// Results are valid only for the material values with which they were computed.

class CArchive;
struct MaterialEntry;

void AddMaterialValues(CArchive& designed, const MaterialEntry* material);  // a checksum of the catalogue's values
