#pragma once

class TiXmlElement;

// Lets round glows and shadows end at their outline also when they are turned. librsvg spreads the gradient of a turned
// shape over the box around its turned outline, which is larger: the glow would be cut off while it still shines.
// Circles and ellipses therefore get gradients in their own units.
void EndGlowsAtTheirEdge(TiXmlElement& drawing);
