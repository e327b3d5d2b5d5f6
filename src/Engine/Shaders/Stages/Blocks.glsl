// Large pixels: blocks of whole units, counted from the middle of the image

vec2 blockMiddle(vec2 size)
{
    size = max(floor(size + 0.5), 1.0);
    return (floor((uv - 0.5) * units / size) + 0.5) * size / units + 0.5;
}

// The mean colour of the block that contains this pixel
vec4 block(vec2 size)
{
    vec2 middle = blockMiddle(size);
    vec2 part = max(floor(size + 0.5), 1.0) / units / 4.0;
    vec4 sum = vec4(0.0);
    for (int i = 0; i < 16; i++) sum += picture(middle + (vec2(i % 4, i / 4) - 1.5) * part);
    return sum / 16.0;
}
