#pragma once

// Returns KZb and KZv of Canadian sawn lumber, whatever its database says. Millimetres. O86 6.4.5.
float CSALumberSizeFactor(float b, float d);
