#pragma once
#include <functional>
#include <string>

#include "common/app/Installation.h"
#include "platform/core/File.h"

class XmlDocument;

// Documents that an installation may bring along. Functions that open one return the reason when they cannot.

// The text of the design standard as a PDF; empty when the edition has none or it is not installed. US: the lateral
// provisions instead of the timber standard. Canada: the 2014 edition instead of the current one.
std::string FindCodePdf(const Installation& installation, bool useLtrp, bool useO86Edition14);
std::string OpenCodePdf(const Installation& installation, bool useLtrp, bool useO86Edition14);

std::string GetUserGuideAddress();  // on the maker's site, by program and country
std::string OpenFrenchUserGuide(const Installation& installation);

// Saves through the installed style sheet "OutputFormat.xsl", where there is one, in a form that people can read. It is
// looked for in the program's folder, the one above it and Membrix's. Throws FileError.
using TextSaver = std::function<void(const std::string& path, const std::string& text)>;
void SaveXmlDocument(const Installation& installation, const std::string& path, const XmlDocument& document,
                     const TextSaver& save = SaveTextFile);
