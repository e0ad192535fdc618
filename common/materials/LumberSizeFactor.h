#pragma once

// KZb and KZv of Canadian sawn lumber, whatever its list says. Millimetres. O86 6.4.5.
float CSALumberSizeFactor(float b, float d);
