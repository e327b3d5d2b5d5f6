// The heartbeat line of a row, in whole pixels and with a contour. Up to four pulses run along it.

#ifdef VERTEX
void main() { place(inPosition, inUv); }
#endif

#ifdef FRAGMENT
// Each of the four components belongs to one pulse.
uniform vec4 _WaveTime;
uniform vec4 _SineWidth;
uniform vec4 _SineHeight;
uniform vec4 _TriangleOffset;
uniform vec4 _TriangleFrequency;
uniform vec4 _TriangleOffsetLock;
uniform float _CanvasWidth;
uniform float _CanvasHeight;
uniform vec4 _WaveColor;

// The colour of the pulses, for flashes. A transparent one takes the line's colour.
uniform vec4 _WaveHighlightColor;
uniform vec4 _ColorOverlay;
uniform vec4 _ContourColor = vec4(0.164706, 0.070588, 0.250980, 1.0);
uniform int HEART;
uniform int SHADOW;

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
    for (int i = 0; i < 4; i++)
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
    for (int i = 0; i < 4; i++)
        if (_SineHeight[i] != 0.0 && abs(column + 0.5 - _WaveTime[i] * _CanvasWidth) < _SineWidth[i] * 0.5) return true;
    return false;
}

// The line connects the heights of a column and the one before it.
bool isLine(vec2 before, vec2 now, float row)
{
    float thick = SHADOW != 0 ? 0.0 : 1.0;
    bool upper = row >= min(before.x, now.x) - thick && row <= max(before.x, now.x);
    return upper || HEART != 0 && row >= min(before.y, now.y) - thick && row <= max(before.y, now.y);
}

bool isInked(vec2 cell)
{
    vec2 a = lift(cell.x - 2.0), b = lift(cell.x - 1.0), c = lift(cell.x), d = lift(cell.x + 1.0);
    return isLine(b, c, cell.y) || SHADOW == 0 && (isLine(b, c, cell.y + 1.0) || isLine(b, c, cell.y - 1.0) || isLine(a, b, cell.y) || isLine(c, d, cell.y));
}

void main()
{
    vec2 cell = floor(uv * vec2(_CanvasWidth, _CanvasHeight));
    cell.y -= floor(_CanvasHeight * 0.5);
    bool line = isLine(lift(cell.x - 1.0), lift(cell.x), cell.y);
    vec4 c = vec4(0.0);
    if (cell.x >= _LineEnd && !isPulse(cell.x)) discard;
    if (line)
    {
        c = _WaveColor;
        if (_WaveHighlightColor.a > 0.0 && isPulse(cell.x)) c.rgb = _WaveHighlightColor.rgb;
    }
    else if (isInked(cell)) c = vec4(_ContourColor.rgb, _ContourColor.a * _WaveColor.a);
    c.rgb = mix(c.rgb, _ColorOverlay.rgb, _ColorOverlay.a);
    result = printed(c, uv);

#ifdef FRAMED
    // The border lies outside of the contour. Without a border, the loop runs zero times and costs nothing.
    int rings = c.a > 0.0 || lookTextures.w == 0.0 ? 0 : lookTextures.w == 1.0 ? 1 : 3;
    float found = 0.0;
    for (int i = 0; i < rings * 4; i++)
    {
        float ring = float(i / 4 + 1);
        vec2 way = i % 4 == 0 ? vec2(ring, 0.0) : i % 4 == 1 ? vec2(-ring, 0.0) : i % 4 == 2 ? vec2(0.0, ring) : vec2(0.0, -ring);
        if (isInked(cell + way)) found = max(found, rings == 1 ? 1.0 : (4.0 - ring) / 4.0 * lookTextures.z);
    }
    float b = min(found, 1.0) * lookBorder.a * lookPowers.x;
    result += vec4(lookBorder.rgb * b, b) * (1.0 - result.a);
#endif
}
#endif
