// Conversions between RGB and hue (0 to 1), saturation and value

vec3 toHsv(vec3 c)
{
    float high = max(c.r, max(c.g, c.b));
    float span = high - min(c.r, min(c.g, c.b));
    if (span <= 0.0) return vec3(0.0, 0.0, high);
    float hue = high == c.r ? (c.g - c.b) / span : high == c.g ? 2.0 + (c.b - c.r) / span : 4.0 + (c.r - c.g) / span;
    return vec3(fract(hue / 6.0), span / high, high);
}

vec3 fromHsv(vec3 c)
{
    vec3 pure = clamp(abs(fract(c.x + vec3(0.0, 2.0, 1.0) / 3.0) * 6.0 - 3.0) - 1.0, 0.0, 1.0);
    return c.z * mix(vec3(1.0), pure, c.y);
}

vec3 turned(vec3 c, float turns)
{
    vec3 hsv = toHsv(c);
    return fromHsv(vec3(hsv.x + turns, hsv.yz));
}
