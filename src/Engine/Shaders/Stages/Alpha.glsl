// Conversions between straight and premultiplied colours, and the lightness of a colour

vec4 straight(vec4 c) { return c.a > 0.0 ? vec4(c.rgb / c.a, c.a) : vec4(0.0); }
vec4 multiplied(vec4 c) { return vec4(c.rgb * c.a, c.a); }
float lightness(vec3 c) { return dot(c, vec3(0.299, 0.587, 0.114)); }
