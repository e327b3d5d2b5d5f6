#ifdef FRAGMENT
void main() { result = picture(uv); }
#endif
