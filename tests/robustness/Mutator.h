#pragma once
// Functions that damage files: usually with one change, sometimes with several.
#include <cstdint>
#include <vector>

class Round;

using FileBytes = std::vector<uint8_t>;

// Returns a damaged copy of any file: cut short, with changed, lost or repeated bits and bytes, with extreme counts and
// codes, or with floats that are huge, tiny or not a number.
FileBytes MutateBinary(FileBytes file, Round& round);
// Returns a damaged copy of a text file, such as XML, a project or a profile: with odd or swapped values, or with lines
// that are lost, doubled, swapped or repeated thousands of times. Sometimes damages the file as MutateBinary does.
FileBytes MutateText(FileBytes file, Round& round);
// Returns a damaged copy of a drawing (SVG): with damaged text, or with new parts that name other files, or that
// would take minutes or gigabytes to show.
FileBytes MutateDrawing(FileBytes file, Round& round);
