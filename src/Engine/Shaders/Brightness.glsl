// For each pixel of a small target, the means of its part of the picture: luminance, and red without other colours
#ifdef FRAGMENT
const int steps = 8;
void main()
{
    vec2 part = vec2(dFdx(uv.x), dFdy(uv.y));
    vec2 sum = vec2(0.0);
    for (int y = 0; y < steps; y++)
        for (int x = 0; x < steps; x++)
        {
            vec2 at = uv + ((vec2(x, y) + 0.5) / float(steps) - 0.5) * part;
            vec3 light = pow(picture(at).rgb, vec3(2.2));
            sum += vec2(dot(light, vec3(0.2126, 0.7152, 0.0722)), max(light.r - light.g - light.b, 0.0));
        }
    result = vec4(sum / float(steps * steps), 0.0, 1.0);
}
#endif
