// A border in one colour. It is drawn over the edges alone.

#ifdef FRAGMENT
uniform vec4 _BorderColor;
void main() { result = multiplied(_BorderColor); }
#endif
