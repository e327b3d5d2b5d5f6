// The heartbeat line of a row, in whole pixels and with a contour. Up to four pulses run along it. The mesh has a rectangle for each column.
// The vertex shader finds out which rows are drawn in it, so that no pixel has to.

uniform float _CanvasWidth;
uniform float _CanvasHeight;
uniform int HEART;
uniform int SHADOW;

// The lowest and the highest row of the line and of its contour, twice: a heart also has a lower edge.
flat varying vec4 line;
flat varying vec4 ink;
flat varying float pulse;
#ifdef FRAMED
// The contours of the columns to the left and to the right, for each ring of a border
flat varying vec4 left[3];
flat varying vec4 right[3];
int rings() { return lookTextures.w == 0.0 ? 0 : lookTextures.w == 1.0 ? 1 : 3; }
#endif

#ifdef VERTEX
// Each of the four components belongs to one pulse.
uniform vec4 _WaveTime;
uniform vec4 _SineWidth;
uniform vec4 _SineHeight;
uniform vec4 _TriangleOffset;
uniform vec4 _TriangleFrequency;
uniform vec4 _TriangleOffsetLock;

// Pulses from this one on lift nothing.
uniform int _PulseCount = 4;

// From this column on, only the pulses are drawn.
uniform float _LineEnd = 100000.0;

// A triangle wave with a period of 1: 0, 1, 0, -1, 0.
float triangle(float u)
{
    u = fract(u + 0.25);
    return u < 0.5 ? 4.0 * u - 1.0 : 3.0 - 4.0 * u;
}

// The height of the line in a column, in whole pixels. A heart also has a lower edge (y).
vec2 lift(float column)
{
    vec2 sum = vec2(0.0);
    for (int i = 0; i < _PulseCount; i++)
    {
        float middle = _WaveTime[i] * _CanvasWidth;
        float d = column + 0.5 - middle;
        if (abs(d) >= _SineWidth[i] * 0.5 || _SineHeight[i] == 0.0) continue;
        if (HEART != 0)
        {
            float u = abs(2.0 * d / _SineWidth[i]);
            float round_ = 2.0 * u - 1.0;
            sum += vec2(0.6 * sqrt(max(0.0, 1.0 - round_ * round_)) + 0.3 * (1.0 - u), u - 1.0) * _SineHeight[i];
            continue;
        }
        float bow = cos(3.14159265 * d / _SineWidth[i]);
        // A locked pattern stays in place while the pulse moves over it.
        float along = d + _TriangleOffsetLock[i] * middle;
        sum += _SineHeight[i] * bow * bow * triangle(_TriangleFrequency[i] * along + _TriangleOffset[i]);
    }
    return floor(sum + 0.5);
}

bool isPulse(float column)
{
    for (int i = 0; i < _PulseCount; i++)
        if (_SineHeight[i] != 0.0 && abs(column + 0.5 - _WaveTime[i] * _CanvasWidth) < _SineWidth[i] * 0.5) return true;
    return false;
}

// The line connects the heights of a column and the one before it.
vec4 between(vec2 before, vec2 now)
{
    vec2 low = min(before, now) - (SHADOW != 0 ? 0.0 : 1.0), high = max(before, now);
    return vec4(low.x, high.x, low.y, high.y);
}

// The heights of this column (5) and of those around it, as far as they are needed
vec2 heights[10];
vec4 inked(int column)
{
    vec4 here = between(heights[column - 1], heights[column]);
    if (SHADOW != 0) return here;
    vec4 before = between(heights[column - 2], heights[column - 1]), after = between(heights[column], heights[column + 1]);
    vec4 low = min(here - 1.0, min(before, after)), high = max(here + 1.0, max(before, after));
    return vec4(low.x, high.y, low.z, high.w);
}

void main()
{
    float column = inUv2.x;
    place(inPosition, inUv);
    int beyond = 0;
#ifdef FRAMED
    beyond = rings();
#endif
    for (int i = 3 - beyond; i <= 6 + beyond; i++) heights[i] = lift(column + float(i - 5));
    line = between(heights[4], heights[5]);
    ink = inked(5);
    pulse = isPulse(column) ? 1.0 : 0.0;
    float low = min(ink.x, ink.z), high = max(ink.y, ink.w);
#ifdef FRAMED
    for (int i = 0; i < beyond; i++)
    {
        left[i] = inked(4 - i);
        right[i] = inked(6 + i);
        low = min(low, min(min(left[i].x, left[i].z), min(right[i].x, right[i].z)));
        high = max(high, max(max(left[i].y, left[i].w), max(right[i].y, right[i].w)));
    }
    low -= float(beyond);
    high += float(beyond);
#endif
    vec2 at = vec2(min(inPosition.x, _CanvasWidth), clamp(inUv.y > 0.5 ? high + 1.0 : low, -0.5 * _CanvasHeight, 0.5 * _CanvasHeight));
    if (column >= _LineEnd && pulse == 0.0) at.y = 0.0;
    place(vec3(at, 0.0), at / vec2(_CanvasWidth, _CanvasHeight) + vec2(0.0, 0.5));
}
#endif

#ifdef FRAGMENT
uniform vec4 _WaveColor;

// The colour of the pulses, for flashes. A transparent one takes the line's colour.
uniform vec4 _WaveHighlightColor;
uniform vec4 _ColorOverlay;
uniform vec4 _ContourColor = vec4(0.164706, 0.070588, 0.250980, 1.0);

bool has(vec4 rows, float row) { return row >= rows.x && row <= rows.y || row >= rows.z && row <= rows.w; }

void main()
{
    float row = floor(uv.y * _CanvasHeight) - floor(_CanvasHeight * 0.5);
    vec4 c = vec4(0.0);
    if (has(line, row)) c = vec4(pulse > 0.0 && _WaveHighlightColor.a > 0.0 ? _WaveHighlightColor.rgb : _WaveColor.rgb, _WaveColor.a);
    else if (has(ink, row)) c = vec4(_ContourColor.rgb, _ContourColor.a * _WaveColor.a);
    c.rgb = mix(c.rgb, _ColorOverlay.rgb, _ColorOverlay.a);
    result = printed(c, uv);

#ifdef FRAMED
    // The border lies outside of the contour. Without a border, the loop runs zero times and costs nothing.
    float found = 0.0;
    for (int i = 0; i < (c.a > 0.0 ? 0 : rings()); i++)
    {
        float away = float(i + 1);
        if (has(left[i], row) || has(right[i], row) || has(ink, row - away) || has(ink, row + away))
            found = max(found, rings() == 1 ? 1.0 : (4.0 - away) / 4.0 * lookTextures.z);
    }
    float b = min(found, 1.0) * lookBorder.a * lookPowers.x;
    result += vec4(lookBorder.rgb * b, b) * (1.0 - result.a);
#endif
}
#endif
