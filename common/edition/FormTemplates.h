#pragma once
// Which form templates and limits the country and the customer edition of the program use.

int BeamFormTemplateId();
int ColumnFormTemplateId();
int DefaultSettingsPageTemplateId();
int DesignSettingsPageTemplateId();

// The narrowest member that can be entered, in stored units: 12 mm.
float MinimumMemberWidth();
