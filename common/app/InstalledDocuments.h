#pragma once
#include <functional>
#include <string>

#include "common/app/Installation.h"
#include "platform/core/File.h"

class XmlDocument;

// Documents that may be installed with a program. The functions that open one return an error message if they fail.

// Returns the path of the design standard as a PDF, or an empty text if it isn't installed. `useLtrp`, US: the lateral
// provisions instead of the timber standard. `useO86Edition14`, Canada: the edition of 2014 instead of the current one.
std::string FindCodePdf(const Installation& installation, bool useLtrp, bool useO86Edition14);
std::string OpenCodePdf(const Installation& installation, bool useLtrp, bool useO86Edition14);

std::string GetUserGuideAddress();  // web page of the user guide for this program and country
std::string OpenFrenchUserGuide(const Installation& installation);

// A function that writes a text to the file with this path.
using TextSaver = std::function<void(const std::string& path, const std::string& text)>;
// Saves a document through `save`. If the style sheet OutputFormat.xsl is installed, it makes the
// text readable for people. The style sheet is searched in the program's folder, in the folder above,
// and in that of Membrix. Throws FileError.
void SaveXmlDocument(const Installation& installation, const std::string& path, const XmlDocument& document,
                     const TextSaver& save = SaveTextFile);
