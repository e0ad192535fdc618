#pragma once
// Finds fields of a request that have no effect on its member. Without a message, the caller would think that they
// count: a stated membrane for example, although the member has no fire design.
#include <string>

#include "platform/data/Xml.h"

class MemberContent;
struct TransferLog;

// Tells the user of fields without effect. `section`: an XML element that has been read: ProjectSetup, BeamView,
// BeamLoading, Support, Load, or those of columns. `place`: the name of this element in messages.
void TellOfFieldsWithoutEffect(XmlNode section, const std::string& place, const MemberContent& content,
                               TransferLog& log);
